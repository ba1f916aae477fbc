/*
 * Greets the member by first name and time of day, then shows the office card and the directory of
 * areas. The date line and the greeting share a single clock reading per render, so neither
 * changes until the component renders again.
 */
import { Page, PageHeader } from '#core/kit/page/page.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { AreaDirectory } from './home/area-directory.tsx';
import { HOME_TEXTS } from './home/home-texts.ts';
import { OfficeCard } from './home/office-card.tsx';
import './home/home.css';

const NOON = 12;
const EVENING_HOUR = 18;

export function Home() {
  const { me } = useWorkspace();
  const language = usePreferences((preferences) => preferences.language);
  const now = new Date();
  // Trimmed first, because a leading space would make the first piece empty: ' Mona Said' gives
  // 'Mona'.
  const [firstName] = me.user.name.trim().split(/\s+/);
  return (
    <Page className="ws-home">
      <PageHeader
        eyebrow={now.toLocaleDateString(language, {
          weekday: 'long',
          day: 'numeric',
          month: 'long',
        })}
        title={HOME_TEXTS.text(language, timeOfDay(now.getHours()), { name: firstName })}
      />
      <OfficeCard />
      <AreaDirectory />
    </Page>
  );
}

/**
 * Hour 11 is still morning, 12 to 17 afternoon, 18 onwards evening.
 */
function timeOfDay(hour: number) {
  if (hour < NOON) return 'morning';
  return hour < EVENING_HOUR ? 'afternoon' : 'evening';
}
