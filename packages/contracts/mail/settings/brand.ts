export const BRAND_SOCIAL_KINDS = [
  'website',
  'x',
  'instagram',
  'linkedin',
  'facebook',
  'youtube',
  'tiktok',
  'snapchat',
  'whatsapp',
  'other',
] as const;
type BrandSocialKind = (typeof BRAND_SOCIAL_KINDS)[number];

/** The company's look, which a design can take on in one step. */
export interface MailBrand {
  /** @ours Where it is missing, the last save wins. */
  version?: number;
  companyName: string;
  logoMediaId: string | null;
  logoUrl: string | null;
  /** Colours are "#" and six hexadecimal digits. */
  primaryColor: string;
  secondaryColor: string;
  buttonStyle: { textColor: string; radius: number };
  fontStack: string;
  website: string | null;
  address: string;
  socialLinks: { network: BrandSocialKind; url: string }[];
}
