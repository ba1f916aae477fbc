/*
 * Renders the access section of the settings: how the user signs in, what they may do themselves,
 * and what the standard roles allow. The workspace's membership supplies the user's own roles and
 * permissions, while the standard roles come from ROLE_TEMPLATES. The card of roles and the matrix
 * both walk that list in its own order, so a role added there appears in both and needs a label
 * and a lead among the texts.
 */
import { KeyRound } from 'lucide-react';
import { useSettingsText } from '#admin/settings-texts.ts';
import type { Permission } from '#contracts/accounts/session.ts';
import { PERMISSION_ACTIONS, PERMISSION_AREAS, type PermissionArea } from '#contracts/rights.ts';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { ROLE_LABELS } from '#core/session/role-labels.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { memberRoleLabel } from '#people/member-rules.ts';
import { ROLE_TEMPLATES, type RoleKey } from '#rules/people/role-permissions.ts';
import { AccountSecurityCard } from './account-security-card.tsx';
import './access-section.css';

export function AccessSection() {
  return (
    <>
      <AccountSecurityCard />
      <div className="app-halves st-access">
        <OwnAccessCard />
        <RolesCard />
      </div>
      <PermissionMatrix />
    </>
  );
}

function OwnAccessCard() {
  const { s } = useSettingsText();
  const { roles, roleName, permissions } = useWorkspace().membership;
  // The membership's own role name wins over the labels of its role keys, which are otherwise
  // joined with ' · '. The count is of the permissions on the membership itself, so it need not
  // match the number that a standard role shows in the next card.
  const items = [
    {
      label: s('inviteRole'),
      value: <bdi>{roleName ?? roles.map((role) => memberRoleLabel(s, role)).join(' · ')}</bdi>,
    },
    { label: s('permissionsCount'), value: permissions.length },
  ];
  return (
    <Card title={s('yourAccess')}>
      <KeyValueList items={items} />
      <p className="app-note">{s('accessNote')}</p>
    </Card>
  );
}

/**
 * A role that the user holds shows the 'you' chip where the others show how many permissions they
 * have. With several roles, several rows are marked.
 */
function RolesCard() {
  const { s } = useSettingsText();
  const { roles } = useWorkspace().membership;
  return (
    <Card flush title={s('roles')} lead={s('standardRolesLead')}>
      <ul className="app-list">
        {ROLE_TEMPLATES.map(({ key, permissions }) => (
          <li key={key} className="st-entry">
            <KeyRound />
            <div>
              <strong>{s(ROLE_LABELS[key])}</strong>
              <small className="app-note">{s(leadKeyOf(key))}</small>
            </div>
            {roles.includes(key) ? (
              <Chip tone="primary">{s('you')}</Chip>
            ) : (
              <Chip tone="outline">{permissions.length}</Chip>
            )}
          </li>
        ))}
      </ul>
    </Card>
  );
}

/**
 * Raises the first letter to build the text key: 'employee' would give 'roleLeadEmployee'. String
 * methods return a plain string, so the cast is what lets `s` accept the result and the type
 * checker ask for a lead for every role.
 */
function leadKeyOf(role: RoleKey) {
  return `roleLead${role.charAt(0).toUpperCase()}${role.slice(1)}` as `roleLead${Capitalize<RoleKey>}`;
}

/**
 * Rows are areas and columns are roles. Head and body map over the same ROLE_TEMPLATES, which
 * keeps each cell under its own role.
 */
function PermissionMatrix() {
  const { s } = useSettingsText();
  return (
    <Card flush title={s('permissionMatrix')} lead={s('permissionMatrixLead')}>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls sideways, also by keyboard */}
      <div className="st-matrix" tabIndex={0}>
        <table aria-label={s('permissionMatrix')}>
          <thead>
            <tr>
              <th scope="col">{s('area')}</th>
              {ROLE_TEMPLATES.map(({ key }) => (
                <th key={key} scope="col">
                  {s(ROLE_LABELS[key])}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {PERMISSION_AREAS.map((area) => (
              <tr key={area}>
                <th scope="row">{s(`area_${area}`)}</th>
                {ROLE_TEMPLATES.map(({ key, permissions }) => (
                  <td key={key}>
                    <AllowedActions area={area} permissions={permissions} />
                  </td>
                ))}
              </tr>
            ))}
          </tbody>
        </table>
      </div>
    </Card>
  );
}

function AllowedActions({
  area,
  permissions,
}: {
  area: PermissionArea;
  permissions: readonly Permission[];
}) {
  const { s } = useSettingsText();
  // A permission is written as area, dot, action. Filtering the list of actions, not the role's
  // permissions, gives every cell the same order of actions, whatever order the role lists them
  // in.
  const allowed = PERMISSION_ACTIONS.filter((action) => permissions.includes(`${area}.${action}`));
  if (allowed.length === 0) return '—';
  // A role with every action gets one chip instead of a row of labels. An action added to
  // PERMISSION_ACTIONS takes this chip away from roles that lack it.
  if (allowed.length === PERMISSION_ACTIONS.length)
    return <Chip tone="success">{s('permFull')}</Chip>;
  const labels = allowed.map((action) => s(`action_${action}`));
  return labels.join(' · ');
}
