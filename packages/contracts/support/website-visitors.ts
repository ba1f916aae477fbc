import type { Open } from '#contracts/open-set.ts';

export interface WebsiteVisitor {
  /** The visit's. */
  id: string;
  name: string | null;
  country: string | null;
  /** 1 for this browser's first visit. */
  visitNumber: number;
  online: boolean;
  /** @ours The website's tab is in the background. */
  hidden?: boolean;
  blocked: boolean;
  /** @ours */
  device?: Open<'mobile' | 'tablet' | 'desktop'>;
  pageUrl: string | null;
  pageTitle: string | null;
  pageCount: number;
  ip: string | null;
  referrer: string | null;
  language: string | null;
  widget: { id: string; name: string };
  conversationId: string | null;
  /** @ours */
  startedAt?: string;
  /** @ours */
  endedAt?: string | null;
}

export interface VisitorList {
  items: WebsiteVisitor[];
  /** On the website now. */
  total: number;
  /** Whether at least one widget reports its visitors. */
  tracking: boolean;
}

export const VISITOR_ALERT_MODES = ['off', 'all', 'new'] as const;

export type VisitorAlertMode = (typeof VISITOR_ALERT_MODES)[number];

export interface VisitAnswer {
  visitor: WebsiteVisitor;
  /** Oldest first. */
  pages: { url: string; title: string; at: string }[];
  previous: {
    id: string;
    startedAt: string;
    pages: number;
    referrer: string | null;
    seconds: number;
  }[];
  conversation: { id: string } | null;
}
