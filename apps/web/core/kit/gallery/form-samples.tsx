/*
 * Shows forms, a list of checkboxes and questions, with no service behind them. FormSample plays
 * both sides of a versioned save in component state: its save compares versions and throws the
 * conflict, and its reload swaps the loaded record for the stored one. The other two keep only
 * what is ticked or open, and confirming a question merely closes it.
 */
import { useState } from 'react';
import { describeApiError } from '#core/errors/errors.tsx';
import { CheckList } from '#core/kit/forms/check-list.tsx';
import { ReasonDialog } from '#core/kit/forms/confirm-dialog.tsx';
import { FormProblem } from '#core/kit/forms/form-problem.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { NumberInput } from '#core/kit/forms/number-input.tsx';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { useConfirm } from '#core/kit/forms/use-confirm.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { Toolbar } from '#core/kit/page/page.tsx';
import { useLanguage } from '#core/preferences/preferences.ts';
import { ApiError } from '#core/service/api-error.ts';
import { useGalleryText } from './gallery-texts.ts';

const ROOM_NUMBERS = ['101', '102', '103', '104', '201', '202', '203', '204'];
/**
 * Built once and not thrown: it is only put into words by describeApiError, in the current
 * language.
 */
const UNKNOWN_FAILURE = new ApiError('INTERNAL', '', 500, 'req-7f3a91c2');

/** A colleague has saved the second version already, so the first save meets a conflict. */
export function FormSample() {
  const t = useGalleryText();
  // What the service would hold: 24 seats at version 2, while the form starts from 12 seats at
  // version 1.
  const [stored, setStored] = useState({ values: { seats: 24, remarks: '' }, version: 2 });
  const [isLoadedAgain, setIsLoadedAgain] = useState(false);
  // With only the remarks changed, the first save sends version 1 and fails, the hook calls
  // reload, version 2 arrives, and the second attempt is accepted and stored as version 3.
  // Changing the seats, which went from 12 to 24 meanwhile, is the case where both sides changed
  // one field.
  const form = useVersionedForm({
    ...(isLoadedAgain ? stored : { values: { seats: 12, remarks: '' }, version: 1 }),
    // Goes one way only. The step from version 1 to 2 ends the hook's wait for the load; later
    // calls change nothing, as a save has already put its result into `stored`.
    reload: () => setIsLoadedAgain(true),
    async save(values, version) {
      // The code has to be exactly this one: the hook loads again and retries for it, and passes
      // other failures on at once.
      if (version !== stored.version) throw new ApiError('VERSION_CONFLICT', '', 409);
      setStored({ values, version: version + 1 });
    },
  });
  return (
    <Card title={t('versionedForm')}>
      <Field label={t('seatCount')} hint={t('seatRange')}>
        <NumberInput
          required
          min={10}
          max={200}
          value={form.values.seats}
          onChange={(seats) => form.change({ seats })}
        />
      </Field>
      <Field label={t('remarks')}>
        <TextArea value={form.values.remarks} onChange={(remarks) => form.change({ remarks })} />
      </Field>
      <FormProblem form={form} />
      <SecondaryButton className="kit-gallery-save" disabled={form.busy} onClick={form.save}>
        {t('save')}
      </SecondaryButton>
    </Card>
  );
}

export function CheckListSample() {
  const t = useGalleryText();
  // The choice is held as values from ROOM_NUMBERS, not as labels, so it survives a change of
  // language.
  const [rooms, setRooms] = useState(['102', '104']);
  const options = ROOM_NUMBERS.map((value) => ({
    value,
    label: t('roomNumber', { number: value }),
  }));
  return (
    <Card title={t('multipleChoice')}>
      <CheckList label={t('meetingRooms')} options={options} value={rooms} onChange={setRooms} />
    </Card>
  );
}

export function QuestionSamples() {
  const t = useGalleryText();
  const language = useLanguage();
  // `dialog` has to be rendered below, or the question raised by `ask` has nowhere to appear.
  const { ask, dialog } = useConfirm();
  const [isVoiding, setIsVoiding] = useState(false);
  // Serves as the answer to both questions. For the first it changes nothing, as isVoiding is
  // false already; for the second it removes the ReasonDialog, and the reason given is not used.
  const close = () => setIsVoiding(false);
  const question = { lead: t('finalStep'), danger: true };
  return (
    <Card title={t('questions')}>
      <Toolbar>
        <Button
          variant="danger"
          onClick={() => ask({ ...question, title: t('delete'), confirm: t('delete') }, close)}
        >
          {t('delete')}
        </Button>
        <SecondaryButton className="kit-gallery-reason" onClick={() => setIsVoiding(true)}>
          {t('voidInvoice')}
        </SecondaryButton>
      </Toolbar>
      <InlineError error={describeApiError(UNKNOWN_FAILURE, language)} />
      {dialog}
      {isVoiding && (
        <ReasonDialog {...question} title={t('voidInvoice')} onConfirm={close} onClose={close} />
      )}
    </Card>
  );
}
