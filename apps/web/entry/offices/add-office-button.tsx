/*
 * Offers a button that opens the dialog for adding an office, to members who may manage worlds.
 * The dialog's code is loaded when it is first opened, and only the type of its props is imported
 * directly. After a creation the dialog is closed and the new world's id goes to the parent.
 */
import { Plus } from 'lucide-react';
import { useState } from 'react';
import type { Membership } from '#contracts/accounts/session.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { lazyPage } from '#core/routes/lazy-page.tsx';
import { PageBoundary } from '#core/routes/page-boundary.tsx';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import type { AddOfficeDialogProps } from './add-office-dialog.tsx';
import { OFFICE_WORDS } from './office-words.ts';
import { defaultOfficeName } from './template-rules.ts';

// Home shows the button every day; the dialog brings all the words of the first steps.
const TEXTS = defineTexts(OFFICE_WORDS);
const AddOfficeDialog = lazyPage<'AddOfficeDialog', AddOfficeDialogProps>(
  () => import('./add-office-dialog.tsx'),
  'AddOfficeDialog',
);

export interface AddOfficeButtonProps {
  organizationId: string;
  membership: Membership;
  onCreated(worldId: string): void;
  size?: 'sm';
}

export function AddOfficeButton(props: AddOfficeButtonProps) {
  const { organizationId, membership, onCreated, size } = props;
  const t = useTexts(TEXTS);
  const [isOpen, setIsOpen] = useState(false);
  // Stands after the hooks, which React needs to run in the same order on each render, even if the
  // permission changes.
  if (!membership.permissions.includes('world.manage')) return null;
  // The dialog is mounted only while open, so its state starts afresh each time, with the default
  // name made from the membership's name.
  return (
    <>
      <SecondaryButton size={size} icon={<Plus />} onClick={() => setIsOpen(true)}>
        {t('addOffice')}
      </SecondaryButton>
      {isOpen && (
        <PageBoundary>
          <AddOfficeDialog
            organizationId={organizationId}
            defaultName={defaultOfficeName(membership.name)}
            onClose={() => setIsOpen(false)}
            onCreated={(worldId) => {
              setIsOpen(false);
              onCreated(worldId);
            }}
          />
        </PageBoundary>
      )}
    </>
  );
}
