/*
 * Shows in one short line how the design stands, from the saver's own state and the mail store,
 * and redraws when either changes.
 */
import { useStore } from 'zustand';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { useEditorText } from '#mail/editor/editor-texts.ts';
import type { DesignSaver } from '#mail/editor/saving/design-saver.ts';
import { formatTime } from '#rules/texts/formats.ts';

export function SaveStatus({ saver }: { saver: DesignSaver }) {
  const { t, language } = useEditorText();
  const isSaving = useStore(saver.state, (state) => state.isSaving);
  const hasChanges = mailBuilderStore(({ changes }) => changes > 0);
  const savedAt = mailBuilderStore((state) => state.savedAt);

  // The first case that holds wins: a save under way hides unsaved changes, and those hide the
  // time of the last save.
  function standing(): string {
    if (isSaving) return t('bSaving');
    if (hasChanges) return t('bUnsaved');
    if (!savedAt) return '';
    return t('bSavedAt', { time: formatTime(savedAt, language) });
  }
  return (
    <span className="mail-save-status" role="status">
      {standing()}
    </span>
  );
}
