/*
 * Builds the panels of one headset session and ties the dock to the notifications. The two need
 * each other: the dock asks for a new count, and the notifications panel hands the count back. The
 * dock is therefore made first, caught in the panel's callback, and given its countAlerts
 * afterwards.
 */
import type { XrPanel } from '#xr/panels/panel.ts';
import { XrAilunePanel } from './assistant/ailune-panel.ts';
import { XrCalendarPanel } from './calendar-and-alerts/calendar-panel.ts';
import { XrNotificationsPanel } from './calendar-and-alerts/notifications-panel.ts';
import { DockPanel, type DockSurroundings } from './dock/dock-panel.ts';
import { LauncherPanel, type LauncherSurroundings } from './dock/launcher-panel.ts';
import { WristButton } from './dock/wrist-button.ts';
import { XrMailPanel } from './mail-and-contracts/mail-panel.ts';
import { XrSignPanel } from './mail-and-contracts/sign-panel.ts';
import { XrMeetingsPanel } from './meetings/meetings-panel.ts';
import { XrMessagesPanel } from './messages/messages-panel.ts';
import { XrPeoplePanel } from './people/people-panel.ts';
import { XrPlacesPanel } from './people/places-panel.ts';
import { XrDiagnosticsPanel } from './settings/diagnostics-panel.ts';
import { XrSettingsPanel } from './settings/settings-panel.ts';
import { XrWorkPanel } from './work/work-panel.ts';

export interface AppSurroundings extends DockSurroundings, LauncherSurroundings {
  toggleMenu(): void;
}

/** The dock, its helpers and every app but building, for one session in the headset. */
export function createAppPanels(surroundings: AppSurroundings): XrPanel[] {
  const dock = new DockPanel(surroundings);
  const notifications = new XrNotificationsPanel((unread) => {
    dock.notificationsUnread = unread;
    // The dock may be drawn already when a count arrives, so it has to be marked for another draw.
    dock.dirty = true;
  });
  // Replaces the dock's default, which does nothing; it must be set before the dock is opened, or
  // the first count is skipped.
  dock.countAlerts = (ctx) => notifications.refresh(ctx);
  // The very panel wired above goes into the list, so the wearer's own loads also update the dock.
  return [
    dock,
    new LauncherPanel(surroundings),
    new WristButton(() => surroundings.toggleMenu()),
    new XrPeoplePanel(),
    new XrPlacesPanel(),
    new XrMeetingsPanel(),
    new XrCalendarPanel(),
    notifications,
    new XrWorkPanel(),
    new XrMessagesPanel(),
    new XrAilunePanel(),
    new XrMailPanel(),
    new XrSignPanel(),
    new XrSettingsPanel(),
    new XrDiagnosticsPanel(),
  ];
}
