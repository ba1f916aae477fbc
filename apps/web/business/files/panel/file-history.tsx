/*
 * Loads and shows two further sections for one file: the records it is attached to and its latest
 * activity. Each has its own request, keyed by organization and file, so one can arrive or fail
 * without the other. Data that is missing is read as an empty list.
 */
import { Link2 } from 'lucide-react';
import { Age } from '#business/files/file-marks.tsx';
import { filesApi, TIMELINE_LENGTH } from '#business/files/files-api.ts';
import { FILES_TEXTS, useFilesText } from '#business/files/files-texts.ts';
import type { ActivityEvent } from '#contracts/records/records.ts';
import { NewestOnly } from '#core/kit/lists/newest-only.tsx';
import { PanelSection } from '#core/kit/panels/panel-parts.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

// Both are side matter: one that cannot be loaded stays empty, and the panel is of use without it.

export function FileLinks({ fileId }: { fileId: string }) {
  const f = useFilesText();
  const { organizationId } = useWorkspace();
  // The array names what the request depends on; without `fileId` in it, another file could be
  // shown with the links of the one before.
  const context = useResource(
    () => filesApi(organizationId).context(fileId),
    [organizationId, fileId],
  );
  const links = context.data?.links ?? [];
  // The whole section is left out, heading included, so while loading it takes no room in the
  // panel.
  if (links.length === 0) return null;
  return (
    <PanelSection title={f('flAttachedTo')} count={links.length}>
      <ul className="fl-lines">
        {links.map(({ id, name }) => (
          <li key={id}>
            <Link2 />
            <bdi>{name || '—'}</bdi>
          </li>
        ))}
      </ul>
    </PanelSection>
  );
}

export function FileActivity({ fileId }: { fileId: string }) {
  const f = useFilesText();
  const { organizationId } = useWorkspace();
  const timeline = useResource(
    () => filesApi(organizationId).timeline(fileId),
    [organizationId, fileId],
  );
  const events = timeline.data?.items ?? [];
  // Unlike the links, this section keeps its heading when empty, and the dots keep a running
  // request from reading as "No activity yet". Events are sorted into a copy, latest first, by
  // comparing their times as text. `NewestOnly` gets the count and the limit of the request: 20
  // events out of at most 20 may mean that older ones exist.
  return (
    <PanelSection title={f('flActivity')}>
      {events.length === 0 ? (
        <p className="app-note">{timeline.state === 'loading' ? '…' : f('flNoActivity')}</p>
      ) : (
        <>
          <ul className="fl-lines">
            {events
              .toSorted((one, other) => other.timestamp.localeCompare(one.timestamp))
              .map((event) => (
                <EventLine key={event.id} event={event} />
              ))}
          </ul>
          <NewestOnly count={events.length} most={TIMELINE_LENGTH} />
        </>
      )}
    </PanelSection>
  );
}

function EventLine({ event }: { event: ActivityEvent }) {
  const f = useFilesText();
  // The type "file.created" gives `event_file.created`, which has a word. A type without one would
  // have no text, so the key is looked up first and `event_other` used instead.
  const key = `event_${event.event_type}`;
  return (
    <li>
      {f(FILES_TEXTS.has(key) ? key : 'event_other')}
      <Age time={event.timestamp} />
    </li>
  );
}
