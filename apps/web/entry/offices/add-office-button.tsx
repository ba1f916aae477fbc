import { Plus } from 'lucide-react';
import { useState } from 'react';
import type { Membership } from '#contracts/accounts/session.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useFirstStepsText } from '#entry/first-steps-texts.ts';
import { AddOfficeDialog } from './add-office-dialog.tsx';
import { defaultOfficeName } from './template-rules.ts';

export interface AddOfficeButtonProps {
  organizationId: string;
  membership: Membership;
  onCreated(worldId: string): void;
}

export function AddOfficeButton({ organizationId, membership, onCreated }: AddOfficeButtonProps) {
  const { t } = useFirstStepsText();
  const [isOpen, setIsOpen] = useState(false);
  if (!membership.permissions.includes('world.manage')) return null;
  return (
    <>
      <SecondaryButton icon={<Plus />} onClick={() => setIsOpen(true)}>
        {t('addOffice')}
      </SecondaryButton>
      {isOpen && (
        <AddOfficeDialog
          organizationId={organizationId}
          defaultName={defaultOfficeName(membership.name)}
          onClose={() => setIsOpen(false)}
          onCreated={(worldId) => {
            setIsOpen(false);
            onCreated(worldId);
          }}
        />
      )}
    </>
  );
}
