/*
 * Lays out the personal settings: the profile in one half, and the cards for language, look, work
 * views and notifications stacked in the other. Each card gets its own data, so nothing is passed
 * down from here and the order is purely one of layout.
 */
import { NotificationSettings } from '#admin/notification-settings.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import { Card } from '#core/kit/page/card.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { useDefaultViews } from '#work/default-views.ts';
import { AppearanceCard } from './appearance-card.tsx';
import { LanguageCard } from './language-card.tsx';
import { ProfileCard } from './profile-card.tsx';

export function PersonalSection() {
  return (
    <div className="app-halves">
      <ProfileCard />
      <div className="st-column">
        <LanguageCard />
        <AppearanceCard />
        <WorkViewsCard />
        <NotificationSettings />
      </div>
    </div>
  );
}

function WorkViewsCard() {
  const { s } = useSettingsText();
  // Each of the two is a pair of the current view and its setter, taken apart in the loop below.
  const { projects, calendar } = useDefaultViews();
  // The keys under `views` are the values handed to the setter, so they have to be the view names
  // that the store knows; their order is the order of the buttons. The label is also the React
  // key, so the two labels must differ in every language.
  const choices = [
    {
      label: s('defaultProjectView'),
      setting: projects,
      views: { grid: s('grid'), list: s('list') },
    },
    {
      label: s('defaultCalendarView'),
      setting: calendar,
      views: { month: s('month'), week: s('week'), agenda: s('agenda') },
    },
  ];
  return (
    <Card title={s('workPreferences')} lead={s('workPreferencesLead')}>
      <div className="st-stack">
        {choices.map(({ label, setting: [view, setView], views }) => (
          <div key={label} className="st-row">
            <strong>{label}</strong>
            <SegmentedControl
              label={label}
              items={Object.entries(views).map(([value, label]) => ({ value, label }))}
              value={view}
              onChange={setView}
            />
          </div>
        ))}
      </div>
    </Card>
  );
}
