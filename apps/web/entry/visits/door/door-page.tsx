/*
 * Shows the public door of a company's office and, once somebody is let in, the visit itself. A
 * token decides between the two: it comes from a saved visit or from the entry that the form hands
 * up, and clearing it brings the door back. The door loads its view first, then shows the form
 * with the view's challenge, or the reason why the office is closed. Each refused entry fetches
 * the view again for a new challenge, while the form stays mounted and keeps what was typed.
 */
import { Fragment, useCallback, useEffect, useState } from 'react';
import { useParams } from 'react-router';
import type { OpeningHours } from '#contracts/visitors/public-office.ts';
import type { OfficeEntry, OfficeView } from '#contracts/visitors/public-office-calls.ts';
import { useLatest } from '#core/async/use-latest.ts';
import { EntryLayout } from '#core/entry/entry-layout.tsx';
import { EntryLoading } from '#core/entry/entry-loading.tsx';
import { ErrorLine } from '#core/errors/errors.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { codeOf } from '#core/service/api-error.ts';
import { publicOfficeApi } from '#core/service/guest-requests.ts';
import { useWeekdayName } from '#core/texts/use-weekday-name.ts';
import { GuestVisitPage } from '#entry/visits/guest-visit-page.tsx';
import { findSavedVisit, saveVisit, visitStorage } from '#entry/visits/visit-tokens.ts';
import { knownVisitorMark } from '#entry/visits/visitor-mark.ts';
import { useOfficeEntryText } from '#entry/visits/world-texts.ts';
import type { BaseLookId } from '#rules/avatar/appearance.ts';
import { isolateText } from '#rules/texts/bidi.ts';
import { joinWords } from '#rules/texts/formats.ts';
import { OFFICE_CLOSED_REASON_KEYS, OFFICE_ERROR_KEYS } from './door-failures.ts';
import { DoorForm, type DoorFormProps } from './door-form.tsx';
import './door.css';

export function PublicOfficeDoor() {
  // Lower case makes `/Acme` and `/acme` the same entrance, and so the same saved visit.
  const company = (useParams().company ?? '').toLowerCase();
  // The key remounts everything for another company. Without it the token found for the first
  // company would stay in state, since its initialiser runs on mounting only.
  return <WalkInVisit key={company} company={company} />;
}

function WalkInVisit({ company }: { company: string }) {
  // `GuestVisitPage` builds the same string for its flow; the two have to stay alike.
  const entrance = `office:${company}`;
  const [token, setToken] = useState(() => findSavedVisit(visitStorage(), entrance));
  // Kept above both the door and the visit, so that the look chosen at the door goes inside and is
  // still chosen when the door returns.
  const [preset, setPreset] = useState<BaseLookId>('business');

  function onEntered(entry: OfficeEntry) {
    // Saved under the entrance, where the initialiser above looks for it on the next mount.
    saveVisit(visitStorage(), entrance, entry.token, entry.expiresAt);
    setToken(entry.token);
  }

  return token ? (
    <GuestVisitPage office={{ company, token, preset, onRestart: () => setToken(null) }} />
  ) : (
    <Door company={company} look={preset} onLook={setPreset} onEntered={onEntered} />
  );
}

function Door(props: Omit<DoorFormProps, 'challenge' | 'onRefused'>) {
  const { o } = useOfficeEntryText();
  // `load` goes back to the loading screen and so drops the form; `refresh` leaves on the screen
  // what is there.
  const { door, load, refresh } = useDoor(props.company);
  if (door.state === 'loading') return <EntryLoading />;
  if (door.state === 'failed') return <NoDoor failure={door.failure} onRetry={load} />;

  const { view } = door;
  // The name to display, unlike `props.company`, which is the address that requests are made with.
  const company = view.organizationName;
  return (
    <EntryLayout
      title={view.welcomeTitle ? <bdi>{view.welcomeTitle}</bdi> : o('officeWelcome', { company })}
      lead={view.welcomeMessage ? <bdi>{view.welcomeMessage}</bdi> : o('officeLead')}
    >
      <p className="app-note office-door-name">
        {view.logoUrl && <img src={view.logoUrl} alt="" />}
        <span>
          <bdi>{view.organizationName}</bdi> · <bdi>{view.worldName}</bdi>
        </span>
      </p>
      {view.open ? (
        <DoorForm {...props} challenge={view.challenge} onRefused={refresh} />
      ) : (
        <p className="app-entry-status" role="alert">
          {o(OFFICE_CLOSED_REASON_KEYS[view.closedReason ?? 'unavailable'])}
        </p>
      )}
      {view.hours && <Hours hours={view.hours} />}
    </EntryLayout>
  );
}

function NoDoor({ failure, onRetry }: { failure: unknown; onRetry(): void }) {
  const { o } = useOfficeEntryText();
  // A failure whose code has no text of its own reads as an office that was not found.
  const message = o(OFFICE_ERROR_KEYS.get(codeOf(failure)) ?? 'officeNotFound');
  return (
    <EntryLayout title={o('appName')}>
      <ErrorLine error={{ message }} />
      <SecondaryButton block onClick={onRetry}>
        {o('officeTryAgain')}
      </SecondaryButton>
    </EntryLayout>
  );
}

function Hours({ hours: { windows, timezone } }: { hours: OpeningHours }) {
  const { o, language } = useOfficeEntryText();
  const dayName = useWeekdayName();
  // One text for each window, such as the joined day names followed by `09:00–17:00`. The times
  // are isolated so that a right-to-left language does not swap start and end. Windows that come
  // out as the same text are shown once, which also keeps the keys below unique.
  const spans = windows.map(({ days, start, end }) => {
    const named = joinWords(days.map(dayName), language);
    return `${named} ${isolateText(`${start}–${end}`)}`;
  });
  return (
    <p className="app-note">
      {o('officeHours')}:{' '}
      {[...new Set(spans)].map((span, index) => (
        <Fragment key={span}>
          {index > 0 && ' · '}
          <bdi>{span}</bdi>
        </Fragment>
      ))}{' '}
      <bdi>({timezone})</bdi>
    </p>
  );
}

/**
 * The failure and the view exist only in their own state, so `Door` has to rule out the first two
 * before it reads the view.
 */
type DoorState =
  | { state: 'loading' }
  | { state: 'failed'; failure: unknown }
  | { state: 'shown'; view: OfficeView };

/** `refresh` fetches a new challenge behind the form, which stays as it is should that fail. */
function useDoor(company: string) {
  const [door, setDoor] = useState<DoorState>({ state: 'loading' });
  const latest = useLatest();
  const refresh = useCallback(async () => {
    // Every call begins a new signal. An answer whose signal was aborted meanwhile is dropped, be
    // it a view or a failure.
    const signal = latest.begin();
    try {
      const view = await publicOfficeApi.view(company, knownVisitorMark(company));
      if (!signal.aborted) setDoor({ state: 'shown', view });
    } catch (failure) {
      if (signal.aborted) return;
      // Decided by the state at the time of the failure: a door already shown stays, with its old
      // challenge, while one still loading becomes failed.
      setDoor((before) => (before.state === 'shown' ? before : { state: 'failed', failure }));
    }
  }, [company, latest]);
  // Runs on mounting and again for another company. `void` keeps the promise from being returned,
  // as React takes a returned value for the cleanup.
  useEffect(() => void refresh(), [refresh]);

  function load() {
    // Has to come before the request: were the state still `failed`, a retry would show no
    // progress.
    setDoor({ state: 'loading' });
    void refresh();
  }
  return { door, load, refresh };
}
