/*
 * Edits a tree of rules joined by "and" or "or", drawing itself again for each group within a
 * group. It holds no state: a change builds a new copy of the group and goes to onChange, where
 * the parent puts it into its own copy, until the outermost caller gets the whole tree. Numbers
 * are built on the way down and tell groups, rules and remove buttons apart for screen readers.
 */
import { Plus } from 'lucide-react';
import {
  isRuleGroup,
  newRuleGroup,
  type SegmentDefinition,
  type SegmentFields,
} from '#contracts/mail/audience/segments.ts';
import { MAX_GROUP_DEPTH } from '#contracts/mail/mail-limits.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Select } from '#core/kit/page/fields.tsx';
import { newRule, RuleRow } from './rule-row.tsx';
import { useRuleText } from './rule-texts.ts';
import './rules.css';

interface RuleGroupEditorProps {
  group: SegmentDefinition;
  fields: SegmentFields;
  /** Gets the whole group with each change. */
  onChange(group: SegmentDefinition): void;
  /**
   * 0 for the outermost group, and one more for each level below. A group at MAX_GROUP_DEPTH is
   * still drawn and can take rules, but offers no button for a further group.
   */
  depth?: number;
  /** Where a group within groups stands, as "2.1", for those who hear it. */
  number?: string;
}

export function RuleGroupEditor({
  group,
  fields,
  onChange,
  depth = 0,
  number = '',
}: RuleGroupEditorProps) {
  const { t } = useRuleText();
  const { op, rules } = group;
  // Undefined when no fields are offered; a rule can't be started then, so its button is disabled,
  // while groups can still be added.
  const [firstField] = fields.fields;
  type Item = (typeof rules)[number];
  const add = (item: Item) => onChange({ ...group, rules: [...rules, item] });
  // The array method "with" returns a copy, so the rules that the parent holds stay unchanged.
  const replace = (place: number, item: Item) =>
    onChange({ ...group, rules: rules.with(place, item) });
  // The outermost group has an empty number, which the filter drops: place 1 there gives "2", and
  // place 0 within that group gives "2.1".
  const numberOf = (place: number) => [number, place + 1].filter(Boolean).join('.');
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own layout
    <div className="mail-rule-group" role="group" aria-label={`${t('rules')} ${number}`}>
      <div className="mail-rule-match">
        <span>{t('segmentMatch')}</span>
        <Select
          size="sm"
          label={t('segmentMatch')}
          value={op}
          onChange={(value) => onChange({ ...group, op: value })}
          options={[
            { value: 'and', label: t('segmentAll') },
            { value: 'or', label: t('segmentAny') },
          ]}
        />
      </div>
      {rules.length === 0 && <p className="app-note">{t('segmentNoRules')}</p>}
      <ol>
        {rules.map((item, place) => (
          // Rules have no ids; the controls below keep nothing but what they are given.
          <li key={place}>
            {isRuleGroup(item) ? (
              <RuleGroupEditor
                group={item}
                fields={fields}
                onChange={(changed) => replace(place, changed)}
                depth={depth + 1}
                number={numberOf(place)}
              />
            ) : (
              <RuleRow
                rule={item}
                number={numberOf(place)}
                fields={fields}
                onChange={(changed) => replace(place, changed)}
              />
            )}
            <SecondaryButton
              size="sm"
              aria-label={`${t('removeRule')} ${numberOf(place)}`}
              onClick={() => onChange({ ...group, rules: rules.toSpliced(place, 1) })}
            >
              {t('removeRule')}
            </SecondaryButton>
          </li>
        ))}
      </ol>
      <div className="mail-rule-match">
        <SecondaryButton
          size="sm"
          icon={<Plus />}
          disabled={!firstField}
          onClick={() => firstField && add(newRule(firstField))}
        >
          {t('addRule')}
        </SecondaryButton>
        {depth < MAX_GROUP_DEPTH && (
          <SecondaryButton size="sm" icon={<Plus />} onClick={() => add(newRuleGroup())}>
            {t('addGroup')}
          </SecondaryButton>
        )}
      </div>
    </div>
  );
}
