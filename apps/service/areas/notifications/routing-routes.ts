/*
 * Lets those with `people.admin` see and set the delivery rules for a whole company or for one
 * member. Rules for everyone and for single members share one collection and differ only by id.
 * Both calls answer with the full picture from `routingOf`, and each change is also written to the
 * audit log.
 */
import { NOTIFICATION_CALLS } from '#contracts/notifications/notification-calls.ts';
import {
  NOTIFICATION_CATEGORIES,
  type NotificationRouting,
} from '#contracts/notifications/notification-preferences.ts';
import { profilesOf } from '#service/areas/hr/staff.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { activeMembers, findMember, permissionsOf } from '#service/directory/members.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { notFound } from '#service/frame/refusals.ts';
import { requires } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { logAudit } from '#service/records/audit.ts';
import { availableCategories, deliveryRulesOf, EVERYONE, ownChoices } from './chosen-channels.ts';

export function serveRouting(company: AreaHost['company']): void {
  const serve = serving(company, NOTIFICATION_CALLS);
  const administers = requires('people.admin');

  serve('GET notification-policies', administers, (c) => routingOf(c.var));

  serve('PUT notification-policies', administers, (c, { input }) => {
    const { userId, category, delivery } = input;
    // Null stands for the whole company and undefined for a member who was not found, so the check
    // below must tell the two apart.
    const member = userId === null ? null : findMember(c.var, userId);
    if (member === undefined) throw notFound();
    const id = member?.accountId ?? EVERYONE;
    // The category is taken out first and put back only if a delivery was given. From two rules, a
    // change without a delivery leaves just the other one.
    const { [category]: _, ...others } = laidDownFor(c.var, id);
    deliveryRulesOf(c.var).save({
      id,
      rules: { ...others, ...(delivery && { [category]: delivery }) },
    });
    // A lifted rule is logged with nothing after the equals sign.
    logAudit(
      c.var,
      'notifications.rule_changed',
      member ? `member:${member.id}` : `company:${c.var.organizationId}`,
      member ? accountsIn(c.var).get(member.accountId).name : c.var.company.name,
      `${category}=${delivery ?? ''}`,
    );
    return routingOf(c.var);
  });
}

/**
 * Gives only what is laid down under this very id, without mixing in the rules for everyone. No
 * record means no rules.
 */
function laidDownFor(company: CompanyContext, id: string) {
  return deliveryRulesOf(company).find(id)?.rules ?? {};
}

function routingOf(company: CompanyContext): NotificationRouting {
  // Each member's choices, own rules and available categories stay separate, and the rules for
  // everyone are given once beside the list. A missing profile or an empty job title becomes null.
  const members = activeMembers(company).map((member) => {
    const { id, name, email } = accountsIn(company).get(member.accountId);
    return {
      userId: id,
      name,
      email,
      title: profilesOf(company).find(id)?.jobTitle || null,
      own: ownChoices(company, id).categories,
      policy: laidDownFor(company, id),
      available: availableCategories(new Set(permissionsOf(company, member))),
    };
  });
  return {
    emailConfigured: true,
    categories: [...NOTIFICATION_CATEGORIES],
    everyone: laidDownFor(company, EVERYONE),
    members: members.sort((one, other) => one.name.localeCompare(other.name)),
  };
}
