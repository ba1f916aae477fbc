/*
 * Lets someone paste HTML, has the service check it, and passes on the cleaned version. The order
 * is fixed: Apply stays disabled until a check has answered for exactly the text now in the field.
 * What goes to onApply is the HTML from the answer, not what was typed.
 */
import { useState } from 'react';
import type { HtmlImportCheck } from '#contracts/mail/design/design-preview.ts';
import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { useDialogText } from './dialog-texts.ts';
import { useDialogsApi } from './dialogs-api.ts';
import { removedItemTexts } from './removed-items.ts';
import './dialogs.css';

interface HtmlImportDialogProps {
  /** Gets the cleaned HTML. */
  onApply(html: string): void;
  onClose(): void;
}

export function HtmlImportDialog({ onApply, onClose }: HtmlImportDialogProps) {
  const { t } = useDialogText();
  const api = useDialogsApi();
  const { run, busy, error } = useAction();
  const [html, setHtml] = useState('');
  // The text that was checked is kept beside its answer, so the two can be compared with the field
  // on each render.
  const [checked, setChecked] = useState<{ html: string; result: HtmlImportCheck }>();
  // An answer that comes after more was typed is about something else.
  const result = checked?.html === html ? checked.result : undefined;

  const check = () =>
    run(() => api.checkHtml({ html }), {
      // Here html is the value from the render that started the check, so it is the text that was
      // sent even if the field has changed by now.
      onDone: (answer) => setChecked({ html, result: answer }),
    });

  return (
    <Dialog
      size="lg"
      title={t('bImportHtml')}
      lead={t('bImportLead')}
      closeLabel={t('close')}
      onClose={onClose}
      footer={
        <>
          <SecondaryButton onClick={onClose}>{t('cancel')}</SecondaryButton>
          <SecondaryButton disabled={busy || !html.trim()} onClick={() => void check()}>
            {t('bImportCheck')}
          </SecondaryButton>
          <PrimaryButton disabled={!result} onClick={() => result && onApply(result.html)}>
            {t('bImportApply')}
          </PrimaryButton>
        </>
      }
    >
      <Field label={t('bImportPaste')}>
        <TextArea
          className="mail-html-source"
          rows={12}
          dir="ltr"
          spellCheck={false}
          value={html}
          onChange={setHtml}
          data-autofocus
        />
      </Field>
      <InlineError error={error} />
      {result && <CheckResult result={result} />}
    </Dialog>
  );
}

function CheckResult({ result }: { result: HtmlImportCheck }) {
  const { t } = useDialogText();
  // Entries with a count of zero are already dropped, so an empty list means nothing was removed
  // and the line saying so can be shown.
  const removed = removedItemTexts(result.removed);
  return (
    <div className="mail-import-result" role="status">
      {result.warnings.length > 0 && (
        <FoundList title={t('bImportWarnings')} items={result.warnings} />
      )}
      {removed.length > 0 ? (
        <FoundList title={t('bImportRemoved')} items={removed} />
      ) : (
        <p>{t('bImportClean')}</p>
      )}
      {!result.convertible && <p className="app-note">{t('bImportNotConvertible')}</p>}
    </div>
  );
}

/**
 * Draws a heading even for an empty list, so callers check the length first.
 */
function FoundList({ title, items }: { title: string; items: readonly string[] }) {
  return (
    <>
      <strong>{title}</strong>
      <ul>
        {items.map((item) => (
          <li key={item}>{item}</li>
        ))}
      </ul>
    </>
  );
}
