/*
 * Leads a guest through the states of a visit, kept in a zustand store that screens can follow.
 * start() loads the view behind the token, #arrive picks the state that fits it, waiting and
 * inside poll the service, and #end or #fail leads out. Changes of state go through #show, which
 * also replaces the signal; each async step takes the signal before it awaits and drops its answer
 * once that is aborted. The saved visit and the tab's token are kept in step along the way, so
 * that a reload finds the same visit.
 */
import { createStore } from 'zustand';
import type { EntryRequest } from '#contracts/visitors/visit-calls.ts';
import { REQUESTED_VISIT_KEEP_MS } from '#contracts/visitors/visit-times.ts';
import type { GuestVisitView } from '#contracts/visitors/visits.ts';
import { Latest } from '#core/async/latest.ts';
import { tabStorage } from '#core/browser/web-storage.ts';
import { codeOf } from '#core/service/api-error.ts';
import { guestLiveApi } from '#core/service/guest-requests.ts';
import { eventPhase, mustRegisterFirst } from '#rules/visitors/event-door-rules.ts';
import {
  isPassingFailure,
  isRefusedToken,
  VISIT_BLOCKING_CODES,
  visitErrorKey,
} from './visit-failures.ts';
import type { VisitTextKey } from './visit-texts.ts';
import {
  forgetSavedVisit,
  GUEST_LINK_KEY,
  saveVisit,
  type VisitStart,
  visitStorage,
} from './visit-tokens.ts';
import { visitorMark } from './visitor-mark.ts';

export const VISIT_WAITING_POLL_MS = 4000;
export const VISIT_INSIDE_POLL_MS = 15_000;

export type LeftReason = 'left' | 'expired';

export interface Arrived {
  token: string;
  view: GuestVisitView;
}

export type VisitState =
  | { state: 'loading' }
  | { state: 'invalid'; failure?: unknown }
  | { state: 'denied'; view: GuestVisitView | undefined }
  | ({ state: 'name' | 'register' | 'waiting' | 'inside' } & Arrived)
  | ({ state: 'blocked'; reason: VisitTextKey } & Arrived)
  | { state: 'left'; reason: LeftReason; view: GuestVisitView };

/**
 * A guest's way from the link to the goodbye. Each state has one signal, which ends its checks
 * and marks its late answers. `onRefused` takes over from the invalid screen, as a door does.
 */
export class VisitFlow {
  readonly store = createStore<VisitState>(() => ({ state: 'loading' }));
  readonly #start: VisitStart;
  readonly #onRefused: (() => void) | undefined;
  readonly #latest = new Latest();
  /**
   * Already aborted, so there is no live signal before the first #show.
   */
  #signal = AbortSignal.abort();

  constructor(start: VisitStart, onRefused?: () => void) {
    this.#start = start;
    this.#onRefused = onRefused;
  }

  start(): void {
    const { token } = this.#start;
    // Without a token the state carries no failure, which the invalid screen reads as a link that
    // is not valid.
    if (token) void this.#load(token);
    else this.#show({ state: 'invalid' });
  }

  dispose(): void {
    // The store keeps its last state; only the checks and late answers end.
    this.#latest.cancel();
  }

  /** Rejects with a failure that leaves the form standing. */
  async enter(request: EntryRequest): Promise<void> {
    // Both are read before the first await, so that the answer is judged against the state it was
    // asked from.
    const [now, signal] = [this.store.getState(), this.#signal];
    if (now.state !== 'name') return;
    try {
      // An event that is full lets its own people in again.
      const mark = visitorMark(now.view.organizationId);
      const answer = await guestLiveApi.enter(now.token, request, mark);
      // Told back only where the link fixes it; the office shows the name that was typed.
      const displayName = answer.displayName ?? request.name;
      // The answer overrides the loaded view field by field, and the name comes last because the
      // answer's own may be null.
      const view = { ...now.view, ...answer, displayName };
      // From here on the visit's token replaces the link's. An answer without a visit keeps the
      // one in use.
      const arrived = { view, token: view.visit?.token ?? now.token };
      // A request that still waits is saved for a fixed time from now, an admitted visit until its
      // own end.
      const isWaiting = view.status === 'requested';
      // Also when the page has gone: the link is used, and opening it again must find this visit.
      this.#remember(arrived, isWaiting ? Date.now() + REQUESTED_VISIT_KEEP_MS : view.expiresAt);
      if (signal.aborted) return;
      if (isWaiting) this.#wait(arrived);
      else this.#goInside(arrived);
    } catch (failure) {
      // Once another state has taken over, the failure is dropped and the promise resolves.
      if (signal.aborted) return;
      // A known reason alone does not block: EVENT_FULL has a text but is not in the blocking
      // list, so it is thrown to the form.
      const [code, reason] = [codeOf(failure), visitErrorKey(failure)];
      if (code === 'GUEST_VISIT_DENIED') this.#show({ state: 'denied', view: now.view });
      else if (reason && VISIT_BLOCKING_CODES.includes(code)) {
        this.#show({ ...now, state: 'blocked', reason });
      } else throw failure;
    }
  }

  backToForm(): void {
    const now = this.store.getState();
    // Uses the view already loaded and asks the service nothing.
    if (now.state === 'blocked') this.#show({ state: 'name', token: now.token, view: now.view });
  }

  /**
   * The goodbye shows at once, without waiting for the service. With "expired" no leave call is
   * sent.
   */
  leaveVisit(reason: LeftReason = 'left'): void {
    const now = this.store.getState();
    if (now.state !== 'waiting' && now.state !== 'inside') return;
    // Unheard, the visit ends with its time; nobody is kept in for a failed goodbye.
    if (reason === 'left') guestLiveApi.leave(now.token).catch(() => {});
    this.#end(now, reason);
  }

  /** Asks whether the visit still runs. Only a refused token or its end shows somebody out. */
  async checkInside(): Promise<void> {
    const [now, signal] = [this.store.getState(), this.#signal];
    if (now.state !== 'inside' || !now.view.visit) return;
    // The second handler turns a rejection into an answer: a refused token counts as over, while a
    // lost connection or a 503 gives false and the visit goes on until the next check.
    const isOver = await guestLiveApi.visitStatus(now.token).then((progress) => {
      if (!signal.aborted) this.#keepTime(progress.expiresAt);
      return progress.status === 'ended' || progress.status === 'revoked';
    }, isRefusedToken);
    if (!isOver || signal.aborted) return;
    // The clock decides the wording: a visit due to end at 11:00 but revoked at 10:40 shows as
    // "left", one found over at 11:00 or later as "expired".
    this.#end(now, Date.parse(now.view.expiresAt) <= Date.now() ? 'expired' : 'left');
  }

  /** The end of an event may be moved while people are in it. */
  #keepTime(expiresAt: string | undefined): void {
    const now = this.store.getState();
    if (now.state !== 'inside' || !expiresAt || expiresAt === now.view.expiresAt) return;
    // Written past #show on purpose of the signal: a new one would stop the poll that is running
    // and make checkInside drop its own result.
    this.store.setState({ ...now, view: { ...now.view, expiresAt } }, true);
    this.#remember(now, expiresAt);
  }

  async #load(token: string): Promise<void> {
    const signal = this.#show({ state: 'loading' });
    try {
      const view = await guestLiveApi.world(token);
      if (!signal.aborted) this.#arrive({ token, view });
    } catch (failure) {
      if (!signal.aborted) this.#fail(token, failure);
    }
  }

  #arrive(arrived: Arrived): void {
    // The order matters. A pending request waits even if the view already has a visit, and a
    // running visit goes inside before the event's own rules are asked. For a public event from
    // ten to eleven, an unregistered guest gets "register" at 09:29, the form at 09:30 and
    // "eventEnded" at 11:00.
    const { status, visit, entrance } = arrived.view;
    if (status === 'requested' || status === 'approved') this.#wait(arrived);
    else if (visit) this.#goInside(arrived);
    else if (entrance?.event?.isCancelled) this.#block(arrived, 'eventCancelled');
    else if (mustRegisterFirst(entrance)) this.#show({ ...arrived, state: 'register' });
    else if (eventPhase(entrance) !== 'ended') this.#show({ ...arrived, state: 'name' });
    else this.#block(arrived, 'eventEnded');
  }

  #block(arrived: Arrived, reason: VisitTextKey): void {
    this.#show({ ...arrived, state: 'blocked', reason });
  }

  #wait({ token, view }: Arrived): void {
    const signal = this.#show({ state: 'waiting', token, view });
    // The office comes with this answer and may take longer than the next check.
    let admission: Promise<GuestVisitView> | undefined;
    const check = async () => {
      try {
        const { status, capabilities } = await guestLiveApi.visitStatus(token);
        // "approved" is not enough to go in; the guest waits on until "active".
        if (signal.aborted || status !== 'active') return;
        // Checks that overlap share one request. Clearing it when it settles lets the next check
        // ask again after a failure.
        admission ??= guestLiveApi.world(token).finally(() => {
          admission = undefined;
        });
        const admitted = await admission;
        // The first check to go inside aborts this signal, so others that awaited the same request
        // stop here.
        if (signal.aborted) return;
        const displayName = admitted.displayName ?? view.displayName;
        // The capabilities from the status come first, so those in the loaded view win where it
        // has them.
        this.#goInside({ token, view: { capabilities, ...admitted, displayName } });
      } catch (failure) {
        // A passing failure is left to the next poll. The view goes along so that the denied
        // screen can still name the company.
        if (!signal.aborted && !isPassingFailure(failure)) this.#fail(token, failure, view);
      }
    };
    repeat(check, VISIT_WAITING_POLL_MS, signal);
    // The first check runs at once instead of after four seconds.
    void check();
  }

  #goInside(arrived: Arrived): void {
    this.#remember(arrived, arrived.view.expiresAt);
    const signal = this.#show({ ...arrived, state: 'inside' });
    // No check at once here: the first follows after 15 seconds.
    repeat(() => this.checkInside(), VISIT_INSIDE_POLL_MS, signal);
  }

  #fail(token: string, failure: unknown, view?: GuestVisitView): void {
    const { entrance } = this.#start;
    // Asked by code as well as by status, since a denial may come with a status such as 409, which
    // isRefusedToken does not cover.
    const isDenied = codeOf(failure) === 'GUEST_VISIT_DENIED';
    const isRefused = isRefusedToken(failure);
    if (isDenied || isRefused) this.#forgetVisit(token);

    // Comes before the refusals, because a denial sent as 403 is also a refused token and would
    // otherwise lead back to the link.
    if (isDenied) this.#show({ state: 'denied', view });
    else if (isRefused && this.#onRefused) {
      this.dispose();
      this.#onRefused();
    } else if (isRefused && entrance && entrance !== token) {
      // Puts the link's token back where #remember had stored the visit's, then starts over from
      // the link. If the link is refused too, token and entrance are equal and the invalid screen
      // ends the loop.
      tabStorage.setItem(GUEST_LINK_KEY, entrance);
      void this.#load(entrance);
    } else this.#show({ state: 'invalid', failure });
  }

  #end({ token, view }: Arrived, reason: LeftReason): void {
    this.#forgetVisit(token);
    // Left in place, the ended visit's token would be picked up by the next start whose fragment
    // has none.
    tabStorage.removeItem(GUEST_LINK_KEY);
    this.#show({ state: 'left', reason, view });
  }

  #remember({ token }: Arrived, until: string | number): void {
    // Saved under the entrance so that opening the same link finds this visit. An end that is not
    // in the future saves nothing, but the tab still gets the token.
    saveVisit(visitStorage(), this.#start.entrance ?? token, token, until);
    tabStorage.setItem(GUEST_LINK_KEY, token);
  }

  #forgetVisit(token: string): void {
    forgetSavedVisit(visitStorage(), token);
    // Also drops an entry kept under this entrance for some other token.
    forgetSavedVisit(visitStorage(), this.#start.entrance);
  }

  #show(state: VisitState): AbortSignal {
    // The new signal comes before the new state, because store listeners run at once and must not
    // meet the old one. The state is replaced, not merged, so no reason or failure stays behind
    // from the last one.
    this.#signal = this.#latest.begin();
    this.store.setState(state, true);
    return this.#signal;
  }
}

function repeat(task: () => void, everyMs: number, until: AbortSignal): void {
  const timer = setInterval(task, everyMs);
  // An abort that has already happened fires no event, so the signal must still be live; both
  // callers pass the one #show has just returned.
  until.addEventListener('abort', () => clearInterval(timer));
}
