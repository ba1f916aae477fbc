import { type KeyboardEvent, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { WorkTaskDetail } from '#contracts/work/work.ts';
import { MAX_DESCRIPTION_LENGTH } from '#contracts/work/work-limits.ts';
import { leaveField } from '#core/browser/use-heading-focus.ts';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { WrittenText } from '#core/kit/page/written-text.tsx';
import { PanelSection } from '#core/kit/panels/panel-parts.tsx';
import { hasCode, isRefusal } from '#core/service/api-error.ts';
import { useText } from '#core/texts/dictionary.ts';
import { OneLineArea } from '#work/layout/one-line-area.tsx';
import { useWorkText } from '#work/texts/work-texts.ts';
import type { TaskWriter } from './use-task-writer.ts';

type EditorState = 'resting' | 'editing' | 'saving';

interface EditorProps {
  task: WorkTaskDetail;
  disabled: boolean;
  onSave: TaskWriter['save'];
}

export function TaskTitleEditor({ task, disabled, onSave }: EditorProps) {
  const { t } = useText();
  const draft = useDraft(task, 'name');
  const [state, setState] = useState<EditorState>('resting');
  const heading = (
    <h2 className={disabled ? undefined : 'vk-visually-hidden'}>
      <bdi>{task.name}</bdi>
    </h2>
  );
  if (disabled) return heading;

  async function save() {
    const name = draft.text.trim();
    setState('saving');
    if (!name || name === draft.stored.trim()) draft.discard();
    else await onSave({ name }, draft);
    setState((now) => (now === 'saving' ? 'resting' : now));
  }

  return (
    <>
      {heading}
      <OneLineArea
        data-outlasts-layer
        aria-label={t('taskName')}
        aria-busy={state === 'saving'}
        value={draft.text}
        onChange={draft.type}
        onFocus={() => setState('editing')}
        onBlur={save}
        onEnter={leaveField}
        onEscape={(field) => {
          // Drawn at once, or leaving the field would still save what was typed.
          flushSync(draft.discard);
          leaveField(field);
        }}
      />
      {/* At rest the field looks like a heading, and a refused name would pass for saved. */}
      {state === 'resting' && draft.isUnsaved && (
        <>
          <SaveOrCancel onSave={save} onCancel={draft.discard} />
          <SavedMeanwhile text={draft.meanwhile} />
        </>
      )}
    </>
  );
}

export function TaskDescription({ task, disabled, onSave }: EditorProps) {
  const { w } = useWorkText();
  const draft = useDraft(task, 'description');
  const [state, setState] = useState<EditorState>(draft.isUnsaved ? 'editing' : 'resting');
  const opener = useRef<HTMLButtonElement>(null);
  const shown = draft.stored;

  function close() {
    flushSync(() => setState('resting'));
    if (document.activeElement === document.body) opener.current?.focus();
  }

  async function save() {
    setState('saving');
    let isSaved = false;
    function onDone() {
      isSaved = true;
      draft.onDone();
    }
    await onSave({ description: draft.text }, { ...draft, onDone });
    if (isSaved) close();
    else setState('editing');
  }

  function cancel() {
    draft.discard();
    close();
  }

  /** The panel stays open, and the text waits for the editor to be opened again. */
  function closeOnEscape(event: KeyboardEvent) {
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
          {shown ? <WrittenText>{shown}</WrittenText> : w('wkDescriptionEmpty')}
        </button>
      ) : (
        <>
          <SavedMeanwhile text={draft.meanwhile} />
          <TextArea
            autoFocus
            data-outlasts-layer
            className="wk-task-description-editor"
            aria-label={w('wkDescription')}
            maxLength={MAX_DESCRIPTION_LENGTH}
            readOnly={state === 'saving'}
            value={draft.text}
            onChange={draft.type}
            onKeyDown={closeOnEscape}
          />
          <SaveOrCancel busy={state === 'saving'} onSave={save} onCancel={cancel} />
        </>
      )}
    </PanelSection>
  );
}

function SavedMeanwhile({ text }: { text: string | undefined }) {
  const { w } = useWorkText();
  if (text === undefined) return null;
  return (
    <blockquote className="wk-task-description-now">
      <small className="app-note">{w('wkSavedMeanwhile')}</small>
      <p dir="auto">{text || '—'}</p>
    </blockquote>
  );
}

function SaveOrCancel({
  busy,
  onSave,
  onCancel,
}: {
  busy?: boolean;
  onSave(): void;
  onCancel(): void;
}) {
  const { w } = useWorkText();
  return (
    <Toolbar>
      <SecondaryButton size="sm" disabled={busy} onClick={onSave}>
        {w('save')}
      </SecondaryButton>
      <Button size="sm" onClick={onCancel}>
        {w('wkCancel')}
      </Button>
    </Toolbar>
  );
}

interface Draft {
  text: string;
  /** The stored text and version that the typing began on. */
  over: string;
  version: number;
  /** A save was refused, and what the text had become was shown. */
  isWarned?: boolean;
  /** Saved without an answer: if it stands there now, no colleague has written it. */
  sent?: string;
}

/**
 * Follows the stored text, except while something typed is unsaved: no reload takes that away. If
 * the text itself was changed meanwhile, the first save is refused, so that it is not lost unseen.
 */
function useDraft(task: WorkTaskDetail, field: 'name' | 'description') {
  const loaded = task[field] ?? '';
  const key = `task/${task.id}/${field}`;
  const [draft, setDraft] = useKeptState<Draft>(key);
  // Shown from the end of a write until its reload has landed.
  const [written, setWritten] = useState<{ text: string; over: string } | null>(null);
  if (written && written.over !== loaded) setWritten(null);
  const stored = written?.text ?? loaded;
  const text = draft?.text ?? stored;
  const isUnsaved = text !== stored;
  useQuestionBeforeClosing(isUnsaved, key);
  const wasChanged = draft && !draft.isWarned && ![draft.over, draft.sent].includes(stored);
  return {
    text,
    stored,
    isUnsaved,
    /** A colleague's, once it has hindered a save. */
    meanwhile: draft?.isWarned && draft.over !== stored ? stored : undefined,
    version: wasChanged ? draft.version : undefined,
    sent: draft?.sent,
    type: (typed: string) =>
      setDraft((now) => ({ over: stored, version: task.version, ...now, text: typed })),
    discard: () => setDraft(undefined),
    /** What was typed while the write was under way is not saved by it, and stays. */
    onDone() {
      setWritten({ text, over: loaded });
      setDraft((now) => (now && now.text !== text ? { ...now, over: text } : undefined));
    },
    onFailure(failure: unknown) {
      if (hasCode(failure, 'VERSION_CONFLICT')) {
        setDraft((now) => now && { ...now, isWarned: true });
      } else if (!isRefusal(failure)) {
        setDraft((now) => now && { ...now, sent: text });
      }
    },
  };
}
