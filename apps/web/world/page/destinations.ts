import type { Permission } from '#contracts/accounts/session.ts';
import { type VisibleArea, visibleAreas } from '#core/session/navigation-areas.ts';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';
import type { WorldSession } from '#world/state/world-contexts.ts';
import { type WorldModal, worldUiStore } from '#world/state/world-ui-store.ts';
import { hasPages, isBuilt, type OverlayName } from './overlays.tsx';

export const MODAL_OVERLAYS = {
  character: 'character',
  'create-office': 'createOffice',
  worlds: 'worldLibrary',
  search: 'search',
  settings: 'settings',
  scratchpad: 'scratchpad',
  notifications: 'notifications',
  'work-task': 'workTask',
  'project-room': 'projectRoom',
  people: 'people',
  profile: 'people',
  screen: 'people',
  os: 'workspaceSheet',
} as const satisfies Record<WorldModal, OverlayName>;

const MEMBER_MODALS: readonly WorldModal[] = ['notifications', 'work-task', 'project-room', 'os'];

/** The two areas that open in the communications panel, and the view that each opens. */
const PANEL_VIEWS = new Map<string, 'chats' | 'meetings'>([
  ['messages', 'chats'],
  ['meetings', 'meetings'],
]);

export function isPanelArea(area: string): boolean {
  return PANEL_VIEWS.has(area);
}

export function canOpenModal(modal: WorldModal, { mode }: WorldSession): boolean {
  return isBuilt(MODAL_OVERLAYS[modal]) && (mode === 'member' || !MEMBER_MODALS.includes(modal));
}

export function canShowArea(area: string): boolean {
  if (area === 'messages' && isBuilt('messengerDock')) return true;
  return isPanelArea(area)
    ? isBuilt('communications')
    : isBuilt('workspaceSheet') && hasPages(area);
}

/** For a path below the company's home. */
export function canShowPath(path: string): boolean {
  return canShowArea(path.replace(/[/?].*/s, ''));
}

/** The areas that this person may see and the office can show. */
export function officeAreas(session: WorldSession): VisibleArea[] {
  if (session.mode !== 'member') return [];
  return visibleAreas(session.member.membership).filter(({ area }) => canShowArea(area));
}

export function hasArea(session: WorldSession, wanted: string): boolean {
  return officeAreas(session).some(({ area }) => area === wanted);
}

/** Guests and the demo hold no permission. */
export function holds(session: WorldSession, permission: Permission): boolean {
  return session.mode === 'member' && session.member.membership.permissions.includes(permission);
}

export function canBuild(session: WorldSession): boolean {
  return isBuilt('builder') && (session.mode === 'demo' || holds(session, 'world.manage'));
}

/** A modal and the communications panel never show together. */
export function openModal(modal: WorldModal, detail?: string): void {
  communicationsPanelStore.setState({ open: false });
  worldUiStore.getState().setModal(modal, detail);
}

export function closeModal(): void {
  worldUiStore.getState().setModal(null);
}

/** Chats and meetings in the communications panel, which takes no detail; all else in the sheet. */
export function openArea(area: string, detail?: string): void {
  const view = PANEL_VIEWS.get(area);
  if (view) {
    closeModal();
    communicationsPanelStore.setState({ open: true, view });
  } else {
    openSheet(area, detail);
  }
}

export function openSheet(area: string, detail?: string): void {
  communicationsPanelStore.setState({ open: false });
  worldUiStore.getState().openArea(area, detail);
}
