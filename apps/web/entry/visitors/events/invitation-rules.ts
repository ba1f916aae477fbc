import { readRecipients } from '#rules/reading/recipients.ts';

const MOST_INVITEES = 500;
const MOST_NAMED = 5;
const LONGEST_NAME = 120;

/** `invalid` names the first pieces that are no address, and is empty when all are. */
export function readInvitees(text: string) {
  const { people, rest } = readRecipients(text);
  const names = new Map(people.map(({ address, name }) => [address, name]));
  return {
    invitees: [...names].map(([email, name]) => ({
      email,
      name: name.slice(0, LONGEST_NAME) || undefined,
    })),
    isTooMany: names.size > MOST_INVITEES,
    invalid: rest.slice(0, MOST_NAMED).join(', ') + (rest.length > MOST_NAMED ? '…' : ''),
  };
}
