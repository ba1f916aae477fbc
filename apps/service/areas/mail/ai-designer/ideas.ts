/*
 * Turns the words of a request into an idea, which is a summary to read and the operations that
 * would bring it about. Patterns in English and Arabic are tried in a fixed order and the first
 * that fits decides. Nothing is changed or stored here: the operations only name blocks, places
 * and settings, and whoever receives the idea carries them out. The looks for variations are a
 * fixed list that ignores the request's words.
 */
import type { EmailBlock } from '#contracts/mail/design/email-blocks.ts';
import type { EmailDocument } from '#contracts/mail/design/email-document.ts';
import type { EmailDocumentSettings } from '#contracts/mail/design/email-look.ts';
import type { MailBrand } from '#contracts/mail/settings/brand.ts';
import { endOfContent } from '#rules/mail/design/arranging-rules.ts';
import { newSection } from '#rules/mail/design/column-rules.ts';
import { type PlacedBlock, walkBlocks } from '#rules/mail/design/document-rules.ts';
import type { sayingIn } from '#service/records/assistant-help.ts';
import { isDenial } from '#service/records/wish.ts';
import type { Operation } from './operations.ts';

/** What somebody asks of one design. */
export interface Task {
  document: EmailDocument;
  intent: string;
  brand: MailBrand;
  /**
   * Already bound to one language; it takes the English wording first and the Arabic second.
   */
  say: ReturnType<typeof sayingIn>;
}

export interface Idea {
  summary: string;
  /**
   * Carried out in this order. An empty list means that nothing changes, and the summary then
   * tells what can be asked.
   */
  operations: Operation[];
}

/** Of all that can be replaced, only the heading can be here, and only by words in quotation marks. */
const REMOVAL =
  /remove|delete|احذف|أزيل|أزل|replace(?! (?:(?:the|our|my) )?(?:head|title))|استبدل(?!ي? (?:ال)?عنوان)/i;

/** No language model answers here: these few changes show what its proposals look like. */
export function editFor({ document, intent, brand, say }: Task): Idea {
  // The first block of each type in walking order is the one meant; a second button stays as it
  // is.
  const blocks = [...walkBlocks(document)];
  const [heading, button, text] = (['heading', 'button', 'text'] as const).map((type) =>
    blocks.find(({ block }) => block.type === type),
  );
  // One id is enough, since a request adds at most one block.
  const id = crypto.randomUUID();
  // "Don’t miss it" may be what the heading is to say.
  const asked = intent.replace(/["“«][^"”»]*["”»]?/g, '');
  // Taken from the full intent, because the quotation has been cut out of the other. 'Write "Sale"
  // in the heading' gives Sale here and leaves "Write  in the heading" to be matched.
  const [, quoted] = /["“«]([^"”»]+)/.exec(intent) ?? [];
  // "Replace the heading with a divider" slips past REMOVAL, which spares headings, and is caught
  // by the last condition because nothing is quoted. Without it the request would add a divider
  // and leave the heading.
  const isOther =
    isDenial(asked) || REMOVAL.test(asked) || (!quoted && /replace|استبدل/i.test(asked));
  // All patterns must match outside the quotation, so a heading that is to say "Green button" asks
  // for no button.
  const asksFor = (...words: RegExp[]) => !isOther && words.every((word) => word.test(asked));
  // Tried before the heading, so a request that names both gets the divider.
  if (asksFor(/divider|فاصل/i)) {
    return {
      summary: say('A divider is added.', 'يُضاف فاصل.'),
      operations: [addition(document, { id, type: 'divider' }, text)],
    };
  }
  // Without a heading to rewrite, a new one is placed in its own section at the end of the
  // content.
  if (quoted && asksFor(/head|title|عنوان/i)) {
    return {
      summary: say('The heading says what you wrote.', 'يقول العنوان ما كتبته.'),
      operations: [
        heading
          ? { op: 'rewriteText', blockId: heading.block.id, text: quoted }
          : addition(document, { id, type: 'heading', level: 1, text: quoted }),
      ],
    };
  }
  // Both words are needed; "Make the button blue" falls through to the list of known changes.
  if (asksFor(/button|زر/i, /green|خضر/i)) {
    // Shared by both outcomes, so a changed button and an added one look alike.
    const props = { background: '#1f7a4d', color: '#ffffff' };
    if (button) {
      return {
        summary: say('The button becomes green.', 'يصبح الزر أخضر.'),
        operations: [{ op: 'setBlockProps', blockId: button.block.id, props }],
      };
    }
    // A new button has no address yet, which is why its summary asks for one.
    const words = say('Read more', 'اقرأ المزيد');
    return {
      summary: say(
        'A green button is added. Choose where it leads.',
        'يُضاف زر أخضر. اختر إلى أين يقود.',
      ),
      operations: [
        addition(document, { id, type: 'button', text: words, url: '', ...props }, text),
      ],
    };
  }
  if (asksFor(/brand|علامت|هوي/i)) {
    const settings = { linkColor: brand.secondaryColor, headingColor: brand.primaryColor };
    return {
      summary: say('Your brand’s colours.', 'ألوان علامتك التجارية.'),
      operations: [{ op: 'setDocumentStyle', settings }],
    };
  }
  return {
    summary: say(
      'Here I know four changes only: a divider, a heading in quotation marks, a green button, and your brand’s colours.',
      'أعرف هنا أربعة تعديلات فقط: فاصل، وعنوان بين علامتي اقتباس، وزر أخضر، وألوان علامتك.',
    ),
    operations: [],
  };
}

/** In a section of its own where nothing stands that it could follow. */
function addition(document: EmailDocument, block: EmailBlock, above?: PlacedBlock): Operation {
  // Directly below the block: a text at index 1 puts the new one at index 2, and what stood there
  // moves down.
  if (above) {
    const place = { columnId: above.column.id, index: above.path.block + 1 };
    return { op: 'insertBlock', block, place };
  }
  // The columns are copied with the block inside, leaving what newSection returned as it was.
  const section = newSection('1');
  const columns = section.columns.map((column) => ({ ...column, blocks: [block] }));
  return { op: 'insertSection', section: { ...section, columns }, index: endOfContent(document) };
}

/**
 * Keep these in order of falling score, because the first is presented as the best. The settings
 * are partial and are laid over those of the design, so Calm leaves the font size alone.
 */
const LOOKS: readonly {
  label: readonly [english: string, arabic: string];
  summary: readonly [english: string, arabic: string];
  score: number;
  settings: Partial<EmailDocumentSettings>;
}[] = [
  {
    label: ['Calm', 'هادئ'],
    summary: ['Plenty of space between the lines.', 'مسافات مريحة بين الأسطر.'],
    score: 90,
    settings: { pageBackground: '#f5f6f8', lineHeight: 1.8 },
  },
  {
    label: ['Bold', 'جريء'],
    summary: ['Larger text.', 'نص أكبر.'],
    score: 80,
    settings: { pageBackground: '#e6e8ef', fontSize: 18 },
  },
  {
    label: ['Compact', 'موجز'],
    summary: ['Everything closer together.', 'كل شيء أقرب بعضه إلى بعض.'],
    score: 70,
    settings: { pageBackground: '#ffffff', lineHeight: 1.4 },
  },
];

/** The same content in three looks. */
export function variationsFor({ say }: Task) {
  return LOOKS.map(({ label, summary, score, settings }) => ({
    label: say(...label),
    summary: say(...summary),
    operations: [{ op: 'setDocumentStyle', settings }] satisfies Operation[],
    score,
    reasons: [say('Its text is easy to read.', 'نصها سهل القراءة.')],
  }));
}
