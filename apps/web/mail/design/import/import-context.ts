import type {
  Alignment,
  BoxPadding,
  EmailBlock,
  HtmlBlock,
} from '#contracts/mail/design/email-blocks.ts';
import type {
  EmailColumn,
  EmailDocument,
  EmailSection,
} from '#contracts/mail/design/email-document.ts';
import { newDocumentId, walkBlocks } from '#rules/mail/design/document-rules.ts';
import type { BlockItem, SectionRow } from './rendered-mail.ts';

export interface ImportReport {
  /** Known blocks that came back unchanged. */
  kept: number;
  updated: number;
  /** Known blocks and sections that became HTML. */
  converted: number;
  added: number;
  /** Of the added ones. */
  addedHtml: number;
  removed: number;
  /** Something outside the content was edited, which a design cannot hold. */
  outsideLost: boolean;
  /** The footer of marketing mail was put back. */
  restoredCompliance: boolean;
  /** The HTML was not rendered here. */
  imported: boolean;
}

type NewColumn = Partial<Omit<EmailColumn, 'blocks'>> & Pick<EmailColumn, 'blocks'>;

/** What one import knows and has done so far. */
export class ImportContext {
  readonly report: ImportReport = {
    kept: 0,
    updated: 0,
    converted: 0,
    added: 0,
    addedHtml: 0,
    removed: 0,
    outsideLost: false,
    restoredCompliance: false,
    imported: false,
  };
  defaultAlign: Alignment = 'left';
  /** Of the whole design, so that only other colours are set on its sections. */
  contentBackground = '';
  readonly previousSections = new Map<string, EmailSection>();
  readonly previousBlocks = new Map<string, EmailBlock>();
  readonly baselineRows = new Map<string, SectionRow>();
  readonly baselineBlocks = new Map<string, BlockItem>();
  readonly #taken = new Set<string>();

  rememberPrevious(document: EmailDocument, rows: readonly SectionRow[]): void {
    for (const section of document.sections) this.previousSections.set(section.id, section);
    for (const { block } of walkBlocks(document)) this.previousBlocks.set(block.id, block);
    for (const row of rows) {
      this.baselineRows.set(row.id, row);
      const items = row.columns.flatMap((column) => column.items);
      for (const item of items) if ('marker' in item) this.baselineBlocks.set(item.id, item);
    }
  }

  /** The wanted id the first time it is asked for, later a fresh one. */
  takeId(prefix: 's' | 'c' | 'b', wanted?: string): string {
    const isFree = wanted && /^[a-zA-Z0-9_-]{1,40}$/.test(wanted) && !this.#taken.has(wanted);
    const id = isFree ? wanted : newDocumentId(prefix);
    this.#taken.add(id);
    return id;
  }

  added<Block extends EmailBlock>(block: Block): Block {
    this.report.added += 1;
    if (block.type === 'html') this.report.addedHtml += 1;
    return block;
  }

  /** Never cut: the design's own check refuses what is too long, and the code stays. */
  htmlBlock(html: string, fields: Partial<HtmlBlock> = {}): HtmlBlock {
    return { ...fields, id: fields.id ?? this.takeId('b'), type: 'html', html };
  }

  section(columns: readonly NewColumn[], fields: Partial<EmailSection> = {}): EmailSection {
    return {
      ...fields,
      id: fields.id ?? this.takeId('s'),
      type: 'section',
      columns: columns.map((column) => ({
        ...column,
        id: column.id ?? this.takeId('c'),
        width: column.width ?? 100,
      })),
    };
  }
}

/** For spreading: an unread padding is left out. */
export function paddingField(padding: BoxPadding | null | 'unreadable'): { padding?: BoxPadding } {
  return padding && padding !== 'unreadable' ? { padding } : {};
}
