/*
 * Splits the meetings area in two: paths under settings/ lead to the settings pages, other paths
 * to the meetings home. The settings routes are handed to ServiceSettingsShell as children.
 */
import { CalendarClock, Clapperboard, Settings, ShieldCheck } from 'lucide-react';
import { Route, Routes } from 'react-router';
import { ServiceSettingsShell } from '#core/administration/service-settings-shell.tsx';
import { MeetingsHome } from './home/meetings-home.tsx';
import { MeetingsListPage } from './settings/meetings-list-page.tsx';
import {
  GuestMeetingPolicyPage,
  MeetingSettingsPage,
  RecordingSettingsPage,
} from './settings/policy-pages.tsx';

/**
 * The keys repeat the route paths in MeetingsSettings, so a renamed page has to change in both
 * places.
 */
const PAGE_ICONS = {
  meetings: <CalendarClock />,
  recording: <Clapperboard />,
  'guest-policy': <ShieldCheck />,
  settings: <Settings />,
};

export function Meetings() {
  return (
    <Routes>
      <Route path="settings/*" element={<MeetingsSettings />} />
      <Route path="*" element={<MeetingsHome />} />
    </Routes>
  );
}

function MeetingsSettings() {
  return (
    <ServiceSettingsShell service="meetings" icons={PAGE_ICONS}>
      <Route path="meetings" element={<MeetingsListPage />} />
      <Route path="recording" element={<RecordingSettingsPage />} />
      <Route path="guest-policy" element={<GuestMeetingPolicyPage />} />
      <Route path="settings" element={<MeetingSettingsPage />} />
    </ServiceSettingsShell>
  );
}
