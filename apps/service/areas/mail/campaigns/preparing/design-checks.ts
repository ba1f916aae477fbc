import type { DesignInput } from '#contracts/mail/design/design-preview.ts';
import { drawDesign } from '#service/areas/mail/design/render-mail.ts';
import { textPartOf } from '#service/areas/mail/design/text-part.ts';

const WAY_OUT = /\{\{\s*(unsubscribe_url|preference_url)\b/;
const PICTURE = /<img\b[^>]*?\ssrc="([^"]*)"/gi;
/** Where everybody finds it; what was only dropped into the page has an address of that page. */
const UPLOADED = /^(https?:\/\/|\/|\{\{)/i;

/** What the design itself has, before the service adds what the law asks for. */
export function checkDesign(design: DesignInput) {
  const nobody = { name: '', address: '', footerText: '', poweredBy: false };
  const { html } = drawDesign({ design, company: nobody });
  const pictures = [...html.matchAll(PICTURE)].map(([, source = '']) => source);
  return {
    content: textPartOf(html) !== '' || pictures.length > 0,
    unsubscribe: WAY_OUT.test(html),
    images: pictures.every((source) => UPLOADED.test(source)),
  };
}
