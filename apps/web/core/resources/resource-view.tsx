/*
 * Chooses what stands on the screen for a resource: its children once there is data, otherwise a
 * loading line, an error with a retry, or a panel that says why nothing can be shown. ResourceView
 * decides whether the data may be shown, and WithoutData picks the substitute from the state. What
 * stands inside learns through StaleContext that its data is old.
 */
import { Lock, RotateCw } from 'lucide-react';
import { createContext, type ReactNode } from 'react';
import { ErrorLine } from '#core/errors/errors.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { useText } from '#core/texts/dictionary.ts';
import type { ResourceState } from './use-resource.ts';
import './resource-view.css';

const NOT_ENABLED_TEXTS = {
  unavailable: { title: 'notAvailableYet', lead: 'notAvailableYetLead' },
  foundation: { title: 'foundationPaused', lead: 'foundationPausedLead' },
  unknown: { title: 'notEnabled', lead: 'notEnabledLead' },
} as const;

/** What stands inside was loaded before, and the last reload failed. */
export const StaleContext = createContext(false);

export interface ResourceViewProps<Value> {
  resource: ResourceState<Value>;
  /** Leaves the children, and what was typed, standing during a reload and when it fails. */
  keep?: boolean;
  /** In place of the loading line. */
  loading?: ReactNode;
  /**
   * A function, so that it runs only once there is data to hand over.
   */
  children(data: Value): ReactNode;
}

export function ResourceView<Value>({
  resource,
  keep,
  loading,
  children,
}: ResourceViewProps<Value>) {
  // Without `keep`, a reload that leaves the 'ready' state unmounts the children, and whatever was
  // typed in them is lost.
  const isKept = keep && (resource.isRefreshing || resource.isStale);
  if (resource.state !== 'ready' && !isKept) return <WithoutData {...{ resource, loading }} />;
  // After a failed reload the error stands above the kept children. When the notice is absent its
  // place holds `false`, so the children keep their position and React does not mount them anew.
  // The cast relies on a resource that is ready, refreshing or stale still having its data.
  return (
    <>
      {resource.isStale && resource.state !== 'ready' && <WithoutData resource={resource} />}
      <StaleContext value={resource.isStale}>{children(resource.data as Value)}</StaleContext>
    </>
  );
}

function WithoutData({
  resource,
  loading = <LoadingLine />,
}: Pick<ResourceViewProps<unknown>, 'resource' | 'loading'>) {
  const { t } = useText();
  switch (resource.state) {
    case 'notEnabled':
      return <NotEnabledPanel reason={resource.reason} />;
    case 'notPermitted':
      return <NotPermitted />;
    case 'error':
      // The message is left out where the frame already says it, and the retry where the error is
      // marked as replaced. `undefined` omits the stale attribute, while false would be written
      // out as text.
      return (
        <div
          className="app-resource-error"
          data-state="error"
          data-stale={resource.isStale || undefined}
        >
          {!resource.isSaidByFrame && <ErrorLine error={resource.error} />}
          {!resource.error?.isReplaced && (
            <SecondaryButton size="sm" icon={<RotateCw />} onClick={resource.reload}>
              {t('retry')}
            </SecondaryButton>
          )}
        </div>
      );
    // 'ready' never gets here, since both callers rule it out.
    default:
      return loading;
  }
}

export function NotPermitted() {
  const { t } = useText();
  return (
    <div data-state="not-permitted">
      <EmptyState icon={<Lock />} title={t('notPermitted')} lead={t('notPermittedLead')} />
    </div>
  );
}

export function NotEnabledPanel({ reason }: Pick<ResourceState<unknown>, 'reason'>) {
  const { t } = useText();
  // A missing reason is treated as 'unknown', in the texts and in the attribute alike.
  const { title, lead } = NOT_ENABLED_TEXTS[reason ?? 'unknown'];
  return (
    <div data-state="not-enabled" data-reason={reason ?? 'unknown'}>
      <EmptyState title={t(title)} lead={t(lead)} />
    </div>
  );
}

export function LoadingLine() {
  const { t } = useText();
  return (
    <p className="vk-loading" role="status">
      <span className="vk-spinner" aria-hidden="true" />
      {t('loading')}
    </p>
  );
}
