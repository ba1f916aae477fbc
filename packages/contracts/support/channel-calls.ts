/*
 * Declares the calls that set up and look after support channels, with the shapes they take and
 * give. Each key joins a method and a path, and its value ties the checked body to the type of the
 * answer. Channels of Meta take several calls: start gives a URL, a grant read by its id lists
 * what was opened, and select sends that grant's id with the chosen assets. An email channel is
 * made in one call.
 */
import { z } from 'zod';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { EMAIL_FORM } from '#contracts/email-address.ts';
import { visibleName } from '#contracts/names.ts';
import type { SupportChannel } from './desk-setup.ts';
import { SETUP_LENGTHS } from './support-limits.ts';

export interface ChannelAvailability {
  meta: { connectAvailable: boolean };
  email: { inboundAvailable: boolean };
}

export interface ChannelTestResult {
  ok: boolean;
  detail: string;
}

/** A message that the provider has approved for use outside the reply window. */
export interface ChannelTemplate {
  name: string;
  language: string;
  body: string;
  /** How many of {{1}}, {{2}}, … the body holds. */
  parameters: number;
}

/** What a trip to Meta has opened. `connected` ones are channels of the company already. */
export interface MetaGrant {
  /**
   * The three lists name their ids differently, and some names are optional here, so a screen
   * needs a fallback such as the phone number.
   */
  whatsapp: {
    phoneNumberId: string;
    verifiedName?: string;
    displayPhoneNumber: string;
    wabaName?: string;
    qualityRating?: string;
    connected: boolean;
  }[];
  pages: { pageId: string; name: string; canMessage: boolean; connected: boolean }[];
  instagram: { igId: string; username?: string; pageName: string; connected: boolean }[];
}

/** Null for the company's default inbox. */
const inboxId = z.string().nullable();

/**
 * `inboxId` may be null but not left out, so the default inbox has to be chosen explicitly.
 * `channelType` goes with each asset because the id is a bare string.
 */
const AssetChoice = z.object({
  channelType: z.enum(['whatsapp', 'instagram', 'messenger']),
  assetId: z.string(),
  inboxId,
});

/**
 * The address is trimmed and lower-cased before its length and form are checked, so pasted blanks
 * do no harm. An empty `brand` passes, but the key must be there.
 */
const EmailChannelBody = z.object({
  name: visibleName({ max: SETUP_LENGTHS.name }),
  address: z.string().trim().toLowerCase().max(SETUP_LENGTHS.address).regex(EMAIL_FORM),
  brand: z.string().trim().max(SETUP_LENGTHS.brand),
  inboxId,
});

export type MetaAssetChoice = z.output<typeof AssetChoice>;
/**
 * Picked from SupportChannel, so these three keys keep the types they have there.
 */
export type ConnectedChannel = Pick<SupportChannel, 'id' | 'name' | 'displayIdentifier'>;

export const SUPPORT_CHANNEL_CALLS = {
  'GET support/channels/availability': gives<ChannelAvailability>(),
  'POST support/channels/email': takes(EmailChannelBody).gives<{
    id: string;
    forwardingAddress?: string | null;
  }>(),
  'PUT support/channels/:id': takes(z.object({ version: z.int(), inboxId })).gives<Unread>(),
  'POST support/channels/:id/disconnect': gives<Unread>(),
  'POST support/channels/:id/test': gives<ChannelTestResult>(),
  'GET support/channels/:id/templates': gives<ChannelTemplate[]>(),

  'POST support/channels/meta/start': gives<{ url: string }>(),
  'GET support/channels/meta/grants/:id': gives<MetaGrant>(),
  'POST support/channels/meta/select': takes(
    z.object({ grantId: z.string(), assets: z.array(AssetChoice).min(1) }),
  ).gives<ConnectedChannel[]>(),
};

export type SupportChannelCalls = typeof SUPPORT_CHANNEL_CALLS;
