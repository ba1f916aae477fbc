export interface WebsiteVisitor {
  /** The visit's. */
  id: string;
  name: string | null;
  country: string | null;
  /** 1 for this browser's first visit. */
  visitNumber: number;
  online: boolean;
  /** The website's tab is in the background. */
  hidden: boolean;
  blocked: boolean;
  device: 'mobile' | 'tablet' | 'desktop';
  pageUrl: string | null;
  pageTitle: string | null;
  pageCount: number;
  ip: string | null;
  referrer: string | null;
  language: string | null;
  widget: { id: string; name: string };
  conversationId: string | null;
  startedAt: string;
  endedAt: string | null;
}

export interface VisitorList {
  items: WebsiteVisitor[];
  /** On the website now. */
  total: number;
  /** Whether at least one widget reports its visitors. */
  tracking: boolean;
}
