/*
 * Shows a searchable list of people whose rows are drawn by the caller. The people come from the
 * engine, lose those already taking part, are matched against the search text and then pass
 * through the caller's row function with a label. Until they arrive a skeleton stands in, and a
 * failed load offers a retry.
 */
import { type ReactNode, useDeferredValue, useMemo, useState } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { usePeople } from '#communications/messenger/lookups.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { PaneNote } from '#communications/messenger/pane.tsx';
import type { ChatPerson, ConversationParticipant } from '#contracts/communications/chat.ts';
import { useNamesakes } from '#core/kit/forms/use-namesakes.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { SearchInput } from '#core/kit/page/fields.tsx';
import { SkeletonLines } from '#core/kit/page/states.tsx';
import { containsFolded } from '#rules/texts/search-matching.ts';

interface PeopleListProps {
  engine: ChatEngine;
  /** The label tells namesakes apart. */
  row(person: ChatPerson, label: string): ReactNode;
  /**
   * People to leave out, matched by userId; leaving this out hides nobody.
   */
  without?: readonly ConversationParticipant[];
  autoFocus: boolean;
  /** Rows above the people. */
  children?: ReactNode;
}

export function PeopleList({ engine, row, without, autoFocus, children }: PeopleListProps) {
  const t = useMessengerText();
  const [query, setQuery] = useState('');
  // Thousands of rows follow the search; none of them may hold up its next key.
  const wanted = useDeferredValue(query).trim();
  const people = usePeople(engine);
  // Kept by reference until people changes, so that typing in the search does not hand
  // useNamesakes a new array.
  const names = useMemo(() => people?.map(({ name }) => name) ?? [], [people]);
  const nameOf = useNamesakes(names);
  // Right after a key press, wanted still holds the old text, so this returns the same elements
  // and the input can update first. That works while row and nameOf keep their identity; a parent
  // that renders again with an inline row has the rows built anew. Missing people leave the result
  // undefined, which is not the same as an empty match.
  const found = useMemo(() => {
    const leftOut = new Set(without?.map(({ userId }) => userId));
    return people
      ?.filter(({ userId, name }) => !leftOut.has(userId) && containsFolded(name, wanted))
      .map((person) => row(person, nameOf(person.userId, person.name)));
  }, [people, without, wanted, row, nameOf]);

  function rows(): ReactNode {
    if (!found) return <SkeletonLines rows={3} />;
    if (!engine.peopleFailed) {
      return found.length > 0 ? found : <PaneNote>{t('noPeople')}</PaneNote>;
    }
    return (
      <PaneNote>
        {t('peopleFailed')}{' '}
        <Button variant="tertiary" size="sm" onClick={engine.loadPeople}>
          {t('retry')}
        </Button>
      </PaneNote>
    );
  }

  return (
    <>
      <div className="app-chat-tools">
        <SearchInput
          value={query}
          onChange={setQuery}
          label={t('searchPeople')}
          placeholder={t('searchPeople')}
          autoFocus={autoFocus}
        />
      </div>
      <div className="app-chat-scroll">
        {children}
        {rows()}
      </div>
    </>
  );
}
