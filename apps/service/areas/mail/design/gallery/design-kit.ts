/*
 * Gives the gallery designs their building blocks: a DesignKit is made for one language and font,
 * and its methods turn pairs of words into blocks and sections in that language. Block methods set
 * default looks, section and columns place the blocks, and the larger parts such as points, prices
 * and footer are built from both. Each block, column and section made here gets a new id. The kit
 * keeps no state besides its language and font, so its methods may be called in any order.
 */
import type { Language } from '#contracts/language.ts';
import type {
  BlockOf,
  BlockType,
  BoxPadding,
  EmailBlock,
} from '#contracts/mail/design/email-blocks.ts';
import type { EmailColumn, EmailSection } from '#contracts/mail/design/email-document.ts';
import type { EmailDocumentSettings } from '#contracts/mail/design/email-look.ts';
import type { GalleryTemplate } from '#contracts/mail/design/templates.ts';
import { newDocumentId } from '#rules/mail/design/document-rules.ts';

/**
 * Chosen by position, so the order matters: a swapped pair would show Arabic in the English mail.
 */
export type Words = readonly [english: string, arabic: string];

/** A ready-made design, written once for both languages. */
export interface GalleryDesign extends Omit<GalleryTemplate, 'name' | 'description'> {
  name: Words;
  description: Words;
  subject: Words;
  preheader: Words;
  settings: Partial<EmailDocumentSettings>;
  /**
   * A function and not plain data, since the words and the side where lines begin depend on the
   * kit's language, and each call makes new ids.
   */
  sections: (kit: DesignKit) => EmailSection[];
}

/**
 * Leaves out id and type, which the kit sets, and html and text, which must come from words in the
 * right language. A look is spread last and replaces a default whole: a given padding is not
 * merged with the default one.
 */
type Look<Type extends BlockType> = Partial<Omit<BlockOf<Type>, 'id' | 'type' | 'html' | 'text'>>;
type SectionLook = Partial<Omit<EmailSection, 'id' | 'type' | 'columns'>>;
type ColumnLook = Partial<Omit<EmailColumn, 'id' | 'blocks' | 'width'>>;

/** From the top, the sides and the bottom. */
export const pad = (top: number, side = 40, bottom = top): BoxPadding => ({
  top,
  right: side,
  bottom,
  left: side,
});

const SITE = 'https://www.example.com';
export const QUIET = '#6b7080';

/** Builds the blocks of a design in one language. */
export class DesignKit {
  readonly language: Language;

  readonly font: string;

  constructor(language: Language, font: string) {
    this.language = language;
    this.font = font;
  }

  /** The side where lines begin. */
  get start(): 'left' | 'right' {
    return this.language === 'ar' ? 'right' : 'left';
  }

  /**
   * Anything but Arabic reads English.
   */
  say([english, arabic]: Words): string {
    return this.language === 'ar' ? arabic : english;
  }

  heading(words: Words, look: Look<'heading'> = {}): EmailBlock {
    const text = this.say(words);
    return { ...block('heading'), level: 2, text, padding: pad(8), ...look };
  }

  /** Each of the words is a paragraph, which may hold inline HTML. */
  text(paragraphs: Words | readonly Words[], look: Look<'text'> = {}): EmailBlock {
    // One pair and a list of pairs are told apart by the first item. A string there means a single
    // pair, which is wrapped to become one paragraph. An empty list gives empty HTML.
    const all = (typeof paragraphs[0] === 'string' ? [paragraphs] : paragraphs) as Words[];
    // The words go in unescaped, so inline tags work and a bare ampersand or angle bracket must be
    // written as an entity.
    const html = all.map((words) => `<p>${this.say(words)}</p>`).join('');
    return { ...block('text'), html, padding: pad(4, 40, 0), ...look };
  }

  list(items: readonly Words[], look: Look<'text'> = {}): EmailBlock {
    const html = `<ul>${items.map((words) => `<li>${this.say(words)}</li>`).join('')}</ul>`;
    return { ...block('text'), html, padding: pad(4, 40, 0), ...look };
  }

  button(words: Words, look: Look<'button'> = {}): EmailBlock {
    const text = this.say(words);
    return {
      ...block('button'),
      text,
      url: SITE,
      align: 'center',
      padding: pad(12, 40, 32),
      ...look,
    };
  }

  picture(name: string, alt: Words, look: Look<'image'> = {}): EmailBlock {
    // The name is that of the file without its ending: 'reports' becomes /mail/reports.jpg.
    const picture = { src: `/mail/${name}.jpg`, alt: this.say(alt), link: SITE };
    return { ...block('image'), ...picture, align: 'center', padding: pad(0, 0), ...look };
  }

  /** The company's name, until somebody puts its logo there. */
  logo(look: Look<'logo'> = {}): EmailBlock {
    return {
      ...block('logo'),
      alt: '{{ brand_name }}',
      align: 'center',
      padding: pad(28),
      ...look,
    };
  }

  menu(items: readonly Words[], look: Look<'menu'> = {}): EmailBlock {
    const links = items.map((words) => ({ label: this.say(words), url: SITE }));
    return { ...block('menu'), items: links, align: 'center', padding: pad(0, 24, 20), ...look };
  }

  divider(look: Look<'divider'> = {}): EmailBlock {
    return { ...block('divider'), padding: pad(16), ...look };
  }

  spacer(height: number): EmailBlock {
    return { ...block('spacer'), height };
  }

  section(blocks: EmailBlock[], look: SectionLook = {}): EmailSection {
    return this.columns([{ width: 100, blocks }], look);
  }

  columns(
    columns: readonly (ColumnLook & { width: number; blocks: EmailBlock[] })[],
    look: SectionLook = {},
  ): EmailSection {
    // Widths are taken as given, so the caller sees to it that they add up to 100.
    const placed = columns.map((column) => ({ id: newDocumentId('c'), ...column }));
    return { id: newDocumentId('s'), type: 'section', ...look, columns: placed };
  }

  /** Short points side by side, each with a title. */
  points(
    items: readonly (readonly [Words, Words])[],
    { color, text, ...look }: SectionLook & { color?: string; text?: string } = {},
  ): EmailSection {
    // Rounded down, with the rest given to the first column so that the sum stays 100: three items
    // get 34, 33 and 33.
    const width = Math.floor(100 / items.length);
    const centred = { align: 'center' } as const;
    // The colours of the title and the words go to the blocks. Only what is left of the look
    // reaches the section.
    return this.columns(
      items.map(([title, words], at) => ({
        width: at === 0 ? 100 - width * (items.length - 1) : width,
        blocks: [
          this.heading(title, {
            level: 3,
            ...centred,
            ...(color && { color }),
            padding: pad(8, 12, 2),
          }),
          this.text(words, {
            ...centred,
            fontSize: 14,
            ...(text && { color: text }),
            padding: pad(0, 12),
          }),
        ],
      })),
      { padding: pad(16, 20), ...look },
    );
  }

  /** Names and values below each other. */
  facts(rows: readonly (readonly [Words, Words])[], look: SectionLook = {}): EmailSection {
    return this.table(rows, `width:34%;color:${QUIET};`, 'font-weight:bold;', look);
  }

  /** Things and their prices, which stay on one line on phones too. */
  prices(rows: readonly (readonly [Words, Words])[], look: SectionLook = {}): EmailSection {
    // Prices stand at the side where lines end: right in English, left in Arabic.
    const end = this.start === 'left' ? 'right' : 'left';
    return this.table(rows, '', `font-weight:bold;text-align:${end};white-space:nowrap;`, look);
  }

  private table(
    rows: readonly (readonly [Words, Words])[],
    nameStyle: string,
    valueStyle: string,
    look: SectionLook,
  ): EmailSection {
    const written = rows.map(([name, value], at) => {
      // The line is drawn above a row, and not above the first, so three rows have two lines
      // between them and none at the edges.
      const line = at === 0 ? '' : 'border-top:1px solid #e3e6ea;';
      const cell = (words: Words, style: string) =>
        `<td style="padding:12px 0;vertical-align:top;${line}${style}">${this.say(words)}</td>`;
      return `<tr>${cell(name, nameStyle)}${cell(value, valueStyle)}</tr>`;
    });
    // The only place that reads the kit's font, because this table is written as finished HTML.
    // The font lands in a double-quoted attribute, so its name must hold no double quotes.
    const letters = `font-family:${this.font};font-size:15px;line-height:1.5;color:#2b3440;`;
    // With this role a screen reader takes the table as layout and does not announce rows and
    // columns.
    const attributes =
      'role="presentation" width="100%" cellpadding="0" cellspacing="0" border="0"';
    const html = `<table ${attributes} style="${letters}"><tbody>${written.join('')}</tbody></table>`;
    // The block has no padding of its own, so the space around the table comes from the section's
    // look.
    return this.section([{ ...block('html'), html, padding: pad(0, 0) }], look);
  }

  /** What every marketing mail ends with. */
  footer({ color = QUIET, ...look }: SectionLook & { color?: string } = {}): EmailSection {
    // Shared by the footer and the unsubscribe links. The colour is taken out of the look, so it
    // does not land on the section.
    const words = { align: 'center', fontSize: 12, color } as const;
    const networks = (['instagram', 'x', 'linkedin'] as const).map((network) => ({
      network,
      url: `https://www.example.com/${network}`,
    }));
    return this.section(
      [
        { ...block('social'), links: networks, align: 'center', color, padding: pad(0, 24, 12) },
        { ...block('footer'), html: '', showAddress: true, ...words, padding: pad(0, 40) },
        {
          ...block('unsubscribe'),
          text: this.say(['Unsubscribe', 'إلغاء الاشتراك']),
          preferenceText: this.say(['Choose what you receive', 'اختر ما يصلك منا']),
          ...words,
          padding: pad(0, 40),
        },
      ],
      { padding: pad(32, 0), ...look },
    );
  }

  /** For service messages, which nobody unsubscribes from. */
  address({ color = QUIET, ...look }: SectionLook & { color?: string } = {}): EmailSection {
    const footer = { ...block('footer'), html: '', showAddress: true, align: 'center' } as const;
    return this.section([{ ...footer, fontSize: 12, color, padding: pad(0, 40) }], {
      padding: pad(24, 0, 12),
      ...look,
    });
  }
}

/**
 * Generic, so that the type stays a literal and the fields spread beside it are checked against
 * that one kind of block.
 */
function block<Type extends BlockType>(type: Type) {
  return { id: newDocumentId('b'), type };
}
