/*
 * Lets a visitor enter a public office by giving a name, a look and consent, and proves the visit
 * with a solved challenge. Solving starts as soon as a challenge arrives, so the work runs while
 * the visitor types and the submit only waits for what is left. A submit ends in one of two
 * callbacks: the entry goes up through `onEntered`, anything else through `onRefused`, whose
 * caller is expected to pass in a new challenge. The chosen look belongs to the parent; name and
 * consent live here and last as long as the form stays mounted.
 */
import { type FormEvent, useEffect, useRef, useState } from 'react';
import type {
  ChallengeSolution,
  OfficeChallenge,
  OfficeEntry,
} from '#contracts/visitors/public-office-calls.ts';
import { useAction } from '#core/async/use-action.ts';
import { ErrorLine } from '#core/errors/errors.tsx';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { ApiError } from '#core/service/api-error.ts';
import { publicOfficeApi } from '#core/service/guest-requests.ts';
import { PhoneAdvice } from '#entry/visits/reception/phone-advice.tsx';
import { visitorMark } from '#entry/visits/visitor-mark.ts';
import { useOfficeEntryText } from '#entry/visits/world-texts.ts';
import { BASE_LOOK_IDS, type BaseLookId } from '#rules/avatar/appearance.ts';
import { solveOfficeChallenge } from '#rules/visitors/office-challenge.ts';
import { lookLabel } from '#world/avatar/presets.ts';
import { describeDoorError } from './door-failures.ts';

export interface DoorFormProps {
  company: string;
  /**
   * Without one the form can still be filled in, but a submit fails with `CHALLENGE_FAILED`.
   */
  challenge: OfficeChallenge | undefined;
  look: BaseLookId;
  onLook(look: BaseLookId): void;
  onEntered(entry: OfficeEntry): void;
  /** The challenge may be used up: a new one is needed. */
  onRefused(): void;
}

export function DoorForm({
  company,
  challenge,
  look,
  onLook,
  onEntered,
  onRefused,
}: DoorFormProps) {
  const { o, language } = useOfficeEntryText();
  const [name, setName] = useState('');
  const [hasAgreed, setHasAgreed] = useState(false);
  const awaitSolution = useSolver(challenge);
  const { run, busy, error } = useAction({ describe: describeDoorError });
  // A name of blanks only counts as empty, and a running request blocks a second one.
  const isReady = name.trim() !== '' && hasAgreed && !busy;
  const looks = BASE_LOOK_IDS.map((id) => ({ value: id, label: lookLabel(id, language) }));

  async function submit(sent: FormEvent<HTMLFormElement>) {
    sent.preventDefault();
    if (!isReady) return;
    // Has to be read before the first `await`: React clears `currentTarget` once the event has
    // been handled. The field is uncontrolled, so its value is found only in the form data.
    const website = String(new FormData(sent.currentTarget).get('website'));
    // The solution is awaited inside the action, so that `busy` also covers the remaining solving
    // time and a failed solver is described like a refused request.
    const entry = await run(async () =>
      publicOfficeApi.enter(
        company,
        name.trim(),
        await awaitSolution(),
        website,
        visitorMark(company),
      ),
    );
    if (entry) onEntered(entry);
    else onRefused();
  }

  return (
    <form className="app-form app-entry-form" onSubmit={submit}>
      <Field label={o('officeName')} hint={o('officeNameHint')}>
        <input
          name="name"
          autoComplete="name"
          required
          maxLength={80}
          value={name}
          onChange={(typed) => setName(typed.target.value)}
        />
      </Field>
      <Field label={o('officeAvatar')}>
        <Select label={o('officeAvatar')} value={look} onChange={onLook} options={looks} />
      </Field>
      <CheckField label={o('officeTerms')} checked={hasAgreed} onChange={setHasAgreed} />
      <p className="app-note">{o('officeVoiceNote')}</p>
      <PhoneAdvice />
      <input
        className="vk-visually-hidden"
        name="website"
        tabIndex={-1}
        autoComplete="off"
        aria-hidden="true"
      />
      <ErrorLine error={error} />
      <PrimaryButton type="submit" block disabled={!isReady}>
        {o(busy ? 'officeEntering' : 'officeEnter')}
      </PrimaryButton>
    </form>
  );
}

/** Works while the form is being filled. A solver that failed or was replaced asks for a new try. */
function useSolver(challenge: OfficeChallenge | undefined): () => Promise<ChallengeSolution> {
  // A ref, as a new promise changes nothing on the screen and needs no render.
  const pending = useRef<Promise<ChallengeSolution | undefined>>(undefined);
  useEffect(() => {
    const solving = new AbortController();
    // The `catch` turns every failure, an abort included, into `undefined`. Nobody may be waiting
    // for the promise yet, and it would otherwise count as an unhandled rejection.
    pending.current =
      challenge && solveOfficeChallenge(challenge, solving.signal).catch(() => undefined);
    // Runs when the challenge is replaced and when the form goes away, so that no solver works on
    // for nothing.
    return () => solving.abort();
  }, [challenge]);
  // Looks at the ref when called, not when rendered, and so waits for the newest solver.
  return async () => {
    const solution = await pending.current;
    if (!solution) throw new ApiError('CHALLENGE_FAILED', 'Please try entering again.', 403);
    return solution;
  };
}
