/*
 * Exposes the actions on one support contact as company routes: linking or creating a customer,
 * merging, blocking, erasing and exporting. Each handler passes the request context to the
 * functions that do the work and answers with a small result. Merging, blocking, erasing and
 * exporting also leave an audit entry, written after the work, so that a refusal thrown on the way
 * leaves none.
 */
import type { Hono } from 'hono';
import { CONVERSATION_CALLS } from '#contracts/support/conversation-calls.ts';
import { addCustomerFor, customers } from '#service/areas/customers/customers.ts';
import { identitiesOf } from '#service/areas/support/desk-records.ts';
import { download } from '#service/bytes/download.ts';
import { Refusal } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { logAudit } from '#service/records/audit.ts';
import { changeIdentity, linkCustomer, mergeIdentity } from './identities.ts';
import { eraseIdentity, exportIdentity } from './privacy.ts';

const ONE = 'support/identities/:id';
/**
 * Shared answer of the routes that have nothing else to report.
 */
const DONE = { ok: true } as const;

export function serveIdentities(company: Hono<ServiceEnv>): void {
  const serve = serving(company, CONVERSATION_CALLS);
  const isAgent = requires('support.update');
  const manages = requires('support.approve', 'support.admin');

  serve(
    `POST ${ONE}/link-customer`,
    [isAgent, requires('crm.read')],
    (c, { id, input: { customerId } }) => {
      // Null and undefined differ here: null is a request to unlink and passes through, while
      // undefined means that the lookup found nothing and is refused.
      const customer = customerId === null ? null : customers.find(c.var, customerId);
      if (customer === undefined) throw new Refusal(400, 'INVALID_REFERENCE', 'No such customer.');
      linkCustomer(c.var, id, customer);
      return DONE;
    },
  );

  serve(`POST ${ONE}/create-customer`, [isAgent, requires('crm.create')], (c, { id, input }) => {
    // The new customer is created from the contact's current name, and then linked like an
    // existing one, which also updates the tickets.
    const { displayName } = identitiesOf(c.var).get(id);
    const customer = addCustomerFor(c.var, displayName, input);
    linkCustomer(c.var, id, customer);
    return { customerId: customer.id };
  });

  serve(`POST ${ONE}/merge`, manages, (c, { id, input }) => {
    // The contact in the path is the source and disappears into the one named in the body;
    // swapping the two would keep the wrong record.
    mergeIdentity(c.var, id, input.targetIdentityId);
    logAudit(c.var, 'support.identity_merged', `identity:${id}`, input.reason);
    return DONE;
  });

  serve(`POST ${ONE}/block`, manages, (c, { id, input: { blocked } }) => {
    changeIdentity(c.var, id, { blocked });
    // The action follows the flag: true logs support.identity_blocked, false logs
    // support.identity_unblocked.
    logAudit(c.var, `support.identity_${blocked ? 'blocked' : 'unblocked'}`, `identity:${id}`);
    return DONE;
  });

  serve(`POST ${ONE}/erase`, requires('support.delete'), (c, { id, input: { reason } }) => {
    eraseIdentity(c.var, id);
    // Logged after the erasure, which empties the journal as its last step. The entry names the
    // contact by id only, beside the reason given.
    logAudit(c.var, 'support.identity_erased', `identity:${id}`, reason);
    return DONE;
  });

  // Registered on the router directly, with its own leading slash, because it answers with a file
  // download and not with a result object.
  company.get(`/${ONE}/export`, requires('support.export'), (c) => {
    const identity = identitiesOf(c.var).get(c.req.param('id'));
    const content = JSON.stringify(exportIdentity(c.var, identity), null, 2);
    logAudit(c.var, 'support.identity_exported', `identity:${identity.id}`);
    return download(c, { name: 'support-data.json', type: 'application/json', content });
  });
}
