import { X } from 'lucide-react';
import { type ReactNode, useRef } from 'react';
import { useStore } from 'zustand';
import type { MailTemplate } from '#contracts/mail/design/templates.ts';
import { type DisplayableError, describeApiError } from '#core/errors/errors.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { useFocusReturn } from '#core/kit/layers/use-focus-trap.ts';
import { Button, IconButton, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { importSentence } from '#mail/design/import/import-report-texts.ts';
import type { EditorRefusal } from '#mail/design/store/editing-and-undo.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import type { ModeSwitch } from '#mail/editor/code/use-mode-switch.ts';
import { type EditorTextKey, useEditorText } from '#mail/editor/editor-texts.ts';
import type { DesignSaver } from '#mail/editor/saving/design-saver.ts';
import { useReadOnly } from '#mail/editor/use-read-only.ts';
import { hasUnsubscribe, UNSUBSCRIBE_TOKEN } from '#rules/mail/design/document-rules.ts';
import './notes.css';

const REFUSALS: Record<EditorRefusal['code'], EditorTextKey> = {
  protected: 'stProtectedRefused',
  limit: 'stLimitReached',
  invalid_target: 'stDropRefused',
};

interface NotesProps {
  saver: DesignSaver;
  modes: ModeSwitch;
  notice: string | null;
  /** Of an export or a dropped picture. */
  error: DisplayableError | null;
  onReload(latest: MailTemplate): void;
}

/** Between the bar and the canvas: each stands there only while it holds. */
export function Notes({ saver, modes, notice, error, onReload }: NotesProps) {
  const { t, language } = useEditorText();
  const readOnly = useReadOnly();
  const isInBuilder = mailBuilderStore(({ meta }) => meta.mode === 'builder');
  const refusal = mailBuilderStore((state) => state.refusal);
  const lacksUnsubscribe = mailBuilderStore(({ meta, document }) => {
    if (meta.kind !== 'marketing') return false;
    if (meta.mode === 'code') return !UNSUBSCRIBE_TOKEN.test(meta.html);
    return document !== null && !hasUnsubscribe(document);
  });
  const { failure, hasConflict } = useStore(saver.state);
  const problem = failure === null ? null : describeApiError(failure, language);
  const switching = { code: 'bSwitchingToCode', builder: 'bReturningToBuilder' } as const;
  return (
    <div className="mail-notes">
      {readOnly && <Note tone="info">{t('bReadOnly')}</Note>}
      {lacksUnsubscribe && <Note tone="warning">{t('bNoUnsubscribe')}</Note>}
      {refusal && (
        <Note tone="warning" onClose={mailBuilderStore.getState().clearRefusal}>
          {t(REFUSALS[refusal.code])}
        </Note>
      )}
      {notice && <Note tone="success">{notice}</Note>}
      {modes.target && <Note tone="info">{t(switching[modes.target])}</Note>}
      {modes.error && (
        <Note tone="danger" isAlert>
          {modes.error}
        </Note>
      )}
      {modes.note && isInBuilder && (
        <Note
          tone="success"
          onClose={modes.dropNote}
          action={
            <SecondaryButton size="sm" onClick={modes.undoReturn}>
              {t('rtUndo')}
            </SecondaryButton>
          }
        >
          {importSentence(modes.note.report, language)}
        </Note>
      )}
      {problem && (
        <Note tone="danger" isAlert>
          {t('bSaveError')} {problem.message} <small dir="ltr">{problem.reference}</small>
        </Note>
      )}
      <InlineError error={error} />
      {hasConflict && <ConflictBanner saver={saver} onReload={onReload} />}
    </div>
  );
}

function ConflictBanner({ saver, onReload }: Pick<NotesProps, 'saver' | 'onReload'>) {
  const { t } = useEditorText();

  async function reload() {
    const latest = await saver.readTheirs();
    if (!latest) return;
    const { document: own } = mailBuilderStore.getState();
    onReload(latest);
    // "Undo" brings the own design back.
    if (own) mailBuilderStore.setState({ past: [own] });
  }
  const choice = (
    <>
      <Button size="sm" onClick={() => void reload()}>
        {t('bConflictReload')}
      </Button>
      <PrimaryButton size="sm" onClick={() => void saver.keepMine()}>
        {t('bConflictKeep')}
      </PrimaryButton>
    </>
  );
  return (
    <Note tone="warning" isAlert action={choice}>
      <b>{t('bConflictTitle')}</b> {t('bConflictLead')}
    </Note>
  );
}

interface NoteProps {
  tone: Tone;
  isAlert?: boolean;
  action?: ReactNode;
  onClose?: () => void;
  children: ReactNode;
}

function Note({ tone, isAlert, action, onClose, children }: NoteProps) {
  const { t } = useEditorText();
  const note = useRef<HTMLDivElement>(null);
  useFocusReturn(note);
  return (
    <div ref={note} className="mail-note" role={isAlert ? 'alert' : 'status'} data-tone={tone}>
      <p>{children}</p>
      {action}
      {onClose && <IconButton size="sm" label={t('close')} icon={<X />} onClick={onClose} />}
    </div>
  );
}
