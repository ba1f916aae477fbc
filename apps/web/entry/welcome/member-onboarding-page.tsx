import { EntryLayout } from '#core/entry/entry-layout.tsx';
import type { GateValue } from '#core/routes/workspace-gate.tsx';
import { useFirstStepsText } from '#entry/first-steps-texts.ts';
import { InstantScene } from '#entry/parts/instant-scene.tsx';
import { StepList } from '#entry/parts/step-list.tsx';
import { useStepFocus } from '#entry/parts/use-step-focus.ts';
import { useWelcome } from './use-welcome.ts';
import { ONBOARDING_STEP_LABELS } from './welcome-rules.ts';
import { AvatarStep, DevicesStep, ProfileStep, TeamStep, WorldStep } from './welcome-steps.tsx';
import './welcome.css';

const STEPS = {
  profile: { Step: ProfileStep, scene: 'hq' },
  avatar: { Step: AvatarStep, scene: 'presence' },
  devices: { Step: DevicesStep, scene: 'presence' },
  world: { Step: WorldStep, scene: 'builder' },
  team: { Step: TeamStep, scene: 'hq' },
} as const;

export function MemberOnboardingPage(member: GateValue) {
  const { t } = useFirstStepsText();
  const welcome = useWelcome(member);
  const { steps, index, membership } = welcome;
  const step = steps[index] ?? 'profile';
  const { Step, scene } = STEPS[step];
  const isWide = step === 'avatar' || (step === 'world' && !welcome.createdWorldId);
  // With its first office, a step is replaced as by the next one.
  const shown = `${step} ${welcome.createdWorldId}`;
  const isOwner = membership.permissions.includes('world.manage');
  return (
    <EntryLayout
      className={`app-welcome-${step}`}
      wide={isWide}
      title={
        <>
          {t('welcomeTitle')} <bdi>{membership.name}</bdi>
        </>
      }
      titleRef={useStepFocus(shown)}
      lead={t(isOwner ? 'welcomeOwnerLead' : 'welcomeEmployeeLead')}
      aside={<InstantScene scene={scene} />}
    >
      <StepList labels={steps.map((each) => t(ONBOARDING_STEP_LABELS[each]))} current={index} />
      <Step welcome={welcome} />
    </EntryLayout>
  );
}
