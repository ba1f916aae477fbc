import { tolerate } from '#communications/media/tolerate.ts';
import type { SignedInUser } from '#contracts/accounts/session.ts';
import { logger } from '#core/kit/logger.ts';
import { ApiError } from '#core/service/api-error.ts';
import { productApi } from '#core/service/product-api.ts';
import { keepStatusFor } from '#world/engine/people/own-status.ts';
import type { WorldEngine } from '#world/engine/world-engine.ts';
import { type WorldUiState, worldUiStore } from '#world/state/world-ui-store.ts';
import { showCodes } from '#xr/entry/pairing/show-codes.ts';
import { errorText } from '#xr/panels/slot/async-slot.ts';
import { xrData } from '#xr/xr-data.ts';
import type { Choice } from './chooser-panel.ts';
import { type Lobby, LobbyPanels } from './lobby-panels.ts';

/** Where the wearer has gone. */
export interface OfficeEntry {
  org: string;
  worldId: string;
  me: SignedInUser;
}

/** From an address; what the wearer cannot open is ignored. */
export interface OfficeWish {
  org?: string | null;
  worldId?: string | null;
}

const UNAUTHENTICATED = 401;
const DEFAULT_LOOK = 'business';
/** No office has this id. */
const BACK = 'back';

/** The way from entering VR into an office: signing in, choosing, loading. One for each entry. */
export class XrLobbyFlow {
  readonly #lobby: Lobby;
  readonly #panels: LobbyPanels;
  readonly #engine: Pick<WorldEngine, 'start'>;
  readonly #ending = new AbortController();

  constructor(lobby: Lobby, engine: Pick<WorldEngine, 'start'>) {
    this.#lobby = lobby;
    this.#panels = new LobbyPanels(lobby);
    this.#engine = engine;
  }

  /** Null when the wearer left before an office was chosen, or something failed and is shown. */
  async run(wish: OfficeWish): Promise<OfficeEntry | null> {
    // The headset was taken off before this code had arrived.
    if (!this.#lobby.uiHost) return null;
    try {
      return await this.#enter(wish);
    } catch (failure) {
      logger.warn('No office could be entered', failure);
      this.#panels.show('loading', { error: errorText(failure), onRetry: reload });
      return null;
    }
  }

  /** Shows how far the office is. The session closes that panel when it shows the office itself. */
  followLoading(): void {
    const { loading: panel } = this.#panels;
    const update = ({ loading: progress, error }: WorldUiState) => {
      Object.assign(panel, { progress, error, onRetry: error ? reload : undefined, dirty: true });
      if (progress === 100) unsubscribe();
      else this.#panels.show('loading');
    };
    const unsubscribe = worldUiStore.subscribe(update);
    this.#ending.signal.addEventListener('abort', unsubscribe);
    update(worldUiStore.getState());
  }

  /** Settles whatever is waited for, and takes back a code that is still shown. */
  cancel(): void {
    this.#ending.abort();
  }

  async #enter(wish: OfficeWish): Promise<OfficeEntry | null> {
    this.#panels.show('loading', { progress: 0 });
    const me = (await this.#findUser()) ?? (await this.#signIn());
    if (!me || this.#isOver) return null;
    await tolerate('Refreshing the session', xrData.session());
    const place = await this.#choosePlace(me, wish);
    if (!place || this.#isOver) return null;
    const { org, world } = place;
    await tolerate('Remembering the office', xrData.remember(org, world.id));
    if (this.#isOver) return null;
    this.#open(org, world, me);
    return { org, worldId: world.id, me };
  }

  get #isOver(): boolean {
    return this.#ending.signal.aborted;
  }

  async #findUser(): Promise<SignedInUser | null> {
    try {
      return await xrData.me();
    } catch (failure) {
      if (failure instanceof ApiError && failure.status === UNAUTHENTICATED) return null;
      throw failure;
    }
  }

  /** By a code from another device, or by e-mail and password: whichever comes first. */
  async #signIn(): Promise<SignedInUser | null> {
    const byEmail = new AbortController();
    let signedIn: SignedInUser | undefined;
    this.#panels.signIn.onUseCode = () => this.#panels.show('pairing');
    this.#panels.signIn.onSubmit = async (email, password) => {
      try {
        await productApi.auth.signIn(email, password);
        signedIn = await xrData.me();
        byEmail.abort();
        return null;
      } catch (failure) {
        return errorText(failure);
      }
    };
    this.#panels.show('pairing', { onEmail: () => this.#panels.show('signIn') });
    const isEnded = AbortSignal.any([byEmail.signal, this.#ending.signal]);
    const isApproved = await showCodes(this.#panels.pairing, isEnded);
    this.#panels.show('loading');
    return signedIn ?? (isApproved ? xrData.me() : null);
  }

  /** Who finds no office, or not theirs, can go back to their companies. */
  async #choosePlace(
    me: SignedInUser,
    wish: OfficeWish,
  ): Promise<{ org: string; world: Choice } | null> {
    const org = await this.#chooseCompany(me, wish.org);
    if (!org) return null;
    const world = await this.#chooseOffice(org, me, wish.worldId);
    if (world === BACK) return this.#choosePlace(me, { worldId: wish.worldId });
    return world ? { org, world } : null;
  }

  async #chooseCompany(me: SignedInUser, wished: string | null | undefined) {
    const companies = me.memberships.map(
      ({ organizationId: id, name: label, slug: detail }): Choice => ({ id, label, detail }),
    );
    const titleKey = 'chooseCompany';
    const items = lastFirst(companies, me.lastOrganizationId);
    return onlyOrWished(companies, wished)?.id ?? this.#choose('companies', { titleKey, items });
  }

  async #chooseOffice(org: string, me: SignedInUser, wished: string | null | undefined) {
    const worlds = await xrData.worlds(org);
    const offices = worlds.map(({ id, name: label }): Choice => ({ id, label }));
    const evident = onlyOrWished(offices, wished);
    if (evident) return evident;
    const items = lastFirst(offices, me.lastWorldId);
    const state = { titleKey: 'chooseOffice', emptyKey: 'noOffice', items } as const;
    const chosen = await this.#choose('offices', state, { canGoBack: me.memberships.length > 1 });
    return chosen === BACK ? BACK : offices.find(({ id }) => id === chosen);
  }

  /** Null when the wearer leaves instead. */
  #choose(
    name: 'companies' | 'offices',
    state: Partial<LobbyPanels['companies']>,
    { canGoBack = false } = {},
  ): Promise<string | null> {
    return new Promise((resolve) => {
      if (this.#isOver) resolve(null);
      this.#ending.signal.addEventListener('abort', () => resolve(null));
      const onBack = canGoBack ? () => resolve(BACK) : undefined;
      this.#panels.show(name, { ...state, onChoose: resolve, onBack });
    });
  }

  /** Not awaited: the office is built around the wearer, who sees how far it is. */
  #open(org: string, { id: worldId, label: title }: Choice, { user }: SignedInUser): void {
    const appearance = user.appearance ?? { presetId: user.avatarPreset ?? DEFAULT_LOOK };
    keepStatusFor(user.id);
    this.#panels.loading.title = title;
    void this.#engine.start(undefined, { live: { org, worldId, appearance } });
    this.followLoading();
  }
}

function onlyOrWished(choices: readonly Choice[], wished: string | null | undefined) {
  const only = choices.length === 1 ? choices[0] : undefined;
  return choices.find(({ id }) => id === wished) ?? only;
}

function lastFirst(choices: readonly Choice[], lastId: string | null): Choice[] {
  const isLast = ({ id }: Choice) => id === lastId;
  return [...choices.filter(isLast), ...choices.filter((choice) => !isLast(choice))];
}

function reload(): void {
  location.reload();
}
