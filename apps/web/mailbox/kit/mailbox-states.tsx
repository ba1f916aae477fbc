import { CircleCheck, Lock } from 'lucide-react';
import type { ReactNode } from 'react';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayErrorState, OverlayLoading } from '#core/kit/overlay/states.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useMailboxText } from '#mailbox/mailbox-texts.ts';
import { spellOutDirections } from '#rules/texts/bidi.ts';
import type { MailboxResource } from './use-mailbox-resource.ts';
import './kit.css';

interface MailboxResourceViewProps<Value> {
  resource: MailboxResource<Value>;
  loading?: ReactNode;
  /** Leaves the children, and what was typed in them, standing while the answer is loaded again. */
  keep?: boolean;
  children(data: Value): ReactNode;
}

export function MailboxResourceView<Value>({
  resource,
  loading,
  keep,
  children,
}: MailboxResourceViewProps<Value>) {
  const { e } = useMailboxText();
  const { state, data, error } = resource;
  if (data !== null && (state === 'ready' || keep)) return children(data);
  if (state === 'notEnabled' || state === 'notPermitted') {
    return <EmptyState icon={<Lock />} title={e(`${state}Title`)} lead={e(`${state}Lead`)} />;
  }
  if (state !== 'error') return loading ?? <OverlayLoading label={e('loading')} />;
  return (
    <OverlayErrorState
      title={error?.message ?? e('err_generic')}
      reference={error?.reference}
      action={
        <SecondaryButton size="sm" onClick={() => resource.reload()}>
          {e('retry')}
        </SecondaryButton>
      }
    />
  );
}

export function MailboxErrorLine({ error }: { error: DisplayableError | null | undefined }) {
  return <InlineError error={error} />;
}

export function MailboxNotice({
  message,
  children,
}: {
  message?: string | null;
  children?: ReactNode;
}) {
  if (!message) return null;
  return (
    <p className="mb-notice" role="status">
      <CircleCheck />
      <span>{message}</span>
      {children}
    </p>
  );
}

export function AddressText({ address }: { address: string }) {
  return (
    <bdi className="mb-address" dir="ltr">
      {spellOutDirections(address)}
    </bdi>
  );
}
