/*
 * Serves the calls for customers and their contacts. A handler that is given a customer's id opens
 * the record through openRecord first, so its refusal comes before contacts are read or added.
 * Edits go through changeOwned with the version the caller last saw. Changing contacts takes two
 * permissions: to update customers and to see contacts.
 */
import type { Hono } from 'hono';
import { CUSTOMER_CALLS } from '#contracts/customers/customer-calls.ts';
import {
  addContact,
  contactsFor,
  editContact,
  makePrimary,
  removeContact,
  TO_SEE_CONTACTS,
} from '#service/areas/customers/contacts.ts';
import { customer360For } from '#service/areas/customers/customer-360.ts';
import { customers } from '#service/areas/customers/customers.ts';
import { changeOwned, ownerNameOf } from '#service/areas/customers/record-owner.ts';
import { may, requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { openRecord } from '#service/records/readable-records.ts';

export function serveCustomers(company: Hono<ServiceEnv>): void {
  const serve = serving(company, CUSTOMER_CALLS);
  const [updates, seesContacts] = [requires('crm.update'), requires(TO_SEE_CONTACTS)];

  serve('POST company/customers', requires('crm.create'), (c, { input }) =>
    customers.create(c.var, { ...input, status: 'active', email: null, phone: null }),
  );

  serve('GET company/crm/customers/:id', requires('crm.read'), (c, { id }) => {
    const customer = openRecord(c.var, customers, id);
    // The contact list comes back empty for a caller who may not see contacts, so contactsHidden
    // is needed to tell that from a customer without any.
    return {
      customer: { ...customer, owner_name: ownerNameOf(c.var, customer) },
      contacts: contactsFor(c.var, id),
      contactsHidden: !may(c.var, TO_SEE_CONTACTS),
    };
  });

  serve('GET company/crm/customers/:id/360', requires('crm.read'), (c, { id }) =>
    customer360For(c.var, openRecord(c.var, customers, id).id),
  );

  serve('PATCH company/crm/customers/:id', updates, (c, { id, input }) => {
    const { version, legalName, taxNumber, ownerUserId, tags, ...texts } = input;
    const customer = openRecord(c.var, customers, id);
    // The record's names differ from those of the call, so these fields are mapped by hand. A tag
    // sent twice is kept once, at its first place.
    const changes = {
      ...texts,
      legal_name: legalName,
      tax_number: taxNumber,
      owner_user_id: ownerUserId,
      tags: [...new Set(tags)],
    };
    // A customer stored without tags would compare as null against an empty list, and an edit that
    // alters nothing would pass as a change.
    const before = { tags: [], ...customer };
    return changeOwned(c.var, customers, before, { version, verb: 'updated', changes });
  });

  serve('POST company/crm/customers/:id/contacts', [updates, seesContacts], (c, { id, input }) =>
    addContact(c.var, openRecord(c.var, customers, id).id, input),
  );

  // Making a contact primary uses the version alone, so other fields sent with isPrimary have no
  // effect.
  serve('PATCH company/crm/contacts/:id', [updates, seesContacts], (c, { id, input }) =>
    'isPrimary' in input
      ? makePrimary(c.var, id, input.version)
      : editContact(c.var, id, input.version, input),
  );

  serve('DELETE company/crm/contacts/:id', [updates, seesContacts], (c, { id }) => {
    removeContact(c.var, id);
    return { id };
  });
}
