/*
 * Offers the button that starts an invitation and the dialog that holds the invite form. The two
 * are separate, and the caller decides when the dialog opens.
 */
import { UserPlus } from 'lucide-react';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { Dialog } from '#core/kit/panels/dialog.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useText } from '#core/texts/dictionary.ts';
import { InviteForm } from '#people/invite-form.tsx';

/** The small one is for empty states. */
export function InviteButton({ small, onClick }: { small?: boolean; onClick(): void }) {
  const { t } = useText();
  return (
    <Button
      variant={small ? 'secondary' : 'primary'}
      size={small ? 'sm' : 'md'}
      icon={<UserPlus />}
      onClick={onClick}
    >
      {t('inviteButton')}
    </Button>
  );
}

/**
 * The form is not given onClose, so a sent invitation leaves the dialog open. That keeps the new
 * link in view and lets another person be invited straight away.
 */
export function InviteDialog({ reload, onClose }: { reload(): void; onClose(): void }) {
  const { t } = useText();
  const { organizationId, membership } = useWorkspace();
  return (
    <Dialog
      size="sm"
      title={t('inviteMember')}
      lead={t('inviteChoiceEmployeeLead')}
      closeLabel={t('close')}
      onClose={onClose}
    >
      <InviteForm
        organizationId={organizationId}
        permissions={membership.permissions}
        reload={reload}
      />
    </Dialog>
  );
}
