/*
 * Offers one design in three looks, best score first. Each look is applied to the document as a
 * trial, blocks that became hard to read on it get new letters, and the result with those repairs
 * is scored. The operations that produced it are handed over with the score and its reasons. The
 * same test for pale text serves the repair and the score, so both judge by one rule.
 */
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import type { EmailDocumentSettings } from '#contracts/mail/design/email-look.ts';
import { walkBlocks } from '#rules/mail/design/document-rules.ts';
import { isReadable } from '#rules/texts/colour.ts';
import { carryOut } from './operations.ts';
import { readableOn } from './skills/colour-skill.ts';
import type { Idea, Task } from './skills/task.ts';

/**
 * A text of exactly this many words still counts as short.
 */
const MOST_WORDS = 250;

export interface Variation extends Idea {
  label: string;
  score: number;
  reasons: string[];
}

interface Look {
  label: readonly [english: string, arabic: string];
  summary: readonly [english: string, arabic: string];
  /**
   * What a look leaves out stays as the document has it; only the bold look sets a font size, for
   * example.
   */
  settings: Partial<EmailDocumentSettings>;
  buttonRadius: number;
}

/** The same content in three looks, each around the company's own colour. */
export function variationsFor(task: Task): Variation[] {
  // Fills the buttons in all three looks, colours links where it can be read, and surrounds the
  // email in the bold one.
  const accent = task.brand.secondaryColor;
  const looks: Look[] = [
    {
      label: ['Calm', 'هادئ'],
      summary: [
        'Light surfaces, and plenty of space between the lines.',
        'أسطح فاتحة ومسافات مريحة بين الأسطر.',
      ],
      settings: {
        pageBackground: '#f5f6f8',
        contentBackground: '#ffffff',
        textColor: '#3a3f4c',
        headingColor: '#14161c',
        lineHeight: 1.8,
      },
      buttonRadius: 24,
    },
    {
      label: ['Bold', 'جريء'],
      summary: ['Your colour around the email, and larger text.', 'لونك حول الرسالة ونص أكبر.'],
      settings: {
        pageBackground: accent,
        contentBackground: '#ffffff',
        textColor: '#14161c',
        headingColor: '#14161c',
        fontSize: 18,
        lineHeight: 1.5,
      },
      buttonRadius: 4,
    },
    {
      label: ['Evening', 'مسائي'],
      summary: ['Light text on a dark ground.', 'نص فاتح على خلفية داكنة.'],
      settings: {
        pageBackground: '#0f1117',
        contentBackground: '#1b1e28',
        textColor: '#e6e8ef',
        headingColor: '#ffffff',
        lineHeight: 1.6,
      },
      buttonRadius: 8,
    },
  ];
  // The sort is stable, so looks with equal scores keep the order in which they are listed above.
  return looks.map((look) => variationOf(task, look, accent)).toSorted((a, b) => b.score - a.score);
}

function variationOf(task: Task, look: Look, accent: string): Variation {
  const { document, say } = task;
  const ground = look.settings.contentBackground ?? '#ffffff';
  // The company's colour is used for links only if it can be read on the look's content
  // background; otherwise they take the heading colour, white in the evening look.
  const linkColor = isReadable(accent, ground) ? accent : (look.settings.headingColor ?? accent);
  const button = {
    ...document.settings.button,
    background: accent,
    color: readableOn(accent),
    radius: look.buttonRadius,
  };
  const settings = { ...look.settings, linkColor, button };
  const style = { op: 'setDocumentStyle', settings } as const;
  // The order matters: pale blocks can only be found once the style is applied, because text that
  // suited the old background may sink into the new one. Their repairs therefore follow the style
  // in the list.
  const operations = [
    style,
    ...paleBlocks(carryOut(document, [style])).map(
      ({ id, ground }) =>
        ({ op: 'setBlockProps', blockId: id, props: { color: readableOn(ground) } }) as const,
    ),
  ];
  return {
    label: say(...look.label),
    summary: say(...look.summary),
    operations,
    ...assess(carryOut(document, operations), task),
  };
}

/** Those whose letters sink into what lies behind them: both may have colours of their own. */
function paleBlocks(document: EmailDocument): { id: string; ground: string }[] {
  const { contentBackground, textColor, headingColor } = document.settings;
  return [...walkBlocks(document)].flatMap(({ block, column, section }) => {
    if (block.type !== 'heading' && block.type !== 'text') return [];
    // The innermost background counts: the block's own box, then its column, its section, and last
    // the content of the email.
    const ground =
      block.box?.background ?? column.background ?? section.background ?? contentBackground;
    // The block's own colour goes before the one that the design sets for its kind.
    const letters = [block.color ?? (block.type === 'heading' ? headingColor : textColor)];
    // Words inside a text can be coloured in its HTML. The character required before "color:" must
    // not be a hyphen, which keeps "background-color:" out. Only six-digit codes are found.
    if (block.type === 'text')
      for (const [, marked = ''] of block.html.matchAll(/[^-]color:\s*(#[\da-f]{6})/gi))
        letters.push(marked);
    // One colour that is hard to read is enough to make the whole block count.
    const isPale = letters.some((colour) => !isReadable(colour, ground));
    return isPale ? [{ id: block.id, ground }] : [];
  });
}

/** Simple checks, each worth a third. */
function assess(document: EmailDocument, { say }: Task): Pick<Variation, 'score' | 'reasons'> {
  const blocks = [...walkBlocks(document)].map(({ block }) => block);
  // Empty pieces are dropped before counting, because splitting an empty text still yields one.
  const words = blocks
    .flatMap((block) =>
      ('text' in block ? block.text : 'html' in block ? block.html : '').split(/\s+/),
    )
    .filter(Boolean).length;
  // The points add up to 100 at best. Too long a text keeps 10 of its 33, so a readable design
  // with a button but 300 words scores 34 + 33 + 10 = 77.
  const checks = [
    blocks.some(({ type }) => type === 'button')
      ? { points: 34, reason: say('It has a button.', 'فيها زر.') }
      : { points: 0, reason: say('It has no button yet.', 'لا زر فيها بعد.') },
    paleBlocks(document).length === 0
      ? { points: 33, reason: say('Its text is easy to read.', 'نصها سهل القراءة.') }
      : { points: 0, reason: say('Its text is pale.', 'نصها باهت.') },
    words <= MOST_WORDS
      ? { points: 33, reason: say('It is short.', 'وهي قصيرة.') }
      : { points: 10, reason: say('It is long.', 'وهي طويلة.') },
  ];
  return {
    score: checks.reduce((sum, { points }) => sum + points, 0),
    reasons: checks.map(({ reason }) => reason),
  };
}
