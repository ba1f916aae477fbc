/*
 * Loads the large code editor on demand and shows a short note until it has arrived. Only its
 * props type is imported directly, which leaves nothing to load at run time.
 */
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import type { CodeEditorProps } from './code-editor.tsx';
import './code.css';

const HtmlCodeEditor = lazyPage<'HtmlCodeEditor', CodeEditorProps>(
  () => import('./code-editor.tsx'),
  'HtmlCodeEditor',
);

/** Fetched when it is first shown. */
export function CodeEditor(props: CodeEditorProps) {
  const { t } = useEditorText();
  return (
    <PageBoundary loading={<p className="app-note">{t('bCodeLoading')}</p>}>
      <HtmlCodeEditor {...props} />
    </PageBoundary>
  );
}
