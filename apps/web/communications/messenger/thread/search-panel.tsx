/*
 * Lets the member search messages by text, kind of content and sender, within the open
 * conversation or beyond it. The controls all edit one query object, and a debounced copy of it
 * drives the requests, so typing stays immediate while the search waits for a pause. A list of
 * hits appears once both copies hold something to look for; until then a hint stands in its place.
 * Hits come page by page through the engine, and choosing one hands its conversation and message
 * ids to the caller, which does the jump.
 */
import { type ReactNode, useState } from 'react';
import type { ChatEngine } from '#communications/chat/chat-engine.ts';
import { usePeople } from '#communications/messenger/lookups.ts';
import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { PaneHead, PaneNote } from '#communications/messenger/pane.tsx';
import {
  GENERAL_CHANNEL_KEY,
  type MessageSearchHit,
  type SearchContent,
} from '#contracts/communications/chat.ts';
import type { MessageSearchQuery } from '#contracts/communications/chat-forms.ts';
import { CHAT_LIMITS } from '#contracts/communications/chat-limits.ts';
import { useCursorPages } from '#core/async/use-cursor-pages.ts';
import { useDebouncedValue } from '#core/async/use-debounced-value.ts';
import { LoadMore } from '#core/kit/lists/load-more.tsx';
import { Field, SearchInput, Select } from '#core/kit/page/fields.tsx';
import { SkeletonLines } from '#core/kit/page/states.tsx';
import { ToggleButton } from '#core/kit/page/tabs.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { useText } from '#core/texts/dictionary.ts';
import { richTextToPlain } from '#rules/communications/rich-text/parse-rich-text.ts';
import { formatDateTime } from '#rules/texts/formats.ts';
import './search-panel.css';

/** As many as come at once. */
const HITS = 30;
/**
 * The toggles appear in this order, and each value also builds its text key, such as `has_file`. A
 * new value therefore needs a text of that form.
 */
const CONTENTS: readonly SearchContent[] = ['file', 'image', 'voice', 'link'];

interface MessageSearchPanelProps {
  engine: ChatEngine;
  userId: string;
  onClose(): void;
  /**
   * Gets the hit's own conversation id, which may differ from `inConversation` when the search is
   * not limited to it.
   */
  onJump(conversationId: string, messageId: string): void;
  /** The conversation that is open beside the panel. */
  inConversation?: string;
}

export function MessageSearchPanel(props: MessageSearchPanelProps) {
  const t = useMessengerText();
  const { engine, userId, onClose, onJump, inConversation } = props;
  const people = usePeople(engine) ?? [];
  // The prop is read only on the first render: the search starts limited to the open conversation,
  // and a later change of the prop does not alter the query.
  const [query, setQuery] = useState<MessageSearchQuery>({ conversationId: inConversation });
  // Merges into the current query, so one control leaves the others alone. A filter is cleared by
  // passing it as undefined, which overwrites the old value in the spread; leaving the key out
  // would keep it.
  const change = (changes: MessageSearchQuery) => setQuery({ ...query, ...changes });
  const settled = useDebouncedValue(query);
  // The member comes first as "you" and is filtered out of the rest, so no id is offered twice.
  // While the people are still loading, this is the only sender on offer.
  const senders = [{ userId, name: t('you') }, ...people.filter((one) => one.userId !== userId)];

  return (
    <section className="app-chat-pane app-chat-search" aria-label={t('searchMessages')}>
      <PaneHead title={t('search')} onClose={onClose} />
      <div className="app-chat-tools">
        <SearchInput
          value={query.q ?? ''}
          onChange={(text) => change({ q: text.slice(0, CHAT_LIMITS.searchText) })}
          label={t('searchMessages')}
          placeholder={t('searchMessages')}
          autoFocus
        />
        <fieldset className="app-chat-filters" aria-label={t('filter')} data-outlined>
          {inConversation && (
            <ToggleButton
              pressed={query.conversationId !== undefined}
              onChange={(isOn) => change({ conversationId: isOn ? inConversation : undefined })}
            >
              {t('thisChat')}
            </ToggleButton>
          )}
          {CONTENTS.map((has) => (
            <ToggleButton
              key={has}
              pressed={query.has === has}
              onChange={(isOn) => change({ has: isOn ? has : undefined })}
            >
              {t(`has_${has}`)}
            </ToggleButton>
          ))}
        </fieldset>
        <Field label={t('from')}>
          <Select
            size="sm"
            label={t('from')}
            placeholder={t('anyone')}
            value={query.from ?? ''}
            onChange={(from) => change({ from: from || undefined })}
            options={senders.map(({ userId: value, name: label }) => ({ value, label }))}
          />
        </Field>
      </div>
      <div className="app-chat-scroll">
        {isQuestion(query) && isQuestion(settled) ? (
          <Hits engine={engine} query={settled} onJump={onJump} />
        ) : (
          <PaneNote>{t('searchHint')}</PaneNote>
        )}
      </div>
    </section>
  );
}

/**
 * The conversation alone is no question, and neither is text made of spaces. The panel asks this
 * of the live query too, so emptying the field brings back the hint at once instead of leaving old
 * hits up until the debounced copy follows.
 */
function isQuestion({ q, has, from }: MessageSearchQuery): boolean {
  return Boolean(q?.trim() || has || from);
}

type Jumping = Pick<MessageSearchPanelProps, 'onJump'>;

function Hits({
  engine,
  query,
  onJump,
}: Jumping & { engine: ChatEngine; query: MessageSearchQuery }) {
  const t = useMessengerText();
  const { t: shared } = useText();
  // The query is the dependency, so a changed one starts the paging over. It is the debounced
  // object, whose identity does not change with every key pressed.
  const pager = useCursorPages(
    async (before) => {
      // The first page has no cursor, and `before` is then left out of the request altogether.
      const items = await engine.search({ ...query, limit: HITS, ...(before && { before }) });
      // A full page may have a successor, so the last hit's time becomes the next cursor; a
      // shorter page ends the list. With 60 hits the pages hold 30, 30 and 0, the empty third one
      // being what ends it.
      return { items, nextCursor: (items.length === HITS && items.at(-1)?.sentAt) || null };
    },
    [query],
  );
  const { state, data, error } = pager.resource;
  // The skeleton is for the first load only. Once there is data, the hits stay in view while more
  // are fetched.
  if (state === 'loading' && !data) return <SkeletonLines rows={3} />;
  // An error takes the place of the list only when there are no hits to show.
  if (pager.items.length === 0) return <PaneNote>{error?.message ?? t('noResults')}</PaneNote>;
  return (
    <>
      {pager.items.map((hit) => (
        <Hit key={hit.messageId} hit={hit} onJump={onJump} />
      ))}
      <LoadMore pager={pager} label={shared('loadMore')} />
    </>
  );
}

function Hit({ hit, onJump }: Jumping & { hit: MessageSearchHit }) {
  const t = useMessengerText();
  const language = useLanguage();
  return (
    <button
      type="button"
      className="app-chat-entry"
      onClick={() => onJump(hit.conversationId, hit.messageId)}
    >
      <b>
        <bdi>{hit.channelKey === GENERAL_CHANNEL_KEY ? t('general') : hit.conversationName}</bdi>
      </b>
      <small>{formatDateTime(hit.sentAt, language, { dateStyle: 'medium' })}</small>
      <bdi className="app-note">{hit.name}</bdi>
      <span dir="auto">{highlightHits(richTextToPlain(hit.snippet))}</span>
    </button>
  );
}

/**
 * A pattern with a capture group makes `split` keep the captured text, so plain and marked pieces
 * alternate: "see ⟦plan⟧ now" gives "see ", "plan", " now", and index 1 is marked. A snippet that
 * begins with a hit yields an empty first piece, so the odd places still hold the hits.
 */
function highlightHits(snippet: string): ReactNode[] {
  // Every second piece is what stood between the brackets.
  return snippet
    .split(/⟦([^⟧]*)⟧/)
    .map((piece, index) => (index % 2 === 1 ? <mark key={index}>{piece}</mark> : piece));
}
