/**
 * English wording for the sidebar settings, keyed by the Chinese text; `{0}` marks where an
 * entry's label goes.
 */
export default {
  '长按把手后拖动排序；校园功能可随时添加或隐藏。五个主入口始终保留。':
    'Hold a handle and drag to reorder. Campus features can be added or hidden at any time; the five main entries always stay.',
  侧栏中显示: 'In the sidebar',
  侧栏显示顺序: 'Order of the sidebar',
  '长按拖动排序：{0}': 'Hold and drag to move: {0}',
  '上移{0}': 'Move {0} up',
  '下移{0}': 'Move {0} down',
  '隐藏{0}': 'Hide {0}',
  可添加的校园功能: 'Campus features to add',
  恢复默认: 'Reset',
  保存侧栏: 'Save sidebar',
}
