/** `<Icon of={icons.home} />`. What it means is said by the button or the words beside it. */
export function Icon({
  of,
  size,
  filled,
  className,
}: {
  /** A path out of `icons`. */
  of: string
  /** Edge in px; 24 unless said otherwise. */
  size?: number
  /** Filled means "on". */
  filled?: boolean
  className?: string
}) {
  const names = ['ui-icon', filled && 'is-full', className].filter(Boolean).join(' ')
  return (
    <svg
      className={names}
      viewBox="0 0 24 24"
      aria-hidden="true"
      style={size ? { width: size, height: size } : undefined}
    >
      <path d={of} />
    </svg>
  )
}
