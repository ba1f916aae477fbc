/*
 * Marks the member as onboarded for one organization, then loads the session anew and opens that
 * company's home. `run` drives both requests from the one button, and the error it reports stands
 * above that button.
 */
import { useNavigate } from 'react-router';
import { useAction } from '#core/async/use-action.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { productApi } from '#core/service/product-api.ts';
import { companyHomePath } from '#core/session/paths.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { defineTexts } from '#core/texts/text-table.ts';
import { useTexts } from '#core/texts/use-texts.ts';
import { NotBuiltYet } from './not-built-yet.tsx';
import type { GateValue } from './workspace-gate.tsx';

const TEXTS = defineTexts({ skip: ['Skip the welcome tour', 'تخطَّ جولة الترحيب'] });

/** The dashboard sends new members here until they are onboarded: a mere link would lead back. */
export function AwaitedWelcome({ organizationId }: GateValue) {
  const t = useTexts(TEXTS);
  const navigate = useNavigate();
  const { run, busy, error } = useAction({
    // Replacing the history entry keeps Back from returning to the tour.
    afterSuccess: () => navigate(companyHomePath(organizationId), { replace: true }),
  });

  async function skip() {
    await productApi.me.onboarded(organizationId);
    // Has to follow the request above: a session loaded earlier would still show the member as
    // new, and the dashboard would send them back.
    await useSessionStore.getState().load();
  }

  return (
    <NotBuiltYet>
      <ErrorLine error={error} />
      <PrimaryButton block disabled={busy} onClick={() => run(skip)}>
        {t('skip')}
      </PrimaryButton>
    </NotBuiltYet>
  );
}
