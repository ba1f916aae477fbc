import type { BlockMobileOverride, EmailBlock } from './email-blocks.ts';
import type { EmailSection } from './email-document.ts';
import type { EmailDocumentSettings } from './email-look.ts';

/** A gap in a column: 0 lies before its first block. */
interface BlockPlace {
  columnId: string;
  index: number;
}

/** One step of a proposal. The page only puts it into words; the service carries it out. */
export type ProposalOperation =
  | { op: 'setBlockProps'; blockId: string; props: Record<string, unknown> }
  | {
      op: 'setSectionProps';
      sectionId: string;
      props: Partial<Omit<EmailSection, 'id' | 'type' | 'columns'>>;
      columnWidths?: number[];
    }
  | { op: 'insertBlock'; block: EmailBlock; place: BlockPlace }
  | { op: 'removeBlock'; blockId: string }
  | { op: 'moveBlock'; blockId: string; place: BlockPlace }
  | { op: 'insertSection'; section: EmailSection; index: number }
  | { op: 'removeSection'; sectionId: string }
  | { op: 'reorderSections'; sectionIds: string[] }
  | { op: 'replaceImage'; blockId: string; src: string; alt: string }
  | { op: 'setDocumentStyle'; settings: Partial<EmailDocumentSettings> }
  | { op: 'setResponsiveOverride'; blockId: string; mobile: BlockMobileOverride }
  | { op: 'rewriteText'; blockId: string; text: string };

/** The proposed mail, drawn for a wide window and for a phone. */
export interface ProposalPreview {
  html: string;
  mobileHtml: string;
}

interface ProposedDesign {
  proposalId: string;
  summary: string;
  operations: ProposalOperation[];
  preview: ProposalPreview;
}

interface ProposalVariation extends ProposedDesign {
  label: string;
  /** From 0 to 100. */
  score: number;
  reasons: string[];
}

export interface DesignProposal extends ProposedDesign {
  warnings: string[];
  variations?: ProposalVariation[] | undefined;
  /** The same was asked before, and this is the answer that it got. */
  replayed: boolean;
}

export interface AiDesignerStatus {
  configured: boolean;
}

export interface AiDesignerCapabilities {
  images: { available: boolean; reason: string };
}
