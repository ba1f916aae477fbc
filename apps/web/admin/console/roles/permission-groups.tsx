/*
 * Draws the permissions of a role as one card of checkboxes per group, narrowed by a search. It
 * keeps no state: what is ticked, what is locked and the search text all come from the caller, and
 * a click only reports the key through onToggle.
 */
import { SearchX } from 'lucide-react';
import { Code } from '#admin/console/console-parts.tsx';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { Permission } from '#contracts/accounts/session.ts';
import type { PermissionCatalogue } from '#contracts/company/admin.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { matchesSearch } from '#people/member-rules.ts';
import { groupLabel, usePermissionLabel } from './permission-labels.ts';
import './permission-groups.css';

interface PermissionGroupsProps {
  groups: PermissionCatalogue['groups'];
  granted: readonly Permission[];
  /** Every other key is locked, whether it is set or not. */
  changeable: readonly Permission[];
  search: string;
  onToggle(key: Permission): void;
}

export function PermissionGroups(props: PermissionGroupsProps) {
  const { groups, granted, changeable, search, onToggle } = props;
  const { s, language } = useSettingsText();
  const labelOf = usePermissionLabel();
  // The search looks at the label in the current language and at the raw key, so either finds a
  // permission. A group without a match disappears, but the full list of keys stays beside the
  // matches for the count below.
  const found = groups
    .map((group) => ({
      ...group,
      matching: group.keys.filter((key) => matchesSearch(search, labelOf(key), key)),
    }))
    .filter(({ matching }) => matching.length > 0);
  if (found.length === 0) return <EmptyState icon={<SearchX />} title={s('adNoMatches')} />;

  return (
    <div className="ad-permissions">
      {found.map(({ id, keys, matching }) => {
        // Counts over all keys of the group and not over the matches: with 3 of 8 granted and a
        // search that leaves one row, the chip still says 3 of 8.
        const n = keys.filter((key) => granted.includes(key)).length;
        const count = s('adGrantedOf', { n, total: keys.length });
        return (
          <Card
            key={id}
            title={groupLabel(id, language)}
            action={<Chip tone={n > 0 ? 'primary' : 'muted'}>{count}</Chip>}
          >
            <ul>
              {matching.map((key) => (
                <li key={key}>
                  <CheckField
                    label={labelOf(key)}
                    checked={granted.includes(key)}
                    disabled={!changeable.includes(key)}
                    onChange={() => onToggle(key)}
                  />
                  <Code>{key}</Code>
                </li>
              ))}
            </ul>
          </Card>
        );
      })}
    </div>
  );
}
