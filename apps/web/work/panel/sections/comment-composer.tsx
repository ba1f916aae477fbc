/*
 * Lets a member write a comment on a task and mention colleagues by typing @ and part of a name.
 * TaskCommentComposer owns the draft and the list of picked user ids, both kept under keys made
 * from the task id; useMentions owns the open suggestion list and writes back through setText and
 * pick. A key press goes first to the send shortcut, then to the suggestions, then to leaving the
 * field. On sending, the names in the text are turned into user ids, with the picks deciding
 * between namesakes.
 */
import { SendHorizontal } from 'lucide-react';
import { type KeyboardEvent, useId, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { AssigneeScope } from '#contracts/work/work.ts';
import { MAX_COMMENT_LENGTH } from '#contracts/work/work-limits.ts';
import { announce } from '#core/browser/announce.ts';
import { leaveField } from '#core/browser/use-heading-focus.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useKeptText } from '#core/kit/forms/use-kept-text.ts';
import { useNamesakes } from '#core/kit/forms/use-namesakes.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { useAssignees } from '#work/model/work-hooks.ts';
import { type TaskPartProps, useTaskWriter } from '#work/panel/use-task-writer.ts';
import { useWorkText } from '#work/texts/work-texts.ts';
import { completeMention, mentionedUserIds, suggestMentions } from './mentions.ts';

export function TaskCommentComposer(part: TaskPartProps) {
  const { w } = useWorkText();
  const { user } = useWorkspace().me;
  const people = useAssignees().data;
  const { api, write, busy, error } = useTaskWriter(part);
  const key = `task/${part.task.id}/comment`;
  const [text, setText] = useKeptText(key);
  // Text alone cannot tell two colleagues with one name apart, so the ids chosen from the list are
  // kept beside the draft.
  const [picked = [], setPicked] = useKeptState<string[]>(`${key}/mentions`);
  /** Who was erased again, as a namesake picked by mistake, is forgotten. */
  const pick = (userId: string) => setPicked([...mentionedUserIds(text, people, picked), userId]);
  const mentions = useMentions(text, setText, people, pick);
  const body = text.trim();

  function send() {
    // The button is disabled under the same condition, but the keyboard shortcut comes straight
    // here. A text of nothing but spaces trims to empty and is not sent.
    if (busy || !body) return;
    // Ids come from the names still standing in the text, not from the picks alone: a person
    // picked and then erased is not mentioned.
    const ids = mentionedUserIds(body, people, picked);
    mentions.close();
    void write(
      () => api.comment(part.task.id, body, ids),
      () => {
        // Clears the draft if it is still the text that was sent; anything else found there by now
        // is kept. The picks below follow the same rule.
        setText((now) => (now === text ? undefined : now));
        setPicked((now) => (now === picked ? undefined : now));
        announce(w('wkCommentSent'));
      },
    );
  }

  function onKeyDown(event: KeyboardEvent<HTMLTextAreaElement>) {
    // While an input method is composing, Enter and the arrows belong to it and must neither send
    // nor choose a name.
    if (event.nativeEvent.isComposing) return;
    // Tested before the suggestions, so Ctrl or Cmd with Enter sends even while the list is open,
    // whereas plain Enter then takes the marked name. With no list open, plain Enter stays a line
    // break.
    if (event.key === 'Enter' && (event.ctrlKey || event.metaKey)) send();
    else if (mentions.takeKey(event.key)) event.preventDefault();
    else if (event.key === 'Escape' && body) {
      // The first one only leaves the field.
      event.preventDefault();
      leaveField(event.currentTarget);
    }
  }

  return (
    <div className="wk-composer">
      {mentions.list}
      <InlineError error={error} />
      <Avatar name={user.name} seed={user.id} />
      <TextArea
        rows={1}
        data-outlasts-layer
        aria-label={w('wkComment')}
        placeholder={w('wkComment')}
        maxLength={MAX_COMMENT_LENGTH}
        readOnly={busy}
        value={text}
        onKeyDown={onKeyDown}
        {...mentions.field}
      />
      <IconButton
        label={w('wkSend')}
        icon={<SendHorizontal />}
        disabled={busy || !body}
        onClick={() => {
          send();
          // The click may have moved the focus to the button, which is disabled during the save,
          // so it is put back for the next comment.
          mentions.field.ref.current?.focus();
        }}
      />
    </div>
  );
}

/** The suggestions for the name being typed. The focus stays in the field while one is chosen. */
function useMentions(
  text: string,
  setText: (text: string) => void,
  people: AssigneeScope | null,
  pick: (userId: string) => void,
) {
  const { t } = useText();
  const listId = useId();
  const field = useRef<HTMLTextAreaElement>(null);
  const [typing, setTyping] = useState<{ caret: number; marked: number } | null>(null);
  // Derived on each render from the text up to the caret, so an @ further on in the text does not
  // count.
  const offered = typing ? suggestMentions(text.slice(0, typing.caret), people) : [];
  // Undefined when nothing is offered, null when closed. The list, the ARIA attributes and takeKey
  // all depend on it, so a closed list and an empty one behave alike.
  const marked = typing && offered[typing.marked];
  const nameOf = useNamesakes(offered.map(({ name }) => name));
  const close = () => setTyping(null);

  function choose({ userId, name }: AssigneeScope['items'][number]) {
    const completed = completeMention(text, typing?.caret ?? text.length, name);
    // The field must already hold the new text when the caret is set below. Without flushSync the
    // position would be applied to the old text and lost when the value is replaced.
    flushSync(() => {
      setText(completed.text);
      pick(userId);
      close();
    });
    field.current?.setSelectionRange(completed.caret, completed.caret);
  }

  function takeKey(key: string): boolean {
    if (!typing || !marked) return false;
    // The remainder wraps the mark around. With 6 offered, ArrowDown on the last gives 6 % 6 = 0,
    // and ArrowUp on the first gives (0 + 6 - 1) % 6 = 5.
    const mark = (index: number) => setTyping({ ...typing, marked: index % offered.length });
    if (key === 'ArrowDown') mark(typing.marked + 1);
    else if (key === 'ArrowUp') mark(typing.marked + offered.length - 1);
    else if (key === 'Enter' || key === 'Tab') choose(marked);
    else if (key === 'Escape') close();
    else return false;
    // True tells onKeyDown to cancel the key's own effect, so the arrows don't move the caret, Tab
    // doesn't leave the field and Enter adds no line.
    return true;
  }

  // Pressing the mouse on an option is cancelled so that the field keeps the focus; otherwise its
  // onBlur would close the list before the click arrived.
  const list = marked && (
    <div id={listId} className="wk-mentions" role="listbox" aria-label={t('mention')}>
      {offered.map((person) => (
        <button
          key={person.userId}
          id={listId + person.userId}
          type="button"
          role="option"
          tabIndex={-1}
          aria-selected={person.userId === marked.userId}
          onMouseDown={(event) => event.preventDefault()}
          onClick={() => choose(person)}
        >
          <Avatar size="sm" name={person.name} seed={person.userId} />
          <bdi>{nameOf(person.userId, person.name)}</bdi>
        </button>
      ))}
    </div>
  );

  return {
    list,
    close,
    takeKey,
    field: {
      ref: field,
      'aria-controls': marked ? listId : undefined,
      'aria-activedescendant': marked ? listId + marked.userId : undefined,
      onBlur: close,
      onChange(typed: string) {
        setText(typed);
        // Typing starts again at the first suggestion, since the earlier mark may point at another
        // person or past the end of a shorter list.
        setTyping({ caret: field.current?.selectionStart ?? typed.length, marked: 0 });
      },
    },
  };
}
