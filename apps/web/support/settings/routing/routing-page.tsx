/*
 * Shows the routing rules in their order, with controls to switch, move, edit and archive them and
 * a card to test them. useRules loads the list sorted by position and wraps moving and switching,
 * so both run through the list's action and are followed by a reload. Row numbers, move buttons
 * and the position of a new rule are all taken from that one sorted array, which is why the
 * sorting happens once, at loading.
 */
import { Split } from 'lucide-react';
import { useMemo } from 'react';
import type { RoutingRule } from '#contracts/support/routing.ts';
import type { TableColumn } from '#core/kit/lists/data-table.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { EmptyState } from '#core/kit/page/states.tsx';
import { SettingsSwitch } from '#support/settings/kit/fields.tsx';
import { MoveButtons } from '#support/settings/kit/move-buttons.tsx';
import { NameCell, RecordPage } from '#support/settings/kit/records/record-page.tsx';
import { useRecordList } from '#support/settings/kit/records/use-record-list.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';
import { RoutingTestCard } from './routing-test-card.tsx';
import { type RuleLookups, useRuleDescriber, useRuleLookups } from './rule-describer.ts';
import { RuleEditor } from './rule-editor.tsx';
import { byPosition, idsAfterMove, nextPosition } from './rule-forms.ts';

export function RoutingRulesPage() {
  const { sa } = useSupportAdminText();
  const lookups = useRuleLookups();
  const { list, rules, move, setEnabled } = useRules();
  const { busy, busyKey } = list.action;
  // Switches and move buttons wait for the reload, because a move is worked out from the rules at
  // hand and an old order would give a wrong one.
  const isReloading = list.resource.state === 'loading';
  const columns: TableColumn<RoutingRule>[] = [
    {
      key: 'name',
      label: sa('name'),
      className: 'app-td-title',
      // The lookup goes by object identity, so the rows must be the very objects in rules; a copy
      // would give -1 and show as 0. The first rule shows 1.
      render: (rule) => (
        <div className="sups-numbered">
          <span className="sups-muted">
            <span className="vk-visually-hidden">{sa('order')} </span>
            {rules.indexOf(rule) + 1}
          </span>
          <RuleSummary {...{ rule, lookups }} />
        </div>
      ),
    },
    {
      key: 'enabled',
      label: sa('enabled'),
      // A running switch disables only itself, through its own key, while a reload disables them
      // all. The key must be built just as in setEnabled.
      render: (rule) => (
        <SettingsSwitch
          label={
            <span className="vk-visually-hidden">
              {sa('itemAction', { action: sa('enabled'), name: rule.name })}
            </span>
          }
          checked={rule.enabled}
          disabled={busyKey === `enable:${rule.id}` || isReloading}
          onChange={(enabled) => setEnabled(rule, enabled)}
        />
      ),
    },
  ];
  // Move buttons are off during any action, not just their own, since each move concerns the whole
  // order. The editor gets its position for a new rule from the rules now loaded.
  return (
    <RecordPage
      path="support/routing"
      title={sa('pRouting')}
      lead={sa('routingLead')}
      newLabel={sa('newRule')}
      list={list}
      columns={columns}
      empty={<EmptyState icon={<Split />} title={sa('noRules')} lead={sa('routingLead')} />}
      archiveTitle={sa('archiveRule')}
      archiveLead={({ name }) => sa('archiveRuleLead', { name })}
      form={(form) => <RuleEditor {...form} lookups={lookups} newPosition={nextPosition(rules)} />}
      rowActions={(rule) => (
        <MoveButtons
          name={rule.name}
          index={rules.indexOf(rule)}
          count={rules.length}
          disabled={busy || isReloading}
          onMove={(step) => move(rule, step)}
        />
      )}
    >
      <p className="app-note">{sa('fallbackExplain')}</p>
      <RoutingTestCard {...{ rules, lookups }} />
    </RecordPage>
  );
}

/** After a failure too the list is loaded again: it shows what is stored. */
function useRules() {
  const { routingRules } = useSupportApi();
  // Only list is replaced, so the other calls stay as they are. The memo keeps one object between
  // renders for as long as routingRules is the same.
  const calls = useMemo(
    () => ({ ...routingRules, list: () => routingRules.list().then(byPosition) }),
    [routingRules],
  );
  const list = useRecordList(calls);
  // Empty until the first load is done, so callers need no check for null.
  const rules = list.resource.data ?? [];
  const run = (send: () => Promise<unknown>, key?: string) =>
    list.action.run(send, { key }).then(list.resource.reload);
  return {
    list,
    rules,
    // Sends the ids of all rules in their new order instead of one changed position. It passes no
    // key, so no switch is taken for the busy one.
    move: ({ id }: RoutingRule, step: 1 | -1) =>
      run(() => calls.reorder(idsAfterMove(rules, id, step))),
    // The update gets the rule's other fields too, with the id apart: switching off rule r1 named
    // "VIP" calls update with "r1" and a body that holds the name and enabled false.
    setEnabled: ({ id, ...rule }: RoutingRule, enabled: boolean) =>
      run(() => calls.update(id, { ...rule, enabled }), `enable:${id}`),
  };
}

function RuleSummary({ rule, lookups }: { rule: RoutingRule; lookups: RuleLookups }) {
  const { sa } = useSupportAdminText();
  const describe = useRuleDescriber(lookups);
  // A rule without conditions joins to an empty text, and the note then says that it applies to
  // every conversation.
  const conditions = rule.conditions.map(describe.condition).join(sa('and'));
  const note = (
    <>
      {sa('when')}: {conditions || sa('everyConversation')}
      <br />
      {sa('then')}: {describe.actions(rule.actions).join(' · ') || '—'}
    </>
  );
  // The chip tells whether later rules still get their turn after this one, which matters when the
  // order is changed.
  return (
    <NameCell name={rule.name} note={note}>
      <Chip>{sa(rule.stopProcessing ? 'stopsHere' : 'continues')}</Chip>
    </NameCell>
  );
}
