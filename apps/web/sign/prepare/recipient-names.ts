import type { EnvelopeRecipient } from '#contracts/sign/sign.ts';
import { repeatedIn } from '#core/kit/forms/use-namesakes.ts';
import { isolateText } from '#rules/texts/bidi.ts';

type Recipient = Pick<EnvelopeRecipient, 'name' | 'email'>;

/** Where one of them is chosen, recipients of one name are told apart by their address. */
export function namesApart(recipients: readonly Recipient[]): (recipient: Recipient) => string {
  const repeated = repeatedIn(recipients.map(({ name }) => name));
  return ({ name, email }) =>
    email && repeated.has(name) ? `${name} · ${isolateText(email)}` : name;
}
