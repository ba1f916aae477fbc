/*
 * Asks for the name, kind, editing mode and starting point of a new mail template, creates it and
 * leads on to its editor. The choices live in local state and are put together into one request
 * when the dialog is confirmed. The starting point decides which extra field is shown and which
 * extra property is sent. The gallery resource is set up together with the dialog, not at the
 * moment the gallery is chosen.
 */
import { useState } from 'react';
import { useSearchParams } from 'react-router';
import type { MailKind } from '#contracts/mail/design/templates.ts';
import { useAction } from '#core/async/use-action.ts';
import { ConfirmDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { RadioGroup } from '#core/kit/forms/field-groups.tsx';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { TextArea, TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { announceNews } from '#core/live/use-news.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { mailLanguage } from '#mail/kit/mail-language.ts';
import { useTemplateText } from './template-texts.ts';
import { useOpenTemplate, useTemplatesApi } from './templates-api.ts';

type Start = 'blank' | 'gallery' | 'html';
type Mode = 'builder' | 'code';

export function NewMailTemplateDialog({ onClose }: { onClose(): void }) {
  const { t, language } = useTemplateText();
  const api = useTemplatesApi();
  const open = useOpenTemplate();
  const isWithAi = useSearchParams()[0].get('ai') === '1';
  const gallery = useResource(() => api.gallery(), [api]);
  const { run, busy, error } = useAction();
  const [name, setName] = useState('');
  const [kind, setKind] = useState<MailKind>('marketing');
  const [chosenMode, setMode] = useState<Mode>('builder');
  const [start, setStart] = useState<Start>('blank');
  const [galleryKey, setGalleryKey] = useState<string | null>(null);
  const [html, setHtml] = useState('');
  // Derived rather than stored, so that pasted HTML forces code mode without losing the earlier
  // choice: with 'builder' chosen, picking 'html' gives 'code', and going back to 'blank' gives
  // 'builder' again.
  const mode = start === 'html' ? 'code' : chosenMode;

  // Sends just what belongs to the chosen start. Spreading `false` adds no property, so HTML that
  // was pasted before switching back to 'blank' stays in the state but is left out of the request.
  // The category follows from the kind and not from the start: a marketing template begins as
  // 'blank' even when it comes from the gallery.
  function create() {
    const template = {
      name: name.trim(),
      kind,
      mode,
      ...mailLanguage(language),
      category: kind === 'transactional' ? 'transactional' : 'blank',
      ...(start === 'gallery' && { fromGallery: galleryKey ?? '' }),
      ...(start === 'html' && { html }),
    } as const;
    // The dialog may be closed meanwhile: the list behind it then looks for itself.
    void run(() => api.create(template).finally(announceNews), {
      // The editor needs the id from the answer, so it is opened here and not before. An address
      // with ?ai=1 hands the flag on to the editor; any other value of `ai` is dropped.
      onDone: (made) => open(made, isWithAi ? '?ai=1' : ''),
    });
  }

  // A name made of spaces counts as missing, because the trimmed name is what gets sent. The mode
  // select is disabled for pasted HTML, where a choice would have no effect.
  return (
    <ConfirmDialog
      size="md"
      title={t('newTemplate')}
      confirm={t(busy ? 'saving' : 'create')}
      disabled={!name.trim()}
      onConfirm={create}
      {...{ busy, error, onClose }}
    >
      <Field label={t('name')}>
        <TextInput
          required
          dir="auto"
          maxLength={180}
          value={name}
          onChange={setName}
          data-autofocus
        />
      </Field>
      <Field label={t('kind')}>
        <Select
          value={kind}
          onChange={setKind}
          options={[
            { value: 'marketing', label: t('kind_marketing') },
            { value: 'transactional', label: t('kind_transactional') },
          ]}
        />
      </Field>
      {kind === 'transactional' && <p className="app-note">{t('transactionalTemplatesHint')}</p>}
      <Field label={t('bMode')}>
        <Select
          value={mode}
          onChange={setMode}
          disabled={start === 'html'}
          options={[
            { value: 'builder', label: t('bModeBuilder') },
            { value: 'code', label: t('bModeCode') },
          ]}
        />
      </Field>
      <RadioGroup<Start>
        label={t('startFrom')}
        value={start}
        onChange={setStart}
        options={[
          { value: 'blank', label: t('startBlank') },
          { value: 'gallery', label: t('startGallery') },
          { value: 'html', label: t('startHtml') },
        ]}
      />
      {start === 'gallery' && (
        <RecordSelect
          required
          label={t('templatesGallery')}
          value={galleryKey}
          onChange={setGalleryKey}
          options={gallery.data?.items.map((design) => ({
            id: design.key,
            name: design.name[language],
          }))}
        />
      )}
      {start === 'html' && (
        <Field label={t('pasteHtml')}>
          <TextArea required rows={8} dir="ltr" value={html} onChange={setHtml} />
        </Field>
      )}
    </ConfirmDialog>
  );
}
