import { useAction } from '#core/async/use-action.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import './load-more.css';

interface LoadMoreProps {
  pager: { nextCursor: string | null; more(): Promise<void> };
  label: string;
}

/** The foot of a list, for as long as it has another page. */
export function LoadMore({ pager, label }: LoadMoreProps) {
  const { run, busy, error } = useAction();
  if (!pager.nextCursor) return null;
  return (
    <div className="app-load-more">
      <SecondaryButton size="sm" aria-busy={busy} onClick={() => busy || run(pager.more)}>
        {label}
      </SecondaryButton>
      <InlineError error={error} />
    </div>
  );
}
