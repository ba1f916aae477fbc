import type { ComponentType } from 'react';
import type { Meeting } from '#contracts/meetings.ts';
import { ChatsTab } from './tabs/chats-tab.tsx';
import { MeetingCaptures } from './tabs/meeting-captures.tsx';
import { SupportSessions } from './tabs/support-sessions.tsx';

interface PanelTabs {
  chats?: ComponentType<{ org: string; userId: string }>;
  /** Offered in an office, to those who manage support sessions. */
  support?: ComponentType<{
    org: string;
    worldId: string;
    roomId?: string;
    onUnavailable?(): void;
  }>;
  /** Beside the stage and below a meeting that is over, for members. */
  captures?: ComponentType<{ org: string; meeting: Meeting }>;
}

/** The views that work on data of their own. */
export const PANEL_TABS: PanelTabs = {
  chats: ChatsTab,
  support: SupportSessions,
  captures: MeetingCaptures,
};
