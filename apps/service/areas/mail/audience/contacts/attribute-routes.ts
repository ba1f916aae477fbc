/*
 * Serves the calls that list, add and delete the attributes a company defines for its contacts.
 * Listing asks for `marketing.read`, both changes for `marketing.update`.
 */
import { randomUUID } from 'node:crypto';
import type { Hono } from 'hono';
import { CONTACT_CALLS } from '#contracts/mail/audience/contact-calls.ts';
import { conflict } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { demandUnused } from '#service/records/relying-records.ts';
import { attributesOf, deleteAttribute } from './attributes.ts';

export function serveAttributes(company: Hono<ServiceEnv>): void {
  const serve = serving(company, CONTACT_CALLS);
  const editor = requires('marketing.update');

  serve('GET mail/contact-attributes', requires('marketing.read'), (c) => ({
    items: attributesOf(c.var).all(),
  }));

  serve('POST mail/contact-attributes', editor, (c, { input }) => {
    // Contacts keep their values under the key and not under the id, so two attributes with one
    // key would share the same values.
    if (attributesOf(c.var).count({ key: input.key }) > 0) {
      throw conflict('MAIL_ATTRIBUTE_EXISTS', 'An attribute with this key exists already.');
    }
    return attributesOf(c.var).save({ id: randomUUID(), ...input });
  });

  serve('DELETE mail/contact-attributes/:id', editor, (c, { id }) => {
    // Has to come before the deletion, which also strips the values off the contacts.
    demandUnused(c.var, { kind: 'mail-attribute', id });
    deleteAttribute(c.var, id);
    return { id };
  });
}
