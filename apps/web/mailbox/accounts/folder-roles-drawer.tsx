/*
 * Lets the user give the selectable folders of a mailbox a special role. The drawer loads the
 * folders itself, and each choice is saved at once, with no submit step. The answer to a save
 * replaces the loaded list, so the rows show the new state without another request.
 */
import type { MailFolder } from '#contracts/mailbox/mail.ts';
import type { Mailbox } from '#contracts/mailbox/mailboxes.ts';
import { FolderRole } from '#contracts/mailbox/requests.ts';
import { Select } from '#core/kit/page/fields.tsx';
import { Drawer } from '#core/kit/panels/dialog.tsx';
import {
  MailboxErrorLine,
  MailboxNotice,
  MailboxResourceView,
} from '#mailbox/kit/mailbox-states.tsx';
import { useMailboxAction } from '#mailbox/kit/use-mailbox-action.ts';
import { useMailboxResource } from '#mailbox/kit/use-mailbox-resource.ts';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';

/**
 * Taken from the request schema, so the menu offers exactly the roles that the schema accepts.
 */
const FOLDER_ROLES = FolderRole.shape.specialUse.options;

export function FolderRolesDrawer({ mailbox, onClose }: { mailbox: Mailbox; onClose(): void }) {
  const { e } = useMailboxText();
  const api = useMailboxApi();
  const action = useMailboxAction();
  const list = useMailboxResource(() => api.folders(mailbox.id), [api, mailbox.id]);

  // The folder id is the action's key, so only the row being saved is disabled. Without an answer
  // the list is left alone and still holds the former role.
  async function assign(id: string, specialUse: (typeof FOLDER_ROLES)[number]) {
    const answer = await action.run(() => api.setSpecialUse(mailbox.id, id, { specialUse }), {
      key: id,
      notice: e('folderRoleSaved'),
    });
    if (answer) list.set(() => answer);
  }

  // A folder whose `specialUse` is not among the roles is shown as `custom`; nothing is saved
  // until the user picks a role.
  const rowOf = ({ id, name, specialUse }: MailFolder) => (
    <li key={id}>
      <bdi>{name}</bdi>
      <Select
        actsAtOnce
        size="sm"
        label={e('folderRole', { name })}
        value={FOLDER_ROLES.find((role) => role === specialUse) ?? 'custom'}
        options={FOLDER_ROLES.map((role) => ({ value: role, label: e(`su_${role}`) }))}
        disabled={action.busyKey === id}
        onChange={(role) => assign(id, role)}
      />
    </li>
  );
  return (
    <Drawer
      title={e('foldersTitle')}
      lead={e('foldersLead')}
      onClose={onClose}
      closeLabel={e('close')}
    >
      <div className="app-form">
        <MailboxNotice message={action.notice} />
        <MailboxErrorLine error={action.error} />
        <MailboxResourceView resource={list}>
          {({ folders }) => {
            // Entries of another kind and folders that cannot be selected are left out. If none
            // remain, a note replaces the list.
            const listed = folders.filter(
              ({ kind, selectable }) => kind === 'folder' && selectable,
            );
            if (listed.length === 0) return <p className="app-note">{e('noFolders')}</p>;
            return <ul className="mb-folder-roles">{listed.map(rowOf)}</ul>;
          }}
        </MailboxResourceView>
      </div>
    </Drawer>
  );
}
