/*
 * Carries a visitor through a visit, whether begun by a link or at the public office's door. Both
 * ways lead to `Visit`, which differs only in how it finds its start and in whether it can go back
 * to a door. `Visit` creates one `VisitFlow`, starts it on mounting, disposes of it on unmounting,
 * and picks a screen by the state in the flow's store. The screens act by calling the flow, which
 * changes that store. As the flow is never exchanged, another visit needs a new key.
 */
import { useEffect, useRef, useState } from 'react';
import { useLocation } from 'react-router';
import { useStore } from 'zustand';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { focusHeading, isFocusLost } from '#core/browser/use-heading-focus.ts';
import { tabStorage } from '#core/browser/web-storage.ts';
import { EntryLoading } from '#core/entry/entry-loading.tsx';
import { useSecretLink } from '#core/entry/use-secret-link.ts';
import type { BaseLookId } from '#rules/avatar/appearance.ts';
import { MeetingOnlyVisit } from './inside/meeting-only-visit.tsx';
import { OfficeVisit } from './inside/office-visit.tsx';
import { EventRegistrationForm } from './reception/event-registration-form.tsx';
import { Reception } from './reception/reception.tsx';
import { VisitFlow } from './visit-flow.ts';
import { Blocked, Denied, Goodbye, InvalidLink, Waiting } from './visit-screens.tsx';
import { resolveVisitToken, type VisitStart } from './visit-tokens.ts';
import '#core/kit/overlay/states.css';
import './guest-visit-page.css';

/** Somebody whom the public office's door has let in. */
export interface WalkIn {
  /** The company's address, in lower case. */
  company: string;
  token: string;
  preset: BaseLookId;
  /** The token was refused: the door shows its form again. */
  onRestart(): void;
}

export function GuestVisitPage({ office }: { office?: WalkIn }) {
  if (!office) return <LinkedVisit />;
  const { company, token } = office;
  const findStart = () => ({ entrance: `office:${company}`, token });
  // Another token means another flow, and only a remount creates one.
  return <Visit key={token} findStart={findStart} office={office} />;
}

function LinkedVisit() {
  const { hash } = useSecretLink();
  const location = useLocation();
  // The same link, opened again after the goodbye, loads no new page and must still begin anew.
  const [opened, setOpened] = useState({ location, count: 0 });
  // Setting state while rendering makes React render again at once, before the old visit is shown.
  // Locations are compared as objects, so the same address opened again counts too: the count goes
  // from 0 to 1 and the changed key remounts `Visit`. A location without a hash carries no link
  // and is passed over.
  if (location.hash && location !== opened.location)
    setOpened({ location, count: opened.count + 1 });
  return <Visit key={opened.count} findStart={() => resolveVisitToken(hash, tabStorage)} />;
}

function Visit({ findStart, office }: { findStart(): VisitStart; office?: WalkIn }) {
  // The flow keeps this callback for its whole life, while `onRestart` is a new function on each
  // render of the door.
  const restart = useSteadyCallback(() => office?.onRestart());
  // `findStart` is called here and not on later renders. A linked visit hands over no restart,
  // having no door to return to.
  const [flow] = useState(() => new VisitFlow(findStart(), office && restart));
  // Chosen in the reception and needed in the office, so it is held above both.
  const [look, setLook] = useState<BaseLookId>(office?.preset ?? 'business');
  const now = useStore(flow.store);

  useEffect(() => {
    flow.start();
    return () => flow.dispose();
  }, [flow]);

  // Each step takes away the button that led to it. The first was led to by none.
  const lastState = useRef(now.state);
  useEffect(() => {
    // From `loading` to `name` the focus is left alone; from `name` to `waiting` it moves to the
    // heading, provided that it was lost.
    const isStep = lastState.current !== 'loading' && lastState.current !== now.state;
    lastState.current = now.state;
    if (isStep && isFocusLost()) focusHeading(document.querySelector('main'));
  }, [now.state]);

  switch (now.state) {
    case 'loading':
      return <EntryLoading />;
    case 'invalid':
      return <InvalidLink failure={now.failure} onRetry={() => flow.start()} />;
    case 'denied':
      return <Denied view={now.view} />;
    case 'register':
      return <EventRegistrationForm token={now.token} view={now.view} />;
    // Both states share one tree, in which `Reception` keeps its place and therefore its own
    // state.
    case 'blocked':
    case 'name':
      return (
        <>
          {now.state === 'blocked' && (
            <Blocked view={now.view} reason={now.reason} onRetry={() => flow.backToForm()} />
          )}
          {/* Stays behind the refusal, so that trying again finds what was typed. */}
          <div hidden={now.state === 'blocked'}>
            <Reception flow={flow} view={now.view} look={look} onLook={setLook} />
          </div>
        </>
      );
    case 'waiting':
      return <Waiting view={now.view} onLeave={() => flow.leaveVisit()} />;
    case 'inside':
      // Compared with `false` on purpose: a view without a list of capabilities gives `undefined`
      // and goes to the office. Only a list that lacks `world.join` leads to the meeting alone.
      return now.view.capabilities?.includes('world.join') === false ? (
        <MeetingOnlyVisit flow={flow} token={now.token} view={now.view} />
      ) : (
        <OfficeVisit flow={flow} token={now.token} view={now.view} look={look} />
      );
    case 'left':
      return <Goodbye view={now.view} reason={now.reason} />;
  }
}
