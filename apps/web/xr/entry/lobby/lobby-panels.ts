/*
 * Keeps one instance of each lobby panel and has at most one of them open through this class. The
 * constructor registers them with the UI host, when there is one. After that, show() copies new
 * state into a panel, closes the others and opens it at the wearer's head.
 */
import type { PanelPlacement } from '#xr/panels/default-placement.ts';
import type { XrExperience } from '#xr/session/xr-experience.ts';
import { ChooserPanel } from './chooser-panel.ts';
import { LoadingPanel } from './loading-panel.ts';
import { PairingPanel } from './pairing-panel.ts';
import { SignInPanel } from './sign-in-panel.ts';

export type Lobby = Pick<XrExperience, 'uiHost' | 'head'>;

const PLACEMENT: PanelPlacement = { distance: 1.4, side: 0, drop: 0.05, tilt: 0 };

/** What is read on the way into the office, one at a time. */
export class LobbyPanels {
  readonly loading = new LoadingPanel();
  readonly pairing = new PairingPanel();
  readonly signIn = new SignInPanel();
  readonly companies = new ChooserPanel('companies');
  readonly offices = new ChooserPanel('offices');
  readonly #lobby: Lobby;

  constructor(lobby: Lobby) {
    this.#lobby = lobby;
    for (const panel of this.#all) lobby.uiHost?.register(panel);
  }

  show<Name extends 'loading' | 'pairing' | 'signIn' | 'companies' | 'offices'>(
    name: Name,
    state: Partial<LobbyPanels[Name]> = {},
  ): void {
    const shown = this[name];
    // State is written before the checks below, so a panel that is already open takes it in place:
    // showing 'pairing' twice updates its text without closing or opening anything.
    Object.assign(shown, state, { dirty: true });
    const { uiHost, head } = this.#lobby;
    if (!uiHost || !head || uiHost.isOpen(shown.id)) return;
    for (const { id } of this.#all) if (id !== shown.id) uiHost.close(id);
    uiHost.open(shown.id, head, PLACEMENT);
  }

  get #all() {
    return [this.loading, this.pairing, this.signIn, this.companies, this.offices];
  }
}
