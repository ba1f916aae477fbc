/*
 * The code side of the editor: a toolbar, the HTML editor, the renderer's notes and an import
 * dialog. The text lives in `meta.html` of the builder store. Typing, formatting and importing all
 * write it there through `setMeta`, and the new value comes back to the editor as its `value`.
 * Saving and returning to the blocks belong to the caller, which passes them in.
 */
import { FileInput, LayoutTemplate, WandSparkles } from 'lucide-react';
import { useState } from 'react';
import { useFocusReturn } from '#core/kit/layers/use-focus-trap.ts';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { HtmlImportDialog } from '#mail/editor/dialogs/html-import-dialog.tsx';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { useReadOnly } from '#mail/editor/use-read-only.ts';
import { formatHtml } from './format-html.ts';
import { CodeEditor } from './lazy-code-editor.tsx';
import { useRendererNotes } from './use-renderer-notes.ts';

interface CodeViewProps {
  /**
   * Undefined where saving is not offered; the code editor then binds no key for it.
   */
  onSave: (() => void) | undefined;
  onReturn(): void;
  /**
   * True while the HTML is being turned back into blocks. The return button is disabled meanwhile
   * and shows another label.
   */
  isReturning: boolean;
}

export function CodeView({ onSave, onReturn, isReturning }: CodeViewProps) {
  const { t } = useEditorText();
  const readOnly = useReadOnly();
  const html = mailBuilderStore(({ meta }) => meta.html);
  // Taken with `getState`, which subscribes to nothing: the selector above is what redraws this
  // view when the HTML changes.
  const { setMeta } = mailBuilderStore.getState();
  const [isImporting, setImporting] = useState(false);
  useFocusReturn();
  return (
    <div className="mail-code">
      <Toolbar
        end={
          <PrimaryButton
            icon={<LayoutTemplate />}
            disabled={readOnly || isReturning}
            onClick={onReturn}
          >
            {t(isReturning ? 'bReturningToBuilder' : 'bReturnToBuilder')}
          </PrimaryButton>
        }
      >
        <SecondaryButton
          icon={<WandSparkles />}
          disabled={readOnly}
          onClick={() => setMeta({ html: formatHtml(html) })}
        >
          {t('bFormat')}
        </SecondaryButton>
        <SecondaryButton
          icon={<FileInput />}
          disabled={readOnly}
          onClick={() => setImporting(true)}
        >
          {t('bImportHtml')}
        </SecondaryButton>
      </Toolbar>
      <CodeEditor
        label={t('bHtmlCode')}
        value={html}
        onChange={(written) => setMeta({ html: written })}
        readOnly={readOnly}
        onSave={onSave}
      />
      <RendererNotes />
      <p className="app-note">{t('bCodeShortcuts')}</p>
      <p className="app-note">{t('stCodeHonest')}</p>
      {isImporting && (
        <HtmlImportDialog
          onClose={() => setImporting(false)}
          onApply={(imported) => {
            // The import replaces the whole code, not just the selected part.
            setMeta({ html: imported });
            setImporting(false);
          }}
        />
      )}
    </div>
  );
}

/**
 * Holds the request for the notes, so that a late answer redraws this callout and not the editor
 * beside it.
 */
function RendererNotes() {
  const { t } = useEditorText();
  const { warnings, removed } = useRendererNotes();
  if (warnings.length === 0 && removed.length === 0) return null;
  // Two scripts and one form, for example, become "script ×2, form ×1". An empty list gives an
  // empty text, and its paragraph is left out.
  const items = removed.map(({ what, count }) => `${what} ×${count}`).join(', ');
  return (
    <Callout tone="warning">
      <b>{t('bCodeWarnings')}</b>
      {warnings.map((warning) => (
        <p key={warning}>{warning}</p>
      ))}
      {items && <p>{t('bPreviewRemoved', { items })}</p>}
    </Callout>
  );
}
