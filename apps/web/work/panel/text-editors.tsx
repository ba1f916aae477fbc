/*
 * Edits a task's name and description in place, each over a draft that lies on top of the stored
 * text. The name is saved on leaving its field, the description only by its button. A successful
 * save calls back to mark the draft, which then stays visible until the reloaded task brings a
 * different text, so the old one does not flash up in between.
 */
import { type KeyboardEvent, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { MAX_DESCRIPTION_LENGTH, type WorkTaskDetail } from '#contracts/work.ts';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { PanelSection } from '#core/kit/page/panel-parts.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { useWorkText } from '#work/model/work-texts.ts';
import { OneLineArea } from '#work/parts/one-line-area.tsx';
import type { TaskEdit } from './use-task-writer.ts';

interface EditorProps {
  task: WorkTaskDetail;
  /**
   * The promise does not tell whether the save succeeded; only `onSaved` does, and it is what
   * marks the draft as saved.
   */
  disabled: boolean;
  /** Settles when the write has ended, also when it was refused. */
  onSave(edit: TaskEdit, onSaved: () => void): Promise<unknown>;
}

export function TaskTitleEditor({ task, disabled, onSave }: EditorProps) {
  const { t } = useText();
  const draft = useDraft(task.name);
  const heading = (
    <h2 className={disabled ? undefined : 'vk-visually-hidden'}>
      <bdi>{task.name}</bdi>
    </h2>
  );
  // Below the hooks, so that their order holds when the permission changes.
  if (disabled) return heading;

  // With "Plan" stored, " Plan " or an empty field falls back to "Plan" and sends nothing, while
  // "Plan B" is sent. Leaving the field again before the reload does not send a name already
  // marked as saved.
  function save() {
    const name = draft.text.trim();
    if (!name || name === task.name) draft.discard();
    else if (!draft.isSaved) void onSave({ name }, draft.markSaved);
  }

  return (
    <>
      {heading}
      <OneLineArea
        aria-label={t('taskName')}
        value={draft.text}
        onChange={draft.type}
        onBlur={save}
        onEnter={(field) => field.blur()}
        onEscape={(field) => {
          // Drawn at once, or leaving the field would still save what was typed.
          flushSync(draft.discard);
          // Leaving the field runs `save`, which now finds the stored name instead of the typed
          // one.
          field.blur();
        }}
      />
    </>
  );
}

export function TaskDescription({ task, disabled, onSave }: EditorProps) {
  const { t } = useText();
  const { w } = useWorkText();
  const draft = useDraft(task.description ?? '');
  const [state, setState] = useState<'resting' | 'editing' | 'saving'>('resting');
  const opener = useRef<HTMLButtonElement>(null);
  // At rest, unsaved typing is not passed off as stored. With "A" stored and "AB" typed, Escape
  // leaves "A" on the button and "AB" in the editor; after a save the button shows "AB" even
  // before the reload.
  const shown = draft.isSaved ? draft.text : task.description;

  function close() {
    // The opener is unmounted during editing, so it must be drawn before the next line can focus
    // it.
    flushSync(() => setState('resting'));
    // Removing the focused editor drops focus to the body. If the user has moved elsewhere
    // meanwhile, focus is left there.
    if (document.activeElement === document.body) opener.current?.focus();
  }

  async function save() {
    setState('saving');
    await onSave({ description: draft.text }, draft.markSaved);
    // Also reached after a refusal: the draft is then still unsaved and returns when the editor is
    // opened again.
    close();
  }

  // Unlike Escape, this gives up the typed text.
  function cancel() {
    draft.discard();
    close();
  }

  /** The panel stays open, and the text waits for the editor to be opened again. */
  function closeOnEscape(event: KeyboardEvent) {
    // An Escape pressed while an input method is composing belongs to the composition, not to the
    // editor.
    if (event.key !== 'Escape' || event.nativeEvent.isComposing) return;
    event.preventDefault();
    close();
  }

  return (
    <PanelSection title={w('wkDescription')}>
      {state === 'resting' ? (
        <button
          ref={opener}
          type="button"
          className="wk-task-description"
          dir={shown ? 'auto' : undefined}
          data-empty={!shown || undefined}
          disabled={disabled}
          onClick={() => setState('editing')}
        >
          {shown || w('wkDescriptionEmpty')}
        </button>
      ) : (
        <>
          <TextArea
            autoFocus
            className="wk-task-description-editor"
            aria-label={w('wkDescription')}
            maxLength={MAX_DESCRIPTION_LENGTH}
            readOnly={state === 'saving'}
            value={draft.text}
            onChange={draft.type}
            onKeyDown={closeOnEscape}
          />
          <Toolbar>
            <SecondaryButton size="sm" disabled={state === 'saving'} onClick={save}>
              {t('save')}
            </SecondaryButton>
            <Button size="sm" onClick={cancel}>
              {w('wkCancel')}
            </Button>
          </Toolbar>
        </>
      )}
    </PanelSection>
  );
}

/** Follows the stored text, except while something typed is unsaved: no reload takes that away. */
function useDraft(stored: string) {
  // Null follows the stored text, `text` alone is unsaved typing, and `savedOver` marks a finished
  // save. It holds the text that was stored before that save, not the new one.
  const [draft, setDraft] = useState<{ text: string; savedOver?: string } | null>(null);
  // Compared with undefined, since an empty stored text is a valid `savedOver`.
  const isSaved = draft?.savedOver !== undefined;
  // Set during render, so React renders again before showing anything. With "AB" saved over "A",
  // the draft goes as soon as "AB" arrives as stored; being null, it cannot trigger this again.
  if (isSaved && draft.savedOver !== stored) setDraft(null);
  return {
    text: draft?.text ?? stored,
    isSaved,
    // Makes a new object without `savedOver`, so typing after a save counts as unsaved again, and
    // `markSaved` can tell by identity that the draft has moved on.
    type: (text: string) => setDraft({ text }),
    discard: () => setDraft(null),
    // What was typed while the write was under way is not saved by it.
    markSaved: () =>
      setDraft((now) => (now && now === draft ? { ...now, savedOver: stored } : now)),
  };
}
