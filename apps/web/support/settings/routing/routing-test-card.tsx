/*
 * Lets someone describe a sample conversation, runs it through the routing rules' test call and
 * shows where it would end up. The form works on one `RoutingTestInput` in kept state, and each
 * field writes its part back through `change`. Submitting clears the last answer, sends the input
 * and stores the reply, which `TestResult` turns into names with the rules and lookups handed in
 * by the parent.
 */
import { type FormEvent, useState } from 'react';
import type { RoutingTestInput, RoutingTestResult } from '#contracts/support/routing.ts';
import { SUPPORT_CHANNELS } from '#contracts/support/support.ts';
import { SETUP_LENGTHS } from '#contracts/support/support-limits.ts';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card, KeyValueList } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { joinNames } from '#rules/texts/formats.ts';
import { ChoiceField } from '#support/settings/kit/choice-fields.tsx';
import { LongTextField, SettingsSwitch, TextField } from '#support/settings/kit/fields.tsx';
import { SettingsErrorLine } from '#support/settings/kit/lines.tsx';
import { lookupName, type Named } from '#support/settings/kit/settings-lookups.ts';
import { useSettingsAction } from '#support/settings/kit/use-settings-action.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { DOMAIN_INPUT } from './condition-rows.tsx';
import type { RuleLookups } from './rule-describer.ts';

/**
 * Used as long as the kept state holds nothing, so `channel`, `knownCustomer` and `text` have a
 * value from the first render.
 */
const AT_FIRST: RoutingTestInput = { channel: 'web', knownCustomer: false, text: '' };

interface TestCardProps {
  rules: readonly Named[];
  lookups: RuleLookups;
}

export function RoutingTestCard({ rules, lookups }: TestCardProps) {
  const { sa } = useSupportAdminText();
  const api = useSupportApi();
  const action = useSettingsAction();
  const [input = AT_FIRST, setInput] = useKeptState<RoutingTestInput>('routing-test');
  const [result, setResult] = useState<RoutingTestResult | null>(null);
  // Merges into the `input` of the present render. Two calls in one handler would both start from
  // the same `input`, and the second would undo the first, so pass joint changes in one object.
  const change = (more: Partial<RoutingTestInput>) => setInput({ ...input, ...more });
  // Gives `value` and `onChange` for spreading into a field. An absent key is shown as an empty
  // string. A select cleared to null is stored as undefined, while an emptied text field stays an
  // empty string.
  const field = (key: 'channelId' | 'widgetId' | 'domain' | 'language' | 'brand' | 'text') => ({
    value: input[key] ?? '',
    onChange: (value: string | null) => change({ [key]: value ?? undefined }),
  });
  // Kinds are the rules' condition fields, such as `channel_id`, while `field` takes the input's
  // own keys, such as `channelId`. A select needs both, and the two must name the same thing.
  const among = (kind: keyof RuleLookups['choices']) => ({
    options: lookups.choices[kind] ?? [],
    empty: sa('any'),
  });

  function submit(event: FormEvent) {
    event.preventDefault();
    // A domain of spaces alone becomes undefined, so it is left out of the test instead of being
    // compared as a blank. The kept input is not trimmed, so the field still shows what was typed.
    const domain = input.domain?.trim() || undefined;
    const brand = input.brand?.trim() || undefined;
    // Cleared before the call, so that a failed run does not leave the former answer standing
    // beside the new error.
    setResult(null);
    // `domain` and `brand` must follow the spread to replace the untrimmed ones. `setResult` is
    // reached only when the call succeeds.
    void action.run(() => api.routingRules.test({ ...input, domain, brand }).then(setResult));
  }

  return (
    <Card title={sa('testRouting')} lead={sa('testRoutingLead')}>
      <form className="sups-stack" onSubmit={submit}>
        <div className="sups-field-row">
          <ChoiceField
            label={sa('condChannel')}
            value={input.channel}
            choices={SUPPORT_CHANNELS}
            nameOf={(channel) => sa(`ch_${channel}`)}
            onChange={(channel) => change({ channel })}
          />
          <RecordSelect
            label={sa('condChannelId')}
            {...among('channel_id')}
            {...field('channelId')}
          />
          <RecordSelect label={sa('condWidget')} {...among('widget_id')} {...field('widgetId')} />
        </div>
        <div className="sups-field-row">
          <TextField label={sa('condDomain')} {...DOMAIN_INPUT} {...field('domain')} />
          <RecordSelect label={sa('condLanguage')} {...among('language')} {...field('language')} />
          <TextField label={sa('condBrand')} maxLength={SETUP_LENGTHS.brand} {...field('brand')} />
        </div>
        <LongTextField label={sa('testMessage')} dir="auto" maxLength={2000} {...field('text')} />
        <SettingsSwitch
          label={sa('condKnown')}
          checked={input.knownCustomer}
          onChange={(knownCustomer) => change({ knownCustomer })}
        />
        <div>
          <SecondaryButton type="submit" disabled={action.busy}>
            {sa(action.busy ? 'testing' : 'runTest')}
          </SecondaryButton>
        </div>
        <SettingsErrorLine error={action.error} />
      </form>
      <div aria-live="polite">{result && <TestResult {...{ result, rules, lookups }} />}</div>
    </Card>
  );
}

function TestResult({ result, rules, lookups }: TestCardProps & { result: RoutingTestResult }) {
  const { sa, language } = useSupportAdminText();
  const { matched, priority, slaId, teamId, tags } = result;
  // Keeps the order of `matched`, which the heading shows with arrows. The rules on the page may
  // be older than those the test ran against, so an id not found here gets a general text instead
  // of a name.
  const names = matched.map((id) => rules.find((rule) => rule.id === id)?.name ?? sa('newerRule'));
  // The name and the chip hang on the same test: with no `queueId` in the result, the fallback's
  // queue is named and marked as such. An empty id counts as none.
  const place = (list: readonly Named[], key: 'inboxId' | 'queueId') => (
    <span className="sups-inline">
      {lookupName(list, result[key] || result.fallback[key])}
      {!result[key] && <Chip>{sa('fallback')}</Chip>}
    </span>
  );
  // Only the team row can be missing. The others say in words that nothing was set, or show a dash
  // when there are no tags.
  const items = [
    { label: sa('inbox'), value: place(lookups.inboxes, 'inboxId') },
    { label: sa('queue'), value: place(lookups.queues, 'queueId') },
    { label: sa('priority'), value: priority ? sa(`pr_${priority}`) : sa('priorityUnchanged') },
    { label: sa('sla'), value: slaId ? lookupName(lookups.slas, slaId) : sa('slaFromQueue') },
    ...(teamId ? [{ label: sa('team'), value: lookupName(lookups.teams, teamId) }] : []),
    { label: sa('tags'), value: joinNames(tags, language) || '—' },
  ];
  return (
    <div className="sups-field sups-result">
      <b>
        {names.length > 0 ? `${sa('matchedRules')}: ${names.join(' → ')}` : sa('noRuleMatched')}
      </b>
      <KeyValueList items={items} />
    </div>
  );
}
