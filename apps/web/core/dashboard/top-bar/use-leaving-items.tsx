/*
 * Builds the closing entries of an account menu from the memberships, the current company's id and
 * a callback for the chosen company. The company entries come as one block or not at all, and
 * signing out is the last entry either way.
 */
import { LogOut } from 'lucide-react';
import type { Membership } from '#contracts/accounts/session.ts';
import type { MenuItem } from '#core/kit/menus/open-menu.tsx';
import { useSignOut } from '#core/session/use-sign-out.ts';
import { useText } from '#core/texts/dictionary.ts';

/** How an account's menu ends: with the companies, for a member of several, and signing out. */
export function useLeavingItems(
  memberships: readonly Membership[],
  organizationId: string | undefined,
  open: (company: Membership) => void,
): MenuItem[] {
  const { t } = useText();
  const signOut = useSignOut();
  const companies: MenuItem[] = [
    { key: 'before-companies', separator: true },
    { key: 'companies', title: true, label: t('switchCompany') },
    ...memberships.map((company) => ({
      key: company.organizationId,
      label: <bdi>{company.name}</bdi>,
      checked: company.organizationId === organizationId,
      onSelect: () => open(company),
    })),
  ];
  // The separator and the title belong to the spread block, so a single membership leaves neither
  // of them standing without entries below.
  return [
    ...(memberships.length > 1 ? companies : []),
    { key: 'before-sign-out', separator: true },
    {
      key: 'sign-out',
      label: t('signOut'),
      icon: <LogOut />,
      tone: 'danger',
      onSelect: signOut,
    },
  ];
}
