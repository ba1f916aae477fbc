import { type Ref, useMemo, useState } from 'react';
import type { Envelope, EnvelopeAnswer, SignField } from '#contracts/sign/sign.ts';
import { overtaken } from '#core/kit/forms/edits.ts';
import { useEdits } from '#core/kit/forms/use-edits.ts';
import { hasCode } from '#core/service/api-error.ts';
import { useSignAction } from '#sign/kit/use-sign-action.ts';
import { useSignApi } from '#sign/sign-api.ts';
import { type DraftApi, draftApi } from './draft-api.ts';
import {
  fieldChanges,
  fieldsById,
  isSameToSigners,
  placedFields,
  settingsOf,
  settingsToSave,
} from './draft-values.ts';
import type { DraftSource } from './use-draft-source.ts';

/** Made again to the newest `envelope` when a colleague has saved something meanwhile. */
type Change = (draft: DraftApi, envelope: Envelope) => Promise<EnvelopeAnswer>;

/** How a change is made that may lie beside a colleague's. */
const anyVersion = (change: Change, _shown: Envelope): Change => change;

/** What goes out to the signers must have been seen: a colleague's change in between is told first. */
const asShown =
  (change: Change, shown: Envelope): Change =>
  async (draft, envelope) => {
    if (envelope !== shown) throw overtaken();
    return change(draft, envelope);
  };

/** Gives the envelope as it is then; nothing when the change failed. The key names who is busy. */
export type DraftCall = (change: Change, key?: string) => Promise<Envelope | undefined>;

/** What is typed in a form of the step, but not added yet, when the page goes on. */
export interface StepRest {
  /** Gives the envelope to go on with; nothing when it could not be added. */
  add(): Promise<Envelope | undefined>;
}

export interface StepProps {
  detail: Envelope;
  busy: boolean;
  call: DraftCall;
  rest: Ref<StepRest>;
}

/** The envelope as the service last gave it, and what of it is being worked on. */
export function useDraft(loaded: Envelope, source: DraftSource) {
  const api = useSignApi();
  const { run, clear, busy, busyKey, error, failure } = useSignAction();
  const [answered, setAnswered] = useState(loaded);
  const detail = answered.version > loaded.version ? answered : loaded;

  const keptAs = `envelope/${detail.id}`;
  const storedSettings = useMemo(() => settingsOf(detail), [detail]);
  const settings = useEdits(`${keptAs}/settings`, storedSettings, settingsToSave);
  const storedFields = useMemo(() => fieldsById(detail.fields), [detail]);
  const placed = useEdits(`${keptAs}/fields`, storedFields);
  const fields = placedFields(placed.values, detail);

  async function perform(change: Change, known: Envelope): Promise<Envelope> {
    const changeOver = async (envelope: Envelope) => {
      const answer = await change(draftApi(api, envelope), envelope);
      setAnswered(source.hear(answer.envelope));
      return answer.envelope;
    };
    try {
      return await changeOver(known);
    } catch (cause) {
      if (!hasCode(cause, 'VERSION_CONFLICT', 'SIGN_NOT_DRAFT')) throw cause;
      const newest = await source.load();
      setAnswered(newest);
      return newest.status === 'draft' ? changeOver(newest) : newest;
    }
  }

  async function attempt(change: Change, known: Envelope, key?: string) {
    const envelope = await run(() => perform(change, known), { key });
    // Without an answer it may have been made all the same.
    if (!envelope) source.resource.reload();
    return envelope;
  }

  const saveSettings: Change = (draft, envelope) =>
    settings.save(settingsOf(envelope), (changes) => draft.update(changes));
  const saveFields: Change = (draft, envelope) => {
    const stored = fieldsById(envelope.fields);
    return placed.save(stored, (changes) =>
      draft.saveFields(placedFields({ ...stored, ...changes }, envelope)),
    );
  };

  /** Gives the envelope to go on with; nothing when something could not be saved. */
  async function save(known = detail, guard = anyVersion): Promise<Envelope | undefined> {
    clear();
    let envelope: Envelope | undefined = known;
    if (settings.isDirty) envelope = await attempt(guard(saveSettings, known), known);
    // An emptied title leaves the old one.
    else if (!settings.aside) settings.drop();
    return envelope && placed.isDirty ? attempt(guard(saveFields, envelope), envelope) : envelope;
  }

  return {
    detail,
    settings,
    fields,
    setFields: (next: SignField[]) => placed.change(fieldChanges(fields, next)),
    hasChangedFields: placed.isDirty,
    call: (change: Change, key?: string) => attempt(change, detail, key),
    save,
    drop() {
      settings.drop();
      placed.drop();
    },

    async send(language: Envelope['locale'], known: Envelope) {
      // A file asked for with the same press may have brought a colleague's change along.
      if (!isSameToSigners(detail, known)) return run(() => Promise.reject(overtaken()));
      const saved = await save(known, asShown);
      if (saved)
        await attempt(
          asShown((draft) => draft.send(language), saved),
          saved,
          'send',
        );
    },
    busy,
    busyKey,
    error,
    hasConflict: hasCode(failure, 'VERSION_CONFLICT'),
    aside: settings.aside ?? placed.aside,
    /** Shows what a colleague has made of the same, with one's own changes aside. */
    catchUp: () =>
      run(async () => {
        const newest = await source.load();
        settings.showTheirs(settingsOf(newest));
        placed.showTheirs(fieldsById(newest.fields));
        setAnswered(newest);
      }),
  };
}
