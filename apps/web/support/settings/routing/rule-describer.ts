/*
 * Puts routing rules into words. `useRuleLookups` loads the records that a rule can point to and
 * adds the fixed choices, all as lists of ids and names. `useRuleDescriber` takes that result and
 * returns two functions, one for a condition and one for a rule's actions. The same lookups also
 * serve forms, so a value is described with the names it was chosen by.
 */
import type {
  ConditionField,
  RoutingActions,
  RoutingCondition,
} from '#contracts/support/routing.ts';
import { SUPPORT_CHANNELS } from '#contracts/support/support.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { joinNames } from '#rules/texts/formats.ts';
import {
  lookupName,
  type Named,
  NO_LOOKUPS,
  useCompanyTeams,
  useSupportSettingsLookups,
} from '#support/settings/kit/settings-lookups.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';

/**
 * Text keys, not the texts themselves. `as const` keeps them as literals, so they can be passed to
 * `sa` as known keys.
 */
export const FIELD_LABELS = {
  channel: 'condChannel',
  channel_id: 'condChannelId',
  widget_id: 'condWidget',
  domain: 'condDomain',
  language: 'condLanguage',
  business_hours: 'businessHours',
  known_customer: 'condKnown',
  keyword: 'condKeyword',
  brand: 'condBrand',
} as const;

export const OPERATOR_LABELS = {
  is: 'opIs',
  is_not: 'opIsNot',
  ends_with: 'opEndsWith',
  contains: 'opContains',
  open: 'opOpen',
  closed: 'opClosed',
} as const;

export type RuleLookups = ReturnType<typeof useRuleLookups>;

/** What rules can name. A field without `choices` takes any text. */
export function useRuleLookups() {
  const { sa } = useSupportAdminText();
  const api = useSupportApi();
  // Until the data has arrived the lists are empty, so callers can render at once and must bear
  // with ids that have no name yet.
  const lookups = useSupportSettingsLookups().data ?? NO_LOOKUPS;
  const teams = useCompanyTeams().data ?? [];
  const channels = useResource(() => api.channels.list(), [api]).data ?? [];
  const widgets = useResource(() => api.widgets.list(), [api]).data ?? [];
  // The ids are what a condition stores as its value. A condition's boolean has to be written as
  // 'true' or 'false' here, because the lists hold string ids.
  const choices: Partial<Record<ConditionField, readonly Named[]>> = {
    channel: SUPPORT_CHANNELS.map((id) => ({ id, name: sa(`ch_${id}`) })),
    channel_id: channels.map(({ id, name, displayIdentifier }) => ({
      id,
      name: displayIdentifier ? `${name} (${displayIdentifier})` : name,
    })),
    widget_id: widgets,
    business_hours: lookups.hours,
    language: (['ar', 'en'] as const).map((id) => ({ id, name: sa(`language_${id}`) })),
    known_customer: [
      { id: 'true', name: sa('yes') },
      { id: 'false', name: sa('no') },
    ],
  };
  return { ...lookups, teams, choices };
}

export function useRuleDescriber({ inboxes, queues, teams, slas, choices }: RuleLookups) {
  const { sa, language } = useSupportAdminText();

  function condition({ field, op, value }: RoutingCondition): string {
    // Decides how the value is shown: looked up by name if the field has choices, quoted as typed
    // if not. `String` turns a `known_customer` of false into 'false', which is the id of the "no"
    // choice.
    const named = choices[field];
    const shown = named ? lookupName(named, String(value)) : sa('quoted', { value: String(value) });
    // An operator without a label of its own is worded as `opIs`.
    return `${sa(FIELD_LABELS[field])} ${sa(OPERATOR_LABELS[op] ?? 'opIs')} ${shown}`;
  }

  function actions({ inboxId, queueId, teamId, slaId, priority, addTags }: RoutingActions) {
    // Actions that are not set yield a falsy entry, which the filter drops, so a rule that only
    // sets a queue gives a single line.
    return [
      inboxId && `${sa('inbox')}: ${lookupName(inboxes, inboxId)}`,
      queueId && `${sa('queue')}: ${lookupName(queues, queueId)}`,
      teamId && `${sa('team')}: ${lookupName(teams, teamId)}`,
      slaId && `${sa('sla')}: ${lookupName(slas, slaId)}`,
      priority && `${sa('priority')}: ${sa(`pr_${priority}`)}`,
      addTags && `${sa('tags')}: ${joinNames(addTags, language)}`,
    ].filter(Boolean);
  }

  return { condition, actions };
}
