export const MAX_CUSTOMER_TAGS = 20;

/** The greatest length of each text of a customer, a contact and a deal. */
export const CRM_LENGTHS = {
  name: 180,
  legalName: 200,
  title: 120,
  email: 254,
  phone: 40,
  website: 300,
  taxNumber: 60,
  address: 500,
  city: 120,
  country: 2,
  tags: 600,
  notes: 4000,
  reason: 500,
} as const;
