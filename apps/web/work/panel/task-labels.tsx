/*
 * Shows the labels of one task and, to members who may update it, lets them remove a label or add
 * one through a small inline form. Both kinds of write go through one useTaskWriter, so they share
 * a single busy flag and a single error line. The typed name is held above the form, under a key
 * with the task's id, while the chosen colour belongs to the form and is gone when it closes.
 */
import { Plus, X } from 'lucide-react';
import { useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { MAX_LABEL_LENGTH } from '#contracts/work/work-limits.ts';
import { isFocusLost } from '#core/browser/use-heading-focus.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { RadioColours } from '#core/kit/forms/radios.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useKeptText } from '#core/kit/forms/use-kept-text.ts';
import { useEscape } from '#core/kit/layers/use-escape.ts';
import { Button, IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { LabelDot } from '#core/kit/page/chip.tsx';
import { useWorkPermissions } from '#work/model/work-hooks.ts';
import { useWorkText } from '#work/texts/work-texts.ts';
import { type TaskPartProps, useTaskWriter } from './use-task-writer.ts';

/**
 * Each string serves as the value, the label and the colour of its radio option. The first entry
 * is the one preselected in a newly opened form.
 */
const LABEL_COLORS = [
  '#4f7df9',
  '#16a34a',
  '#ea580c',
  '#dc2626',
  '#9333ea',
  '#0891b2',
  '#ca8a04',
  '#64748b',
] as const;

export function TaskLabels(part: TaskPartProps) {
  const { id: taskId, labels } = part.task;
  const { w } = useWorkText();
  const { updateTask } = useWorkPermissions();
  const { api, write, busy, error } = useTaskWriter(part);
  const [name, setName] = useKeptText(`task/${taskId}/label`);
  // Read on the first render only: a name kept from before, such as "Urg", opens the form at once,
  // while an empty one starts with the button.
  const [isAdding, setAdding] = useState(name !== '');
  const adder = useRef<HTMLButtonElement>(null);

  // Runs on Escape and is also handed to the write that adds a label. The name is emptied as well,
  // because a kept one would open the form again on the next mount.
  function close() {
    setName('');
    // The add button is not mounted while the form is open. Without the flush, the ref on the next
    // line would still be null and focus could not return to it.
    flushSync(() => setAdding(false));
    if (isFocusLost()) adder.current?.focus();
  }

  // Inside the map, `name` is the label's own and hides the typed `name` from above.
  return (
    <>
      {labels.map(({ id, name, color }) => (
        <span key={id} className="wk-task-label">
          <LabelDot name={name} color={color} />
          {updateTask && (
            <IconButton
              size="sm"
              label={`${w('remove')}: ${name}`}
              icon={<X />}
              disabled={busy}
              onClick={() => write(() => api.removeLabel(taskId, id))}
            />
          )}
        </span>
      ))}
      {!updateTask && labels.length === 0 && '—'}
      {updateTask && !isAdding && (
        <Button
          ref={adder}
          size="sm"
          variant="ghost"
          icon={<Plus />}
          aria-label={w('wkAddLabel')}
          onClick={() => setAdding(true)}
        >
          {labels.length === 0 && w('wkAddLabel')}
        </Button>
      )}
      {isAdding && (
        <LabelForm
          {...{ name, busy }}
          onType={setName}
          onAdd={(name, color) => write(() => api.addLabel(taskId, name, color), close)}
          onClose={close}
        />
      )}
      <InlineError error={error} />
    </>
  );
}

interface LabelFormProps {
  name: string;
  busy: boolean;
  onType(name: string): void;
  onAdd(name: string, color: string): void;
  onClose(): void;
}

function LabelForm({ name, busy, onType, onAdd, onClose }: LabelFormProps) {
  const { w } = useWorkText();
  // Typed as string, since the constant list would otherwise narrow the state to its first colour
  // and refuse the others.
  const [chosen, setChosen] = useState<string>(LABEL_COLORS[0]);
  useEscape(onClose, 'modal');

  function submit() {
    // Trimmed only here, so the field keeps spaces while typing: " Bug " is sent as "Bug". A name
    // of spaces alone leaves the submit button disabled.
    onAdd(name.trim(), chosen);
  }

  return (
    <Form busy={busy} className="wk-label-form" onSend={submit}>
      <TextInput
        autoFocus
        data-outlasts-layer
        className="app-input-sm"
        aria-label={w('labelName')}
        placeholder={w('wkNewLabel')}
        maxLength={MAX_LABEL_LENGTH}
        value={name}
        onChange={onType}
      />
      <SecondaryButton type="submit" size="sm" disabled={busy || !name.trim()}>
        {w('wkAdd')}
      </SecondaryButton>
      <RadioColours
        label={w('labelColor')}
        options={LABEL_COLORS.map((colour) => ({ value: colour, label: colour, colour }))}
        value={chosen}
        onChange={setChosen}
      />
    </Form>
  );
}
