/*
 * Opens the office a visitor has picked, without an account. openDemo settles everything before
 * the first render of the office: it yields either a sandbox with its furnished snapshot or the
 * path the visitor belongs on instead. DemoWorld turns that into the office, a redirect or an
 * error page, and DemoOffice adds the claim panel and the way back to the templates.
 */
import { useEffect } from 'react';
import { Navigate, useNavigate } from 'react-router';
import type { Sandbox } from '#contracts/accounts/instant.ts';
import { useAnswer } from '#core/async/use-answer.ts';
import { EntryLayout } from '#core/entry/entry-layout.tsx';
import { EntryLoading } from '#core/entry/entry-loading.tsx';
import { describeApiError, ErrorLine } from '#core/errors/errors.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { useCode } from '#core/routes/lazy-page.tsx';
import { hasCode } from '#core/service/api-error.ts';
import { useFirstStepsText } from '#entry/first-steps-texts.ts';
import { instantApi } from '#entry/instant/instant-api.ts';
import { CLAIMED_PATH, sandboxStore } from '#entry/instant/sandbox-store.ts';
import type { WorldDocument } from '#rules/office/world-document.ts';
import { ClaimButton, ClaimPanel, DEFAULT_LOOK } from './claim-panel.tsx';
import { withDemoGuides } from './demo-guides.ts';

interface Demo {
  sandbox: Sandbox;
  snapshot: WorldDocument;
}

/**
 * Kept outside the component so that useCode gets the same function on every render.
 */
const loadOffice = () => import('#world/page/world-page.tsx');

/** The office that a visitor has picked, to walk through before they have an account. */
export function DemoWorld() {
  const answer = useAnswer(openDemo);
  if (!answer) return <EntryLoading />;
  if ('failure' in answer) return <DemoFailure failure={answer.failure} />;
  if ('leadsTo' in answer.value) return <Navigate to={answer.value.leadsTo} replace />;
  return <DemoOffice {...answer.value} />;
}

/**
 * A path to go to is an ordinary result here; only unexpected trouble is thrown.
 */
async function openDemo(): Promise<Demo | { leadsTo: string }> {
  const sandbox = await sandboxStore.getState().restore();
  if (!sandbox) return { leadsTo: '/start' };
  // Checked before the template, so a claimed sandbox goes on to its own page whether or not it
  // still names one.
  if (sandbox.claimed) return { leadsTo: CLAIMED_PATH };
  if (!sandbox.templateKey) return { leadsTo: backToTemplates() };
  try {
    const { snapshot } = await instantApi.snapshot(sandbox.templateKey);
    return { sandbox, snapshot: withDemoGuides(snapshot, sandbox.language) };
  } catch (failure) {
    // Only a template that is no longer valid sends the visitor back to choose again. Any other
    // failure is passed on and shown by DemoFailure.
    const isGone = hasCode(failure, 'INVALID_TEMPLATE');
    if (isGone) return { leadsTo: backToTemplates() };
    throw failure;
  }
}

/**
 * The step is set in the store before the path is returned, so the start page finds it when it
 * opens.
 */
function backToTemplates(): string {
  sandboxStore.getState().go('template');
  return '/start';
}

function DemoOffice({ sandbox: { name, avatar, templateKey }, snapshot }: Demo) {
  const { t } = useFirstStepsText();
  const navigate = useNavigate();
  const code = useCode(loadOffice);
  // Reported once for each template entered, even before the code has arrived. The void keeps the
  // promise from React, which expects an effect to return a cleanup function or nothing.
  useEffect(() => void instantApi.event('entered_world', { templateKey }), [templateKey]);
  if (!code) return <EntryLoading />;
  return (
    <code.WorldPage
      key={templateKey}
      entry={{ kind: 'demo', snapshot, appearance: avatar ?? { presetId: DEFAULT_LOOK } }}
      session={{ mode: 'demo', displayName: name }}
      exit={{
        label: t('changeOffice'),
        badge: `${t('exploringAs')} ${name}`,
        // Called on the click and not while rendering, because it changes the store.
        onExit: () => navigate(backToTemplates()),
        afterFailure: <ClaimButton variant="secondary" size="lg" />,
      }}
      overlay={<ClaimPanel />}
    />
  );
}

function DemoFailure({ failure }: { failure: unknown }) {
  const { t, language } = useFirstStepsText();
  const navigate = useNavigate();
  return (
    <EntryLayout title={t('appName')}>
      <ErrorLine error={describeApiError(failure, language)} />
      <PrimaryButton block onClick={() => navigate('/start')}>
        {t('back')}
      </PrimaryButton>
    </EntryLayout>
  );
}
