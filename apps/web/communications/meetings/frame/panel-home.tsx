/*
 * Shows the tabs of the panel and the body of the current one. The current tab has two sources:
 * "chats" lives in the panel store, where other code can set it, and the other tabs live in local
 * state.
 */
import { useState } from 'react';
import { MeetingList } from '#communications/meetings/list/meeting-list.tsx';
import { DeviceCheck } from '#communications/meetings/media/device-check.tsx';
import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { usePanel } from '#communications/meetings/session/panel-context.ts';
import { ChatsTab } from '#communications/meetings/tabs/chats-tab.tsx';
import { SupportSessions } from '#communications/meetings/tabs/support-sessions.tsx';
import { OverlayTabs } from '#core/kit/overlay/tabs.tsx';
import { communicationsPanelStore } from '#world/state/communications-panel-store.ts';

type Tab = 'meetings' | 'chats' | 'support' | 'devices';

/** The panel while it shows no one meeting. */
export function PanelHome({ org }: { org: string }) {
  const text = useMeetingText();
  const { userId, place, holds } = usePanel();
  const view = communicationsPanelStore((state) => state.view);
  const [chosen, setChosen] = useState<Tab>('meetings');
  // The permission is read at the first render only. `SupportSessions` can later take the tab
  // away, and it stays away until this component is mounted anew.
  const [hasSupport, setHasSupport] = useState(holds('communications.support.manage'));

  // A falsy label means that the tab is not offered. Support also needs a place, which supplies
  // its world id.
  const offered: Record<Tab, string | false | null | undefined> = {
    meetings: text('navMeetings'),
    chats: holds('communications.read') && text('cmTabChats'),
    support: place && hasSupport && text('cmTabSupport'),
    devices: text('cmTabDevices'),
  };
  const items = Object.entries(offered).flatMap(([value, label]) =>
    label ? { value: value as Tab, label } : [],
  );
  // With "chats" in the store and "devices" chosen, chats is shown; once the store changes back,
  // devices returns.
  const wanted = view === 'chats' ? view : chosen;
  // A tab that is not offered, such as chats without the right to read them, gives way to the
  // meetings.
  const tab = offered[wanted] ? wanted : 'meetings';

  function choose(next: Tab) {
    // Support and devices write "meetings" too, as a "chats" left in the store would outweigh the
    // choice.
    communicationsPanelStore.setState({ view: next === 'chats' ? next : 'meetings' });
    if (next !== 'chats') setChosen(next);
  }

  return (
    <>
      <OverlayTabs label={text('meetingsAndCalls')} items={items} value={tab} onChange={choose} />
      <div className="communications-body">
        {tab === 'meetings' && <MeetingList org={org} />}
        {tab === 'chats' && <ChatsTab org={org} userId={userId} />}
        {tab === 'support' && place && (
          <SupportSessions
            org={org}
            worldId={place.worldId}
            roomId={place.roomId ?? undefined}
            onUnavailable={() => setHasSupport(false)}
          />
        )}
        {tab === 'devices' && <DeviceCheck />}
      </div>
    </>
  );
}
