/** A house above the water, where there is nothing to show yet. */
export const ShoreDrawing = () => (
  <svg viewBox="0 0 148 84" aria-hidden="true">
    <g fill="none" stroke="currentColor" strokeWidth="1.7" strokeLinecap="round" strokeLinejoin="round">
      <path d="M58 46 76 30l18 16M63 42v13M89 42v13M72 55v-8h8v8" />
      <path d="M12 60c8 0 8-5 16-5s8 5 16 5 8-5 16-5 8 5 16 5 8-5 16-5 8 5 16 5 8-5 16-5 8 5 12 5" />
      <path d="M40 71c6 0 6-4 12-4s6 4 12 4 6-4 12-4 6 4 12 4 6-4 12-4 6 4 10 4" opacity=".5" />
      <path d="M24 54q-1-16 3-26M29 55q2-12 8-18" opacity=".7" />
    </g>
    <circle cx="114" cy="22" r="7" fill="var(--accent-soft)" />
  </svg>
)
