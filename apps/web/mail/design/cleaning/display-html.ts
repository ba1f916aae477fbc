import DOMPurify from 'dompurify';

const REMOVED = ['script', 'iframe', 'object', 'embed', 'form', 'style', 'link', 'meta'];

/** HTML of a design, safe to stand in the page. Inline styles stay: show it in `ForeignHtml`. */
export function sanitizeDisplayHtml(html: string): string {
  return DOMPurify.sanitize(html, {
    FORBID_TAGS: REMOVED,
    // Else their content would stay behind.
    ADD_FORBID_CONTENTS: REMOVED,
    ADD_ATTR: ['target'],
    // A popover lies over everything, and foreign ids and labels could reach the page's own fields.
    FORBID_ATTR: ['id', 'name', 'for', 'popover', 'popovertarget', 'accesskey', 'autofocus'],
    USE_PROFILES: { html: true },
  });
}
