/*
 * The bar for acting on several selected threads at once. It chooses its buttons by the view and
 * the folders, and reports a click through `onRun`, with a folder only for a move. It keeps no
 * selection of its own: the count and the tick come in as props, and changes go out through
 * `onSelectAll`.
 */
import { FolderInput, X } from 'lucide-react';
import type { MailAction, MailFolder } from '#contracts/mailbox/mail.ts';
import { useFocusReturn } from '#core/kit/layers/use-focus-trap.ts';
import { PopupMenu } from '#core/kit/menus/menu.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { Checkbox } from '#core/kit/page/fields.tsx';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import type { MailScope } from '#mailbox/page/scope-rules.ts';
import { ActionButton } from './action-button.tsx';
import { moveTargets, primaryActions } from './list-rules.ts';

interface BulkToolbarProps {
  scope: MailScope;
  folders: MailFolder[];
  count: number;
  isAll: boolean;
  busy: boolean;
  /**
   * True selects all and false clears; the checkbox and the clear button both end here.
   */
  onSelectAll(isAll: boolean): void;
  onRun(action: MailAction, folderId?: string): void;
}

export function BulkToolbar({
  scope,
  folders,
  count,
  isAll,
  busy,
  onSelectAll,
  onRun,
}: BulkToolbarProps) {
  const { e } = useMailboxText();
  useFocusReturn();
  // A scope without a view also offers 'spam'. The archive gets 'trash', 'spam', 'read' and
  // 'unread', while the trash gets just 'restore', 'read' and 'unread'.
  const spam = ['trash', 'spam', 'drafts'].includes(scope.view ?? '') ? [] : (['spam'] as const);
  // Inbox and archive get a translated name, other folders their own. Among the drafts there are
  // no targets, and the menu is left out.
  const targets = moveTargets(folders, scope).map(({ id, name, specialUse }) => ({
    key: id,
    label: specialUse === 'inbox' || specialUse === 'archive' ? e(`su_${specialUse}`) : name,
    onSelect: () => onRun('move', id),
  }));
  return (
    <div className="mb-bulk" role="toolbar" aria-label={e('bulkActions')}>
      <Checkbox label={e('selectAll')} checked={isAll} onChange={onSelectAll} />
      <b>{e('selectedCount', { n: count })}</b>
      {([...primaryActions(scope.view), ...spam, 'read', 'unread'] as const).map((action) => (
        <ActionButton key={action} action={action} disabled={busy} onRun={onRun} />
      ))}
      {targets.length > 0 && (
        <PopupMenu
          label={e('move')}
          items={targets}
          trigger={({ open: _open, toggle, ...aria }) => (
            <IconButton
              size="sm"
              label={e('move')}
              icon={<FolderInput />}
              disabled={busy}
              onClick={toggle}
              {...aria}
            />
          )}
        />
      )}
      <IconButton
        size="sm"
        label={e('clearSelection')}
        icon={<X />}
        onClick={() => onSelectAll(false)}
      />
    </div>
  );
}
