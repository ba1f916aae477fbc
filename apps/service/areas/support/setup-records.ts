import type {
  BusinessHours,
  CannedReply,
  SlaPolicy,
  SupportChannel,
  SupportInbox,
  SupportQueue,
} from '#contracts/support/desk-setup.ts';
import type { HelpArticle, KnowledgeGap } from '#contracts/support/knowledge.ts';
import type { RoutingRule } from '#contracts/support/routing.ts';
import type { WidgetAssetKind, WidgetSettings } from '#contracts/support/widget.ts';
import type { StoredBytes } from '#service/bytes/byte-store.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

/** Archived records stay on file, since tickets name them. Lists ask for `IN_USE`. */
type Archivable<Item> = Item & { archived: boolean };

export const IN_USE = { archived: false } as const;
export const THE_DEFAULT = { ...IN_USE, isDefault: true } as const;

export type StoredInbox = Archivable<Omit<SupportInbox, 'openCount'>>;
export type StoredQueue = Archivable<Omit<SupportQueue, 'openCount'>>;
export type StoredSla = Archivable<SlaPolicy>;
export type StoredHours = Archivable<BusinessHours>;
export type StoredCannedReply = Archivable<CannedReply>;
export type StoredChannel = Omit<SupportChannel, 'inboxName'> & { brand?: string };

export type StoredWidget = Archivable<{
  id: string;
  /** The channel on which its conversations run. */
  channelId: string;
  /** The published ones. */
  settings: WidgetSettings;
  draft: { settings: WidgetSettings } | null;
  /** The key is new for each picture, since pages keep pictures by their address. */
  assets: Partial<Record<WidgetAssetKind, { key: string; type: string; content: StoredBytes }>>;
  visitorTracking: boolean;
  version: number;
}>;

/** Whoever asked: their words go with them, and only who may read them there reads them here. */
export interface StoredGap extends KnowledgeGap {
  askedIn?: { conversationId: string; question: string }[];
}

export const inboxesOf = companyCollection<StoredInbox>('support-inboxes');
export const queuesOf = companyCollection<StoredQueue>('support-queues');
export const slasOf = companyCollection<StoredSla>('support-slas');
export const businessHoursOf = companyCollection<StoredHours>('support-hours');
export const channelsOf = companyCollection<StoredChannel>('support-channels');
export const cannedRepliesOf = companyCollection<StoredCannedReply>('support-canned-replies');
export const routingRulesOf = companyCollection<Archivable<RoutingRule>>('support-routing-rules');
export const helpArticlesOf =
  companyCollection<Archivable<Omit<HelpArticle, 'expired'>>>('support-help-articles');
export const knowledgeGapsOf = companyCollection<StoredGap>('support-knowledge-gaps');
/** By article: whose question its title is, once their own words are kept no longer. */
export const borrowedTitlesOf = companyCollection<{
  id: string;
  conversationId: string;
  titleDigest: string;
}>('support-borrowed-titles');
export const widgetsOf = companyCollection<StoredWidget>('support-widgets');

/** The one whose website chat runs on this channel. */
export function findWidgetOf(company: CompanyContext, channelId: string): StoredWidget | undefined {
  return widgetsOf(company).where({ ...IN_USE, channelId })[0];
}
