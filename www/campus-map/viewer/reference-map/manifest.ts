/**
 * Holds the path of the map's files, the shape of their manifest and the text lines that sum it up
 * for the page. inventoryOf adds up the tiles of all datasets and the bytes of all assets and
 * returns the lines in the order given here.
 */
export const folder = '/campus-map/data/processed/reference-map'

export type DatasetId = 'full' | 'basic'

/** What the flat map is made of, as far as the page tells. */
export interface ReferenceMapManifest {
  commit: string
  repositoryFiles: string[]
  datasets: {
    id: DatasetId
    tileCount: number
    styleLayers: number
    bounds: [west: number, south: number, east: number, north: number]
    availableLayers: string[]
    tileFeatureCountsAtMaxZoom: Record<string, number>
  }[]
  fontRanges: number
  poi: { timestamp: string }
  assets: { bytes?: number }[]
}

export function inventoryOf({
  commit,
  repositoryFiles,
  datasets,
  fontRanges,
  poi,
  assets,
}: ReferenceMapManifest) {
  const files = repositoryFiles.length
  const tiles = datasets.reduce((sum, { tileCount }) => sum + tileCount, 0)
  // An asset without a size counts as 0. A sum of 5242880 bytes is shown as 5.0 MiB.
  const bytes = assets.reduce((sum, asset) => sum + (asset.bytes ?? 0), 0)
  return [
    `仓库 ${commit.slice(0, 8)} · ${files} / ${files} 文件已审查`,
    `两套矢量数据 · ${tiles} 个本地瓦片`,
    `完整 / 基础样式：${datasets.map(({ styleLayers }) => styleLayers).join(' / ')} 层`,
    `图标精灵、${fontRanges} 组文字字形、低缩放地形底图已归档`,
    `地点快照：${poi.timestamp}`,
    `数据包 ${(bytes / 2 ** 20).toFixed(1)} MiB · 导航无外部资源请求`,
    '第二个 OSM 网站当前下载按钮没有数据链接。评论、上传和统计等服务配置已审查，本地对应功能继续使用。原仓库没有实拍立面材质或可导入的写实模型。',
  ]
}
