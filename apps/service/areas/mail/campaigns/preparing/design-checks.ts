import type { DesignInput } from '#contracts/mail/design/design-preview.ts';
import { drawDesign } from '#service/areas/mail/design/render-mail.ts';
import { textPartOf } from '#service/areas/mail/design/text-part.ts';
import { mediaOf } from '#service/areas/mail/settings/media.ts';
import type { CompanyContext } from '#service/frame/context.ts';

const WAY_OUT = /\{\{\s*(unsubscribe_url|preference_url)\b/;
const PICTURE = /<img\b[^>]*?\ssrc="([^"]*)"/gi;
/** Where everybody finds it; what was only dropped into the page has an address of that page. */
const UPLOADED = /^(https?:\/\/|\/|\{\{)/i;

/** What the design itself has, before the service adds what the law asks for. */
export function checkDesign(company: CompanyContext, design: DesignInput) {
  // The campaign brings a subject and a preheader of its own.
  const html = draw({ ...design, subject: '', preheader: '' });
  const message = draw(withoutFooter(design));
  return {
    html,
    content: textPartOf(message) !== '' || picturesIn(message).length > 0,
    unsubscribe: WAY_OUT.test(html),
    images: picturesIn(html).every((source) => UPLOADED.test(source) && isThere(company, source)),
  };
}

/** Of the company's own library; what others keep cannot be known. */
function isThere(company: CompanyContext, source: string): boolean {
  const [, id] = source.split(`/mail-media/${company.organizationId}/`);
  return id === undefined || mediaOf(company).find(id) !== undefined;
}

const NOBODY = { name: '', address: '', footerText: '', poweredBy: false };
const draw = (design: DesignInput) => drawDesign({ design, company: NOBODY }).html;

const picturesIn = (html: string) => [...html.matchAll(PICTURE)].map(([, source = '']) => source);

/** A blank design begins with a footer, and would otherwise go out as an empty mail. */
function withoutFooter(design: DesignInput): DesignInput {
  const { mode, document } = design;
  if (mode !== 'builder' || !document) return design;
  const sections = document.sections.map((section) => ({
    ...section,
    columns: section.columns.map((column) => ({
      ...column,
      blocks: column.blocks.filter(({ type }) => type !== 'footer' && type !== 'unsubscribe'),
    })),
  }));
  return { ...design, document: { ...document, sections } };
}
