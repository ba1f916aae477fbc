/*
 * Creates an office from a template and a name, either in a dialog of its own or embedded in
 * another view. The form holds the name and the chosen template; the cards only show whether they
 * are chosen and report a click. Sending the form passes both values to the engine through an
 * action, which in turn supplies the busy state and the error on display.
 */
import { ArrowRight, Check } from 'lucide-react';
import { useState } from 'react';
import { useAction } from '#core/async/use-action.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { OverlayField } from '#core/kit/overlay/fields.tsx';
import { WorldDialog } from '#world/dialog.tsx';
import { closeModal } from '#world/page/navigation/destinations.ts';
import { useWorldClient } from '#world/state/world-contexts.ts';
import { useBuilderText } from '#world/vocabulary/builder-texts.ts';
import { OFFICE_TEMPLATES, type TemplateCard } from './office-templates.ts';
import './create-office-dialog.css';

/**
 * Also limits the names of world copies, where a suggested name is cut to this length.
 */
export const MAX_NAME_LENGTH = 80;

export function CreateOfficeDialog({ embedded = false }: { embedded?: boolean }) {
  const { b } = useBuilderText();
  // Embedded, the form comes without title, hint and close button, so these are up to the place
  // that shows it.
  if (embedded) return <CreateOfficeForm />;
  return (
    <WorldDialog wide title={b('createTitle')} subtitle={b('createHint')} onClose={closeModal}>
      <CreateOfficeForm />
    </WorldDialog>
  );
}

function CreateOfficeForm() {
  const { b } = useBuilderText();
  const engine = useWorldClient();
  // The text is read at mount only. A later change of language leaves the name alone, and with it
  // anything already typed.
  const [name, setName] = useState(b('newOfficeName'));
  // The first template is chosen from the start, so the form can be sent without touching a card.
  // This needs at least one template in the list.
  const [chosen, setChosen] = useState(OFFICE_TEMPLATES[0].id);
  const { run, busy, error } = useAction({ describe: (failure) => ({ message: String(failure) }) });

  function create() {
    // The promise is not awaited here: a failure comes back as the action's error, described by
    // its string form, and appears next to the button.
    void run(() => engine.createOffice(chosen, name));
  }

  // The button is disabled while the action runs, so a second press cannot ask for another office
  // in the meantime.
  return (
    <Form busy={busy} className="velkari-create-office" onSend={create}>
      <OverlayField label={b('officeName')}>
        <TextInput required maxLength={MAX_NAME_LENGTH} value={name} onChange={setName} />
      </OverlayField>
      <div className="velkari-templates">
        {OFFICE_TEMPLATES.map((card) => (
          <Card key={card.id} card={card} isChosen={card.id === chosen} onChoose={setChosen} />
        ))}
      </div>
      <div className="velkari-create-foot">
        <InlineError error={error} />
        <p className="vk-note">{b('draftHint')}</p>
        <PrimaryButton type="submit" disabled={busy}>
          {busy ? '…' : b('create')}
          <ArrowRight className="vk-mirror" />
        </PrimaryButton>
      </div>
    </Form>
  );
}

interface CardProps {
  card: TemplateCard;
  isChosen: boolean;
  onChoose(id: TemplateCard['id']): void;
}

/**
 * The id of a template is also the key of its title among the builder texts, so a new template
 * needs a text under the same name.
 */
function Card({ card, isChosen, onChoose }: CardProps) {
  const { b } = useBuilderText();
  // The type matters: inside a form a button submits by default, and choosing a card would create
  // the office at once. The description is marked as English and isolated, so that it reads
  // correctly within an Arabic page.
  return (
    <button type="button" aria-pressed={isChosen} onClick={() => onChoose(card.id)}>
      <span className="velkari-template-picture" style={{ background: card.background }}>
        <card.icon />
        <span className="velkari-template-marks">
          <i />
          <i />
          <i />
        </span>
        {isChosen && <Check className="velkari-template-check" />}
      </span>
      <strong>{b(card.id)}</strong>
      <small className="vk-note">
        <bdi lang="en">{card.description}</bdi>
      </small>
    </button>
  );
}
