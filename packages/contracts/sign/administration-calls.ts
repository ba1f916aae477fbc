/*
 * Ties each administrative call of the signing area to the schema of what it sends and the type of
 * what it answers: settings, retention with its holds, and webhooks with their deliveries. The key
 * is the method and the path, with a colon before each part that varies. `takes` is handed a real
 * schema, while `gives` gets its answer only as a type argument, which is gone at run time.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import type {
  RetentionView,
  SignDeliveryPreview,
  SignDeliveryView,
  SignSettingsView,
  SignWebhook,
  SignWebhookDelivery,
  VerificationView,
  WhatsappTemplate,
} from './administration.ts';
import {
  LegalHoldRequest,
  RetentionPolicyRequest,
  SignWebhookRequest,
  SignWebhookUpdateRequest,
} from './requests/enterprise-requests.ts';
import {
  SignDeliverySettings,
  SignSettings,
  VerificationSettings,
} from './requests/settings-requests.ts';
import { Id, Locale } from './requests/values.ts';

const ChannelQuery = z.object({ channelId: Id });
const PreviewQuery = z.object({ locale: Locale });

/**
 * A webhook's secret stands in two answer types, that of creation and that of rotate-secret.
 * SignWebhook, which the list gives, has no field for it, so a page cannot read the secret from
 * the list later.
 */
export const ADMINISTRATION_CALLS = {
  'GET sign/settings': gives<SignSettingsView>(),
  'PUT sign/settings': takes(SignSettings).gives<Unread>(),
  'GET sign/settings/verification': gives<VerificationView>(),
  'PUT sign/settings/verification': takes(VerificationSettings).gives<Unread>(),
  'GET sign/settings/verification/whatsapp-templates': takes(ChannelQuery).gives<{
    items: WhatsappTemplate[];
  }>(),
  'GET sign/settings/delivery': gives<SignDeliveryView>(),
  'PUT sign/settings/delivery': takes(SignDeliverySettings).gives<Unread>(),
  'GET sign/settings/delivery/preview': takes(PreviewQuery).gives<SignDeliveryPreview>(),

  'GET sign/retention': gives<RetentionView>(),
  'PUT sign/retention': takes(RetentionPolicyRequest).gives<Unread>(),
  'POST sign/retention/holds/:envelopeId': takes(LegalHoldRequest).gives<Unread>(),
  'DELETE sign/retention/holds/:envelopeId': gives<Unread>(),

  'GET sign/webhooks': gives<{ items: SignWebhook[] }>(),
  'POST sign/webhooks': takes(SignWebhookRequest).gives<SignWebhook & { secret: string }>(),
  'PUT sign/webhooks/:id': takes(SignWebhookUpdateRequest).gives<Unread>(),
  'DELETE sign/webhooks/:id': gives<Unread>(),
  'POST sign/webhooks/:id/test': gives<Unread>(),
  'POST sign/webhooks/:id/rotate-secret': gives<{ secret: string }>(),
  'GET sign/webhooks/:id/deliveries': gives<{ items: SignWebhookDelivery[] }>(),
  'POST sign/webhooks/:id/deliveries/:deliveryId/retry': gives<Unread>(),
};

/**
 * Taken from the table, so a call changed above changes here too.
 */
export type AdministrationCalls = typeof ADMINISTRATION_CALLS;
