export const CONVERSION_TYPES = [
  'purchase',
  'order_confirmed',
  'registration',
  'lead',
  'booking',
] as const;
type ConversionType = (typeof CONVERSION_TYPES)[number];

const CONVERSION_SOURCES = ['api_key', 'woocommerce', 'shopify', 'forms', 'bookings'] as const;
type ConversionSource = (typeof CONVERSION_SOURCES)[number];

/** What somebody did whom the company's mail may have led there. */
export interface MailConversion {
  id: string;
  eventType: ConversionType;
  verifiedSource: ConversionSource;
  email?: string | undefined;
  customerRef?: string | undefined;
  /** In major units, as are refunds. */
  revenue: number;
  refundedAmount: number;
  currency: string;
  /** The campaign that gets the credit. */
  campaignId?: string | undefined;
  occurredAt: string;
}

export interface AttributionModel {
  model: string;
  windowDays: number;
}
