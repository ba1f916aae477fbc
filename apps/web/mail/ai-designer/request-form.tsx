/*
 * Collects a request with its mode and language and hands it to onAsk. The text is kept under a
 * key of the template, while mode and language are plain state and start afresh on mounting.
 * Sending empties the field at once, and a failure puts the text back. The button and the keyboard
 * shortcut both end in ask, which checks once more whether sending is allowed.
 */
import { type FormEvent, useRef, useState } from 'react';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { useKeptText } from '#core/kit/forms/use-kept-text.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useDesignerText } from './designer-texts.ts';
import type { Wishes } from './use-conversation.ts';

/**
 * Applied to the raw text on each change, so anything pasted beyond 4000 characters is cut off.
 */
const LONGEST_REQUEST = 4000;
/**
 * Counted after trimming: " a " has one character left and cannot be sent.
 */
const SHORTEST_REQUEST = 2;

interface RequestFormProps {
  templateId: string;
  busy: boolean;
  readOnly: boolean;
  /** False: it failed, and the request can be sent again. */
  onAsk(wishes: Wishes): Promise<boolean>;
}

export function RequestForm({ templateId, busy, readOnly, onAsk }: RequestFormProps) {
  const { t } = useDesignerText();
  const form = useRef<HTMLFormElement>(null);
  // Selecting a boolean means the form renders again when a document appears or goes, not on each
  // edit.
  const hasDocument = mailBuilderStore((state) => state.document !== null);
  const hasSelection = mailBuilderStore((state) => state.selection !== null);
  const [typed, setTyped] = useKeptText(`design/${templateId}/request`);
  const [mode, setMode] = useState<Wishes['mode']>('edit');
  const [language, setLanguage] = useState<Wishes['language']>('auto');
  const intent = typed.trim();
  // Blocks sending, not typing: the field is disabled only for read-only use, so the next request
  // can be written while one is running.
  const isBlocked = busy || readOnly || !hasDocument || intent.length < SHORTEST_REQUEST;

  async function ask(event: FormEvent) {
    event.preventDefault();
    // The disabled button does not cover the shortcut, because requestSubmit fires the submit
    // event regardless.
    if (isBlocked) return;
    setTyped(undefined);
    // typed is still the text as it was when sent. If "Make it green" fails and the field is
    // empty, it returns; if "Add a" was typed meanwhile, that stays.
    if (!(await onAsk({ intent, mode, language }))) setTyped((since) => since || typed);
  }

  return (
    <form ref={form} className="app-form" onSubmit={ask}>
      <p className="app-note">{t(hasSelection ? 'lndSelected' : 'lndSelectedNone')}</p>
      <Field label={t('lndInputLabel')}>
        <TextArea
          rows={3}
          placeholder={t('lndInputPlaceholder')}
          value={typed}
          onChange={(text) => setTyped(text.slice(0, LONGEST_REQUEST))}
          disabled={readOnly}
          onKeyDown={(event) => {
            // Plain Enter still makes a new line; only Ctrl or Cmd with Enter sends.
            if (event.key !== 'Enter' || !(event.ctrlKey || event.metaKey)) return;
            event.preventDefault();
            // Unlike submit(), requestSubmit() fires the submit event, so ask runs here as well.
            form.current?.requestSubmit();
          }}
        />
      </Field>
      <div className="mail-designer-choices">
        <Field label={t('lndProposal')}>
          <Select
            value={mode}
            onChange={setMode}
            options={[
              { value: 'edit', label: t('lndModeEdit') },
              { value: 'create', label: t('lndModeCreate') },
              { value: 'variations', label: t('lndModeVariations') },
            ]}
          />
        </Field>
        <Field label={t('lndLanguage')}>
          <Select
            value={language}
            onChange={setLanguage}
            options={[
              { value: 'auto', label: t('lndLanguageAuto') },
              { value: 'en', label: t('lndLanguageEn') },
              { value: 'ar', label: t('lndLanguageAr') },
            ]}
          />
        </Field>
      </div>
      <PrimaryButton type="submit" disabled={isBlocked}>
        {t(busy ? 'lndWorking' : 'lndSend')}
      </PrimaryButton>
    </form>
  );
}
