/**
 * The map's English texts, keyed by the Chinese ones given to `translate`.
 */
export default {
  在地图中查看: 'View on map',
  'KOLU 三维校园地图': 'KOLU 3D campus map',
  校内地图选点: 'Point on campus',
}
