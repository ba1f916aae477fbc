/*
 * Takes a one-time code from the address, shows whose account it belongs to, and redeems it only
 * when the person agrees. A malformed code and a failed preview end at the same expired message.
 * Redeeming leads on to the path that the server gives.
 */
import { useCallback } from 'react';
import { TOKEN_PATTERN } from '#contracts/tokens.ts';
import { useAction } from '#core/async/use-action.ts';
import { useAnswer } from '#core/async/use-answer.ts';
import { isOwnPath } from '#core/browser/safe-address.ts';
import { EntryLayout } from '#core/entry/entry-layout.tsx';
import { EntryLoading } from '#core/entry/entry-loading.tsx';
import { fragmentValue, useSecretLink } from '#core/entry/use-secret-link.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { productApi } from '#core/service/product-api.ts';
import { useDesktopText } from './desktop-texts.ts';

/** Where the desktop application sends the system's browser to be signed in as the same person. */
export function DesktopContinue() {
  // The pattern is checked first, so a malformed code causes no request. The key remounts the
  // hand-off for another code, so no error or preview of the earlier one remains.
  const code = fragmentValue(useSecretLink().hash, 'code');
  return TOKEN_PATTERN.test(code) ? <HandOff key={code} code={code} /> : <Expired />;
}

function HandOff({ code }: { code: string }) {
  const { t } = useDesktopText();
  const { run, busy, error } = useAction();
  // The callback keeps its identity until the code changes, so a render alone does not hand over a
  // new request function.
  const preview = useAnswer(useCallback(() => productApi.me.previewHandOff(code), [code]));
  if (!preview) return <EntryLoading />;
  if ('failure' in preview) return <Expired />;

  return (
    <EntryLayout title={t('desktopContinueTitle')} lead={t('desktopContinueLead')}>
      <p className="app-entry-status">
        <strong>
          <bdi>{preview.value.name}</bdi>
        </strong>
        <br />
        <bdi dir="ltr">{preview.value.email}</bdi>
      </p>
      <ErrorLine error={error} />
      <div className="app-entry-methods">
        <PrimaryButton block disabled={busy} onClick={() => run(() => redeem(code))}>
          {t('desktopContinueAction')}
        </PrimaryButton>
        <SecondaryButton block disabled={busy} onClick={() => location.replace('/')}>
          {t('desktopContinueCancel')}
        </SecondaryButton>
      </div>
    </EntryLayout>
  );
}

function Expired() {
  const { t } = useDesktopText();
  return (
    <EntryLayout title={t('desktopContinueTitle')}>
      <p className="app-entry-status" role="status">
        {t('desktopContinueExpired')}
      </p>
    </EntryLayout>
  );
}

/** Stays pending until the page goes, so that the spent code cannot be sent a second time. */
async function redeem(code: string): Promise<void> {
  // A rejection here leaves the page where it is, and the action's error line can show it.
  const { path } = await productApi.me.redeemHandOff(code);
  // A path that is missing or not our own falls back to the root. Replacing keeps the page with
  // the spent code out of the history.
  location.replace(path && isOwnPath(path) ? path : '/');
  await new Promise((resolve) => addEventListener('pagehide', resolve, { once: true }));
}
