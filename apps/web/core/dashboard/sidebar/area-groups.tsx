/*
 * Draws the sidebar's links to the areas open to the current membership, in their groups.
 * `visibleGroups` decides on groups and rows, and each row is spread into a link that adds the
 * icon, the label and a badge. Unread counts are handed in from above, while each link fetches the
 * other counts itself.
 */
import { NavLink } from 'react-router';
import { areaIcon, areaLabel, visibleGroups } from '#core/dashboard/area-navigation.tsx';
import { countUnder } from '#core/dashboard/badge-counts.ts';
import { NavBadge, useBadgeCounts } from '#core/dashboard/badges.tsx';
import { pathInCompany } from '#core/dashboard/company-paths.ts';
import type { VisibleArea } from '#core/session/navigation-areas.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { NavGroup } from './nav-group.tsx';

/** The two areas whose badge counts what is unread, rather than what is new on their pages. */
export interface UnreadCounts {
  /**
   * These fields must bear the names of their areas, because the link reads `unread[area]`.
   */
  home: number;
  messages: number;
}

export function AreaGroups({ unread }: { unread: UnreadCounts }) {
  const { t } = useText();
  const { membership } = useWorkspace();
  // A group without a key has neither heading nor label and takes "first" as its React key, so
  // there can be only one.
  return visibleGroups(membership).map(({ key, rows }) => (
    <NavGroup key={key ?? 'first'} label={key && t(key)}>
      {key && <div className="app-nav-heading">{t(key)}</div>}
      {rows.map((row) => (
        <AreaLink key={row.area} {...row} unread={unread} />
      ))}
    </NavGroup>
  ));
}

function AreaLink({ area, path, label, unread }: VisibleArea & { unread: UnreadCounts }) {
  const { t, language } = useText();
  const { organizationId } = useWorkspace();
  const counts = useBadgeCounts();
  // `end` marks home as current on its exact address only; otherwise addresses beneath it would
  // count as well.
  return (
    <NavLink to={pathInCompany(organizationId, path)} end={area === 'home'}>
      {areaIcon(area)}
      <span className="app-nav-label">{areaLabel(area, language, t(label))}</span>
      {area === 'home' || area === 'messages' ? (
        <NavBadge count={unread[area]} label={t('unread')} />
      ) : (
        <NavBadge count={countUnder(counts, area)} label={t('newCount')} />
      )}
    </NavLink>
  );
}
