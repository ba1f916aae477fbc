import { LANGUAGES, type Language } from '#contracts/language.ts';
import type { EnvelopeEvidence } from './evidence.ts';
import type { AttachmentRequest, IdentityOptions } from './identity.ts';

export const SIGN_RECIPIENT_ROLES = ['signer', 'approver', 'viewer', 'cc', 'witness'] as const;
export const SIGN_AUTH_METHODS = ['standard', 'email_otp'] as const;
export const SIGN_FIELD_TYPES = [
  'signature',
  'initials',
  'full_name',
  'email',
  'date_signed',
  'text',
  'checkbox',
  'radio',
  'dropdown',
  'number',
  'company',
  'title',
] as const;
export const SIGN_LOCALES = LANGUAGES;
export const SIGN_VALIDATION_FORMATS = ['none', 'email', 'digits', 'phone'] as const;
export const SIGN_CLASSIFICATIONS = ['confidential', 'restricted'] as const;
export const AGREEMENT_VIEWS = [
  'all',
  'drafts',
  'waiting_for_me',
  'waiting_for_others',
  'completed',
  'declined',
  'expired',
  'voided',
  'archived',
] as const;
export const ENVELOPE_ACTIONS = [
  'share',
  'save_template',
  'duplicate',
  'archive',
  'void',
  'host_in_person',
  'edit',
  'download',
  'countersign',
  'resend',
  'copy_link',
  'correct_recipient',
  'download_certificate',
  'download_evidence',
  'verify',
  'link',
] as const;

/** Stands where a request needs an address but names a member by `userId`. */
export const MEMBER_PLACEHOLDER_EMAIL = 'member@velkari.invalid';

export type RecipientRole = (typeof SIGN_RECIPIENT_ROLES)[number];
export type SignAuthMethod = (typeof SIGN_AUTH_METHODS)[number];
export type SignFieldType = (typeof SIGN_FIELD_TYPES)[number];
type SignClassification = (typeof SIGN_CLASSIFICATIONS)[number];
export type AgreementView = (typeof AGREEMENT_VIEWS)[number];
export type EnvelopeAction = (typeof ENVELOPE_ACTIONS)[number];
export type EnvelopeStatus =
  'draft' | 'sent' | 'in_progress' | 'finalizing' | 'completed' | 'declined' | 'expired' | 'voided';
/** `created` in a draft, `waiting` later in the routing order, `active` when it is their turn. */
export type RecipientStatus = 'created' | 'waiting' | 'active' | 'completed' | 'declined';
export type DeliveryState =
  | 'not_sent'
  | 'queued'
  | 'sending'
  | 'sent'
  | 'delivered'
  | 'failed'
  | 'suppressed'
  | 'unavailable';

interface ReminderPlan {
  firstAfterDays: number;
  repeatEveryDays: number;
  maxReminders: number;
}

interface EnvelopeProgress {
  completed: number;
  total: number;
  /** Names of those whose turn it is, in routing order. */
  pending: string[];
}

export interface MyAction {
  role: RecipientRole;
  recipientId: string;
}

export interface EnvelopeSummary {
  id: string;
  reference: string;
  title: string;
  status: EnvelopeStatus;
  updatedAt: string;
  completedAt: string | null;
  expiresAt: string | null;
  sender: { name: string };
  progress: EnvelopeProgress;
  myAction: MyAction | null;
}

export interface EnvelopeListPage {
  items: EnvelopeSummary[];
  nextCursor: string | null;
}

export interface SignAreaOverview {
  waitingForMe: number;
  waitingForOthers: number;
  completedThisMonth: number;
  expiringSoon: number;
  actionItems: EnvelopeSummary[];
  recent: EnvelopeSummary[];
  canCreate?: boolean;
}

export interface Envelope extends EnvelopeSummary {
  version: number;
  classification: SignClassification;
  sentAt: string | null;
  voidReason: string | null;
  finalization: { error: string | null } | null;
  subject: string;
  message: string;
  locale: Language;
  authMethod: SignAuthMethod;
  reminders: ReminderPlan;
  allowDelegation: boolean;
  attachmentRequests: AttachmentRequest[];
  isSender: boolean;
  /** In routing order. */
  recipients: EnvelopeRecipient[];
  documents: EnvelopeDocument[];
  fields: SignField[];
  /** What this member may do now: screens follow this list, never permissions. */
  actions: EnvelopeAction[];
  emailEnabled: boolean;
  evidence: EnvelopeEvidence | null;
  links: { id: string; name: string; type: string }[];
}

export interface EnvelopeAnswer {
  envelope: Envelope;
}

/** In points, before the page is turned by `rotate` degrees. */
export interface PageSize {
  w: number;
  h: number;
  rotate: number;
}

export interface EnvelopeDocument {
  id: string;
  name: string;
  pageCount: number;
  pages: PageSize[];
  sourceSha256: string;
  finalSha256: string | null;
  /** @ours Somebody signed the file itself, which holds for its original only. */
  isSignedFile?: boolean;
}

export interface InvitationDelivery {
  state: DeliveryState;
  reason: string | null;
  at: string | null;
  retryable: boolean;
}

export interface EnvelopeRecipient {
  id: string;
  role: RecipientRole;
  name: string;
  email: string;
  userId: string | null;
  /** Equal numbers act at the same time. */
  routingOrder: number;
  locale: Language;
  status: RecipientStatus;
  /** A member, who signs with their own account. */
  internal: boolean;
  isMe: boolean;
  delivery: InvitationDelivery;
  identity: IdentityOptions;
  viewedAt: string | null;
  completedAt: string | null;
  declinedAt: string | null;
  declineReason: string | null;
}

/** Place and size are fractions of the page as it is shown, from its top left corner. */
export interface SignField {
  id: string;
  documentId: string;
  recipientId: string;
  type: SignFieldType;
  /** From 0. */
  page: number;
  x: number;
  y: number;
  width: number;
  height: number;
  required: boolean;
  label: string;
  options: string[];
  validation: {
    format?: (typeof SIGN_VALIDATION_FORMATS)[number];
    maxLength?: number;
    min?: number;
    max?: number;
  } | null;
  /** Radio buttons that share it are one group. */
  groupKey?: string | null;
}

/** As a field is saved: nothing in it may be null, and nothing be left over. */
export function fieldToSave({ validation, groupKey, ...field }: SignField) {
  const { id, documentId, recipientId, type, page, x, y, width, height } = field;
  const { required, label, options } = field;
  return {
    ...{ id, documentId, recipientId, type, page, x, y, width, height, required, label, options },
    validation: validation ?? {},
    ...(groupKey && { groupKey }),
  };
}

export interface FilledField extends SignField {
  /** "true" for a ticked box or the chosen radio button. */
  value: string | null;
  signed: boolean;
  /** The sender filled it in. */
  locked: boolean;
}

export interface EnvelopeEvent {
  seq: number;
  type: string;
  at: string;
  recipientName: string | null;
  summary: Record<string, string | number | boolean | null>;
}

export interface EnvelopeActivity {
  chain: { valid: boolean };
  events: EnvelopeEvent[];
}

export interface SignTemplate {
  id: string;
  name: string;
  description: string;
  version: number;
  roles: { id: string; role: RecipientRole; label: string }[];
  fieldCount: number;
  updatedAt: string;
}

export interface SignBrand {
  name?: string | null;
  logoUrl?: string | null;
  accent?: string | null;
}
