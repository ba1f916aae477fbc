/*
 * Gathers the messages that stand above the canvas: read-only state, missing unsubscribe link,
 * refused edits, mode switches, failed saves and conflicts. Most are derived on each render from
 * the builder store, the saver's store or the props, so they vanish once their cause does. The
 * only thing remembered here is the set of own edits put aside when someone reloads after a
 * conflict, which can be brought back later.
 */
import { X } from 'lucide-react';
import { type ReactNode, useRef, useState } from 'react';
import { useStore } from 'zustand';
import type { MailTemplate } from '#contracts/mail/design/templates.ts';
import { type DisplayableError, describeApiError } from '#core/errors/errors.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { RelyingLinks } from '#core/kit/forms/relying-links.tsx';
import { useFocusReturn } from '#core/kit/layers/use-focus-trap.ts';
import { Button, IconButton, PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import type { Tone } from '#core/kit/styles/tone.ts';
import { useMay } from '#core/session/workspace.tsx';
import { importSentence } from '#mail/design/import/import-report-texts.ts';
import type { EditorRefusal } from '#mail/design/store/editing-and-undo.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import type { ModeSwitch } from '#mail/editor/code/use-mode-switch.ts';
import { type EditorTextKey, useEditorText } from '#mail/editor/editor-texts.ts';
import type { DesignSaver } from '#mail/editor/saving/design-saver.ts';
import type { KeptEdits } from '#mail/editor/saving/kept-edits.ts';
import { useSendLatest } from '#mail/editor/saving/use-send-latest.ts';
import { useReadOnly } from '#mail/editor/use-read-only.ts';
import { hasUnsubscribe, UNSUBSCRIBE_TOKEN } from '#rules/mail/design/document-rules.ts';
import './notes.css';

/**
 * Covers each refusal code the store can give, so a new code without a text fails to compile.
 */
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
  onOpen(template: MailTemplate, edits?: KeptEdits): void;
}

/** Between the bar and the canvas: each stands there only while it holds. */
export function Notes({ saver, modes, notice, error, onOpen }: NotesProps) {
  const { t, language } = useEditorText();
  const readOnly = useReadOnly();
  const isInBuilder = mailBuilderStore(({ meta }) => meta.mode === 'builder');
  const refusal = mailBuilderStore((state) => state.refusal);
  // The selector returns only a boolean, so typing redraws the notes just when the answer flips.
  // Mail of another kind is not checked; code mode searches the HTML for the token, the builder
  // asks its document, and a document that is still null gives no warning.
  const lacksUnsubscribe = mailBuilderStore(({ meta, document }) => {
    if (meta.kind !== 'marketing') return false;
    if (meta.mode === 'code') return !UNSUBSCRIBE_TOKEN.test(meta.html);
    return document !== null && !hasUnsubscribe(document);
  });
  const { failure, hasConflict } = useStore(saver.state);
  // Filled on reload and emptied when the edits are brought back or the note is closed. Nothing
  // else here holds them, so closing the note gives them up.
  const [setAside, setSetAside] = useState<KeptEdits | null>(null);
  const problem = failure === null ? null : describeApiError(failure, language);
  const switching = { code: 'bSwitchingToCode', builder: 'bReturningToBuilder' } as const;

  /** The same question as before then stands over them. */
  async function bringBack(edits: KeptEdits) {
    // Saves what was written since the reload first, because opening the kept edits replaces what
    // the editor shows.
    await saver.save({ autosave: true });
    // If the save has not settled, everything stays as it is: the note and the edits remain, and
    // the button can be pressed again.
    if (!saver.isSettled()) return;
    setSetAside(null);
    // Else it would take them for its own last edits, and send them.
    saver.leave();
    // The template is read from the saver after the save and not before, so the edits are laid
    // over its newest state.
    onOpen(saver.state.getState().template, edits);
  }
  return (
    <div className="mail-notes">
      {readOnly && <Note tone="info">{t('bReadOnly')}</Note>}
      <SentAsBeforeNote saver={saver} />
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
      {hasConflict && (
        <ConflictBanner
          saver={saver}
          onReload={(latest) => {
            // Own edits are taken before the other version opens; afterwards the saver could no
            // longer be relied on to have them.
            setSetAside(saver.ownEdits());
            onOpen(latest);
          }}
        />
      )}
      {setAside && !hasConflict && (
        <Note
          tone="info"
          onClose={() => setSetAside(null)}
          action={
            <SecondaryButton size="sm" onClick={() => void bringBack(setAside)}>
              {t('bBringBack')}
            </SecondaryButton>
          }
        >
          {t('bSetAside')}
        </Note>
      )}
    </div>
  );
}

/** Stands there from the first edit, since one may leave before it is saved, until readers get it. */
function SentAsBeforeNote({ saver }: { saver: DesignSaver }) {
  const { t } = useEditorText();
  // Without this right the button is left out and another sentence is shown, but the mails
  // concerned are still listed.
  const mayApprove = useMay()('marketing.approve');
  const { send, busy, error } = useSendLatest(saver);
  // A template may come without either list, and then counts as having no senders.
  const { sentAsIs = [], sentAsBefore = [] } = useStore(saver.state, ({ template }) => template);
  const isEdited = mailBuilderStore(({ changes }) => changes > 0);
  // With 0 changes the senders already behind the saved design are named. From the first change on
  // it is those still in step with it, since this edit is about to leave them behind.
  const senders = isEdited ? sentAsIs : sentAsBefore;
  if (senders.length === 0) return null;
  const button = mayApprove && (
    <SecondaryButton size="sm" disabled={busy} onClick={() => void send()}>
      {t('bSendLatest')}
    </SecondaryButton>
  );
  return (
    <>
      <Note tone="warning" action={button}>
        {t(mayApprove ? 'bSentAsBefore' : 'bSentAsBeforeAsk')} <RelyingLinks records={senders} />
      </Note>
      <InlineError error={error} />
    </>
  );
}

interface ConflictBannerProps {
  saver: DesignSaver;
  onReload(latest: MailTemplate): void;
}

function ConflictBanner({ saver, onReload }: ConflictBannerProps) {
  const { t } = useEditorText();

  // If the other version cannot be read, nothing is opened or set aside, and the banner stays with
  // both choices.
  async function reload() {
    const latest = await saver.readTheirs();
    if (latest) onReload(latest);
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
  /**
   * An alert is read out by screen readers at once, a status only when they are idle; failures and
   * conflicts use the first.
   */
  isAlert?: boolean;
  action?: ReactNode;
  /**
   * Left out where a note ends only with its cause, and then no close button is drawn.
   */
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
