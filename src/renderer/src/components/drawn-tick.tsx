/** Drawn as a hand does it, once. */
export const DrawnTick = () => (
  <svg
    viewBox="0 0 24 24"
    fill="none"
    stroke="currentColor"
    strokeWidth="2.2"
    strokeLinecap="round"
  >
    <path
      d="m5 12.5 4.5 4.5L19 7.5"
      strokeLinejoin="round"
      pathLength={1}
      strokeDasharray={1}
      className="animate-draw"
    />
  </svg>
)
