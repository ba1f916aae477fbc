/*
 * Offers people to mention while a name is typed after an @, and puts the chosen one into the
 * draft. The field reports its text and caret to follow, which finds the query; the matching
 * people are derived from it on each render. Keys go through takesKey and clicks through the list,
 * and both end in choose, which records the person and replaces the query by the full name.
 */
import { useState } from 'react';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { replaceSelection } from '#communications/messenger/rich-text/markers.ts';
import { useNamesakes } from '#core/kit/forms/use-namesakes.ts';
import { Avatar } from '#core/kit/page/avatar.tsx';
import type { MentionedPerson } from '#rules/communications/rich-text/parse-inline.ts';
import {
  EVERYONE_ID,
  findMentionQuery,
  type MentionQuery,
  suggestMentions,
} from './mention-rules.ts';
import type { Composer } from './use-composer.ts';

export function useSuggestions({ conversation, userId, draft, pick }: Composer) {
  const t = useMessengerText();
  // Holds only the query, its start and the active row. If the draft no longer has that query at
  // that place, the list vanishes without a reset.
  const [typed, setTyped] = useState<(MentionQuery & { active: number }) | null>(null);
  // The text also changes without typing: it is sent, or another conversation opens.
  const mention = typed && draft.text.startsWith(`@${typed.query}`, typed.start) ? typed : null;
  const people = mention
    ? suggestMentions(mention.query, conversation, { selfId: userId, everyone: t('everyone') })
    : [];
  const active = mention?.active ?? 0;
  const close = () => setTyped(null);

  // Keeps the active row while the query is the same, so a mere caret event doesn't undo an arrow
  // key; a new query starts at the top again.
  function follow({ value, selectionStart }: HTMLTextAreaElement) {
    const found = findMentionQuery(value, selectionStart);
    setTyped(
      (before) => found && { ...found, active: before?.query === found.query ? before.active : 0 },
    );
  }

  function choose(person: MentionedPerson | undefined) {
    if (!mention || !person) return;
    close();
    pick(person);
    draft.edit((value, caret) => replaceSelection(value, mention.start, caret, `@${person.name} `));
  }

  // Tells the caller whether the key was used up and must not reach the field. Meant for a list
  // with entries, since the wrap-around divides by their number.
  function takesKey(key: string): boolean {
    // Adding the length wraps upwards too: with three people, going up from row 0 gives (0 - 1 +
    // 3) % 3 = 2.
    const move = (step: number) =>
      setTyped(mention && { ...mention, active: (active + step + people.length) % people.length });
    if (key === 'ArrowDown') move(1);
    else if (key === 'ArrowUp') move(-1);
    else if (key === 'Enter' || key === 'Tab') choose(people[active]);
    else if (key === 'Escape') close();
    else return false;
    return true;
  }

  return { people, active, follow, choose, close, takesKey };
}

interface SuggestionListProps {
  id: string;
  suggestions: ReturnType<typeof useSuggestions>;
}

/**
 * The rows stay out of the tab order and prevent the default on mouse down, so the focus remains
 * in the field and its caret is still right when the click chooses. Row ids are built from the
 * list's id and the index.
 */
export function SuggestionList({
  id,
  suggestions: { people, active, choose },
}: SuggestionListProps) {
  const t = useMessengerText();
  const nameOf = useNamesakes(people.map(({ name }) => name));
  return (
    <div id={id} className="app-chat-suggest" role="listbox" aria-label={t('mention')}>
      {people.map((person, index) => (
        <button
          key={person.userId}
          id={`${id}-${index}`}
          type="button"
          role="option"
          tabIndex={-1}
          aria-selected={index === active}
          onMouseDown={(event) => event.preventDefault()}
          onClick={() => choose(person)}
        >
          {person.userId === EVERYONE_ID ? (
            <span
              className="app-avatar app-chat-room-avatar"
              data-kind="channel"
              data-size="sm"
              aria-hidden
            >
              @
            </span>
          ) : (
            <Avatar size="sm" name={person.name} seed={person.userId} />
          )}
          <bdi>{nameOf(person.userId, person.name)}</bdi>
        </button>
      ))}
    </div>
  );
}
