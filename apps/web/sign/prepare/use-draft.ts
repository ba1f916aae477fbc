import { useRef, useState } from 'react';
import type { Envelope, EnvelopeAnswer, SignField } from '#contracts/sign/sign.ts';
import { useRetryKeys } from '#core/async/use-retry-keys.ts';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { useQuestionBeforeClosing } from '#core/kit/forms/use-question-before-closing.ts';
import { ApiError } from '#core/service/api-error.ts';
import { useSignAction } from '#sign/kit/use-sign-action.ts';
import { useSignApi } from '#sign/sign-api.ts';
import { type DraftApi, draftApi } from './draft-api.ts';
import { withOwnChanges } from './editor/field-rules.ts';

/** Adopts the answer and gives its envelope; nothing when it failed. */
export type DraftCall = (
  change: (draft: DraftApi) => Promise<EnvelopeAnswer>,
  options?: { key?: string; after?: Envelope },
) => Promise<Envelope | undefined>;

export interface StepProps {
  detail: Envelope;
  busy: boolean;
  call: DraftCall;
}

const OUTDATED = ['VERSION_CONFLICT', 'SIGN_NOT_DRAFT', 'NOT_FOUND'];

interface ChangedFields {
  fields: SignField[];
  /** The envelope that they were changed on, so that no colleague's change is written over. */
  over: Envelope;
}

/** The envelope as the service last gave it, and the fields that are being worked on. */
export function useDraft(loaded: Envelope) {
  const api = useSignApi();
  const keys = useRetryKeys();
  const { run, busy, busyKey, error, failure } = useSignAction();
  const key = `envelope/${loaded.id}/fields`;
  const [changed, setChanged] = useKeptState<ChangedFields>(key);
  const changedFields = changed?.fields;
  useQuestionBeforeClosing(changed !== undefined, key);
  const [detail, setDetail] = useState(
    changed && loaded.status === 'draft' ? changed.over : loaded,
  );
  const [timesCaughtUp, setTimesCaughtUp] = useState(0);
  const [lastLoaded, setLastLoaded] = useState(loaded);
  const unanswered = useRef(0);

  if (loaded !== lastLoaded) {
    setLastLoaded(loaded);
    if (!changedFields && loaded.version >= detail.version) setDetail(loaded);
  }

  /** Changes whose answers were lost may have been made: they are no colleague's. */
  async function withOwnLostChanges(known: Envelope): Promise<Envelope> {
    if (unanswered.current === 0) return known;
    const stored = await api.envelope(known.id);
    const isOwn = stored.version <= known.version + unanswered.current;
    return isOwn || stored.status !== 'draft' ? stored : known;
  }

  async function perform(change: Parameters<DraftCall>[0], known: Envelope) {
    const base = await withOwnLostChanges(known);
    if (base.status !== 'draft') return base;
    try {
      return (await change(draftApi(api, base, keys.keyFor))).envelope;
    } catch (cause) {
      const wasRefused = cause instanceof ApiError && cause.status >= 400 && cause.status < 500;
      if (!wasRefused) unanswered.current += 1;
      throw cause;
    }
  }

  function adopt(envelope: Envelope) {
    unanswered.current = 0;
    keys.forget();
    setDetail(envelope);
    setChanged(undefined);
  }

  const call: DraftCall = (change, { key, after = detail } = {}) =>
    run(
      async () => {
        const envelope = await perform(change, after);
        // Also when the page was left meanwhile: they are saved, or belong to what is gone.
        setChanged(undefined);
        return envelope;
      },
      { key, onDone: adopt },
    );

  /** Takes a colleague's changes, and makes the unsaved ones again where they still have a place. */
  function adoptBeneathFields(envelope: Envelope) {
    const hasPlace = ({ documentId, recipientId }: SignField) =>
      envelope.documents.some(({ id }) => id === documentId) &&
      envelope.recipients.some(({ id }) => id === recipientId);
    adopt(envelope);
    setChanged(
      changedFields && {
        fields: withOwnChanges(detail.fields, changedFields, envelope.fields).filter(hasPlace),
        over: envelope,
      },
    );
    setTimesCaughtUp((times) => times + 1);
  }

  return {
    detail,
    fields: changedFields ?? detail.fields,
    /** What could be undone before would undo a colleague's work. */
    timesCaughtUp,
    hasChangedFields: changed !== undefined,
    setFields: (fields: SignField[]) => setChanged({ fields, over: detail }),
    saveFields: async () =>
      changedFields ? call((draft) => draft.saveFields(changedFields)) : detail,
    call,
    busy,
    busyKey,
    error,
    isOutdated: failure instanceof ApiError && OUTDATED.includes(failure.code),
    catchUp: () => run(() => api.envelope(detail.id), { onDone: adoptBeneathFields }),
  };
}
