import type { AdminOverview } from '#contracts/company/admin.ts';

/** A check that is missing could not be made, or has not answered yet. */
export type SetupChecks = Partial<Record<'logo' | 'hours' | 'domain', boolean>>;

export type SetupItem = ReturnType<typeof setupItems>[number];

/** Only the steps of which it is known whether they are done. */
export function setupItems(
  { team, workspace }: Pick<AdminOverview, 'team' | 'workspace'>,
  checks: SetupChecks,
) {
  const hasOffice = workspace.worlds.some(({ status }) => status === 'published');
  const items = [
    { text: 'adSetupInvite', done: team.members + team.invited > 1, link: 'people/invitations' },
    { text: 'adSetupWorld', done: hasOffice, link: 'workspace/worlds' },
    { text: 'adSetupLogo', done: checks.logo, link: 'workspace/branding' },
    { text: 'adSetupHours', done: checks.hours, link: 'people/working-hours' },
    { text: 'adSetupDomain', done: checks.domain, link: 'company/domains' },
  ] as const;
  return items.filter(({ done }) => done !== undefined);
}
