/*
 * Draws one mail action as an icon button and reports that action when clicked. The table gives
 * the text key and the icon, and its keys are also the type of what a caller may pass, so a new
 * action starts there.
 */
import {
  Archive,
  ArchiveRestore,
  Inbox,
  Mail,
  MailOpen,
  OctagonAlert,
  Star,
  Trash2,
} from 'lucide-react';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';

const LOOKS = {
  read: ['markRead', MailOpen],
  unread: ['markUnread', Mail],
  star: ['star', Star],
  unstar: ['unstar', Star],
  archive: ['archive', Archive],
  trash: ['trash', Trash2],
  restore: ['restore', ArchiveRestore],
  spam: ['spam', OctagonAlert],
  not_spam: ['notSpam', Inbox],
} as const;

interface ActionButtonProps {
  action: keyof typeof LOOKS;
  disabled?: boolean;
  tabIndex?: number;
  /** The id of what names its mail, where each row has the same buttons. */
  describedBy?: string;
  onRun(action: keyof typeof LOOKS): void;
}

export function ActionButton(props: ActionButtonProps) {
  const { action, disabled, tabIndex, describedBy, onRun } = props;
  const { e } = useMailboxText();
  // 'star' and 'unstar' share an icon. The active look, which only 'unstar' gets, tells the two
  // apart.
  const [label, Icon] = LOOKS[action];
  return (
    <IconButton
      size="sm"
      label={e(label)}
      icon={<Icon />}
      active={action === 'unstar' || undefined}
      disabled={disabled}
      tabIndex={tabIndex}
      aria-describedby={describedBy}
      onClick={() => onRun(action)}
    />
  );
}
