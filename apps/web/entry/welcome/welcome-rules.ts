import type { Permission } from '#contracts/accounts/session.ts';

export const ONBOARDING_STEP_LABELS = {
  profile: 'stepProfile',
  avatar: 'stepAvatar',
  devices: 'stepDevices',
  world: 'stepWorld',
  team: 'stepTeam',
} as const;

export type OnboardingStep = keyof typeof ONBOARDING_STEP_LABELS;

export function onboardingSteps(permissions: readonly Permission[]): OnboardingStep[] {
  const steps: OnboardingStep[] = ['profile', 'avatar', 'devices'];
  if (permissions.includes('world.manage')) steps.push('world');
  if (permissions.includes('people.admin')) steps.push('team');
  return steps;
}

/** Below the company's home. */
export function pathAfterWelcome(next: string | null, worldId: string | null | undefined): string {
  if (next === 'mail') return 'mail';
  if (next === 'password') return 'settings?section=access&linked=google';
  return worldId ? `world/${encodeURIComponent(worldId)}` : '';
}
