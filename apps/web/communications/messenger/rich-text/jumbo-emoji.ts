/**
 * Decides whether a text is nothing but one to three emoji: blanks are dropped, the characters are
 * checked against a set, and the grapheme clusters are counted, each of which must hold an emoji
 * sign of its own.
 */
const MOST_EMOJI = 3;
const MOST_CODE_UNITS = 64;

const EMOJI_CORE = /\p{Extended_Pictographic}|\p{Regional_Indicator}|\u20e3/u;
const EMOJI_PARTS =
  /^(?:[\p{Extended_Pictographic}\p{Emoji_Modifier}\p{Regional_Indicator}#*\d]|\u200d|\ufe0f|\u20e3|[\u{e0020}-\u{e007f}])+$/u;

/** One to three emoji and nothing else. */
export function isJumboEmoji(text: string): boolean {
  const signs = text.replace(/\s/g, '');
  if (signs.length > MOST_CODE_UNITS || !EMOJI_PARTS.test(signs)) return false;
  const clusters = graphemesOf(signs);
  return clusters.length <= MOST_EMOJI && clusters.every((cluster) => EMOJI_CORE.test(cluster));
}

function graphemesOf(text: string): string[] {
  if (!Intl.Segmenter) return [...text];
  return [...new Intl.Segmenter().segment(text)].map(({ segment }) => segment);
}
