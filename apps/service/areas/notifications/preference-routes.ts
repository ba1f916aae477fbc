/*
 * Serves a member's own notification choices within one company, one call to read them and one to
 * change them. Both answer through `preferencesOf`, so a change returns the state as it stands
 * after the save. A change passes through `saveChoices`, which weighs what was sent against the
 * rules laid down for the member.
 */
import {
  NOTIFICATION_CALLS,
  type PreferencesChange,
} from '#contracts/notifications/notification-calls.ts';
import {
  NOTIFICATION_CATEGORIES,
  type NotificationPreferences,
} from '#contracts/notifications/notification-preferences.ts';
import type { AreaHost } from '#service/frame/area.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { forEveryMember } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import {
  availableCategories,
  choicesOf,
  ownChannels,
  ownChoices,
  rulesFor,
} from './chosen-channels.ts';
import { planDigest } from './digest.ts';
import { pushChannelOf } from './push-channel.ts';

export function servePreferences(company: AreaHost['company']): void {
  const serve = serving(company, NOTIFICATION_CALLS);

  serve('GET notification-preferences', forEveryMember, (c) => preferencesOf(c.var));

  serve('PUT notification-preferences', forEveryMember, (c, { input }) => {
    saveChoices(c.var, input);
    // Comes after the save, so whatever the planning reads of the member's choices is already new.
    planDigest(c.var, c.var.account.id);
    return preferencesOf(c.var);
  });
}

function saveChoices(caller: MemberContext, { categories = {}, ...rest }: PreferencesChange): void {
  const own = ownChoices(caller, caller.account.id);
  const rules = rulesFor(caller, caller.account.id);
  for (const category of NOTIFICATION_CATEGORIES) {
    const sent = categories[category];
    // A category that was not sent, or that a rule turns off, keeps the choice stored before.
    if (!sent || rules[category] === 'off') continue;
    // The page sends what it shows. The member's own choice must still be there when the rule goes.
    const kept = { ...ownChannels(own, category), push: sent.push };
    // Under a rule only the push choice is taken over. If the member had email off and the page
    // sends email and push both on, email stays off and push goes on.
    own.categories[category] = rules[category] ? kept : sent;
  }
  // What was sent besides the categories is laid over the stored choices, and a field left out
  // keeps its old value.
  choicesOf(caller).save({ ...own, ...rest });
}

function preferencesOf(caller: MemberContext): NotificationPreferences {
  const own = ownChoices(caller, caller.account.id);
  const categories = Object.fromEntries(
    NOTIFICATION_CATEGORIES.map((category) => [category, ownChannels(own, category)]),
  ) as NotificationPreferences['categories'];
  // `categories` holds the member's own choice without the rules applied. The rules travel beside
  // it as `policy`.
  return {
    available: availableCategories(caller.permissions),
    categories,
    policy: rulesFor(caller, caller.account.id),
    channels: {
      email: { configured: true, address: caller.account.email },
      push: pushChannelOf(caller),
    },
    digest: own.digest,
    timezone: own.timezone,
    companyTimezone: caller.company.timezone,
  };
}
