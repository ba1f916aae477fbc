/*
 * Shows the inbox filters behind a button that counts them. The query belongs to the parent: each
 * control sends a whole new query through `onChange`, built from the current one with a single
 * field replaced. Only two things are kept here, whether the panel is open and the tag text while
 * it is being typed.
 */
import { ListFilter } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { SUPPORT_CHANNELS } from '#contracts/support/support.ts';
import { SLA_FILTERS, TICKET_PRIORITIES } from '#contracts/support/tickets.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { countInboxFilters, type InboxQuery } from '#support/inbox/data/inbox-query.ts';
import { useSupportLookup } from '#support/live/support-lookups.ts';
import { supportTextKey, useSupportText } from '#support/support-texts.ts';

interface InboxFiltersProps {
  filters: InboxQuery;
  onChange(query: InboxQuery): void;
  lead?: ReactNode;
}

export function InboxFilters({ filters, onChange, lead }: InboxFiltersProps) {
  const { s } = useSupportText();
  const count = countInboxFilters(filters);
  // Read only on mount: the panel starts open if filters are already set, and later changes to the
  // count neither open nor close it.
  const [isOpen, setOpen] = useState(count > 0);
  // Keeps the view and the search text and leaves out everything else. With no filters this is
  // false, which React renders as nothing in either of its two places.
  const clear = count > 0 && (
    <Button size="sm" onClick={() => onChange({ view: filters.view, q: filters.q })}>
      {s('ibClearFilters')}
    </Button>
  );
  return (
    <>
      <div className="sup-line">
        {lead}
        <Button
          size="sm"
          icon={<ListFilter />}
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
        >
          {s('ibFilters')} {count > 0 && <span className="app-count">{count}</span>}
        </Button>
        {!isOpen && clear}
      </div>
      {isOpen && (
        <search className="sup-filters" aria-label={s('ibFilters')}>
          <FilterControls filters={filters} onChange={onChange} />
          {/* In a place of its own: it comes when a tag is left for another filter, which must not move. */}
          {clear}
        </search>
      )}
    </>
  );
}

function FilterControls({ filters, onChange }: InboxFiltersProps) {
  const { s } = useSupportText();
  const inboxes = useSupportLookup('inboxes').data ?? [];
  const queues = useSupportLookup('queues').data ?? [];
  // Gives fixed values the same `id` and `name` shape as inboxes and queues, so one Select can
  // draw all five rows.
  const labelled = (prefix: string, values: readonly string[]) =>
    values.map((id) => ({ id, name: s(supportTextKey(prefix, id)) }));
  // Each row is the query field, its label, the text for "any" and the choices. The field must be
  // a real key of InboxQuery, as it is used both to read the value and to write it; `as const`
  // keeps it a literal type for that.
  const selects = [
    ['channel', 'ibFilterChannel', 'ibAnyChannel', labelled('ch', SUPPORT_CHANNELS)],
    ['inboxId', 'ibInbox', 'ibAnyInbox', inboxes],
    ['queueId', 'ibQueue', 'ibAnyQueue', queues],
    ['priority', 'ibPriority', 'ibAnyPriority', labelled('pr', TICKET_PRIORITIES)],
    ['sla', 'ibSla', 'ibAnySla', labelled('sla', SLA_FILTERS)],
  ] as const;
  // An empty value in a select means no filter, so it is stored as undefined and not as empty
  // text. An unticked box likewise becomes undefined instead of false.
  return (
    <>
      {selects.map(([field, label, placeholder, choices]) => (
        <Select
          key={field}
          size="sm"
          label={s(label)}
          placeholder={s(placeholder)}
          value={filters[field] ?? ''}
          options={choices.map(({ id, name }) => ({ value: id, label: name }))}
          onChange={(value) => onChange({ ...filters, [field]: value || undefined })}
        />
      ))}
      <TagBox tag={filters.tag ?? ''} onChange={(tag) => onChange({ ...filters, tag })} />
      <CheckField
        label={s('ibUnreadOnly')}
        checked={filters.unread === true}
        onChange={(unread) => onChange({ ...filters, unread: unread || undefined })}
      />
    </>
  );
}

function TagBox({ tag, onChange }: { tag: string; onChange(tag: string): void }) {
  const { s } = useSupportText();
  // The text is kept together with the tag it was typed over, which shows when the tag has changed
  // from outside.
  const [typed, setTyped] = useState({ over: tag, text: tag });
  // Set during render, so the old text is not painted first. If "vip" is in the box and the
  // filters are cleared, `tag` turns empty, no longer equals `over`, and the box empties too.
  if (typed.over !== tag) setTyped({ over: tag, text: tag });
  // " VIP " is sent as "vip". It runs on Enter, or on leaving the box with a text that differs
  // from the tag, so typing alone does not change the query with every letter.
  const write = () => onChange(typed.text.trim().toLowerCase());
  return (
    <TextInput
      className="app-input-sm"
      aria-label={s('ibFilterTag')}
      placeholder={s('ibFilterTag')}
      maxLength={40}
      value={typed.text}
      onChange={(text) => setTyped({ over: tag, text })}
      onKeyDown={(event) => event.key === 'Enter' && write()}
      onBlur={() => typed.text !== tag && write()}
    />
  );
}
