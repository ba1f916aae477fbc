import type { ModuleKey } from '#contracts/accounts/session.ts';
import type { Language } from '#contracts/language.ts';
import type { SignUpAttribution } from '#rules/accounts/attribution-rules.ts';
import type { StoredBytes } from '#service/bytes/byte-store.ts';
import { sharedCollection } from '#service/store/collection.ts';

export interface Company {
  id: string;
  name: string;
  slug: string;
  /** Addresses it had before. They still lead here, and no other company can take them. */
  formerSlugs: string[];
  slugUpdatedAt?: string;
  /** An uploaded one, which goes before `logoUrl`. */
  logo?: { type: string; content: StoredBytes } | null;
  logoUrl?: string | null;
  displayName?: string | null;
  accent?: string | null;
  locale: Language;
  country: string;
  baseCurrency: string;
  timezone: string;
  /** The campaign that brought its founder. It is for those who run the service, and in no answer. */
  attribution?: SignUpAttribution | undefined;
  modules: ModuleKey[];
  /** Kept by the worlds area. */
  defaultWorldId: string | null;
  createdAt: string;
}

export const ALL_MODULES: readonly ModuleKey[] = [
  'module.ai',
  'module.bookings',
  'module.chat',
  'module.communications',
  'module.crm',
  'module.files',
  'module.integrations',
  'module.mailbox',
  'module.sign',
  'module.support',
];

export const companiesIn = sharedCollection<Company>('companies');
