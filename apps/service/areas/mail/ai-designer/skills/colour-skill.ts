import { blockName, MEANS_SECTION, meantBlock, meantSection, type Skill } from './task.ts';

const COLOURS: readonly (readonly [RegExp, hex: string])[] = [
  [/\bnavy|كحلي/i, '#1f2a5a'],
  [/\bblue|أزرق|زرقاء/i, '#2f5bea'],
  [/\bgreen|أخضر|خضراء/i, '#1f7a4d'],
  [/\bred\b|أحمر|حمراء/i, '#c5303b'],
  [/\borange|برتقالي/i, '#b9530b'],
  [/\byellow|أصفر|صفراء/i, '#f2c230'],
  [/\bgold|ذهبي/i, '#8a6a1f'],
  [/\bpurple|\bviolet|بنفسجي/i, '#6d3fc0'],
  [/\bpink|وردي/i, '#c43a7c'],
  [/\bbrown|بني/i, '#6e4a2f'],
  [/\bblack|أسود|سوداء/i, '#14161c'],
  [/\bwhite|أبيض|بيضاء/i, '#ffffff'],
  [/\bgr[ae]y|رمادي/i, '#6b7080'],
];
const BACKGROUND = /\bbackground|خلفية/i;

export const colour: Skill = (task) => {
  const { intent, document, say } = task;
  const hex = colourIn(intent);
  if (!hex) return undefined;
  // Isolated: Arabic text would put the sign behind the digits.
  const summary = (part: string) =>
    say(`The ${part} becomes ${hex}.`, `يصبح لون ${part} \u2066${hex}\u2069.`);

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
    const props = isButton ? { background: hex, color: readableOn(hex) } : { color: hex };
    return {
      summary: summary(blockName(block.type, task)),
      operations: [{ op: 'setBlockProps', blockId: block.id, props }],
    };
  }
  const button = { ...document.settings.button, background: hex, color: readableOn(hex) };
  return {
    summary: summary(say('colour of buttons and links', 'الأزرار والروابط')),
    operations: [{ op: 'setDocumentStyle', settings: { button, linkColor: hex } }],
  };
};

function colourIn(intent: string): string | undefined {
  const written = /#[0-9a-f]{6}\b/i.exec(intent)?.[0];
  return written ?? COLOURS.find(([pattern]) => pattern.test(intent))?.[1];
}

export function readableOn(background: string): string {
  return contrast(background, '#ffffff') >= contrast(background, '#14161c') ? '#ffffff' : '#14161c';
}

/** From 1, the same, to 21, black on white. */
export function contrast(one: string, other: string): number {
  const [dark = 0, light = 0] = [luminance(one), luminance(other)].toSorted((a, b) => a - b);
  return (light + 0.05) / (dark + 0.05);
}

function luminance(hex: string): number {
  const [red = 0, green = 0, blue = 0] = [1, 3, 5].map((at) => {
    const part = Number.parseInt(hex.slice(at, at + 2), 16) / 255;
    return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}
