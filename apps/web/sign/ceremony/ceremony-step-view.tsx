/*
 * Draws one step of a signing ceremony from the session state: a header card on top, then a gate,
 * a closing card or the signing stage. Two maps keyed by step make that choice, and a step found
 * in neither goes to the stage. Gates and closing cards share the error line drawn here, while the
 * stage gets the error among its props. Downloads run through act, which supplies the token and
 * takes a session back.
 */
import { Download } from 'lucide-react';
import type { SigningSession } from '#contracts/sign/ceremony.ts';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { PrimaryButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Callout } from '#core/kit/overlay/callout.tsx';
import { WrittenText } from '#core/kit/page/written-text.tsx';
import { PublicCard, Result } from '#sign/public/public-parts.tsx';
import { signPublicClient } from '#sign/public/public-sign-api.ts';
import { downloadBlob } from '#sign/sign-api.ts';
import { formatSignDate, type SignTextKey, useSignText } from '#sign/texts/sign-texts.ts';
import { AccessCodeStep } from './gates/access-code-step.tsx';
import { AuthenticateStep } from './gates/authenticate-step.tsx';
import { ConsentStep } from './gates/consent-step.tsx';
import { SigningStage } from './stage/signing-stage.tsx';
import type { StepProps } from './use-ceremony.ts';

type StepViewProps = StepProps & { onBack?(): void };

/**
 * The keys have to match the session's step names. They are plain strings to the compiler, so a
 * misspelt one raises no type error, and its step would fall through to the signing stage.
 */
const GATES = new Map([
  ['access_code', AccessCodeStep],
  ['authenticate', AuthenticateStep],
  ['consent', ConsentStep],
]);

/**
 * Steps with nothing left to fill in. A step must not be in GATES as well, or its gate and a
 * closing card would both be drawn.
 */
const END_HEADINGS = new Map<string, SignTextKey>([
  ['done', 'c_doneTitle'],
  ['delegated', 'c_delegatedTitle'],
  ['declined', 'c_declinedTitle'],
  ['waiting_turn', 'c_waitingTurn'],
  ['closed', 'c_closedTitle'],
]);

export function CeremonyStepView(props: StepViewProps) {
  const { state, error } = props;
  const Gate = GATES.get(state.step);
  const heading = END_HEADINGS.get(state.step);
  return (
    <>
      <HeaderCard state={state} />
      {Gate && <Gate {...props} />}
      {heading && <LastCard {...props} heading={heading} />}
      {Gate || heading ? <InlineError reveals error={error} /> : <SigningStage {...props} />}
    </>
  );
}

function HeaderCard({ state: { envelope, identity, recipient, step } }: { state: SigningSession }) {
  const { s, language } = useSignText();
  const { sender, company, expiresAt, message } = envelope;
  const { inPerson, witness } = identity;
  const { delegatedFrom } = identity.delegation;
  // Stays falsy without an expiry time, so that the note below leaves out both the date and the
  // dot before it.
  const expiry = expiresAt && s('c_expiresOn', { date: formatSignDate(expiresAt, language, true) });
  return (
    <PublicCard>
      <div>
        <span className="app-eyebrow">
          <bdi dir="ltr">{envelope.reference}</bdi>
        </span>
        <h1>
          <bdi>{envelope.title}</bdi>
        </h1>
      </div>
      <p className="app-note">
        {s('c_from', { sender, company })}
        {expiry && ` · ${expiry}`}
      </p>
      {message && (
        <p className="sign-written" dir="auto">
          <WrittenText>{message}</WrittenText>
        </p>
      )}
      {inPerson && (
        <Callout>
          {s('c_inPersonBanner', {
            host: inPerson.hostName,
            name: recipient.name,
          })}
        </Callout>
      )}
      {witness && <Callout>{s('c_witnessBanner', { name: witness.forName })}</Callout>}
      {delegatedFrom && step !== 'delegated' && (
        <Callout tone="muted">{s('c_delegatedFromBanner', { name: delegatedFrom })}</Callout>
      )}
    </PublicCard>
  );
}

function LastCard({ heading, ...props }: StepViewProps & { heading: SignTextKey }) {
  const { s } = useSignText();
  const { state, onBack } = props;
  const { reference, status } = state.envelope;
  // Returns early, so that someone who has passed the request on sees neither downloads nor a back
  // button, whatever the envelope's status.
  if (state.step === 'delegated') {
    return (
      <PublicCard>
        <Result isGood heading={s(heading)}>
          <p>{s('c_delegatedLead')}</p>
        </Result>
      </PublicCard>
    );
  }
  const isDone = state.step === 'done';
  // The step is about this signer, the status about the whole envelope. At 'done' with a status
  // other than 'completed' the signer reads c_doneLead; at 'closed' with status 'completed' there
  // is no lead, but downloads can still be offered.
  const isCompleted = status === 'completed';
  return (
    <PublicCard>
      <Result isGood={isDone} heading={s(heading)}>
        {isDone && <p>{s(isCompleted ? 'c_completedLead' : 'c_doneLead', { reference })}</p>}
        {isCompleted && state.completedDownload && state.disclosure.accepted && (
          <Downloads {...props} />
        )}
        {onBack && <SecondaryButton onClick={() => onBack()}>{s('back')}</SecondaryButton>}
      </Result>
    </PublicCard>
  );
}

function Downloads({ state, act }: StepProps) {
  const { s } = useSignText();
  const save = (documentId: string) =>
    act(async (token) => {
      const { bytes, name } = await signPublicClient.document(token, documentId);
      downloadBlob(bytes, name);
      // A download changes nothing in the ceremony, so act gets back the session it already had.
      return state;
    });
  // With several documents the buttons would all read alike, so each then carries its document's
  // name.
  return state.documents.map(({ id, name }) => (
    <PrimaryButton key={id} icon={<Download />} onClick={() => save(id)}>
      {s('c_downloadCopy')}
      {state.documents.length > 1 && ` · ${name}`}
    </PrimaryButton>
  ));
}
