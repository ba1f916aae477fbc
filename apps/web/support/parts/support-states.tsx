/*
 * Turns the state of a loaded resource into what the user sees: a panel for a feature that is off
 * or forbidden, a loading display, or a failure with a retry button. SupportResourceView wraps the
 * content and shows it as soon as data exists, while ConversationPaneState draws only the other
 * states and leaves the content to its caller. Both share LoadFailure for errors.
 */
import { Lock } from 'lucide-react';
import type { ReactNode } from 'react';
import type { DisplayableError } from '#core/errors/errors.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayLoading } from '#core/kit/overlay/states.tsx';
import { EmptyState, SkeletonLines } from '#core/kit/page/states.tsx';
import { NotEnabledPanel, NotPermitted } from '#core/resources/resource-view.tsx';
import type { ResourceState } from '#core/resources/use-resource.ts';

import { useSupportText } from '#support/support-texts.ts';

/** The desk's one error line. */
export const SupportError = InlineError;

interface ResourceViewProps<Value> {
  resource: ResourceState<Value>;
  rows?: number;
  children(data: Value): ReactNode;
}

/** Once there is data, the children stay mounted through every reload. */
export function SupportResourceView<Value>({
  resource,
  rows = 5,
  children,
}: ResourceViewProps<Value>) {
  const { s } = useSupportText();
  const { state, data, error, reason, reload } = resource;
  // These two refusals come before the data check, so data from an earlier load is not shown once
  // access is gone.
  if (state === 'notEnabled') return <NotEnabledPanel reason={reason} />;
  if (state === 'notPermitted') return <NotPermitted />;
  // Only null counts as no data; an empty list reaches the children, which draw their own empty
  // state. It also precedes the error check, so a failed reload keeps the old content on screen.
  if (data !== null) return children(data);
  if (state === 'error')
    return (
      <LoadFailure title={s('loadFailed')} error={error} retry={s('retry')} onRetry={reload} />
    );
  return (
    <div role="status" aria-label={s('loading')}>
      <SkeletonLines rows={rows} />
    </div>
  );
}

interface PaneStateProps extends Pick<ResourceState<unknown>, 'state' | 'error'> {
  reason?: ResourceState<unknown>['reason'];
  onRetry(): void;
}

/**
 * Covers each state by name. When ready it draws nothing, so it can stand beside the content it
 * reports on.
 */
export function ConversationPaneState({ state, error, reason = null, onRetry }: PaneStateProps) {
  const { s } = useSupportText();
  switch (state) {
    case 'loading':
      return <OverlayLoading label={s('ibLoading')} />;
    case 'notPermitted':
      return (
        <EmptyState icon={<Lock />} title={s('ibNotPermitted')} lead={s('ibNotPermittedLead')} />
      );
    case 'notEnabled':
      return <NotEnabledPanel reason={reason} />;
    case 'error':
      return (
        <LoadFailure
          title={s('ibLoadFailed')}
          error={error}
          retry={s('ibRetryLoad')}
          onRetry={onRetry}
        />
      );
    case 'ready':
      return null;
  }
}

interface LoadFailureProps {
  title: string;
  error: DisplayableError | null;
  retry: string;
  onRetry(): void;
}

function LoadFailure({ title, error, retry, onRetry }: LoadFailureProps) {
  // The reference is kept left to right so that its characters do not get reordered in a
  // right-to-left language.
  const action = (
    <>
      {error?.reference && <small dir="ltr">{error.reference}</small>}
      <SecondaryButton size="sm" onClick={() => onRetry()}>
        {retry}
      </SecondaryButton>
    </>
  );
  return <EmptyState title={title} lead={error?.message} action={action} />;
}
