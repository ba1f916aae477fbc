/*
 * Carries the unread counts of the company's sections down the tree by context and draws a single
 * count as a badge. The number on show is hidden from screen readers, which get a phrase with the
 * label instead.
 */
import { createContext, use } from 'react';
import type { BadgeCounts } from '#contracts/notifications/notifications.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { countOf, shownCount } from '#rules/texts/formats.ts';
import './badges.css';

const BadgeCountsContext = createContext<BadgeCounts | null>(null);

export const BadgeCountsProvider = BadgeCountsContext.Provider;

/**
 * Null outside a provider, and also while the provider itself has no counts yet.
 */
export function useBadgeCounts(): BadgeCounts | null {
  return use(BadgeCountsContext);
}

interface NavBadgeProps {
  count: number;
  /** What screen readers say after the number. */
  label: string;
  className?: string;
}

export function NavBadge({ count, label, className = 'app-nav-badge' }: NavBadgeProps) {
  const language = useLanguage();
  if (count <= 0) return null;
  return (
    <>
      <span className={className} aria-hidden="true">
        <bdi dir="ltr">{shownCount(count)}</bdi>
      </span>
      <span className="vk-visually-hidden">{countOf(count, label, language)}</span>
    </>
  );
}
