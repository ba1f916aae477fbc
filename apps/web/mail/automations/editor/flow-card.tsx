/*
 * Lists the trigger and the steps of an automation in order and lets an editor add, move, change
 * and remove steps. It keeps no copy of the flow: each action builds a new array and hands it to
 * `onSteps`, and the parent renders the card again with it. The choices for the presets come from
 * the flow options context, so the card has to stand inside its provider.
 */
import { ArrowDown, ArrowUp, Trash2 } from 'lucide-react';
import { useRef } from 'react';
import { flushSync } from 'react-dom';
import {
  type AutomationStep,
  type AutomationTrigger,
  STEP_TYPES,
} from '#contracts/mail/automations/automations.ts';
import { FieldGroup } from '#core/kit/forms/field-groups.tsx';
import { keepFocusInList } from '#core/kit/lists/keep-focus-in-list.ts';
import { CommandMenu } from '#core/kit/menus/command-menu.tsx';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { useAutomationText } from '#mail/automations/automation-texts.ts';
import { useFlowOptions } from './flow-options.ts';
import { moveStep, newStep } from './flow-rules.ts';
import { AUTOMATION_PRESETS, type PresetKey } from './presets.ts';
import { StepEditor } from './step-editor.tsx';
import { TriggerEditor } from './trigger-editor.tsx';
import './flow.css';

interface FlowCardProps {
  trigger: AutomationTrigger;
  /**
   * Read-only, as the parent's array must not change in place; `with`, `toSpliced` and `moveStep`
   * return copies.
   */
  steps: readonly AutomationStep[];
  isEditable: boolean;
  onTrigger(trigger: AutomationTrigger): void;
  onSteps(steps: AutomationStep[]): void;
}

/**
 * Steps are keyed by their id and not by their place, so an input keeps its state and its element
 * when its step moves. Without `isEditable` the buttons for moving, removing and adding are gone,
 * as is the preset menu.
 */
export function FlowCard({ trigger, steps, isEditable, onTrigger, onSteps }: FlowCardProps) {
  const { t } = useAutomationText();
  // Places count from 0 and names from 1, so the step at place 0 reads "1. …". The same name
  // labels both the fields and the buttons of a step.
  const nameOf = ({ type }: AutomationStep, place: number) => `${place + 1}. ${t(`step_${type}`)}`;
  // Follows whichever step is last, and is null while there are no steps.
  const newest = useRef<HTMLLIElement>(null);

  /** It stands before the button: whoever works by keyboard is led there. */
  function add(type: AutomationStep['type']) {
    // Forces the parent's update into the DOM before the next line runs. Otherwise `newest` would
    // still point at the former last step, or at nothing in an empty flow.
    flushSync(() => onSteps([...steps, newStep(type)]));
    // `querySelector` takes the first match in document order, whatever the order of the
    // selectors, so the step's own fields come before its move buttons.
    newest.current?.querySelector<HTMLElement>('input, select, textarea, button')?.focus();
  }

  return (
    <Card title={t('flow')}>
      {isEditable && steps.length === 0 && <PresetPicker onSteps={onSteps} />}
      <p className="app-note">{t('consentRecheckNote')}</p>
      <ol ref={keepFocusInList} className="mail-flow">
        <li>
          <TriggerEditor trigger={trigger} onChange={onTrigger} />
        </li>
        {steps.map((step, place) => (
          <li key={step.id} ref={place === steps.length - 1 ? newest : undefined}>
            <FieldGroup label={nameOf(step, place)}>
              <StepEditor step={step} onChange={(changed) => onSteps(steps.with(place, changed))} />
            </FieldGroup>
            {isEditable && (
              // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring its own layout
              <div className="mail-buttons" role="group" aria-label={nameOf(step, place)}>
                <IconButton
                  size="sm"
                  icon={<ArrowUp />}
                  label={t('moveUp')}
                  disabled={place === 0}
                  onClick={() => onSteps(moveStep(steps, place, -1))}
                />
                <IconButton
                  size="sm"
                  icon={<ArrowDown />}
                  label={t('moveDown')}
                  disabled={place === steps.length - 1}
                  onClick={() => onSteps(moveStep(steps, place, 1))}
                />
                <IconButton
                  size="sm"
                  icon={<Trash2 />}
                  label={t('remove')}
                  onClick={() => onSteps(steps.toSpliced(place, 1))}
                />
              </div>
            )}
          </li>
        ))}
      </ol>
      {isEditable && (
        <CommandMenu
          label={t('addStep')}
          onChoose={add}
          options={STEP_TYPES.map((value) => ({ value, label: t(`step_${value}`) }))}
        />
      )}
    </Card>
  );
}

/**
 * Offered while the flow is empty, so a preset replaces no steps. Its emails all start with the
 * first template; with no templates they get an empty id, and `isFlowComplete` then refuses the
 * flow until one is chosen.
 */
function PresetPicker({ onSteps }: Pick<FlowCardProps, 'onSteps'>) {
  const { t } = useAutomationText();
  const { templates } = useFlowOptions();
  // `Object.keys` is typed as plain strings, so the cast brings back the keys that index the
  // presets.
  const presets = Object.keys(AUTOMATION_PRESETS) as PresetKey[];
  return (
    <div className="app-field">
      <CommandMenu
        label={t('presetsTitle')}
        onChoose={(key) => onSteps(AUTOMATION_PRESETS[key](templates[0]?.id ?? ''))}
        options={presets.map((value) => ({ value, label: t(`preset_${value}`) }))}
      />
      <small className="app-note">{t('presetLead')}</small>
    </div>
  );
}
