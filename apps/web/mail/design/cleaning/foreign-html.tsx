import { useMemo } from 'react';
import { sanitizeDisplayHtml } from './display-html.ts';
import './foreign-html.css';

/** Shows HTML that others wrote. Whatever its styles say, it stays inside its own box. */
export function ForeignHtml({ html, className = '' }: { html: string; className?: string }) {
  const clean = useMemo(() => ({ __html: sanitizeDisplayHtml(html) }), [html]);
  return <div className={`foreign-html ${className}`} dangerouslySetInnerHTML={clean} />;
}
