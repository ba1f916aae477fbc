/*
 * Serves the general, verification and delivery settings for signing, all behind the 'sign.admin'
 * permission. Reads join the stored settings with what is worked out at that moment, such as the
 * senders or WhatsApp numbers to choose from. Writes check any chosen sender or number first, then
 * log the old and new values, then save. That order matters: a refused choice reaches neither log
 * nor store, and after saving the old value could no longer be read.
 */
import type { Hono } from 'hono';
import { ADMINISTRATION_CALLS } from '#contracts/sign/administration-calls.ts';
import { signBrandOf } from '#service/areas/sign/brand.ts';
import { evidenceSettings } from '#service/areas/sign/envelope/seal.ts';
import { envelopesOf, isOpen } from '#service/areas/sign/envelopes.ts';
import { effectiveFromOf, sendersToChooseFrom } from '#service/areas/sign/sending/from-address.ts';
import { phoneAvailabilityOf } from '#service/areas/sign/sending/phone-availability.ts';
import { planExpiryWarning } from '#service/areas/sign/sending/reminders.ts';
import { APPROVED_TEMPLATES } from '#service/areas/sign/sending/whatsapp.ts';
import {
  deliverySettings,
  signSettings,
  verificationSettings,
} from '#service/areas/sign/sign-settings.ts';
import { channelsOf } from '#service/areas/support/setup-records.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { invalid } from '#service/frame/refusals.ts';
import { requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { logSettings } from '#service/records/audit.ts';
import { invitationPreview } from './invitation-preview.ts';

/** Mail goes to the outbox, which is never off. */
const EMAIL = { enabled: true };
/**
 * Shared by all three kinds of settings; the target passed beside it, such as 'sign:delivery',
 * tells them apart in the audit log.
 */
const UPDATED = 'sign.settings_updated';

export function serveSettings(company: Hono<ServiceEnv>): void {
  const serve = serving(company, ADMINISTRATION_CALLS);
  const admin = requires('sign.admin');

  serve('GET sign/settings', admin, (c) => ({
    ...signSettings.of(c.var),
    email: EMAIL,
    evidence: evidenceSettings(c.var),
  }));

  serve('PUT sign/settings', admin, (c, { input }) => {
    logSettings(c.var, UPDATED, 'sign:general', signSettings.of(c.var), input);
    return signSettings.save(c.var, input);
  });

  serve('GET sign/settings/verification', admin, (c) => ({
    ...verificationSettings.of(c.var),
    availability: phoneAvailabilityOf(c.var),
    channels: whatsappNumbersOf(c.var),
  }));

  serve('PUT sign/settings/verification', admin, (c, { input }) => {
    // An empty channelId means that no number is chosen and passes unchecked.
    if (input.whatsapp.channelId) demandNumber(c.var, input.whatsapp.channelId);
    logSettings(c.var, UPDATED, 'sign:verification', verificationSettings.of(c.var), input);
    return verificationSettings.save(c.var, input);
  });

  // The channel decides whether the call is allowed, not what it returns: the list is the same for
  // any number of the company.
  serve('GET sign/settings/verification/whatsapp-templates', admin, (c, { input }) => {
    demandNumber(c.var, input.channelId);
    return { items: APPROVED_TEMPLATES };
  });

  serve('GET sign/settings/delivery', admin, (c) => ({
    ...deliverySettings.of(c.var),
    effectiveFrom: effectiveFromOf(c.var),
    senders: sendersToChooseFrom(c.var),
    email: EMAIL,
    brand: signBrandOf(c.var),
  }));

  serve('PUT sign/settings/delivery', admin, (c, { input }) => {
    const isKnown = sendersToChooseFrom(c.var).some(({ id }) => id === input.senderId);
    // An empty senderId is accepted as no choice. Any other must be among the senders that the GET
    // call offers.
    if (input.senderId && !isKnown) throw invalid('The company has no such sender.');
    logSettings(c.var, UPDATED, 'sign:delivery', deliverySettings.of(c.var), input);
    const saved = deliverySettings.save(c.var, input);
    // Runs after the save, so that planning which reads the delivery settings finds the new ones.
    // Envelopes that are no longer open need no warning and are skipped.
    for (const envelope of envelopesOf(c.var).all().filter(isOpen))
      planExpiryWarning(c.var, envelope);
    return saved;
  });

  serve('GET sign/settings/delivery/preview', admin, (c, { input }) =>
    invitationPreview(c.var, input.locale),
  );
}

/** A disconnected one is listed only while it is the chosen one. */
function whatsappNumbersOf(company: CompanyContext) {
  // The chosen number is the stored one, not the one in a request being checked. A company can
  // therefore save again with its current number although it is disconnected, but cannot switch to
  // another disconnected one.
  const { channelId } = verificationSettings.of(company).whatsapp;
  return channelsOf(company)
    .where({ channelType: 'whatsapp' })
    .filter(({ id, status }) => status !== 'disconnected' || id === channelId)
    .map(({ id, name, displayIdentifier }) => ({
      id,
      name,
      identifier: displayIdentifier || null,
    }));
}

function demandNumber(company: CompanyContext, channelId: string): void {
  // Checks against the same list the settings page shows, so a number is accepted exactly when it
  // is offered there.
  if (!whatsappNumbersOf(company).some(({ id }) => id === channelId))
    throw invalid('The company has no such WhatsApp number.');
}
