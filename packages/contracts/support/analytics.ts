/**
 * Shapes of the support figures for a period: totals, a series by day, and breakdowns by channel,
 * queue and agent. Medians and averages can be null, which readers must keep apart from a real 0.
 */
export interface Period {
  from: string;
  to: string;
}

export interface AnalyticsTotals {
  newConversations: number;
  /** This and the next two count the present, whatever the period. */
  openTickets: number;
  backlog: number;
  unassigned: number;
  firstResponseMedianMinutes: number | null;
  resolutionMedianMinutes: number | null;
  /** 0 to 100. */
  slaCompliance: number | null;
  slaBreaches: number;
  resolved: number;
  reopened: number;
  csatAverage: number | null;
  csatResponses: number;
  deliveryFailures: number;
}

export interface Workload {
  name: string;
  open: number;
  resolved: number;
}

/** Events, not people. */
export interface WidgetCounts {
  loads: number;
  opens: number;
  starters: number;
  helpSearches: number;
  helpEmpty: number;
  articleViews: number;
  quickReplies: number;
}

export interface WidgetFigures extends WidgetCounts {
  widgetId: string;
  name: string;
  conversations: number;
}

export interface AnsweringFigures {
  aiConversations: number;
  aiResolved: number;
  handoffs: number;
  /**
   * In seconds, while the human median below is in minutes: 90 here equals 1.5 there, so convert
   * before comparing.
   */
  aiFirstResponseMedianSeconds: number | null;
  humanFirstResponseMedianMinutes: number | null;
  handoffWaitMedianMinutes: number | null;
  handoffWaitP95Minutes: number | null;
  unassignedWithCandidate: number;
  knowledgeGapsOpen: number;
}

export interface SupportAnalytics {
  totals: AnalyticsTotals;
  daily: { day: string; created: number; resolved: number }[];
  byChannel: { channelType: string; conversations: number }[];
  byQueue: (Workload & { queueId: string | null })[];
  byAgent: (Workload & { userId: string })[];
  /**
   * This and `answering` may be absent altogether, which differs from an empty list.
   */
  widgets?: WidgetFigures[];
  answering?: AnsweringFigures;
}
