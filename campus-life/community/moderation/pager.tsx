// stays Chinese: as the panels
export function Pager({
  number,
  hasMore,
  busy,
  onTurn,
}: {
  number: number
  hasMore: boolean | undefined
  busy: boolean
  onTurn(page: number): void
}) {
  return (
    <div className="refused-pages">
      <button type="button" disabled={busy || number === 1} onClick={() => onTurn(number - 1)}>
        上一页
      </button>
      <span>第 {number} 页</span>
      <button type="button" disabled={busy || !hasMore} onClick={() => onTurn(number + 1)}>
        下一页
      </button>
    </div>
  )
}
