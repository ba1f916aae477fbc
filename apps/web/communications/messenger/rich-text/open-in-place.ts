import type { MouseEvent } from 'react';
import { callsStore } from '#core/calls/calls-store.ts';
import { serviceOrigin } from '#core/service/desktop-bridge.ts';
import { companyHomePath } from '#core/session/paths.ts';
import { openMeetingInPanel } from '#world/state/communications-panel-store.ts';

/** A meeting opens over the page that names it: in a further tab, every call would ring again. */
export function openInPlace(event: MouseEvent<HTMLAnchorElement>): void {
  const { member } = callsStore.getState();
  if (!member || event.ctrlKey || event.metaKey || event.shiftKey) return;
  const { href } = event.currentTarget;
  const home = serviceOrigin() + companyHomePath(member.organizationId);
  const id = new URL(href).searchParams.get('meeting');
  if (!id || !href.startsWith(`${home}/meetings?`)) return;
  event.preventDefault();
  openMeetingInPanel(id);
}
