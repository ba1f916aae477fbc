import type { DesignInput, PreviewResult } from '#contracts/mail/design/design-preview.ts';

/** A preview leads nobody out of a list. */
export const PREVIEW_LINKS = { unsubscribe_url: '#', preference_url: '#' };

export interface DesignToDraw {
  design: DesignInput;
  company: MailingCompany;
  withoutImages?: boolean | undefined;
  /** Where pictures of the company's own library are found, for a mail that leaves the house. */
  origin?: string | undefined;
}

export type DrawnDesign = Pick<PreviewResult, 'html' | 'removed'>;

/** What `renderMail` is asked for. */
export interface MailToRender extends DesignToDraw {
  /** Marketing mail that lacks a link to unsubscribe gets a footer with one. */
  kind: 'marketing' | 'transactional';
  /** What the tags in double braces stand for, by name. */
  values: Readonly<Record<string, string>>;
  /** A tag that nothing fills stands as it is, instead of its fallback or a blank. */
  keepsUnknown?: boolean | undefined;
  /** For programs that show no HTML, with tags of its own; else made from the design. */
  text?: string | undefined;
}

export interface MailingCompany {
  name: string;
  /** The postal address that marketing mail must show. */
  address: string;
  footerText: string;
  /** Adds the line "Powered by Velkari". */
  poweredBy: boolean;
}

export interface RenderedMail extends PreviewResult {
  subject: string;
  /** For programs that show no HTML. */
  text: string;
  /** Of each address that was filled, how it stands in the design. Both as in HTML. */
  designed: ReadonlyMap<string, string>;
}
