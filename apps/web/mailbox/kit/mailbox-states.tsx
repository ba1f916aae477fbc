/*
 * Small pieces for loading, errors, notices and addresses that mailbox screens can share. The
 * first two only wrap core components, while the notice and the address bring markup of their own.
 */
import { CircleCheck } from 'lucide-react';
import type { ReactNode } from 'react';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { ResourceView, type ResourceViewProps } from '#core/resources/resource-view.tsx';
import { spellOutDirections } from '#rules/texts/bidi.ts';
import './kit.css';

/** What was loaded, and what is typed in it, stays while it is loaded again. */
export function MailboxResourceView<Value>(props: Omit<ResourceViewProps<Value>, 'keep'>) {
  return <ResourceView keep {...props} />;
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
  // Null and an empty string both show nothing, and the children go with them.
  if (!message) return null;
  return (
    <p className="mb-notice" role="status">
      <CircleCheck />
      <span>{message}</span>
      {children}
    </p>
  );
}

/**
 * The address is isolated and set left to right, so that right-to-left text around it does not
 * reorder its parts.
 */
export function AddressText({ address }: { address: string }) {
  return (
    <bdi className="mb-address" dir="ltr">
      {spellOutDirections(address)}
    </bdi>
  );
}
