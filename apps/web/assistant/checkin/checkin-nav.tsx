/*
 * Draws the check-in links of the navigation, with a dot where something waits for the user. It
 * loads today's state, loads it again at each check-in event on the window, and derives from it
 * which links appear.
 */
import { History, Sun, Users } from 'lucide-react';
import { useEffect } from 'react';
import { Link } from 'react-router';
import { CHECKIN_ROUTES } from '#assistant/assistant-links.ts';
import { useCheckinText } from '#assistant/checkin-texts.ts';
import { useAssistantApi } from '#assistant/use-assistant-api.ts';
import { ASSISTANT_CHECKIN_EVENT } from '#core/live/frame-senders.ts';
import { useResource } from '#core/resources/use-resource.ts';

export function CheckinNav({ base, page }: { base: string; page: string }) {
  const { c } = useCheckinText();
  const api = useAssistantApi();
  const { data, reload } = useResource(api.checkinToday, [api]);
  useEffect(() => {
    window.addEventListener(ASSISTANT_CHECKIN_EVENT, reload);
    return () => window.removeEventListener(ASSISTANT_CHECKIN_EVENT, reload);
  }, [reload]);
  // Until the state has loaded there are no links, rather than ones that might vanish again.
  if (!data) return null;

  const { followed, team, drafts, status, dayOff } = data;
  // No status yet counts as waiting, except on a day off. Once there is a status the day off no
  // longer matters: asked and snoozed wait, others do not.
  const isWaiting = status === null ? !dayOff : status === 'asked' || status === 'snoozed';
  // Drafts alone are enough for the second link: with followed false and two drafts, it appears
  // with a dot while today stays hidden.
  const links = [
    { key: 'today', Icon: Sun, isShown: followed, hasDot: isWaiting },
    { key: 'mine', Icon: History, isShown: followed || drafts > 0, hasDot: drafts > 0 },
    { key: 'team', Icon: Users, isShown: team, hasDot: false },
  ] as const;
  return links
    .filter(({ isShown }) => isShown)
    .map(({ key, Icon, hasDot }) => (
      <Link
        key={key}
        to={`${base}/${CHECKIN_ROUTES[key]}`}
        aria-current={page === CHECKIN_ROUTES[key] ? 'page' : undefined}
      >
        <Icon />
        <span className="app-nav-label">{c(key)}</span>
        {hasDot && (
          <i className="vk-dot" data-tone="primary" role="img" aria-label={c('sWaiting')} />
        )}
      </Link>
    ));
}
