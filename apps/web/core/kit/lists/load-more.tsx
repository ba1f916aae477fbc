import { type ComponentProps, useEffect, useRef } from 'react';
import { useAction } from '#core/async/use-action.ts';
import { announce } from '#core/browser/announce.ts';
import { isFocusLost } from '#core/browser/use-heading-focus.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { tabStopsIn } from '#core/kit/layers/use-focus-trap.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useTexts } from '#core/texts/use-texts.ts';
import { defineTexts } from '#rules/texts/text-table.ts';
import './load-more.css';

const TEXTS = defineTexts({ moreShown: ['More entries are shown', 'ظهر المزيد من العناصر'] });

interface LoadMoreProps {
  /** It `isSearching` while it loads further pages by itself. */
  pager: { nextCursor: string | null; more(): Promise<void>; isSearching?: boolean };
  label: string;
}

/** The foot of a list, for as long as it has another page. */
export function LoadMore({ pager, label }: LoadMoreProps) {
  const { run, busy, error } = useAction();
  const more = () => pager.more().then(() => true);
  if (!pager.nextCursor) return null;
  return (
    <div className="app-load-more">
      <MoreButton size="sm" disabled={busy || pager.isSearching} onMore={() => run(more)}>
        {label}
      </MoreButton>
      <InlineError error={error} />
    </div>
  );
}

interface MoreButtonProps extends Omit<ComponentProps<typeof SecondaryButton>, 'onClick'> {
  /** Resolves to what has come, or to nothing when it failed. */
  onMore(): Promise<unknown>;
}

/** It goes with the last page: the keyboard then goes on from the row before it, into the new ones. */
export function MoreButton({ onMore, ...button }: MoreButtonProps) {
  const text = useTexts(TEXTS);
  const stopBefore = useRef<HTMLElement>(undefined);
  useEffect(() => {
    return () => {
      if (isFocusLost()) stopBefore.current?.focus({ preventScroll: true });
    };
  }, []);
  return (
    <SecondaryButton
      aria-busy={button.disabled}
      {...button}
      onClick={async (event) => {
        const stops = tabStopsIn(document.body);
        stopBefore.current = stops[stops.indexOf(event.currentTarget) - 1];
        if (await onMore()) announce(text('moreShown'));
      }}
    />
  );
}
