/*
 * Puts the contact endpoints on a company's router: listing, CSV export, reading, adding,
 * changing, archiving and bulk changes. Listing and export share one filter, so both find the same
 * contacts for the same values. Editing and archiving load the contact, check the caller's version
 * through revise, and hand the revised copy to the writing functions. Attributes, imports,
 * suppressions and the key-based API are registered from here too.
 */
import { CONTACT_CALLS, ContactExportFilters } from '#contracts/mail/audience/contact-calls.ts';
import { reachOf } from '#service/areas/mail/audience/consent/consent.ts';
import { serveImports } from '#service/areas/mail/audience/import/import-routes.ts';
import { getList, listsOfContact } from '#service/areas/mail/audience/lists/contact-lists.ts';
import { writeCsv } from '#service/bytes/csv.ts';
import { download } from '#service/bytes/download.ts';
import type { AreaHost } from '#service/frame/area.ts';
import { pageOf } from '#service/frame/cursor-pages.ts';
import { conflict } from '#service/frame/refusals.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { revise } from '#service/frame/versions.ts';
import { serveAttributes } from './attribute-routes.ts';
import { changeInBulk } from './bulk-changes.ts';
import { contactRows } from './contact-export.ts';
import { filteredContacts, getContact, shownContact } from './contact-views.ts';
import { addContact, archiveContact, changeStatus, editContact } from './contact-writing.ts';
import { findContact } from './contacts.ts';
import { serveContactsApi } from './contacts-api.ts';
import { joinList } from './memberships.ts';
import { serveSuppressions } from './suppression-routes.ts';

export function serveContacts(host: AreaHost): void {
  const { company } = host;
  const serve = serving(company, CONTACT_CALLS);
  const editor = requires('marketing.update');

  serve('GET mail/contacts', requires('marketing.read'), (c, { input }) => {
    const found = filteredContacts(c.var, input);
    const { items, nextCursor } = pageOf(found, c.req.query());
    // The total counts the contacts that pass the filters, not those on this page.
    return { items: items.map(shownContact), nextCursor, total: found.length };
  });

  // Before the route of one contact, whose id it would be.
  company.get('/mail/contacts/export', requires('marketing.export'), (c) => {
    const found = filteredContacts(c.var, ContactExportFilters.parse(c.req.query()));
    const type = 'text/csv; charset=utf-8';
    return download(c, {
      name: 'contacts.csv',
      type,
      content: writeCsv(contactRows(c.var, found)),
    });
  });

  serve('GET mail/contacts/:id', requires('marketing.read'), (c, { id }) => {
    const contact = getContact(c.var, id);
    const reach = reachOf(c.var, contact);
    return { ...shownContact(contact), lists: listsOfContact(c.var, id), reach };
  });

  serve('POST mail/contacts', requires('marketing.create'), (c, { input }) => {
    const { email, status = 'subscribed', consent, source, listIds, ...profile } = input;
    // No contact gives undefined and an archived one gives true, so both pass on to addContact,
    // which revives an archived contact under its former id.
    if (findContact(c.var, email)?.archived === false) {
      throw conflict('MAIL_CONTACT_EXISTS', 'A contact with this address exists already.');
    }
    const consentSource = consent?.source;
    // A yes needs both the subscribed status and a named source; a pending contact with a source
    // records none.
    const said = status === 'subscribed' && consentSource ? 'yes' : undefined;
    const origin = { source, status, consentSource, said } as const;
    const contact = addContact(c.var, email, profile, origin);
    // Joining comes after addContact, because joinList skips contacts that are not stored or still
    // archived. A revived contact does not return to a list they left as a reader.
    for (const listId of listIds) joinList(c.var, getList(c.var, listId).id, [contact.id]);
    return shownContact(contact);
  });

  serve('PUT mail/contacts/:id', editor, (c, { id, input: { version, ...changes } }) => {
    // The raised version comes from here, since editContact and changeStatus leave it as it is.
    const contact = revise(getContact(c.var, id), version, {});
    // Attributes mark the whole form, in which left-out fields are emptied. A body with just a
    // version and a status must take the other branch, or it would wipe the profile.
    const changed =
      'attributes' in changes
        ? editContact(c.var, contact, changes)
        : changeStatus(c.var, contact, changes.status);
    return shownContact(changed);
  });

  serve(
    'POST mail/contacts/:id/archive',
    [requires('marketing.update'), requires('marketing.delete')],
    (c, { id, input }) => {
      const contact = revise(getContact(c.var, id), input.version, {});
      return shownContact(archiveContact(c.var, contact));
    },
  );

  serve('POST mail/contacts/bulk', editor, (c, { input }) => changeInBulk(c.var, input));

  serveAttributes(company);
  serveContactsApi(host.api);
  serveImports(company);
  serveSuppressions(company);
}
