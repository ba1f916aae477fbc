/*
 * Describes the calls on customers, their contacts and their deals, and the schemas for what they
 * take. Small field schemas come first and normalise as they check, so that a parsed body holds
 * trimmed texts, null for empty ones and lower-case email addresses. The body schemas are built
 * from these, and the table at the end ties each body to its method and path. Most edits extend
 * `Versioned`, so they carry its fields beside their own.
 */
import { z } from 'zod';
import { isDay } from '#contracts/calendar-days.ts';
import { gives, takes, type Unread } from '#contracts/calls.ts';
import { Versioned } from '#contracts/fields.ts';
import { visibleName } from '#contracts/names.ts';
import { CRM_LENGTHS, MAX_CUSTOMER_TAGS } from './customer-limits.ts';
import {
  CONTACT_CHANNELS,
  CUSTOMER_KINDS,
  type Customer360,
  type CustomerCrmView,
  type DealsBoardView,
} from './customers.ts';

const Name = visibleName({ max: CRM_LENGTHS.name });
const Day = z.string().refine(isDay);
/**
 * Digits only, without sign, decimal point or leading zero: "0" and "1250" pass, "0125", "-5" and
 * "12.50" fail. It stays a string.
 */
const Amount = z.string().regex(/^(0|[1-9]\d*)$/);

/** Left empty, it is kept as null. */
function optionalText(field: keyof typeof CRM_LENGTHS) {
  // The order matters: spaces go first, then the length is measured, then an empty rest becomes
  // null. So "   " ends as null, and spaces around a text don't count towards its limit.
  return z
    .string()
    .trim()
    .max(CRM_LENGTHS[field])
    .transform((text) => text || null);
}

/**
 * The address is checked after the empty text has become null; checked before, a cleared field
 * would be refused as no address.
 */
const Email = optionalText('email').pipe(z.email().toLowerCase().nullable());
const Country = z
  .string()
  .regex(/^[A-Za-z]{2}$/)
  .toUpperCase();

export const NewCustomer = z.object({
  name: Name,
  kind: z.enum(CUSTOMER_KINDS),
  email: Email.nullish(),
  phone: optionalText('phone').nullish(),
});

/**
 * The whole form is expected: a field is cleared by an empty text or null, while a missing key
 * fails.
 */
const CustomerChange = Versioned.extend({
  name: Name,
  legalName: optionalText('legalName'),
  email: Email,
  phone: optionalText('phone'),
  website: optionalText('website'),
  address: optionalText('address'),
  city: optionalText('city'),
  country: optionalText('country').pipe(Country.nullable()),
  taxNumber: optionalText('taxNumber'),
  ownerUserId: z.string().nullable(),
  tags: z.array(z.string().trim().min(1).max(CRM_LENGTHS.tags)).max(MAX_CUSTOMER_TAGS),
  notes: optionalText('notes'),
});

const ContactFields = z.object({
  name: Name,
  title: optionalText('title'),
  email: Email,
  phone: optionalText('phone'),
  preferredChannel: z.enum(CONTACT_CHANNELS),
});

const NewDeal = z.object({
  customerId: z.string(),
  name: Name,
  amount: Amount,
  currency: z.string(),
  expectedCloseOn: Day.optional(),
  contactPersonId: z.string().optional(),
});

/**
 * Unlike in `NewDeal`, the closing day must be present, and null stands for none. Customer and
 * currency are not among the fields, so an edit cannot carry them.
 */
const DealEdit = Versioned.extend({
  name: Name,
  amount: Amount,
  expectedCloseOn: Day.nullable(),
  ownerUserId: z.string().nullable(),
  probability: z.number().min(0).max(100).nullable(),
});

const DealClosing = Versioned.extend({
  outcome: z.enum(['won', 'lost']),
  reason: optionalText('reason').optional(),
});

export type ContactFields = z.output<typeof ContactFields>;
export type DealClosing = z.output<typeof DealClosing>;

/** Of a change whose result the page loads anew. */
type Saved = { id: string };

/**
 * In a union the first shape that fits wins, and zod drops the keys it doesn't name. A contact
 * change with `isPrimary: true` therefore keeps none of the contact's other fields, and a deal
 * change with a `stageId` only moves the deal. Creation picks name and kind from `NewCustomer`, so
 * an email or phone sent along is dropped too.
 */
export const CUSTOMER_CALLS = {
  'POST company/customers': takes(NewCustomer.pick({ name: true, kind: true })).gives<Saved>(),
  'GET company/crm/customers/:id': gives<CustomerCrmView>(),
  'GET company/crm/customers/:id/360': gives<Customer360>(),
  'PATCH company/crm/customers/:id': takes(CustomerChange).gives<Unread>(),
  'POST company/crm/customers/:id/contacts': takes(ContactFields).gives<Unread>(),
  'PATCH company/crm/contacts/:id': takes(
    z.union([
      Versioned.extend({ isPrimary: z.literal(true) }),
      Versioned.extend(ContactFields.shape),
    ]),
  ).gives<Unread>(),
  'DELETE company/crm/contacts/:id': takes(z.object({})).gives<Unread>(),

  'GET company/crm/deals/board': gives<DealsBoardView>(),
  'POST company/crm/deals': takes(NewDeal).gives<Unread>(),
  'PATCH company/crm/deals/:id': takes(
    z.union([Versioned.extend({ stageId: z.string() }), DealEdit]),
  ).gives<Unread>(),
  'POST company/crm/deals/:id/close': takes(DealClosing).gives<Unread>(),
};

export type CustomerCalls = typeof CUSTOMER_CALLS;
