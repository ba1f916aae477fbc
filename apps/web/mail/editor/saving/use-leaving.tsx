/*
 * Offers two ways out of the editor: going back, which asks first while edits are unsaved, and
 * saving before leaving. Both reach `quit` once nothing is left to save, and that either navigates
 * or raises the question about what was sent with the earlier design. The caller renders the one
 * dialog returned, in which that question goes before the confirmation.
 */
import { useEffect, useState } from 'react';
import { useNavigate } from 'react-router';
import { useLatest } from '#core/async/use-latest.ts';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import type { DesignSaver } from './design-saver.ts';
import { SentAsBeforeDialog } from './sent-as-before-dialog.tsx';

/** The ways out of the editor; `path` is where they lead. */
export function useLeaving(saver: DesignSaver, path: string) {
  const { t } = useEditorText();
  const navigate = useNavigate();
  const { ask, dialog } = useConfirm();
  const latest = useLatest();
  const [isQuitting, setQuitting] = useState(false);
  const [isAsking, setAsking] = useState(false);
  // Held from the first render, as a save replaces the saver's template: opened at version 7 and
  // saved as 8, `quit` may ask; still at 7, it navigates.
  const [openedVersion] = useState(() => saver.state.getState().template.version);

  function quit() {
    const { version, sentAsBefore = [] } = saver.state.getState().template;
    if (version !== openedVersion && sentAsBefore.length > 0) setAsking(true);
    else navigate(path);
  }

  useEffect(() => {
    const shown = new AbortController();
    const hold = (event: Event) => {
      if (mailBuilderStore.getState().changes > 0) event.preventDefault();
    };
    window.addEventListener('beforeunload', hold, { signal: shown.signal });
    return () => shown.abort();
  }, []);

  function goBack() {
    if (mailBuilderStore.getState().changes === 0) return quit();
    ask(
      { title: t('bUnsaved'), lead: t('bLeaveUnsaved'), confirm: t('bLeave'), danger: true },
      () => {
        // Must come before navigating: the `leave` at unmount would send the edits, but returns at
        // once when the saver has already been left.
        saver.leave({ losingEdits: true });
        navigate(path);
      },
    );
  }

  async function saveAndQuit() {
    const signal = latest.begin();
    setQuitting(true);
    await saver.save();
    // Who has left by another way meanwhile is not called back.
    if (signal.aborted) return;
    setQuitting(false);
    // A failure, a conflict or edits made during the save keep the editor open.
    if (saver.isSettled()) quit();
  }
  const question = isAsking && (
    <SentAsBeforeDialog
      saver={saver}
      onStay={() => setAsking(false)}
      onLeave={() => navigate(path)}
    />
  );
  return { goBack, saveAndQuit, isQuitting, dialog: question || dialog };
}
