import type { Permission } from '#contracts/accounts/session.ts';
import { type VisibleArea, visibleAreas } from '#core/session/navigation-areas.ts';
import {
  communicationsPanelStore,
  openPanelView,
} from '#world/state/communications-panel-store.ts';
import type { WorldSession } from '#world/state/world-contexts.ts';
import { type WorldModal, worldUiStore } from '#world/state/world-ui-store.ts';

/** The two areas that open in the communications panel, and the view that each opens. */
const PANEL_VIEWS = new Map<string, 'chats' | 'meetings'>([
  ['messages', 'chats'],
  ['meetings', 'meetings'],
]);

export function isPanelArea(area: string): boolean {
  return PANEL_VIEWS.has(area);
}

export function officeAreas(session: WorldSession): VisibleArea[] {
  if (session.mode !== 'member') return [];
  return visibleAreas(session.member.membership);
}

export function hasArea(session: WorldSession, wanted: string): boolean {
  return officeAreas(session).some(({ area }) => area === wanted);
}

/** Guests and the demo hold no permission. */
export function holds(session: WorldSession, permission: Permission): boolean {
  return session.mode === 'member' && session.member.membership.permissions.includes(permission);
}

export function canBuild(session: WorldSession): boolean {
  return session.mode === 'demo' || holds(session, 'world.manage');
}

/** In the place of the communications panel, which it would cover. A meeting goes on. */
export function openModal(modal: WorldModal, detail?: string): void {
  communicationsPanelStore.setState({ open: false });
  worldUiStore.getState().setModal(modal, detail);
}

/** Back to what it lies over, if anything. */
export function closeModal(): void {
  worldUiStore.getState().closeTopModal();
}

export function leaveAllModals(): void {
  worldUiStore.getState().setModal(null);
}

/** Chats and meetings in the communications panel, which takes no detail; all else in the sheet. */
export function openArea(area: string, detail?: string): void {
  const view = PANEL_VIEWS.get(area);
  if (view) openPanelView(view);
  else openSheet(area, detail);
}

export function openSheet(area: string, detail?: string): void {
  communicationsPanelStore.setState({ open: false });
  worldUiStore.getState().openArea(area, detail);
}
