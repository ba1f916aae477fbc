/*
 * Finishes an OAuth connection once the browser returns with a flow id in the query. The flow is
 * completed through the service, and the resulting path is first offered to
 * returnFromProviderWindow; if that declines, this page goes there itself. Without a valid flow it
 * shows a failure, worded by the error code in the query if there is one.
 */
import { Mail } from 'lucide-react';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Link, Navigate, useSearchParams } from 'react-router';
import { serviceSettingsPath } from '#core/administration/admin-paths.ts';
import { OverlayErrorState, OverlayLoading } from '#core/kit/overlay/states.tsx';
import { PageHeader } from '#core/kit/page/page.tsx';
import { returnFromProviderWindow } from '#core/routes/provider-window.ts';
import { isUuid } from '#core/session/paths.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useMailboxApi } from '#mailbox/mailbox-api.ts';
import { mailPath, pathAfterConnecting } from '#mailbox/mailbox-links.ts';
import { errorTextForCode, mailboxErrorMessage, useMailboxText } from '#mailbox/mailbox-texts.ts';

/**
 * A path that the other window takes over has no state of its own: the page then stays at
 * completing.
 */
type Outcome =
  | { state: 'completing' }
  | { state: 'done'; target: string }
  | { state: 'failed'; failure: unknown };

export function MailboxOAuthReturn() {
  const { e, language } = useMailboxText();
  const [query] = useSearchParams();
  // A valid flow wins: an error code beside it is not looked at.
  const flow = query.get('flow') ?? '';
  const code = query.get('error');
  return (
    <>
      <PageHeader icon={<Mail />} title={e('accounts')} />
      {isUuid(flow) ? (
        <Completion flow={flow} />
      ) : (
        <Failure
          message={code === null ? e('oauthMissingFlow') : errorTextForCode(code, language)}
        />
      )}
    </>
  );
}

function Completion({ flow }: { flow: string }) {
  const { e, language } = useMailboxText();
  const api = useMailboxApi();
  const { organizationId } = useWorkspace();
  const [outcome, setOutcome] = useState<Outcome>({ state: 'completing' });

  // An effect event reads the current api and organization, without making them dependencies that
  // would start the effect again.
  const complete = useEffectEvent(async () => {
    try {
      const { mailbox, returnTo } = await api.completeOAuth(flow);
      const target =
        returnTo === 'admin'
          ? `${serviceSettingsPath(organizationId, 'email')}/mailboxes`
          : pathAfterConnecting(organizationId, mailbox);
      if (!returnFromProviderWindow(target)) setOutcome({ state: 'done', target });
    } catch (failure) {
      // Keeps the failure itself and not its text, so the message is worded at render in the
      // current language.
      setOutcome({ state: 'failed', failure });
    }
  });
  // A flow works once, and in development effects run twice.
  const hasBegun = useRef(false);
  useEffect(() => {
    if (!hasBegun.current) void complete();
    // Set at once and not after the answer, since the second run doesn't wait for the first
    // request.
    hasBegun.current = true;
  }, []);

  // Replacing keeps this address, with its used flow, out of the history, so that going back
  // doesn't land on it.
  if (outcome.state === 'done') return <Navigate to={outcome.target} replace />;
  if (outcome.state === 'failed')
    return <Failure {...mailboxErrorMessage(outcome.failure, language)} />;
  return <OverlayLoading label={e('oauthCompleting')} />;
}

/**
 * Only failures of the completion can bring a reference; those read from the query have none.
 */
function Failure({ message, reference }: { message: string; reference?: string | undefined }) {
  const { e } = useMailboxText();
  const back = (
    <Link
      className="vk-btn vk-btn-secondary"
      to={mailPath(useWorkspace().organizationId, 'accounts')}
    >
      {e('backToAccounts')}
    </Link>
  );
  return (
    <OverlayErrorState
      title={e('oauthFailed')}
      lead={message}
      reference={reference}
      action={back}
    />
  );
}
