import type { SendingDomain } from '#contracts/mail/sending/sending.ts';

/** The listed record, unless the answer of a check knows more. */
export function newestDomain(
  listed: SendingDomain | undefined,
  checked: SendingDomain | null,
): SendingDomain | undefined {
  if (!listed || checked?.id !== listed.id) return listed;
  const isNewer = !listed.lastCheckedAt || (checked.lastCheckedAt ?? '') >= listed.lastCheckedAt;
  return isNewer ? checked : listed;
}
