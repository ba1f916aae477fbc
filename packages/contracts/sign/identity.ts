/**
 * Holds the words for proving who a signer is, as arrays for use at run time, with the types
 * derived from them, and the shapes that carry a recipient's choices and requested files.
 */
export const IDENTITY_METHODS = ['standard', 'email_otp', 'sms_otp', 'whatsapp_otp'] as const;
export const LINK_CHANNELS = ['sms', 'whatsapp'] as const;
export const ATTACHMENT_KINDS = ['any', 'image', 'pdf'] as const;

/**
 * At least one character is needed: "AB-12" passes, "AB 12" does not. The pattern sets no upper
 * length.
 */
export const ACCESS_CODE_FORM = /^[A-Za-z0-9-]+$/;

export type IdentityMethod = (typeof IDENTITY_METHODS)[number];
export type LinkChannel = (typeof LINK_CHANNELS)[number];
export type AttachmentKind = (typeof ATTACHMENT_KINDS)[number];

export interface PhoneDelivery {
  channel: LinkChannel;
  /**
   * Text and not a number, so that "0042" keeps its zeros.
   */
  last4: string;
  state: 'queued' | 'sending' | 'sent' | 'failed' | 'unavailable' | 'superseded';
}

export interface IdentityOptions {
  /** The method in force: the recipient's own, or else the envelope's. */
  authMethod: IdentityMethod;
  ownAuthMethod: boolean;
  /** Whether one is set. The code itself never leaves the service. */
  accessCode: boolean;
  phone: string | null;
  linkChannel: LinkChannel | null;
  inPerson: boolean;
  host: { userId: string; name: string } | null;
  witnessFor: { id: string; name: string } | null;
  delegatedFrom: { name: string } | null;
  phoneDelivery: PhoneDelivery | null;
}

export interface AttachmentRequest {
  id: string;
  recipientId: string;
  label: string;
  accept: AttachmentKind;
  required: boolean;
  uploaded: { id: string; name: string; sha256: string | null } | null;
}
