/**
 * Maps the Chinese texts of the explorer and its picker to English. Each key is the very string
 * that a component hands to `translate`, punctuation included, so rewording a text in a component
 * means changing its key here as well. Keys with punctuation or spaces need quotes; plain Chinese
 * words are valid identifiers and do without. A `{0}` marks where a value goes and has to survive
 * in the English text: "{0} 项" becomes the bare number, because English needs no counting word.
 */
export default {
  返回来源页面: 'Back to where you came from',
  地图暂时无法显示: 'The map cannot be shown right now',
  '请检查网络后重新加载地图。': 'Check your connection, then load the map again.',
  '未找到唯一对应楼栋，请搜索或手动选择地点。':
    'No single building matches. Search, or choose a place by hand.',
  从一栋楼开始探索: 'Start with a building',
  '在地图上点选楼栋，或从列表中选择。': 'Choose a building on the map or from the list.',
  'KOLU 3D Model · S1.214 · 建筑体量含估算，位置以现场为准':
    'KOLU 3D Model · S1.214 · Some sizes are estimated; what you find on site holds',

  // a building
  地点详情: 'About this place',
  '切换地点面板高度，或上下拖动': 'Change the height of the panel, or drag it',
  关闭地点详情: 'Close the details',
  一期: 'Phase 1',
  二期: 'Phase 2',
  校内建筑: 'Campus building',
  楼层: 'Floors',
  地图记录: 'map record',
  层: 'floors',
  建筑高度: 'Height',
  估算: 'estimated',
  占地面积: 'Footprint',
  未记录: 'Unknown',
  '具体入口与开放情况，请留意现场标识。': 'See the signs on site for entrances and opening hours.',
  更多资料: 'More',
  地图记录时间: 'Map record of',
  按已发布的活动时间展示: 'By the published times of activities',
  正在进行: 'Now',
  '这里暂时没有正在进行的活动。': 'Nothing is going on here right now.',
  '这里暂时没有即将开始的活动。': 'Nothing is planned here yet.',
  结束时间待确认: 'end to be confirmed',
  '主办方：{0}': 'Host: {0}',
  '{0} 项': '{0}',
  正在组队: 'Looking for people',

  // choosing one
  选择校内楼栋: 'Choose a campus building',
  选择校内地点: 'Choose a place on campus',
  '点击地图上的楼栋，确认后带入地点。': 'Press a building on the map; it is filled in once you confirm.',
  关闭地图: 'Close the map',
  楼栋列表: 'Buildings',
  选择楼栋: 'Choose a building',
  当前楼栋: 'Chosen building',
  '楼栋级定位。具体入口与集合点可在详细说明中补充。':
    'This marks the building. Add the entrance and the meeting point to the description.',
  确认这栋楼: 'Use this building',
}
