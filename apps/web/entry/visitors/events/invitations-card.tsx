/*
 * Invites people to one event from a text of addresses and then shows the personal link of each
 * person invited. The typed text is the only input that is stored: the invitees and the problem
 * are worked out from it on each render. Sending passes the invitees to the visitors API, keeps
 * the answer for the list of links and drops the text. While there is a problem, or nobody to
 * invite, the button is disabled.
 */
import { useState } from 'react';
import type { EventInvitationResult } from '#contracts/visitors/visitor-records.ts';
import { useAction } from '#core/async/use-action.ts';
import { Form } from '#core/kit/forms/form.tsx';
import { InlineError } from '#core/kit/forms/inline-error.tsx';
import { TextArea } from '#core/kit/forms/text-inputs.tsx';
import { useKeptText } from '#core/kit/forms/use-kept-text.ts';
import { PrimaryButton } from '#core/kit/overlay/buttons.tsx';
import { Card } from '#core/kit/page/card.tsx';
import { Field } from '#core/kit/page/fields.tsx';
import { useVisitorsFormat } from '#entry/visitors/kit/visitors-format.ts';
import { useVisitorsApi } from '#entry/visitors/kit/visitors-hooks.ts';
import { CopyValueButton } from '#entry/visitors/kit/visitors-parts.tsx';
import { useVisitorsText } from '#entry/visitors/visitors-texts.ts';
import { readInvitees } from './invitation-rules.ts';

export function EventInvitationsCard({ eventId, onDone }: { eventId: string; onDone(): void }) {
  const { v } = useVisitorsText();
  const visitors = useVisitorsApi();
  const { run, busy, error } = useAction({ afterSuccess: onDone });
  // The event's id is part of the key, so that the draft for one event does not turn up under
  // another.
  const key = `event/${eventId}/invitees`;
  const [text, setText] = useKeptText(key);
  const [result, setResult] = useState<EventInvitationResult | null>(null);
  const { invitees, isTooMany, invalid } = readInvitees(text);
  // Too many invitees is told before unreadable pieces, so only one problem shows at a time. With
  // neither, `invalid` is an empty text and so is the problem, which counts as none.
  const problem = isTooMany
    ? v('inviteTooMany')
    : invalid && v('inviteInvalid', { lines: invalid });

  // The last answer is cleared first, so that old links do not stand beside a new error. The text
  // is dropped only after the invitation went through: if the call rejects, that step is not
  // reached and the addresses remain for another try.
  function send() {
    setResult(null);
    void run(async () => {
      setResult(await visitors.invite(eventId, invitees));
      // Also when the page was left meanwhile, or they would be invited again.
      setText(undefined);
    });
  }

  return (
    <Card title={v('inviteTitle')} lead={v('inviteLead')}>
      <Form busy={busy} className="vs-stack" onSend={send}>
        <Field label={v('inviteEmails')}>
          <TextArea
            dir="ltr"
            rows={5}
            aria-invalid={Boolean(problem)}
            value={text}
            onChange={setText}
          />
        </Field>
        {problem && (
          <p className="vs-field-problem" role="alert">
            {problem}
          </p>
        )}
        <InlineError error={error} />
        <PrimaryButton type="submit" disabled={busy || invitees.length === 0 || Boolean(problem)}>
          {busy ? v('saving') : v('inviteSend')}
        </PrimaryButton>
        {result && <PersonalLinks result={result} />}
      </Form>
    </Card>
  );
}

/**
 * The people invited and the emails queued are told as two numbers, as the answer holds them
 * apart. Every person listed gets a link to copy, whatever the number of emails.
 */
function PersonalLinks({ result: { invited, emailsQueued } }: { result: EventInvitationResult }) {
  const { v } = useVisitorsText();
  const { countText } = useVisitorsFormat();
  return (
    <div className="vs-invited" role="status">
      <p>{v('inviteResult', { n: countText(invited.length), m: countText(emailsQueued) })}</p>
      <ul aria-label={v('inviteTitle')}>
        {invited.map(({ id, email, link }) => (
          <li key={id} className="vs-copy-row">
            <span dir="ltr">
              <strong>{email}</strong>
              <small className="app-note">{link}</small>
            </span>
            <CopyValueButton value={link} label={email} />
          </li>
        ))}
      </ul>
    </div>
  );
}
