/*
 * Shows what is known about one customer across sales, invoices, projects, support and signing.
 * Customer360View draws the key figures, conversations and agreements, and CustomerTimeline the
 * events. Both are handed a loaded resource of the same type and request nothing themselves. Parts
 * without content are mostly left out, and a status, channel or event that has no text of its own
 * is shown by its raw word.
 */
import { FileSignature, MessageSquare } from 'lucide-react';
import { Sums } from '#business/customers/amounts.tsx';
import { useCustomersText } from '#business/customers/customer-texts.ts';
import { Dotted, ListCard } from '#business/customers/parts.tsx';
import type { Customer360, CustomerSummary } from '#contracts/customers/customers.ts';
import { ListEntry } from '#core/kit/lists/list-entry.tsx';
import { NewestOnly } from '#core/kit/lists/newest-only.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import type { ResourceState } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { eventKeyOf } from '#rules/customers/event-words.ts';
import { recordPath } from '#rules/records/record-paths.ts';
import { AGREEMENT_WORDS } from '#rules/sign/agreement-words.ts';
import { WAITING_WORDS } from '#rules/sign/waiting-words.ts';
import { SUPPORT_CHANNEL_WORDS as SUPPORT_WORDS } from '#rules/support/channel-words.ts';
import { formatCount, formatMediumDate } from '#rules/texts/formats.ts';
import { defineTexts } from '#rules/texts/text-table.ts';

/** The service gives no more. */
const MOST_EVENTS = 50;

/**
 * The draft word is spread in last, so it would win over one of the same key in AGREEMENT_WORDS.
 * Keys are "st_" plus the status.
 */
const SIGN_TEXTS = defineTexts({ ...AGREEMENT_WORDS, st_draft: WAITING_WORDS.st_draft });
const SUPPORT_TEXTS = defineTexts(SUPPORT_WORDS);

interface ViewProps {
  view: ResourceState<Customer360>;
}

/**
 * Conversations and agreements get no card when their list is empty; AtAGlance decides for itself
 * whether it has anything to show.
 */
export function Customer360View({ view }: ViewProps) {
  return (
    <ResourceView resource={view} keep>
      {({ summary, support, agreements }) => (
        <>
          <AtAGlance {...summary} />
          {support.length > 0 && <Conversations support={support} />}
          {agreements.length > 0 && <Agreements agreements={agreements} />}
        </>
      )}
    </ResourceView>
  );
}

function AtAGlance(summary: CustomerSummary) {
  const { openPipeline, wonTotal, outstanding, overdueInvoices } = summary;
  const { c, language } = useCustomersText();
  // Null becomes false and its row is filtered out below. A real 0 is turned into text first,
  // which counts as true, so "0" stays visible. Returning the bare number would lose it.
  const count = (value: number | null) => typeof value === 'number' && formatCount(value, language);
  // Without an outstanding value the whole row goes, the overdue chip with it. The chip itself
  // needs at least one overdue invoice.
  const unpaid = outstanding && (
    <span className="cu-line">
      <Sums of={outstanding} />
      {overdueInvoices > 0 && (
        <Chip tone="danger">
          {c('c360_overdue', { n: formatCount(overdueInvoices, language) })}
        </Chip>
      )}
    </span>
  );
  // Missing figures are null or false at this point, so the filter leaves only rows with something
  // to say.
  const items = [
    { label: c('c360_open'), value: openPipeline && <Sums of={openPipeline} /> },
    { label: c('c360_won'), value: wonTotal && <Sums of={wonTotal} /> },
    { label: c('c360_outstanding'), value: unpaid },
    { label: c('c360_projects'), value: count(summary.activeProjects) },
    { label: c('c360_openConversations'), value: count(summary.openConversations) },
  ].filter(({ value }) => value);
  // Avoids a card with a title and no rows.
  if (items.length === 0) return null;
  return (
    <Card title={c('c360_title')}>
      <KeyValueList items={items} />
    </Card>
  );
}

function Conversations({ support }: Pick<Customer360, 'support'>) {
  const { c, textOr, language } = useCustomersText();
  const { go } = useWorkspace();
  const rows = support.map(({ id, subject, channel_type, last_message_at, status }) => {
    // A channel type of "email" is looked up as "ch_email". If the table has no such key, the type
    // itself is shown, so a new channel needs no change here to appear.
    const key = `ch_${channel_type}`;
    const channel = SUPPORT_TEXTS.has(key) ? SUPPORT_TEXTS.text(language, key) : channel_type;
    // Stays empty for a conversation without a last message, so that no missing date is formatted.
    const day = last_message_at && formatMediumDate(last_message_at, language);
    return (
      <li key={id}>
        <MessageSquare />
        <ListEntry
          title={subject || c('c360_noSubject')}
          note={<Dotted parts={[channel, day]} />}
          onOpen={() => go(`support/inbox/${encodeURIComponent(id)}`)}
        />
        <Chip dot tone={status === 'resolved' || status === 'closed' ? 'muted' : 'info'}>
          {textOr(`c360_st_${status}`, status)}
        </Chip>
      </li>
    );
  });
  return <ListCard title={c('c360_conversations')} rows={rows} />;
}

function Agreements({ agreements }: Pick<Customer360, 'agreements'>) {
  const { c, language } = useCustomersText();
  const { go } = useWorkspace();
  // Only "completed" gets the success tone; any other status has the info tone. The note is the
  // day of completion, if there is one.
  const rows = agreements.map(({ id, name, status, completed_at }) => {
    // The status "draft" gives "st_draft", the key added to SIGN_TEXTS above. A status without a
    // text is shown as it is.
    const key = `st_${status}`;
    return (
      <li key={id}>
        <FileSignature />
        <ListEntry
          title={name}
          note={completed_at && formatMediumDate(completed_at, language)}
          onOpen={() => go(recordPath('sign_envelopes', id))}
        />
        <Chip dot tone={status === 'completed' ? 'success' : 'info'}>
          {SIGN_TEXTS.has(key) ? SIGN_TEXTS.text(language, key) : status}
        </Chip>
      </li>
    );
  });
  return <ListCard title={c('c360_agreements')} rows={rows} />;
}

/**
 * Draws nothing until there is data and shows neither loading nor failure. Once loaded, a customer
 * without events still gets the card, with its empty text.
 */
export function CustomerTimeline({ view }: ViewProps) {
  const { c, textOr, language } = useCustomersText();
  if (!view.data) return null;
  // An event type without a text of its own is made readable from its name: "deal.stage_changed"
  // becomes "deal stage changed".
  const rows = view.data.timeline.map(({ id, event_type, timestamp, ...event }) => {
    // A given name comes first. Without one, an event by the system is called automatic, and any
    // other is left without an actor.
    const actor = event.actor_name ?? (event.actor_type === 'system' && c('c360_automatic'));
    return (
      <li key={id}>
        <ListEntry
          title={textOr(eventKeyOf(event_type), event_type.replace(/[._]/g, ' '))}
          note={<Dotted parts={[event.aggregate_name, actor]} />}
        />
        <time className="app-note" dateTime={timestamp}>
          {formatMediumDate(timestamp, language)}
        </time>
      </li>
    );
  });
  // The number of rows is passed along with the limit, because a list that reaches it may not go
  // back to the customer's first event.
  return (
    <ListCard title={c('c360_timeline')} empty={c('c360_noActivity')} rows={rows}>
      <NewestOnly count={rows.length} most={MOST_EVENTS} />
    </ListCard>
  );
}
