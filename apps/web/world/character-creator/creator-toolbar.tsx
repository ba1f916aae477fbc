/*
 * Shows the tools for undo, redo, reset and saving, and puts a question about unsaved changes in
 * their place when the person is about to leave. Both bars act through the history and saving
 * objects handed in by the parent and keep no edit state themselves. While isLeaving is set the
 * tools are hidden and the question is mounted, holding the focus and answering Escape.
 */
import { Redo2, RotateCcw, Undo2 } from 'lucide-react';
import { useId, useRef } from 'react';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { useFocusTrap } from '#core/kit/layers/use-focus-trap.ts';
import { Button, IconButton, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { useCharacterText } from '#world/character-creator/character-texts.ts';
import type { AppearanceHistory } from './history.ts';
import { resetLook } from './look-changes.ts';
import type { Saving } from './use-saving.ts';

interface ToolbarProps {
  history: AppearanceHistory;
  saving: Saving;
}

export function CreatorToolbar({ history, saving }: ToolbarProps) {
  return (
    <>
      <Tools history={history} saving={saving} />
      {saving.isLeaving && <LeaveQuestion saving={saving} />}
    </>
  );
}

function Tools({ history, saving }: ToolbarProps) {
  const { t } = useCharacterText();
  // The reset is committed like an edit, with resetLook as the function that turns the present
  // look into the new one, so it can be undone.
  return (
    // Hidden, not removed: the focus returns to where it was when the person keeps editing.
    <div
      className="cc-toolbar"
      role="toolbar"
      aria-label={t('characterTitle')}
      hidden={saving.isLeaving}
    >
      <IconButton
        label={`${t('undo')} (Ctrl+Z)`}
        icon={<Undo2 />}
        disabled={!history.canUndo}
        onClick={history.undo}
      />
      <IconButton
        label={`${t('redo')} (Ctrl+Y)`}
        icon={<Redo2 />}
        disabled={!history.canRedo}
        onClick={history.redo}
      />
      <Button variant="ghost" icon={<RotateCcw />} onClick={() => history.commit(resetLook)}>
        <span className="cc-wide-only">{t('resetLook')}</span>
      </Button>
      <span className="cc-status" role="status" aria-live="polite" data-dirty={saving.isDirty}>
        {t(saving.isDirty ? 'unsaved' : 'upToDate')}
      </span>
      <SaveButton saving={saving} label={t('saveAppearance')} />
    </div>
  );
}

function LeaveQuestion({ saving }: { saving: Saving }) {
  const { t } = useCharacterText();
  const bar = useRef<HTMLDivElement>(null);
  const titleId = useId();
  useFocusTrap(bar);
  // Escape means "keep editing" here, except while a save is running, when it is passed on as
  // another request to close.
  useEscape(saving.isSaving ? saving.requestClose : saving.keepEditing, 'modal');
  return (
    <div ref={bar} className="cc-toolbar cc-leave" role="alertdialog" aria-labelledby={titleId}>
      <strong id={titleId}>{t('leaveTitle')}</strong>
      <Button onClick={saving.keepEditing}>{t('keepEditing')}</Button>
      <Button variant="danger" onClick={saving.discard}>
        {t('discard')}
      </Button>
      <SaveButton saving={saving} label={t('saveNow')} />
    </div>
  );
}

/**
 * Serves both bars, which differ only in the label. It is disabled during a save, so a second
 * click cannot start another one.
 */
function SaveButton({ saving, label }: { saving: Saving; label: string }) {
  const { t } = useCharacterText();
  return (
    <PrimaryButton disabled={saving.isSaving} onClick={saving.save}>
      {saving.isSaving ? t('saving') : label}
    </PrimaryButton>
  );
}
