import type { ChannelAvailability } from './draft-calls.ts';
import type { EvidenceSettings } from './evidence.ts';
import type { LinkChannel } from './identity.ts';
import type {
  SignDeliverySettings,
  SignSettings,
  VerificationSettings,
} from './requests/settings-requests.ts';
import type { SignBrand } from './sign.ts';
import type { SignWebhookEvent } from './sign-enterprise.ts';

export interface SignSettingsView extends Omit<SignSettings, 'version'> {
  /** Missing or 0 until somebody has saved them. */
  version?: number;
  email: { enabled: boolean };
  evidence: EvidenceSettings;
}

export interface VerificationView extends VerificationSettings {
  availability: Record<LinkChannel, ChannelAvailability>;
  channels: { id: string; name: string; identifier: string | null }[];
}

export interface WhatsappTemplate {
  name: string;
  language: string;
  category?: string | null;
}

export interface SignDeliveryView extends SignDeliverySettings {
  /** With a `fallbackReason` the chosen sender is not ready, and the product's address serves. */
  effectiveFrom: { address: string; fallbackReason: string | null };
  senders: {
    id: string;
    email: string;
    ready: boolean;
    missing: ('sender' | 'domain' | 'dkim' | 'spf')[];
  }[];
  email: { enabled: boolean };
  brand: SignBrand;
}

export interface SignDeliveryPreview {
  from: { name: string; address: string };
  replyTo: string;
  subject: string;
  html: string;
}

export interface RetentionPolicy {
  version: number;
  mode: 'keep' | 'delete_after';
  years: number;
  noticeDays: number;
}

export interface UpcomingDeletion {
  envelopeId: string;
  title: string;
  reference: string;
  dueAt: string;
  held: boolean;
  holdReason: string | null;
}

export interface RetentionEvent {
  action: 'policy_changed' | 'notice' | 'purged' | 'hold' | 'release';
  reference: string | null;
  at: string;
  actor: string | null;
}

export interface RetentionView extends RetentionPolicy {
  upcoming: UpcomingDeletion[];
  purgedCount: number;
  /** Newest first. */
  log: RetentionEvent[];
}

export interface SignWebhook {
  id: string;
  version: number;
  url: string;
  description: string;
  events: SignWebhookEvent[];
  enabled: boolean;
  lastDeliveryAt: string | null;
  /** Tries that failed in a row. */
  failureCount: number;
  /** Deliveries that gave up, and wait for a manual retry. */
  deadLetters: number;
}

export interface SignWebhookDelivery {
  id: string;
  event: string;
  status: 'pending' | 'delivered' | 'failed' | 'blocked' | 'dead_letter';
  responseStatus: number | null;
  /** Why no status came back. */
  errorCode: string | null;
  attempts: number;
  createdAt: string;
}

export const RETRYABLE_DELIVERY_STATES: readonly SignWebhookDelivery['status'][] = [
  'dead_letter',
  'failed',
  'blocked',
];

/** Stricter than a recipient's address: it goes into a mail header. */
export const REPLY_ADDRESS_FORM = /^[^@\s"<>,;]+@[^@\s"<>,;]+\.[^@\s"<>,;]+$/;
