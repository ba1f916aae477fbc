/*
 * Lets a signed-in member approve or refuse a headset by its code. XrPairApprove loads the session
 * and sends anyone without one to sign in; otherwise Approval takes over. There a code is first
 * looked up, which reveals the device's label, and only then can it be decided on. Lookups,
 * decisions and the list of signed-in headsets share one action, and so one busy state and one
 * error.
 */
import { useState } from 'react';
import { Link, useLocation } from 'react-router';
import { normalizePairingCode } from '#contracts/accounts/headsets.ts';
import { useAction } from '#core/async/use-action.ts';
import { EntryLayout } from '#core/entry/entry-layout.tsx';
import { fragmentValue } from '#core/entry/use-secret-link.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { isRefusal } from '#core/service/api-error.ts';
import { productApi } from '#core/service/product-api.ts';
import { errorDescriber } from '#core/texts/error-describer.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import { useXrText } from '#xr/entry/use-xr-text.ts';
import { pairingApi } from './pairing-api.ts';
import { SignedInHeadsets } from './signed-in-headsets.tsx';
import './pairing-page.css';

/**
 * Gives this page its own wording, in English and Arabic, for a code that no headset is waiting
 * with.
 */
const describe = errorDescriber(
  defineTexts({
    err_HEADSET_CODE_INVALID: [
      'No headset is waiting with this code. Ask for a new one in the headset.',
      'لا توجد نظارة تنتظر بهذا الرمز. اطلب رمزًا جديدًا من النظارة.',
    ],
  }),
);

/** Where a member lets a headset in that shows them its code. */
export function XrPairApprove() {
  const t = useXrText();
  const session = useResource(() => productApi.auth.session(), []);
  const isSignedIn = session.state === 'ready';
  // While the session loads, the form is already shown with its button disabled, so a signed-in
  // member does not see the sign-in request flash by.
  if (!isSignedIn && session.state !== 'loading') {
    return (
      <EntryLayout title={t('pairApproveTitle')} lead={t('pairSignInFirst')}>
        <Link className="vk-btn vk-btn-primary vk-btn-block" to="/sign-in?next=%2Fxr%2Fpair">
          {t('signIn')}
        </Link>
      </EntryLayout>
    );
  }
  return (
    <EntryLayout title={t('pairApproveTitle')} lead={t('pairApproveLead')}>
      <Approval isSignedIn={isSignedIn} onSignedOut={session.reload} />
    </EntryLayout>
  );
}

interface ApprovalProps {
  isSignedIn: boolean;
  /** This very device was signed out. */
  onSignedOut(): void;
}

/** Checks, decisions and sign-outs run one at a time. */
function Approval({ isSignedIn, onSignedOut }: ApprovalProps) {
  const t = useXrText();
  const { hash } = useLocation();
  // Read once, on the first render: a link with the code in its fragment fills the form, and later
  // typing is not overwritten.
  const [code, setCode] = useState(() => fragmentValue(hash, 'code'));
  // Chooses the view: null shows the code form, a label shows the two decision buttons.
  const [device, setDevice] = useState<string | null>(null);
  const [decision, setDecision] = useState<'pairApproved' | 'pairRefused' | null>(null);
  // Goes up with each approval and not with a refusal, which tells the list below that there is a
  // newly approved headset.
  const [approvals, setApprovals] = useState(0);
  const action = useAction({ describe });
  const { run, busy, error } = action;

  function check() {
    // The outcome of the previous code would otherwise stay beside the new check.
    setDecision(null);
    void run(() => pairingApi.lookup(code), {
      onDone: ({ deviceLabel }) => setDevice(deviceLabel),
    });
  }

  /** Whose headset was taken off meanwhile needs the form again, for its next code. */
  async function sendDecision(approve: boolean) {
    try {
      // The await matters: without it a rejection would pass by the catch below.
      return await pairingApi.decide(code, approve);
    } catch (failure) {
      // A refusal by the service means this code cannot be decided on any more, so the form
      // returns. After other failures, such as a lost connection, the device stays and the member
      // can press again.
      if (isRefusal(failure)) setDevice(null);
      // Thrown on so that run() still reports the error and onDone is skipped.
      throw failure;
    }
  }

  const decide = (approve: boolean) =>
    run(() => sendDecision(approve), {
      onDone() {
        // Back to the form, with the outcome shown under it, ready for another headset.
        setDevice(null);
        setDecision(approve ? 'pairApproved' : 'pairRefused');
        if (approve) setApprovals((count) => count + 1);
      },
    });

  return (
    <>
      {device === null ? (
        <form
          className="app-form app-entry-form"
          onSubmit={(event) => {
            // Keeps the browser from submitting the form itself and reloading the page.
            event.preventDefault();
            check();
          }}
        >
          <Field label={t('pairCodeLabel')}>
            <input
              className="velkari-pairing-code"
              dir="ltr"
              inputMode="text"
              autoCapitalize="characters"
              autoComplete="one-time-code"
              placeholder="XXXX-XXXX"
              required
              value={code}
              onChange={(event) => setCode(event.target.value.toUpperCase())}
            />
          </Field>
          <ErrorLine error={error} />
          <PrimaryButton
            type="submit"
            block
            disabled={busy || !normalizePairingCode(code) || !isSignedIn}
          >
            {t('pairCheck')}
          </PrimaryButton>
        </form>
      ) : (
        <div className="app-entry-methods">
          <p className="app-entry-status">
            {t('pairDevice')}{' '}
            <strong>
              <bdi>{device}</bdi>
            </strong>
          </p>
          <ErrorLine error={error} />
          <PrimaryButton block disabled={busy} onClick={() => decide(true)}>
            {t('pairApprove')}
          </PrimaryButton>
          <SecondaryButton block disabled={busy} onClick={() => decide(false)}>
            {t('pairRefuse')}
          </SecondaryButton>
        </div>
      )}
      {decision && (
        <p className="app-entry-status" role="status">
          {t(decision)}
        </p>
      )}
      {isSignedIn && (
        <SignedInHeadsets action={action} approvals={approvals} onSignedOut={onSignedOut} />
      )}
    </>
  );
}
