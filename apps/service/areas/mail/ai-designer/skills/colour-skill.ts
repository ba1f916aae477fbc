/*
 * Turns a request that names a colour into one design change. The colour is looked up first, and
 * without one the skill gives way by returning undefined. A mention of the background then sends
 * it to the selected section or the page around the email, and otherwise to the block that is
 * meant, or to all buttons and links when there is none. Wherever a button is filled, its letters
 * are chosen anew by contrast, which other modules can ask for too.
 */
import { contrastRatio } from '#rules/texts/colour.ts';
import { blockName, MEANS_SECTION, meantBlock, meantSection, type Skill } from './task.ts';

interface Colour {
  hex: string;
  /** As they end "It becomes …". */
  words: readonly [english: string, arabic: string];
}

/**
 * The first pattern that matches wins, so order counts: "navy blue" gives navy because it stands
 * before blue. The word boundary applies to the English part only, since it knows no Arabic
 * letters; the Arabic words match anywhere, also behind a prefix.
 */
const COLOURS: readonly (Colour & { pattern: RegExp })[] = [
  { pattern: /\bnavy|كحلي/i, hex: '#1f2a5a', words: ['navy', 'كحليًا'] },
  { pattern: /\bblue|أزرق|زرقاء/i, hex: '#2f5bea', words: ['blue', 'أزرق'] },
  { pattern: /\bgreen|أخضر|خضراء/i, hex: '#1f7a4d', words: ['green', 'أخضر'] },
  { pattern: /\bred\b|أحمر|حمراء/i, hex: '#c5303b', words: ['red', 'أحمر'] },
  { pattern: /\borange|برتقالي/i, hex: '#b9530b', words: ['orange', 'برتقاليًا'] },
  { pattern: /\byellow|أصفر|صفراء/i, hex: '#f2c230', words: ['yellow', 'أصفر'] },
  { pattern: /\bgold|ذهبي/i, hex: '#8a6a1f', words: ['gold', 'ذهبيًا'] },
  { pattern: /\bpurple|\bviolet|بنفسجي/i, hex: '#6d3fc0', words: ['purple', 'بنفسجيًا'] },
  { pattern: /\bpink|وردي/i, hex: '#c43a7c', words: ['pink', 'ورديًا'] },
  { pattern: /\bbrown|بني/i, hex: '#6e4a2f', words: ['brown', 'بنيًا'] },
  { pattern: /\bblack|أسود|سوداء/i, hex: '#14161c', words: ['black', 'أسود'] },
  { pattern: /\bwhite|أبيض|بيضاء/i, hex: '#ffffff', words: ['white', 'أبيض'] },
  { pattern: /\bgr[ae]y|رمادي/i, hex: '#6b7080', words: ['grey', 'رماديًا'] },
];
const BACKGROUND = /\bbackground|خلفية/i;

export const colour: Skill = (task) => {
  const { intent, document, say } = task;
  const meant = colourIn(intent);
  if (!meant) return undefined;
  const { hex, words } = meant;
  const summary = (part: string) =>
    say(`The ${part} becomes ${words[0]}.`, `يصبح لون ${part} ${words[1]}.`);

  // Tested before any block is looked for, so "blue background" with a button selected colours the
  // section that holds it and not the button.
  if (BACKGROUND.test(intent)) {
    const section = meantSection(task);
    const isSection = section && (MEANS_SECTION.test(intent) || task.focusId);
    return isSection
      ? {
          summary: summary(say("section's background", 'خلفية القسم')),
          operations: [
            { op: 'setSectionProps', sectionId: section.id, props: { background: hex } },
          ],
        }
      : {
          summary: summary(say('background around the email', 'الخلفية حول الرسالة')),
          operations: [{ op: 'setDocumentStyle', settings: { pageBackground: hex } }],
        };
  }

  const block = meantBlock(task);
  if (block) {
    const isButton = block.type === 'button';
    // A button takes the colour as its fill and gets letters to suit; any other block has its
    // letters coloured.
    const props = isButton ? { background: hex, color: readableOn(hex) } : { color: hex };
    return {
      summary: summary(blockName(block.type, task)),
      operations: [{ op: 'setBlockProps', blockId: block.id, props }],
    };
  }
  // The present button settings are spread in first, so that its radius, for one, is sent along
  // unchanged.
  const button = { ...document.settings.button, background: hex, color: readableOn(hex) };
  return {
    summary: summary(say('colour of buttons and links', 'الأزرار والروابط')),
    operations: [{ op: 'setDocumentStyle', settings: { button, linkColor: hex } }],
  };
};

function colourIn(intent: string): Colour | undefined {
  // A written code beats a colour name. It needs exactly six digits: "#abc" and an eight-digit
  // code both fall through to the names.
  const written = /#[0-9a-f]{6}\b/i.exec(intent)?.[0];
  if (written) return { hex: written, words: ['the colour that you asked for', 'كما طلبت'] };
  return COLOURS.find(({ pattern }) => pattern.test(intent));
}

export function readableOn(background: string): string {
  const [white, ink] = ['#ffffff', '#14161c'];
  // Whichever has the higher contrast wins, and a tie goes to white.
  return contrastRatio(background, white) >= contrastRatio(background, ink) ? white : ink;
}
