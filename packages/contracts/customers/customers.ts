import type { MinorAmount } from '#contracts/finance/finance.ts';
import type { ActivityEvent, CompanyRecord } from '#contracts/records/records.ts';

export const CUSTOMER_KINDS = ['business', 'individual'] as const;
export const CONTACT_CHANNELS = ['email', 'phone', 'whatsapp', 'any'] as const;

export type CustomerKind = (typeof CUSTOMER_KINDS)[number];
export type ContactChannel = (typeof CONTACT_CHANNELS)[number];

export interface Customer extends CompanyRecord {
  kind: CustomerKind;
  email: string | null;
  phone: string | null;
  legal_name?: string | null;
  website?: string | null;
  address?: string | null;
  city?: string | null;
  /** A region's two letters. */
  country?: string | null;
  tax_number?: string | null;
  owner_user_id?: string | null;
  tags?: string[];
  notes?: string | null;
}

export interface CustomerContact {
  id: string;
  version: number;
  /** Deals name their contact by this, not by `id`. */
  person_id: string;
  name: string;
  title: string | null;
  email: string | null;
  phone: string | null;
  preferred_channel: ContactChannel;
  is_primary: boolean;
}

export interface CustomerCrmView {
  customer: Customer & { owner_name: string | null };
  contacts: CustomerContact[];
  contactsHidden: boolean;
}

export interface DealRecord extends CompanyRecord {
  status: 'open' | 'won' | 'lost';
  customer_id: string;
  /** Null once it is closed. */
  stage_id: string | null;
  amount: MinorAmount;
  currency: string;
  expected_close_on: string | null;
  owner_user_id: string | null;
  probability: number | null;
  contact_person_id: string | null;
  closed_at: string | null;
  lost_reason: string | null;
}

export interface Deal extends DealRecord {
  /** Null for those who may not read customers. */
  customer_name: string | null;
  owner_name: string | null;
}

export interface PipelineStage {
  id: string;
  name: string;
  deals: Deal[];
}

export interface DealsBoardView {
  stages: PipelineStage[];
  /** Both of this month. */
  won: Deal[];
  lost: Deal[];
}

/** One sum for each currency. */
type MoneyTotals = { currency: string; amount: MinorAmount }[];

export type TimelineEvent = Pick<
  ActivityEvent,
  'id' | 'event_type' | 'aggregate_name' | 'actor_name' | 'actor_type' | 'timestamp'
>;

/** A figure is null for those who may not read the records that it counts. */
export interface CustomerSummary {
  openPipeline: MoneyTotals | null;
  wonTotal: MoneyTotals | null;
  outstanding: MoneyTotals | null;
  overdueInvoices: number;
  activeProjects: number | null;
  openConversations: number | null;
}

export interface Customer360 {
  summary: CustomerSummary;
  support: {
    id: string;
    subject: string | null;
    channel_type: string;
    last_message_at: string | null;
    status: string;
  }[];
  agreements: { id: string; name: string; status: string; completed_at: string | null }[];
  timeline: TimelineEvent[];
}

/** What one area knows of a customer. */
export type CustomerFacts = Partial<Omit<Customer360, 'summary'>> & {
  summary?: Partial<CustomerSummary>;
};
