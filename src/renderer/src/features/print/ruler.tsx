const HEIGHT_MM = 8

/** A ruler as wide as the paper, to hold a real one against. */
export function Ruler({ widthMm }: { widthMm: number }) {
  const millimetres = Array.from({ length: widthMm + 1 }, (_, at) => at)
  return (
    <svg
      className="ruler"
      viewBox={`0 0 ${widthMm} ${HEIGHT_MM}`}
      style={{ width: `${widthMm}mm`, height: `${HEIGHT_MM}mm` }}
    >
      <path
        d={millimetres.map((at) => `M${at} 0V${at % 10 === 0 ? 4 : at % 5 === 0 ? 3 : 2}`).join('')}
        stroke="black"
        strokeWidth={0.2}
      />
      {millimetres
        .filter((at) => at % 10 === 0)
        .map((at) => (
          <text key={at} x={at} y={7} fontSize={2.6} textAnchor={anchorOf(at, widthMm)}>
            {at}
          </text>
        ))}
    </svg>
  )
}

/** The first and the last number stay inside the ruler. */
function anchorOf(at: number, widthMm: number): 'start' | 'middle' | 'end' {
  if (at === 0) return 'start'
  return at === widthMm ? 'end' : 'middle'
}

/** Drawn like the ruler, in millimetres: a border would be rounded to the pixels of a screen. */
export const Square = () => (
  <svg viewBox="0 0 10 10" style={{ width: '10mm', height: '10mm' }}>
    <rect x={0.15} y={0.15} width={9.7} height={9.7} fill="none" stroke="black" strokeWidth={0.3} />
  </svg>
)
