/*
 * Edits what visitors are offered when the widget opens: a welcome message, the help and history
 * switches, conversation starters and rules for single pages. All but the welcome message lives in
 * one experience object, so the editors send partial changes up to ExperienceStep, which merges
 * them and passes the result to the design. Page rules refer to starters by id, so PageRulesEditor
 * needs the starter list as well. Problems are matched to starters and rules by position.
 */
import { Plus } from 'lucide-react';
import { MAX_PAGE_RULES, MAX_STARTERS, WIDGET_LENGTHS } from '#contracts/support/support-limits.ts';
import type { ConversationStarter, PageRule, WidgetExperience } from '#contracts/support/widget.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { OpenChoiceField } from '#support/settings/kit/choice-fields.tsx';
import { FieldGroup } from '#support/settings/kit/field-group.tsx';
import { LongTextField, SettingsSwitch, TextField } from '#support/settings/kit/fields.tsx';
import { FieldProblem } from '#support/settings/kit/lines.tsx';
import { MoveButtons } from '#support/settings/kit/move-buttons.tsx';
import { moveItem } from '#support/settings/move-item.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import {
  addPageRule,
  addStarter,
  ruleStarters,
  toggleRuleStarter,
} from '#support/settings/widgets/model/starters.ts';
import type { WidgetProblems } from '#support/settings/widgets/model/widget-problems.ts';
import { defaultStarters } from '#support/settings/widgets/model/widget-settings.ts';
import { BilingualFields, OrderedItems } from './designer-fields.tsx';
import type { WidgetDesign } from './use-widget-design.ts';

/**
 * Keyed by the starter kinds that depend on a switch of the same name in the experience.
 */
const HIDDEN_NOTES = { help: 'starterHiddenHelp', history: 'starterHiddenHistory' } as const;
/**
 * Maps the problem codes of a rule's match to text keys; a new code needs an entry here to have a
 * message.
 */
const MATCH_PROBLEMS = { required: 'required', invalid: 'pageRuleMatchInvalid' } as const;

interface EditorProps {
  experience: WidgetExperience;
  problems: WidgetProblems | null;
  onChange(changes: Partial<WidgetExperience>): void;
}

/**
 * The welcome message sits directly in the settings and is bound by design.field. The nested
 * experience values cannot use that path and go through the merging onChange below.
 */
export function ExperienceStep({ design }: { design: WidgetDesign }) {
  const { sa } = useSupportAdminText();
  const { problems } = design;
  const { experience } = design.settings;
  // Spreads the current experience first, because the design is given the whole object: sending {
  // help: false } alone would leave out the starters and page rules.
  const onChange: EditorProps['onChange'] = (more) =>
    design.change({ experience: { ...experience, ...more } });
  return (
    <>
      <LongTextField
        label={sa('welcomeMessage')}
        dir="auto"
        maxLength={WIDGET_LENGTHS.message}
        {...design.field('welcomeMessage')}
      />
      <SettingsSwitch
        label={sa('offerHelp')}
        checked={experience.help}
        onChange={(help) => onChange({ help })}
      />
      <SettingsSwitch
        label={sa('offerHistory')}
        checked={experience.history}
        onChange={(history) => onChange({ history })}
      />
      <StartersEditor {...{ experience, problems, onChange }} />
      <PageRulesEditor {...{ experience, problems, onChange }} />
    </>
  );
}

/**
 * Warnings are read by index from problems, so they fit only while that list is in the same order
 * as the starters; null problems show none. Adding stops at MAX_STARTERS. Restoring swaps the
 * entire list for the defaults, so starters the user wrote are dropped from the design.
 */
function StartersEditor({ experience, problems, onChange }: EditorProps) {
  const { sa } = useSupportAdminText();
  const { starters } = experience;
  const replace = (next: ConversationStarter[]) => onChange({ starters: next });
  // Explains why a starter will not appear: with kind "help" and the help switch off it returns
  // the starterHiddenHelp text, and with the switch on it returns nothing. The starter itself
  // stays in the list.
  const hiddenNote = (kind: ConversationStarter['kind']) => {
    // Searching the two names narrows the kind to one that is also a switch. A "message" starter
    // finds no match and so never gets a note.
    const offer = (['help', 'history'] as const).find((one) => one === kind);
    return offer && !experience[offer] ? sa(HIDDEN_NOTES[offer]) : undefined;
  };
  return (
    <FieldGroup title={sa('starters')} note={sa('startersHint')}>
      {starters.length === 0 && <p className="app-note">{sa('startersNone')}</p>}
      <OrderedItems items={starters} numbered="starterN" onChange={replace}>
        {(starter, change, index) => (
          <>
            <OpenChoiceField
              label={sa('starterKind')}
              hint={hiddenNote(starter.kind)}
              value={starter.kind}
              choices={['message', 'help', 'history']}
              prefix="starter_"
              onChange={(kind) => change({ kind })}
            />
            <BilingualFields
              record={starter}
              field="label"
              label="starterLabel"
              maxLength={WIDGET_LENGTHS.starterLabel}
              isInvalid={problems?.starters[index]}
              onChange={change}
            />
            <FieldProblem message={problems?.starters[index] && sa('starterNeedsLabel')} />
            <BilingualFields
              record={starter}
              field="hint"
              label="starterHint"
              maxLength={WIDGET_LENGTHS.starterHint}
              onChange={change}
            />
          </>
        )}
      </OrderedItems>
      <div className="sups-buttons">
        <SecondaryButton
          size="sm"
          icon={<Plus />}
          disabled={starters.length >= MAX_STARTERS}
          onClick={() => replace(addStarter(starters))}
        >
          {sa('starterAdd')}
        </SecondaryButton>
        <Button size="sm" onClick={() => replace(defaultStarters())}>
          {sa('startersRestore')}
        </Button>
      </div>
    </FieldGroup>
  );
}

/**
 * The starters are only read here, to fill the choice inside a rule; changes go to contexts alone.
 * A problem at a rule's index is a code, not a flag, and picks between the required and the
 * invalid message.
 */
function PageRulesEditor({ experience: { contexts, starters }, problems, onChange }: EditorProps) {
  const { sa } = useSupportAdminText();
  const replace = (next: PageRule[]) => onChange({ contexts: next });
  return (
    <FieldGroup title={sa('pageRules')} note={sa('pageRulesHint')}>
      {contexts.length === 0 && <p className="app-note">{sa('pageRulesNone')}</p>}
      <OrderedItems items={contexts} numbered="pageRuleN" onChange={replace}>
        {(rule, change, index) => (
          <>
            <TextField
              label={sa('pageRuleMatch')}
              hint={sa('pageRuleMatchHint')}
              dir="ltr"
              maxLength={80}
              placeholder="/pricing"
              spellCheck={false}
              autoCapitalize="none"
              value={rule.match}
              problem={problems?.contexts[index] && sa(MATCH_PROBLEMS[problems.contexts[index]])}
              onChange={(match) => change({ match })}
            />
            <BilingualFields
              record={rule}
              field="greeting"
              label="greeting"
              maxLength={WIDGET_LENGTHS.greeting}
              onChange={change}
            />
            <BilingualFields
              record={rule}
              field="lead"
              label="intro"
              maxLength={WIDGET_LENGTHS.lead}
              onChange={change}
            />
            <small className="app-note">{sa('pageRuleTextHint')}</small>
            <RuleStarters
              {...{ rule, starters }}
              onChange={(starterIds) => change({ starterIds })}
            />
          </>
        )}
      </OrderedItems>
      <div>
        <SecondaryButton
          size="sm"
          icon={<Plus />}
          disabled={contexts.length >= MAX_PAGE_RULES}
          onClick={() => replace(addPageRule(contexts))}
        >
          {sa('pageRuleAdd')}
        </SecondaryButton>
      </div>
    </FieldGroup>
  );
}

/**
 * The ids passed to onChange replace the rule's whole selection, and their order counts, since the
 * move buttons change nothing else.
 */
interface RuleStartersProps {
  rule: PageRule;
  starters: ConversationStarter[];
  onChange(starterIds: string[]): void;
}

/**
 * Lists the chosen starters first, with buttons to reorder them, and the others after. Once
 * MAX_STARTERS are chosen, the remaining boxes are disabled, but a chosen one can still be cleared
 * to make room.
 */
function RuleStarters({ rule, starters, onChange }: RuleStartersProps) {
  const { sa, language } = useSupportAdminText();
  const { chosen, others } = ruleStarters(rule, starters);
  // Taken from the chosen starters, not from rule.starterIds, so that positions here agree with
  // the rows on screen.
  const ids = chosen.map(({ id }) => id);
  return (
    <FieldGroup
      title={sa('pageRuleStarters')}
      note={sa(starters.length > 0 ? 'pageRuleStartersHint' : 'pageRuleStartersNone')}
    >
      {[...chosen, ...others].map((starter, index) => {
        // Trimmed so that a label of spaces counts as empty and the fallbacks below apply.
        const [en, ar] = [starter.labelEn.trim(), starter.labelAr.trim()];
        // Prefers the interface language, then the other one, then a number. In Arabic, a starter
        // with only the English label "Prices" shows "Prices". With both labels blank, the third
        // starter gets number 3 from its place in the full list, wherever it stands here, which
        // agrees with the numbering in the starters editor.
        const name =
          (language === 'ar' ? ar || en : en || ar) ||
          sa('starterN', { n: starters.indexOf(starter) + 1 });
        // Holds because the chosen come first: with two chosen out of five, rows 0 and 1 are
        // checked. For those rows the index is also the position in ids, which moveItem relies on.
        const isChosen = index < ids.length;
        return (
          <div key={starter.id} className="supw-item-head">
            <CheckField
              label={name}
              checked={isChosen}
              disabled={!isChosen && ids.length >= MAX_STARTERS}
              onChange={() => onChange(toggleRuleStarter(rule, starters, starter.id))}
            />
            {isChosen && (
              <MoveButtons
                {...{ name, index }}
                count={ids.length}
                onMove={(step) => onChange(moveItem(ids, index, step))}
              />
            )}
          </div>
        );
      })}
    </FieldGroup>
  );
}
