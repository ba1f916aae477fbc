/*
 * Lets an administrator set how notifications are delivered, for everyone or for one member. The
 * outer page loads the routing once per organization, and the inner one keeps it as state. Both
 * cards draw their rows with the same component and send changes through one shared action. The
 * answer to a change replaces the whole routing, so a new rule for everyone also shows up in the
 * member's card.
 */
import { useState } from 'react';
import { NameCell } from '#admin/console/console-parts.tsx';
import { StatusNote } from '#admin/settings/form-parts.tsx';
import { SETTINGS_TEXTS, useSettingsText } from '#admin/settings-texts.ts';
import type { RuleChange } from '#contracts/notifications/notification-calls.ts';
import type {
  Delivery,
  DeliveryRules,
  NotificationCategory,
  NotificationRouting,
} from '#contracts/notifications/notification-preferences.ts';
import { AdminPageFrame } from '#core/administration/admin-page-frame.tsx';
import { useAction } from '#core/async/use-action.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { Person } from '#core/kit/page/avatar.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { useWords } from '#core/texts/use-texts.ts';
import { DELIVERY_LABELS, fallbackFor } from './routing-rules.ts';

/**
 * The order in which the choices are offered. Having no rule is not among them: that is the empty
 * value of the select.
 */
const DELIVERIES = ['email', 'app', 'off'] as const;

/**
 * What each set of rows needs to make a change; busy is shared, so one running change disables the
 * selects of both cards.
 */
interface Changing {
  busy: boolean;
  onChange(rule: RuleChange): void;
}

export function MemberNotificationsPage() {
  const { s } = useSettingsText();
  const { organizationId } = useWorkspace();
  const routing = useResource(
    () => productApi.auth.notificationPolicies(organizationId),
    [organizationId],
  );
  return (
    <AdminPageFrame path="people/notifications" lead={s('tnLead')}>
      <ResourceView resource={routing} keep>
        {(initial) => <NotificationRoutingPage {...{ initial, organizationId }} />}
      </ResourceView>
    </AdminPageFrame>
  );
}

function NotificationRoutingPage(props: { initial: NotificationRouting; organizationId: string }) {
  const { s } = useSettingsText();
  // The loaded value counts at mount only. A later initial does not overwrite this state; from
  // then on it moves with the answers to changes.
  const [routing, setRouting] = useState(props.initial);
  const { run, busy, error } = useAction();
  const onChange = (rule: RuleChange) =>
    run(() => productApi.auth.setNotificationPolicy(props.organizationId, rule), {
      onDone: setRouting,
    });
  return (
    <>
      <ErrorLine error={error} />
      {!routing.emailConfigured && (
        <StatusNote>
          <Chip tone="warning">{s('tnEmailOff')}</Chip> {s('tnEmailOffHint')}
        </StatusNote>
      )}
      <Card flush title={s('tnEveryone')} lead={s('tnEveryoneLead')}>
        <RuleRows
          userId={null}
          categories={routing.categories}
          rules={routing.everyone}
          withoutRule={() => s('tnMemberChooses')}
          {...{ busy, onChange }}
        />
      </Card>
      <Card flush title={s('tnOneMember')} lead={s('tnOneMemberLead')}>
        <MemberRules {...{ routing, busy, onChange }} />
      </Card>
    </>
  );
}

/**
 * The rest parameter gathers busy and onChange, which go on to the rows untouched.
 */
function MemberRules({ routing, ...changing }: Changing & { routing: NotificationRouting }) {
  const { s } = useSettingsText();
  const { members, everyone } = routing;
  const [chosenId, choose] = useState(members[0]?.userId);
  // Looked up again on each render, so the member shown has the rules of the latest answer. If the
  // chosen one is no longer in the list, the first takes their place; member is undefined just for
  // an empty list.
  const member = members.find(({ userId }) => userId === chosenId) ?? members[0];
  if (!member) return <p className="app-note ad-card-note">{s('tnNoMembers')}</p>;

  const options = members.map(({ userId, name, title }) => ({
    value: userId,
    label: title ? `${name} — ${title}` : name,
  }));
  return (
    <>
      <Toolbar
        className="ad-card-bar"
        end={<Person seed={member.userId} name={member.name} meta={member.email} />}
      >
        <Select
          label={s('tnChooseMember')}
          options={options}
          value={member.userId}
          onChange={choose}
        />
      </Toolbar>
      <RuleRows
        userId={member.userId}
        of={member.name}
        categories={member.available}
        rules={member.policy}
        withoutRule={(category) => {
          // Says what applies if this member's rule is left empty. With everyone.chat = 'app' the
          // text is "As everyone (App only)"; with no such rule and the member's own email choice
          // switched on, it is "Their choice (App and email)".
          const { source, delivery } = fallbackFor(member, everyone, category);
          return s(source, { rule: s(DELIVERY_LABELS[delivery]) });
        }}
        {...changing}
      />
    </>
  );
}

interface RuleRowsProps extends Changing {
  /**
   * Null stands for the rule that covers everyone.
   */
  userId: string | null;
  /** Whose they are, where it is one member's. */
  of?: string;
  /**
   * All of the routing's categories for everyone, but just the available ones for a single member.
   */
  categories: NotificationCategory[];
  rules: DeliveryRules;
  /** The words of the empty choice. */
  withoutRule(category: NotificationCategory): string;
}

/**
 * Each choice is sent at once, as there is no save button. A category without a rule has the value
 * '', which shows the placeholder; choosing it again sends delivery: null, which stands for no
 * rule.
 */
function RuleRows(props: RuleRowsProps) {
  const { userId, of, categories, rules, withoutRule, busy, onChange } = props;
  const { s } = useSettingsText();
  const nameOf = useWords(SETTINGS_TEXTS);
  const options = DELIVERIES.map((value) => ({ value, label: s(DELIVERY_LABELS[value]) }));
  return (
    <ul className="app-list">
      {categories.map((category) => {
        const name = nameOf('npCategory_', category);
        // Category 'chat' gives tnAbout_chat. The key is checked before use, so a category without
        // such a text shows its name alone.
        const about = `tnAbout_${category}`;
        return (
          <li key={category} className="ad-rule">
            <NameCell name={name}>{SETTINGS_TEXTS.has(about) && s(about)}</NameCell>
            <Select<Delivery | ''>
              actsAtOnce
              label={of ? `${name} · ${of}` : name}
              placeholder={withoutRule(category)}
              options={options}
              value={rules[category] ?? ''}
              disabled={busy}
              onChange={(delivery) => onChange({ userId, category, delivery: delivery || null })}
            />
          </li>
        );
      })}
    </ul>
  );
}
