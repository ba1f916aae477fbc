/*
 * Edits the subject and the preheader straight in the builder store, with no draft or save step
 * here. Both are capped at the campaign lengths and cannot be typed into when the editor is
 * read-only.
 */
import { CAMPAIGN_LENGTHS } from '#contracts/mail/mail-limits.ts';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import { useReadOnly } from '#mail/editor/use-read-only.ts';

/** What a mailbox shows of the mail before it is opened. */
export function FactsRow() {
  const { t } = useEditorText();
  const readOnly = useReadOnly();
  // One selector for each text returns a plain string, so the row redraws when that string changes
  // and not on each edit of the design.
  const subject = mailBuilderStore(({ meta }) => meta.subject);
  const preheader = mailBuilderStore(({ meta }) => meta.preheader);
  // Taken from the store without subscribing, as an action is only called and never shown.
  const { setMeta } = mailBuilderStore.getState();
  return (
    <div className="mail-editor-facts">
      <Field label={t('bSubject')}>
        <TextInput
          dir="auto"
          placeholder={t('bSubjectHint')}
          value={subject}
          onChange={(text) => setMeta({ subject: text })}
          maxLength={CAMPAIGN_LENGTHS.subject}
          readOnly={readOnly}
        />
      </Field>
      <Field label={t('bPreheader')}>
        <TextInput
          dir="auto"
          placeholder={t('bPreheaderHint')}
          value={preheader}
          onChange={(text) => setMeta({ preheader: text })}
          maxLength={CAMPAIGN_LENGTHS.preheader}
          readOnly={readOnly}
        />
      </Field>
    </div>
  );
}
