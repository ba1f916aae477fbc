/*
 * Draws the home page's card of links to the areas a member can see. The membership decides the
 * groups and their rows, and each row's fields are spread into an entry that builds its link,
 * name, short lead and badge. The badge counts come from a hook inside the entry, so they are not
 * passed down from the card.
 */
import { Link } from 'react-router';
import { areaIcon, areaLabel, visibleGroups } from '#core/dashboard/area-navigation.tsx';
import { countUnder } from '#core/dashboard/badge-counts.ts';
import { NavBadge, useBadgeCounts } from '#core/dashboard/badges.tsx';
import { pathInCompany } from '#core/dashboard/company-paths.ts';
import { Card } from '#core/kit/page/card.tsx';
import type { Tone } from '#core/kit/tone.ts';
import type { VisibleArea } from '#core/session/navigation-areas.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { type DictionaryKey, useText } from '#core/texts/dictionary.ts';
import { AREA_LEADS } from './home-texts.ts';

/**
 * Partial on purpose: a group without a tone here is drawn as 'muted', so a new group needs no
 * entry to appear.
 */
const GROUP_TONES: Partial<Record<DictionaryKey, Tone>> = {
  wsGroupCollaborate: 'info',
  wsGroupWork: 'teal',
  wsGroupCustomers: 'purple',
};

/** The areas open to this member, grouped as in the sidebar. */
export function AreaDirectory() {
  const { t } = useText();
  const { membership } = useWorkspace();
  // A group without a key is left out together with its rows, since the key supplies both the
  // heading and the React key.
  return (
    <Card flush className="ws-areas">
      {visibleGroups(membership).map(
        ({ key, rows }) =>
          key && (
            <div key={key} data-tone={GROUP_TONES[key] ?? 'muted'}>
              <h2>{t(key)}</h2>
              <ul>
                {rows.map((row) => (
                  <AreaEntry key={row.area} {...row} />
                ))}
              </ul>
            </div>
          ),
      )}
    </Card>
  );
}

/**
 * The lead is asked for after AREA_LEADS.has, so an area without one still gets its link, name and
 * badge.
 */
function AreaEntry({ area, path, label }: VisibleArea) {
  const { t, language } = useText();
  const { organizationId } = useWorkspace();
  const counts = useBadgeCounts();
  return (
    <li>
      <Link to={pathInCompany(organizationId, path)}>
        <span className="ws-area-icon">{areaIcon(area)}</span>
        <span className="ws-area-name">
          {areaLabel(area, language, t(label))}
          {AREA_LEADS.has(area) && (
            <small className="app-note">{AREA_LEADS.text(language, area)}</small>
          )}
        </span>
        <NavBadge count={countUnder(counts, area)} label={t('newCount')} />
      </Link>
    </li>
  );
}
