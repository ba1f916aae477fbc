/*
 * Offers shortcuts for creating things, limited to what the membership permits. Each action in the
 * table names its text, the area that lends its icon, what it needs and perhaps a path. The menu
 * drops the actions whose needs are not met; choosing one of the others either goes to its path or
 * asks the parent for a dialog.
 */
import { ChevronDown, Plus } from 'lucide-react';
import { areaIcon } from '#core/dashboard/area-navigation.tsx';
import { PopupMenu } from '#core/kit/menus/menu.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';

/** `needs` lists permissions and modules; all of them must be there. Without a path, a dialog opens. */
const NEW_ACTIONS = [
  { key: 'task', text: 'newTask', needs: ['tasks.create'], area: 'work' },
  { key: 'project', text: 'newProject', needs: ['projects.create'], area: 'work' },
  {
    key: 'meeting',
    text: 'newMeeting',
    needs: ['communications.create'],
    area: 'meetings',
    path: 'meetings?new=1',
  },
  {
    key: 'file',
    text: 'uploadFile',
    needs: ['files.create'],
    area: 'files',
    path: 'files?upload=1',
  },
  {
    key: 'invite',
    text: 'invitePerson',
    needs: ['people.admin'],
    area: 'people',
    path: 'people?invite=1',
  },
  {
    key: 'customer',
    text: 'newCustomer',
    needs: ['crm.create'],
    area: 'customers',
    path: 'customers?new=1',
  },
  {
    key: 'signature',
    text: 'newSignatureRequest',
    needs: ['sign.create', 'module.sign'],
    area: 'sign',
    path: 'sign?new=1',
  },
  {
    key: 'ticket',
    text: 'newTicket',
    needs: ['support.create', 'support.read'],
    area: 'support',
    path: 'support/tickets?new=1',
  },
] as const;

/**
 * The two kinds are exactly the actions without a path. Another such action needs its kind added
 * here, or the call below no longer passes the type check.
 */
export function NewActionMenu({ onOpenDialog }: { onOpenDialog(kind: 'task' | 'project'): void }) {
  const { t } = useText();
  const { membership, go } = useWorkspace();
  // Permissions and modules share one set, so `needs` can mix them, as the signature does. A
  // membership without modules adds nothing.
  const held = new Set([...membership.permissions, ...(membership.modules ?? [])]);
  // Someone with `support.create` but not `support.read` gets no ticket action.
  const allowed = NEW_ACTIONS.filter(({ needs }) => needs.every((need) => held.has(need)));
  // Stands after the hooks, which must run on each render; it spares the user a button with an
  // empty menu.
  if (allowed.length === 0) return null;
  return (
    <PopupMenu
      label={t('newAction')}
      items={allowed.map((action) => ({
        key: action.key,
        label: t(action.text),
        icon: areaIcon(action.area),
        onSelect: () => ('path' in action ? go(action.path) : onOpenDialog(action.key)),
      }))}
      trigger={({ open: _open, toggle, ...aria }) => (
        <PrimaryButton
          className="app-new-btn"
          icon={<Plus />}
          aria-label={t('newAction')}
          onClick={toggle}
          {...aria}
        >
          <span className="app-wide-only">{t('newAction')}</span>
          <ChevronDown className="app-wide-only" />
        </PrimaryButton>
      )}
    />
  );
}
