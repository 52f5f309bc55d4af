/** The program's outline behind the lock: it shows that the work is there, and none of it. */
export const AppGhost = () => (
  <div aria-hidden className="pointer-events-none fixed inset-0 overflow-hidden select-none">
    <div className="flex h-full blur-[5px]">
      <div className="flex w-56 shrink-0 flex-col gap-4 border-e border-line p-4">
        <Block className="size-8.5 rounded-lg" />
        <Block className="mt-2 h-8 w-full bg-chosen" />
        {MENU.map((width) => (
          <Block key={width} className={`h-3 ${width}`} />
        ))}
      </div>
      <div className="flex flex-1 flex-col gap-5 p-6">
        <Block className="h-9 w-78 bg-surface" />
        <div className="flex items-center gap-3">
          <Block className="me-auto h-7 w-52" />
          <Block className="h-9 w-28" />
          <Block className="h-9 w-36 bg-primary/60" />
        </div>
        <div className="grid grid-cols-4 gap-4">
          {TILES.map((tone) => (
            <div
              key={tone}
              className="flex items-center gap-3 rounded-xl bg-surface p-4 shadow-card"
            >
              <Block className={`size-10 ${tone}`} />
              <Block className="h-5 flex-1" />
            </div>
          ))}
        </div>
        <div className="flex flex-1 gap-4">
          <div className="flex flex-1 flex-col gap-6 rounded-xl bg-surface p-5 shadow-card">
            {ROWS.map((width) => (
              <div key={width} className="flex items-center gap-4">
                <Block className="size-8 rounded-full" />
                <Block className={`me-auto h-3.5 ${width}`} />
                <Block className="h-5.5 w-20 rounded-full" />
              </div>
            ))}
          </div>
          <div className="flex w-80 flex-col gap-4 rounded-xl bg-surface p-5 shadow-card">
            {LINES.map((width) => (
              <Block key={width} className={`h-3.5 ${width}`} />
            ))}
          </div>
        </div>
      </div>
    </div>
    <div className="absolute inset-0 bg-radial from-canvas/90 from-20% to-canvas/40 to-80%" />
  </div>
)

/** Grey and a little rounded, where its own classes say nothing else. */
const Block = ({ className }: { className: string }) => (
  <span className={`block [:where(&)]:rounded-md [:where(&)]:bg-line ${className}`} />
)

/**
 * Widths of the menu's bars from top to bottom. Each entry serves as the React key as well as the
 * class, so it may stand in its list only once; that holds for the three lists below too. The
 * names are written out whole because Tailwind finds classes by scanning the source text, and one
 * pieced together at run time would get no style.
 */
const MENU = ['w-24', 'w-32', 'w-20', 'w-28', 'w-36']
/**
 * Colours of the squares in the tiles. The grid has four columns, so these four fill exactly one
 * row; a fifth would begin a second.
 */
const TILES = ['bg-ok-fill', 'bg-bad-fill', 'bg-warn-fill', 'bg-attn-fill']
/**
 * Bars between a round picture and a pill. Their widths can differ freely, since the bar's auto
 * margin pushes each pill to the end of its row.
 */
const ROWS = ['w-64', 'w-48', 'w-72', 'w-56']
/**
 * Shares of the side card's inner width, not fixed sizes.
 */
const LINES = ['w-3/4', 'w-full', 'w-1/2']
