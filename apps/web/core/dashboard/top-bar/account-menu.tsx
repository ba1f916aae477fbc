/*
 * Shows the signed-in user's avatar, name and roles as a button that opens the account menu. The
 * entries are put together by a hook from the email, the settings, the language switch and the
 * items for leaving, which come from a hook of their own.
 */
import { Languages, Settings } from 'lucide-react';
import { useNavigate } from 'react-router';
import { type MenuItem, PopupMenu } from '#core/kit/menus/menu.tsx';
import { Avatar } from '#core/kit/page/avatar.tsx';
import { companyHomePath } from '#core/session/paths.ts';
import { isBuiltInRole, ROLE_LABELS } from '#core/session/role-labels.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { useLanguageSwitch } from './use-language-switch.ts';
import { useLeavingItems } from './use-leaving-items.tsx';

export function AccountMenu() {
  const { t } = useText();
  const { me, membership } = useWorkspace();
  // Built-in roles are translated. Any other role shows the membership's one `roleName`, or the
  // word for an employee if that is missing.
  const roles = membership.roles.map((role) =>
    isBuiltInRole(role) ? t(ROLE_LABELS[role]) : (membership.roleName ?? t('roleEmployee')),
  );
  // `open` is taken out of the trigger's properties so that the rest can be spread onto the button
  // without it.
  return (
    <PopupMenu
      label={t('account')}
      items={useAccountItems()}
      trigger={({ open: _open, toggle, ...aria }) => (
        <button type="button" className="app-profile" onClick={toggle} {...aria}>
          <span className="vk-visually-hidden">{t('account')}</span>
          <Avatar name={me.user.name} seed={me.user.id} />
          <span className="app-wide-only">
            <b dir="auto">{me.user.name}</b>
            <small dir="auto">{roles.join(' · ')}</small>
          </span>
        </button>
      )}
    />
  );
}

function useAccountItems(): MenuItem[] {
  const { t } = useText();
  const { me, organizationId, go } = useWorkspace();
  const navigate = useNavigate();
  const languageSwitch = useLanguageSwitch();
  // Uses `navigate` with a full path because the chosen company may be another one, while `go`
  // stays within the current company.
  const leaving = useLeavingItems(me.memberships, organizationId, (company) =>
    navigate(companyHomePath(company.organizationId)),
  );
  // Keys of the leaving items must differ from the three used here.
  return [
    { key: 'email', title: true, label: <bdi>{me.user.email}</bdi> },
    {
      key: 'settings',
      label: t('navSettings'),
      icon: <Settings />,
      onSelect: () => go('settings'),
    },
    {
      key: 'language',
      label: languageSwitch.label,
      icon: <Languages />,
      onSelect: languageSwitch.toggle,
    },
    ...leaving,
  ];
}
