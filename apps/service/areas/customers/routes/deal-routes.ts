/*
 * Serves the board and the opening, editing and closing of deals. A new deal is checked against
 * its customer, contact and currency before openDeal stores it. Edits and closings first go
 * through stillOpen, so a closed deal is refused whatever else the input says. Both kinds of edit
 * end in changeOwned, which checks the owner and the version.
 */
import type { Hono } from 'hono';
import { CUSTOMER_CALLS } from '#contracts/customers/customer-calls.ts';
import { contactsFor } from '#service/areas/customers/contacts.ts';
import { customerToSellTo } from '#service/areas/customers/customers.ts';
import { boardFor, closeDeal, deals, openDeal, stillOpen } from '#service/areas/customers/deals.ts';
import { changeOwned } from '#service/areas/customers/record-owner.ts';
import { STAGES } from '#service/areas/customers/stage-list.ts';
import { demandCurrency } from '#service/areas/finance/currencies.ts';
import { conflict, invalid } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';

export function serveDeals(company: Hono<ServiceEnv>): void {
  const serve = serving(company, CUSTOMER_CALLS);

  serve('GET company/crm/deals/board', requires('sales.read'), (c) => boardFor(c.var));

  serve('POST company/crm/deals', requires('sales.create'), (c, { input }) => {
    const { customerId, expectedCloseOn = null, contactPersonId = null, ...fields } = input;
    // An archived customer is refused here, before the contacts are read. A caller who may not see
    // contacts gets an empty list, and so can open a deal only without naming one.
    const contacts = contactsFor(c.var, customerToSellTo(c.var, customerId).id);
    if (contactPersonId && !contacts.some(({ person_id }) => person_id === contactPersonId)) {
      throw conflict('INVALID_CONTACT', 'This is no contact of the customer.');
    }
    demandCurrency(c.var, fields.currency);
    return openDeal(c.var, {
      ...fields,
      customer_id: customerId,
      expected_close_on: expectedCloseOn,
      contact_person_id: contactPersonId,
    });
  });

  serve('PATCH company/crm/deals/:id', requires('sales.update'), (c, { id, input }) => {
    const deal = stillOpen(c.var, id);
    // A move to another stage is a call of its own, recorded as stage_changed. Fields sent beside
    // stageId are not stored.
    if ('stageId' in input) {
      const { version, stageId } = input;
      // Won and lost are no stages, so a deal cannot be closed by moving it; that takes the close
      // call, which also sets the time and the reason.
      if (!STAGES.some((stage) => stage.id === stageId)) throw invalid('stageId: no such stage');
      const changes = { stage_id: stageId };
      return changeOwned(c.var, deals, deal, { version, verb: 'stage_changed', changes });
    }
    const { version, expectedCloseOn, ownerUserId, ...fields } = input;
    const changes = { ...fields, expected_close_on: expectedCloseOn, owner_user_id: ownerUserId };
    return changeOwned(c.var, deals, deal, { version, verb: 'updated', changes });
  });

  serve('POST company/crm/deals/:id/close', requires('sales.update'), (c, { id, input }) =>
    closeDeal(c.var, stillOpen(c.var, id).id, input),
  );
}
