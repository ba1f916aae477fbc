import { EMAIL_FORM } from '#contracts/email-address.ts';
import { withoutMarks } from '#rules/reading/typed-digits.ts';

const MOST_INVITEES = 500;
const LINES_NAMED = 5;

/** `invalid` names the first lines that are no address, and is empty when all are. */
export function readInvitees(text: string) {
  const lines = [
    ...new Set(
      withoutMarks(text)
        .split('\n')
        .map((line) => line.trim()),
    ),
  ].filter(Boolean);
  const wrong = lines.filter((line) => !EMAIL_FORM.test(line));
  return {
    lines,
    isTooMany: lines.length > MOST_INVITEES,
    invalid: wrong.slice(0, LINES_NAMED).join(', ') + (wrong.length > LINES_NAMED ? '…' : ''),
  };
}
