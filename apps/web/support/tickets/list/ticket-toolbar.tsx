/*
 * Draws the tools above the ticket list: search, filters, sorting, the button for a new ticket and
 * the export link. The view comes from the caller, and each control reports only the values it
 * changes through onChange, so the others stay as they were. Search and tag text are held locally
 * while being typed; the tag is handed on when its form is sent or its box loses the focus.
 */
import { Download, Plus, Tag } from 'lucide-react';
import { useState } from 'react';
import {
  SLA_FILTERS,
  TICKET_CHANNELS,
  TICKET_SORTS,
  TICKET_STATUSES,
} from '#contracts/support/tickets.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { Button, PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import type { SelectOption } from '#core/kit/overlay/select-options.tsx';
import { SearchInput, Select } from '#core/kit/page/fields.tsx';
import { FoldedFilters } from '#core/kit/page/folded-filters.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { useSearchText } from '#core/routes/use-search-text.ts';
import { normalizeTag, TAG_INPUT_LENGTH } from '#rules/support/tag-rules.ts';
import { useSupportPermissions } from '#support/frame/support-context.ts';
import { useSupportApi } from '#support/support-api.ts';
import { type SupportTextKey, useSupportText } from '#support/support-texts.ts';
import { isInvalidTag, useTicketChoices } from '#support/tickets/ticket-controls.tsx';
import { countFilters, exportPeriod, NO_FILTERS, type TicketView } from './ticket-query.ts';

interface ViewProps {
  view: TicketView;
  onChange(changes: Partial<TicketView>): void;
}

export function TicketToolbar({ view, onChange, userId }: ViewProps & { userId: string }) {
  const { s } = useSupportText();
  const { labelled, priorities, queues, agents } = useTicketChoices();
  // The typed tag is kept apart from the view, so half-written tags do not filter the list.
  const [tag, setTag] = useTextFollowing(view.tag);

  // Runs on sending and again on leaving the box; the comparison with the view stops the same tag
  // from being reported twice. An invalid tag stays in the box with its note, and the filter in
  // use remains. A blank box counts as valid, which is how the tag filter is removed.
  function writeTag(): void {
    if (!isInvalidTag(tag) && normalizeTag(tag) !== view.tag) onChange({ tag: normalizeTag(tag) });
  }

  // Draws one select bound to one field of the view. The placeholder names the unfiltered state,
  // which is what an empty value means.
  const filter = (
    key: keyof TicketView,
    label: SupportTextKey,
    any: SupportTextKey,
    options: SelectOption[],
  ) => (
    <Select
      size="sm"
      label={s(label)}
      placeholder={s(any)}
      options={options}
      value={view[key]}
      onChange={(value) => onChange({ [key]: value })}
    />
  );
  // The count on the folded filters leaves out the search text, because the search box stays
  // visible outside them. The button that clears the filters does count it, and its NO_FILTERS
  // empties the search as well.
  return (
    <div className="app-tools">
      <Toolbar end={<ListActions view={view} onChange={onChange} />}>
        <TicketSearch view={view} onChange={onChange} />
      </Toolbar>
      <FoldedFilters label={s('ibFilters')} count={countFilters({ ...view, q: '' })}>
        <div className="sup-line sup-ticket-filters">
          {filter('status', 'colStatus', 'filterOpenStatuses', [
            { value: 'all', label: s('filterAllStatuses') },
            ...labelled('st', TICKET_STATUSES),
          ])}
          {filter('priority', 'colPriority', 'filterAnyPriority', priorities)}
          {queues.length > 0 && filter('queue', 'colQueue', 'filterAnyQueue', queues)}
          {filter('assignee', 'colAssignee', 'filterAnyAssignee', [
            { value: 'me', label: s('filterMine') },
            { value: 'unassigned', label: s('ibUnassigned') },
            ...agents.filter(({ value }) => value !== userId),
          ])}
          {filter('sla', 'colSla', 'filterAnySla', labelled('sla', SLA_FILTERS))}
          {filter('channel', 'filterChannel', 'filterAnyChannel', labelled('ch', TICKET_CHANNELS))}
          <Form className="sup-inline-form" onSend={writeTag}>
            <span className="app-search sup-tag-box">
              <Tag />
              <TextInput
                className="app-input-sm"
                aria-label={s('filterTag')}
                aria-invalid={isInvalidTag(tag)}
                placeholder={s('filterTag')}
                maxLength={TAG_INPUT_LENGTH}
                value={tag}
                onChange={setTag}
                onBlur={writeTag}
              />
            </span>
          </Form>
          {countFilters(view) > 0 && (
            <Button size="sm" onClick={() => onChange(NO_FILTERS)}>
              {s('ibClearFilters')}
            </Button>
          )}
        </div>
        {isInvalidTag(tag) && (
          <p className="app-note" role="status">
            {s('tagInvalid')}
          </p>
        )}
      </FoldedFilters>
    </div>
  );
}

function TicketSearch({ view: { q }, onChange }: ViewProps) {
  const { s } = useSupportText();
  // The hook gets the view's text and a callback for the wanted one; the box shows the hook's own
  // text, which may run ahead of the view.
  const { text, setText } = useSearchText(q, (wanted) => onChange({ q: wanted }));
  const label = s('searchTickets');
  return (
    <SearchInput size="sm" label={label} placeholder={label} value={text} onChange={setText} />
  );
}

/**
 * Creating a ticket only sets a flag in the view, so opening the dialog is left to whoever reads
 * it. The export link needs two permissions at once, export and manage.
 */
function ListActions({ view, onChange }: ViewProps) {
  const { s } = useSupportText();
  const api = useSupportApi();
  const may = useSupportPermissions();
  const { labelled } = useTicketChoices();
  return (
    <>
      <Select<string>
        size="sm"
        label={s('sortBy')}
        options={labelled('sort', TICKET_SORTS)}
        value={view.sort}
        onChange={(sort) => onChange({ sort })}
      />
      {may.create && (
        <PrimaryButton size="sm" icon={<Plus />} onClick={() => onChange({ new: '1' })}>
          {s('newTicket')}
        </PrimaryButton>
      )}
      {may.export && may.manage && (
        <a
          className="vk-btn vk-btn-secondary vk-btn-sm"
          title={s('exportCsvHint')}
          href={api.ticketsExportUrl(...exportPeriod())}
          // The page may have stood open since yesterday.
          onClick={({ currentTarget }) => {
            // The handler runs before the browser follows the link, so the download uses the
            // period just worked out and not the one from the last render.
            currentTarget.href = api.ticketsExportUrl(...exportPeriod());
          }}
          download
        >
          <Download />
          {s('exportCsv')}
        </a>
      )}
    </>
  );
}

/** A box's text, replaced whenever the address's value changes. */
function useTextFollowing(value: string) {
  // Stores the text together with the value it was begun from, which is what shows later that the
  // value has changed.
  const [box, setBox] = useState({ value, text: value });
  // Done while rendering, so the old text is not shown first. If "vip" is in the view and "vi" in
  // the box, clearing the filters makes the value empty and the box follows. The stored value then
  // equals the new one, so it happens once.
  if (box.value !== value) setBox({ value, text: value });
  // Typing keeps the current value beside the new text; otherwise the comparison above would undo
  // each keystroke.
  return [box.text, (text: string) => setBox({ value, text })] as const;
}
