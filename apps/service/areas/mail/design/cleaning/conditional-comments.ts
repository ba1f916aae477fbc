/** What one mail program alone reads, as "<!--[if mso]> … <![endif]-->". */
const CONDITIONAL = /<!--\[if [\w !&|()]+\]>(?:(?!-->|--!>|<!--)[\s\S])*?<!\[endif\]-->/g;
/** Private characters, which stand for nothing in any text. */
const PLACE = /\ue000(\d+)\ue001/g;
const RUNNING = /<\s*(script|iframe|object|embed|link|meta)\b|\son\w+\s*=|script\s*:/i;

/**
 * Cleaning drops comments, and with them the tables by which that program keeps a layout. They are
 * taken out before, and go back only between tags: in an attribute their quotes would end it.
 */
export function keepingConditionals(html: string, clean: (html: string) => string): string {
  const kept: string[] = [];
  const marked = html.replace(/[\ue000\ue001]/g, '').replace(CONDITIONAL, (comment) => {
    if (RUNNING.test(comment)) return '';
    kept.push(comment);
    return `\ue000${kept.length - 1}\ue001`;
  });
  return clean(marked).replace(/<[^>]*>|\ue000\d+\ue001/g, (part) =>
    part.replace(PLACE, (_, at: string) => (part.startsWith('<') ? '' : (kept[Number(at)] ?? ''))),
  );
}
