/*
 * Runs the form for a new or an existing event, from its first values to the request that saves
 * it. `useEventForm` prepares the values and the save step, and `OfficeEventEditor` spreads them
 * over four cards that share the same values and `change`. The world chosen in the form decides
 * which places are loaded for the later cards. After a successful save the component stops drawing
 * the form and redirects to the event's page.
 */
import { type FormEvent, useState } from 'react';
import { Link, Navigate } from 'react-router';
import { deviceTimeZone, isValidTimeZone } from '#contracts/time-zones.ts';
import type { OfficeEventRecord, OfficeEventView } from '#contracts/visitors/visitor-records.ts';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { NoWorldNotice } from '#entry/visitors/kit/no-world-notice.tsx';
import {
  useCanManageVisitors,
  useVisitorsApi,
  useVisitorsPath,
} from '#entry/visitors/kit/visitors-hooks.ts';
import { usePlaces, useWorlds } from '#entry/visitors/kit/world-snapshot.ts';
import { useVisitorsText } from '#entry/visitors/visitors-texts.ts';
import { BasicsCard } from './editor-basics.tsx';
import { AreasCard, CapacityCard, StageCard } from './editor-cards.tsx';
import { canSaveEvent, eventFormToBody, eventToForm, nextHour } from './event-form-rules.ts';

/**
 * Without `event` the editor creates one. `reload` is passed along with an existing event, since a
 * new one has nothing to fetch again.
 */
interface OfficeEventEditorProps {
  event?: OfficeEventRecord;
  reload?(): void;
}

export function OfficeEventEditor({ event, reload }: OfficeEventEditorProps) {
  const { v } = useVisitorsText();
  const canManage = useCanManageVisitors();
  const pathOf = useVisitorsPath();
  // Leads to the event's own page, or to the list when there is no event yet, which is where
  // cancelling a new one ends.
  const pageOf = (shown?: { id: string }) =>
    pathOf(shown ? `events/${encodeURIComponent(shown.id)}` : 'events');
  const { worlds, hasNone, reload: reloadWorlds } = useWorlds();
  // Until the worlds are loaded the first id is undefined and the default world is ''.
  // `canSaveEvent` refuses that, so nothing is sent without a world.
  const form = useEventForm({ event, reload }, worlds?.[0]?.id);
  const [saved, setSaved] = useState<OfficeEventView>();
  const { places, isLoading } = usePlaces(form.values.worldId);
  const canSave = canManage && !form.busy && canSaveEvent(form.values);

  // The browser's own submit has to be stopped before anything is awaited, or it would leave the
  // page. `canSave` is tested here as well as on the button, because the button is not drawn at
  // all for someone who may not manage visitors.
  async function submit(submission: FormEvent) {
    submission.preventDefault();
    if (canSave) setSaved(await form.save());
  }

  // This return must stay below the hooks. The link travels in the navigation state, from which
  // the event page takes it and then clears it.
  if (saved) return <Navigate to={pageOf(saved)} state={{ link: saved.link }} />;
  const editing = { values: form.values, change: form.change };
  return (
    <div className="vs-stack">
      {hasNone && <NoWorldNotice onCreated={reloadWorlds} />}
      <form
        className="vs-stack vs-form"
        aria-label={v(event ? 'editEvent' : 'newEvent')}
        onSubmit={submit}
      >
        <BasicsCard {...editing} worlds={worlds} />
        <CapacityCard {...editing} />
        <AreasCard {...editing} places={places} isLoading={isLoading} />
        <StageCard {...editing} screens={places?.screens} />
        <FormProblem form={form} />
        {canManage && (
          <div className="vs-actions">
            <Link className="vk-btn vk-btn-secondary" to={pageOf(event)} onClick={form.discard}>
              {v('cancel')}
            </Link>
            <PrimaryButton type="submit" disabled={!canSave}>
              {form.busy ? v('saving') : v(event ? 'saveEvent' : 'createEvent')}
            </PrimaryButton>
          </div>
        )}
      </form>
    </div>
  );
}

function useEventForm({ event, reload }: OfficeEventEditorProps, firstWorldId = '') {
  const visitors = useVisitorsApi();
  const { timezone } = useWorkspace().membership;
  // Matters for a new event, as an existing one keeps its own zone. An unset or unknown zone in
  // the membership falls back to the device's.
  const defaultZone = timezone && isValidTimeZone(timezone) ? timezone : deviceTimeZone();
  // Read once, when the editor opens. Opened at 10:59, a new event is proposed for 11:00; a clock
  // read at each render would move that default to 12:00 a few minutes later.
  const [openedAt] = useState(Date.now);
  // The order of the spreads counts: `eventToForm` leaves the times of a new event empty, and
  // `nextHour` then fills them.
  return useVersionedForm({
    values: {
      ...eventToForm(event, defaultZone),
      ...(!event && nextHour(defaultZone, openedAt)),
      worldId: event?.worldId ?? firstWorldId,
    },
    version: event?.version ?? 0,
    keptAs: `event/${event?.id ?? 'new'}`,
    reload: () => reload?.(),
    async save(values, version, id = event?.id): Promise<OfficeEventView> {
      // A new event has version 0 here, and `eventFormToBody` would send 0 because it only leaves
      // out undefined. Hence the version goes along just when there is an id to update.
      const body = eventFormToBody(values, id ? version : undefined);
      // `canSaveEvent` already demands a complete body, so this guards a save that got past that
      // check.
      if (!body) throw new Error('An event was submitted without its times.');
      return id ? visitors.updateEvent(id, body) : visitors.createEvent(body);
    },
    findMade: async (made) => made,
  });
}
