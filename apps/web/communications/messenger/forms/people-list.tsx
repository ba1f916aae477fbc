/*
 * Draws a searchable list of people whose rows the caller supplies. The people come from the chat
 * engine through a hook that asks for them while they are missing; the list then leaves out the
 * given participants and those whose names do not contain the query. Loading, failure and an empty
 * outcome each take the place of the rows, while the search field stays.
 */
import { type ReactNode, useState } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { PaneNote } from '#communications/messenger/pane.tsx';
import { usePeople } from '#communications/messenger/use-people.ts';
import type { ChatPerson, ConversationParticipant } from '#contracts/communications/chat.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { SearchInput } from '#core/kit/page/fields.tsx';
import { SkeletonLines } from '#core/kit/page/states.tsx';

interface PeopleListProps {
  engine: ChatEngine;
  row(person: ChatPerson): ReactNode;
  without?: readonly ConversationParticipant[];
  autoFocus: boolean;
  /** Rows above the people. */
  children?: ReactNode;
}

export function PeopleList({ engine, row, without = [], autoFocus, children }: PeopleListProps) {
  const t = useMessengerText();
  const [query, setQuery] = useState('');
  // A blank query becomes the empty string, which every name contains, so nobody is filtered out.
  const wanted = query.trim().toLocaleLowerCase();
  const leftOut = new Set(without.map(({ userId }) => userId));
  const people = usePeople(engine)?.filter(
    ({ userId, name }) => !leftOut.has(userId) && name.toLocaleLowerCase().includes(wanted),
  );

  function rows(): ReactNode {
    // Null means not yet answered, so this comes before the failure, which is told only once there
    // is a list.
    if (!people) return <SkeletonLines rows={3} />;
    if (!engine.peopleFailed) {
      return people.length > 0 ? people.map(row) : <PaneNote>{t('noPeople')}</PaneNote>;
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
