/*
 * Keeps three groups of settings for each company and answers whether an identity method may be
 * used. `defineSettings` builds a reader and a writer for one group; the groups share a collection
 * and are told apart by their id. Until a group is saved, its defaults are worked out anew at each
 * reading.
 */
import type { IdentityMethod } from '#contracts/sign/identity.ts';
import type {
  SignDeliverySettings,
  SignSettings,
  VerificationSettings,
} from '#contracts/sign/requests/settings-requests.ts';
import { USUAL_EXPIRY_DAYS } from '#contracts/sign/sign-limits.ts';
import { companiesIn } from '#service/directory/companies.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { revise } from '#service/frame/versions.ts';
import { companyCollection } from '#service/store/collection.ts';

/** One record for each company, which reads as `defaultsOf` it until it is first saved. */
export function defineSettings<Values extends { version: number }>(
  id: string,
  defaultsOf: (company: CompanyContext) => Values,
) {
  // A second group with the same id would read and overwrite the first one's record.
  const storedOf = companyCollection<{ id: string; values: Values }>('sign-settings');
  // Stored values replace the defaults as a whole and aren't merged with them, so a setting added
  // later is missing from records saved before.
  const of = (company: CompanyContext) => storedOf(company).find(id)?.values ?? defaultsOf(company);
  /** Refuses a stale `values.version`. */
  const save = (company: CompanyContext, values: Values) =>
    storedOf(company).save({ id, values: revise(of(company), values.version, values) }).values;
  return { of, save };
}

/**
 * `defaultLocale` follows the company's own language until the first save, which fixes it.
 */
export const signSettings = defineSettings<SignSettings>('general', (company) => ({
  version: 1,
  externalSigningEnabled: true,
  defaultExpiryDays: USUAL_EXPIRY_DAYS,
  reminders: { firstAfterDays: 3, repeatEveryDays: 3, maxReminders: 3 },
  allowedAuthMethods: ['standard', 'email_otp'],
  defaultAuthMethod: 'standard',
  completedDownload: 'all_parties',
  defaultLocale: companiesIn(company).get(company.organizationId).locale,
  creationPolicy: 'permission',
  declineReasonRequired: false,
  manualLinkEnabled: true,
}));

/** Asked where a request leaves. A code by phone is never weaker than what the company allows. */
export function isAllowedMethod(company: CompanyContext, method: IdentityMethod): boolean {
  // 'sms_otp' passes whatever the list says, while 'email_otp' is refused when the list holds just
  // 'standard'.
  const isByPhone = method !== 'standard' && method !== 'email_otp';
  return isByPhone || signSettings.of(company).allowedAuthMethods.includes(method);
}

export const verificationSettings = defineSettings<VerificationSettings>('verification', () => ({
  version: 1,
  defaultAllowDelegation: false,
  whatsapp: { channelId: null, otpTemplate: null, linkTemplate: null },
}));

/**
 * The first save has to carry version 0 here, but 1 in the other two groups, because it is
 * compared with the defaults.
 */
export const deliverySettings = defineSettings<SignDeliverySettings>('delivery', () => ({
  version: 0,
  replyTo: 'sender',
  companyReplyTo: null,
  expiryWarningDays: 2,
  senderId: null,
}));
