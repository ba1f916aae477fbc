/**
 * Holds the text sizes and font family of the panels and loads the font files behind that family.
 * `loadXrFonts` starts one load for each pair of weight and script and shares its promise among
 * all callers.
 */
export const TYPE_SCALE = {
  display: 52,
  title: 36,
  section: 30,
  item: 28,
  body: 26,
  caption: 23,
  min: 22,
} as const;

export const PANEL_FONT =
  '"Velkari XR", "IBM Plex Sans Arabic", "Noto Sans Arabic", system-ui, sans-serif';

const WEIGHTS = ['400', '500', '600', '700'];
const SCRIPTS = [
  {
    file: 'geist-latin',
    unicodeRange: 'U+0000-00FF, U+2000-206F, U+20AC, U+2190-23FF, U+25A0-25FF, U+2700-27BF',
  },
  {
    file: 'ibm-plex-sans-arabic-arabic',
    unicodeRange: 'U+0600-06FF, U+0750-077F, U+08A0-08FF, U+FB50-FDFF, U+FE70-FEFF',
  },
];

let loading: Promise<unknown> | undefined;

/** Both scripts under one family name, for canvas text. Where a face fails, system fonts serve. */
export function loadXrFonts(): Promise<unknown> {
  if (typeof FontFace === 'undefined') return Promise.resolve();
  // `allSettled` lets the promise resolve even when a face fails. As the promise is kept, a failed
  // face is not tried again by later calls.
  loading ??= Promise.allSettled(
    WEIGHTS.flatMap((weight) =>
      SCRIPTS.map(async ({ file, unicodeRange }) => {
        const source = `url(/fonts/${file}-${weight}-normal.woff2) format("woff2")`;
        const face = new FontFace('Velkari XR', source, { weight, unicodeRange });
        document.fonts.add(await face.load());
      }),
    ),
  );
  return loading;
}
