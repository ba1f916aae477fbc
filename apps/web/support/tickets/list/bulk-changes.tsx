/*
 * Lets an agent tick tickets in the list and change them all in one call. useSelection holds the
 * ticks for the current query, and BulkChanges sends the ticked ids with a single change through
 * apply, whichever button or menu it came from. The answer has a result per ticket: those that
 * failed stay ticked and are listed with their reasons, and the list is then started over.
 */
import { type ReactNode, useState } from 'react';
import type { BulkResult, TicketChange } from '#contracts/support/ticket-calls.ts';
import { announce } from '#core/browser/announce.ts';
import { errorCodeMessage } from '#core/errors/errors.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { useKeptFocus } from '#core/kit/forms/use-kept-focus.ts';
import { useFocusReturn } from '#core/kit/layers/use-focus-trap.ts';
import { CommandMenu } from '#core/kit/menus/command-menu.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import type { SelectOption } from '#core/kit/overlay/select-options.tsx';
import { useSupportAction } from '#support/live/support-actions.ts';
import { formatSupportNumber } from '#support/model/support-formats.ts';
import { SupportError } from '#support/parts/support-states.tsx';
import { useSupportApi } from '#support/support-api.ts';
import { SUPPORT_TEXTS, type SupportTextKey, useSupportText } from '#support/support-texts.ts';
import { TagAdder, useTicketChoices } from '#support/tickets/ticket-controls.tsx';
import type { TicketPages } from './use-ticket-pages.ts';

/**
 * The number is looked up among the shown rows, since the result itself is only matched by its id.
 */
type Failure = BulkResult & { number?: number };
type Selection = ReturnType<typeof useSelection>;

/** Of the rows that are shown: what a colleague took off the list is not changed with the others. */
export function useSelection({ key, items }: TicketPages) {
  // The ticks are stored with the key of the query they were made under, so that they can be told
  // from those of another query.
  const [chosen, setChosen] = useState({ key, ids: new Set<string>() });
  // Setting state while rendering makes React render again before anything is shown, so old ticks
  // never appear under a new query. The new state has the current key, which ends the repetition.
  if (chosen.key !== key) setChosen({ key, ids: new Set() });
  // With a, b and c ticked and the rows a, c and d shown, this gives a and c.
  const ids = new Set(items.filter(({ id }) => chosen.ids.has(id)).map(({ id }) => id));
  // A bulk answer may come after the filters have changed. Its replace still has the old key, so
  // the ticks made under the new query are left as they are.
  const replace = (list: string[]) =>
    setChosen((was) => (was.key === key ? { key, ids: new Set(list) } : was));
  // Starts from the visible ticks, so ids whose rows have gone are dropped from the state here.
  // Ticking a row twice does no harm, because the list becomes a Set.
  const tick = (id: string, isTicked: boolean) =>
    replace(isTicked ? [...ids, id] : [...ids].filter((other) => other !== id));
  return { ids, replace, tick };
}

export function BulkChanges({ selection, pages }: { selection: Selection; pages: TicketPages }) {
  const { s, language } = useSupportText();
  const api = useSupportApi();
  const { priorities, queues, agents } = useTicketChoices();
  const { run, busy, error } = useSupportAction();
  const { ask, dialog } = useConfirm();
  const [tag, setTag] = useState('');
  const [failures, setFailures] = useState<Failure[]>([]);

  function apply(change: TicketChange): void {
    // Sorting as text puts the latest last, as long as the timestamps share one ISO format. All
    // shown rows count, not only the ticked ones, and with no rows the value is undefined.
    const shown = pages.items.map(({ updatedAt }) => updatedAt).sort();
    const changes = { ticketIds: [...selection.ids], change };
    void run(() => api.bulk(changes, { seen: { updatedAt: shown.at(-1) } }), {
      onDone({ results }) {
        // The call can succeed as a whole while single tickets fail, so each result is checked.
        const failed = results.filter(({ ok }) => !ok);
        // Reads the rows of the render in which the change was begun, so a ticket that has left
        // the list since then still gets its number.
        const numberOf = (id: string) => pages.items.find((ticket) => ticket.id === id)?.number;
        setFailures(failed.map((result) => ({ ...result, number: numberOf(result.id) })));
        // Leaves just the failed tickets ticked, ready for another try. If 2 of 5 fail, those 2
        // stay ticked and 3 are announced as done.
        selection.replace(failed.map(({ id }) => id));
        setTag('');
        const n = formatSupportNumber(results.length - failed.length, language);
        announce(s('bulkDone', { n }));
        pages.startOver();
      },
    });
  }

  // Closing is the one change here that asks first; the others are applied at once.
  function askToClose(): void {
    const n = formatSupportNumber(selection.ids.size, language);
    const confirm = s('bulkClose');
    ask({ title: s('bulkCloseAsk', { n }), lead: s('bulkCloseLead'), confirm }, () =>
      apply({ status: 'closed' }),
    );
  }

  // Builds a menu that applies its change as soon as an option is chosen. The type parameter ties
  // the options to changeFor, so a priority menu can only yield priorities.
  const choice = <Value extends string>(
    label: SupportTextKey,
    options: SelectOption<Value>[],
    changeFor: (value: Value) => TicketChange,
  ) => (
    <CommandMenu
      size="sm"
      label={s(label)}
      options={options}
      onChoose={(value) => apply(changeFor(value))}
    />
  );
  // The options carry strings, so "none" stands for no assignee and is turned into null when the
  // change is built.
  const assignees = [{ value: 'none', label: s('ibUnassigned') }, ...agents];
  // The dialog, the error and the failures stand outside the bar, so they remain when the last
  // tick goes and the bar with it.
  return (
    <>
      {selection.ids.size > 0 && (
        <BulkBar busy={busy}>
          <b role="status">
            {s('selectedCount', { n: formatSupportNumber(selection.ids.size, language) })}
          </b>
          <SecondaryButton size="sm" onClick={() => apply({ status: 'resolved' })}>
            {s('bulkResolve')}
          </SecondaryButton>
          <SecondaryButton size="sm" onClick={askToClose}>
            {s('bulkClose')}
          </SecondaryButton>
          {choice('bulkPriority', priorities, (priority) => ({ priority }))}
          {choice('bulkAssign', assignees, (id) => ({ assigneeId: id === 'none' ? null : id }))}
          {queues.length > 0 && choice('bulkQueue', queues, (queueId) => ({ queueId }))}
          <TagAdder
            label={s('bulkTag')}
            text={tag}
            disabled={busy}
            onChange={setTag}
            onAdd={(added) => apply({ addTags: [added] })}
          />
          <Button size="sm" onClick={() => selection.replace([])}>
            {s('cancel')}
          </Button>
        </BulkBar>
      )}
      {dialog}
      <SupportError error={error} />
      {failures.length > 0 && <Failures failures={failures} onDismiss={() => setFailures([])} />}
    </>
  );
}

/** When it goes, the keyboard goes on where the tickets were ticked. */
function BulkBar({ busy, children }: { busy: boolean; children: ReactNode }) {
  useFocusReturn();
  return (
    <fieldset className="sup-line sup-bulk" disabled={busy} {...useKeptFocus(busy)}>
      {children}
    </fieldset>
  );
}

function Failures({ failures, onDismiss }: { failures: Failure[]; onDismiss(): void }) {
  const { s, language } = useSupportText();
  // Tries the support texts first, then the general message for the code, and last a plain
  // sentence that the change failed. A code without a text of its own therefore still gives a
  // readable line.
  function messageOf({ code }: Failure): string {
    const key = `err_${code}`;
    if (SUPPORT_TEXTS.has(key)) return s(key);
    return errorCodeMessage(code, language)?.message ?? s('bulkFailedOne');
  }
  return (
    <Callout tone="error">
      <div className="sup-bulk-failures">
        <b>{s('bulkFailed', { n: formatSupportNumber(failures.length, language) })}</b>
        <ul>
          {failures.map((failure) => (
            <li key={failure.id}>
              <b dir="ltr">{failure.number ? `#${failure.number}` : '—'}</b> {messageOf(failure)}
            </li>
          ))}
        </ul>
        <SecondaryButton size="sm" onClick={onDismiss}>
          {s('dismiss')}
        </SecondaryButton>
      </div>
    </Callout>
  );
}
