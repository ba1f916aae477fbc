/*
 * Shows who is in the office or in the company directory, below a strip where visits and knocks
 * are decided. draw stacks header, tabs and requests by adding up their heights and gives the rest
 * to the list of the chosen tab. Repaints are asked for through dirty: tick sets it when the
 * snapshot of the live stores has changed, while the directory slot, tab changes and decisions set
 * it themselves. The directory is loaded on opening, and again on retry.
 */
import type { DirectoryPage } from '#contracts/people/members.ts';
import { useLiveStore } from '#core/live/live-store.ts';
import { decideVisit } from '#world/company/notifications/decide-visit.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import { areaBelow } from '#xr/apps/parts/rows.ts';
import type { PanelPainter } from '#xr/panels/painter/panel-painter.ts';
import { XrPanel } from '#xr/panels/panel.ts';
import type { PanelContext } from '#xr/panels/panel-context.ts';
import { AsyncSlot, errorText } from '#xr/panels/slot/async-slot.ts';
import { drawSlotState } from '#xr/panels/slot/draw-slot-state.ts';
import { drawTabs } from '#xr/panels/widgets/tabs.ts';
import { xrData } from '#xr/xr-data.ts';
import { drawEntryRequests } from './entry-requests.ts';
import { drawColleagues, drawPeopleHere } from './people-lists.ts';

/** Who is in the office and who is in the company; it also opens the door. */
export class XrPeoplePanel extends XrPanel {
  readonly id = 'people';
  tab: 'here' | 'company' = 'here';
  readonly directory = new AsyncSlot<DirectoryPage>(() => {
    this.dirty = true;
  });
  /** The visits that are being decided. */
  readonly busy = new Set<string>();
  notice: string | null = null;
  /**
   * No snapshot equals this first value, since the JSON of an array has at least its brackets; the
   * first tick therefore marks the panel dirty.
   */
  #seen = '';

  override onOpen({ org }: PanelContext): void {
    this.#load(org, true);
  }

  override tick(): void {
    const shown = officeShown();
    if (shown === this.#seen) return;
    this.#seen = shown;
    this.dirty = true;
  }

  draw(painter: PanelPainter, ctx: PanelContext): void {
    const { t, org, actions } = ctx;
    painter.background();
    const onClose = () => actions.closePanel(this.id);
    let y = painter.header(t('people'), { onClose, flush: true });
    const here = Object.keys(useLiveStore.getState().players).length;
    const company = this.directory.data?.items?.length;
    const tabs = [
      { value: 'here', label: t('inThisOffice'), glyph: 'places', count: here },
      { value: 'company', label: t('company'), glyph: 'people', count: company },
    ] as const;
    y += drawTabs(painter, 'tab', y, tabs, this.tab, (tab) => this.#show(tab));
    y += drawEntryRequests(painter, ctx, y, {
      busy: this.busy,
      notice: this.notice,
      // The promise can be dropped because #decide catches a failed decision and turns it into the
      // notice.
      decideVisit: (visitId, approve) => void this.#decide(org, visitId, approve),
      decideKnock: (knockId, accept) => {
        actions.decideKnock(knockId, accept);
        this.dirty = true;
      },
    });

    const area = areaBelow(painter, y);
    if (this.tab === 'here') {
      drawPeopleHere(painter, ctx, this, area, () => this.#show('company'));
      return;
    }
    const isEmpty = ({ items }: DirectoryPage) => !items?.length;
    const retry = () => this.#load(org);
    if (drawSlotState(painter, ctx, area, this.directory, isEmpty, t('empty'), retry, 'people')) {
      drawColleagues(painter, this, area, this.directory.data.items ?? []);
    }
  }

  #load(org: string | null, quiet = false): void {
    // Without an org no request is made and the slot stays as it is.
    if (org) void this.directory.load(() => xrData.directory(org), quiet);
  }

  #show(tab: XrPeoplePanel['tab']): void {
    this.tab = tab;
    // The two lists differ in length, so an offset from one has no meaning in the other.
    this.scroll = 0;
    this.dirty = true;
  }

  async #decide(org: string | null, visitId: string, approve: boolean): Promise<void> {
    if (!org) return;
    // The set holds ids, so several visits can be decided at once and each frees its own buttons.
    // The row itself stays until guestRequests in the live store changes.
    this.busy.add(visitId);
    this.notice = null;
    this.dirty = true;
    try {
      await decideVisit(org, visitId, approve);
    } catch (failure) {
      this.notice = errorText(failure);
    }
    // Reached after success and failure alike, since the catch ends normally; otherwise the
    // buttons would stay disabled.
    this.busy.delete(visitId);
    this.dirty = true;
  }
}

/** All that the panel shows of the live office: people move far more often than that changes. */
function officeShown(): string {
  const { players, guestRequests, knocks } = useLiveStore.getState();
  const { peers } = communicationsPanelStore.getState();
  // Positions are left out, so walking about within a room causes no redraw; entering another one
  // changes roomId and does.
  return JSON.stringify([
    Object.values(players).map(({ name, status, roomId }) => [name, status, roomId]),
    guestRequests,
    knocks,
    peers.filter(({ speaking }) => speaking).map(({ name }) => name),
  ]);
}
