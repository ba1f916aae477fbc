import { isEmailAddress } from '#contracts/email-address.ts';
import { withoutDirectionMarks, withoutMarks } from './typed-digits.ts';

interface Recipient {
  /** Empty when only the address was given. */
  name: string;
  address: string;
}

/** Up to an address in brackets, or to what stands between two people. */
const PIECES = /((?:"[^"\r\n]*"|[^<,;،؛\r\n])*)(<[^<>,;\r\n]*>?|[,;،؛\r\n]|$)/g;
/** An address in a cell beside a name, as copied from a spreadsheet. */
const CELLS = /(?<=^|[;؛\r\n])([^@<>;؛\r\n]*)\t([^\s@<>,;،؛]+@[^\s<>,;،؛]+)/g;
const QUOTED = /^(["'“‘])(.*)["'”’]$/;
const HOLDS_ADDRESS = /[^\s@]@[^\s@]+\.[^\s@]/;

/**
 * People as they are typed, or copied from mails, documents and lists. In `rest` stands what names
 * no address, or more than one: whoever wrote it has to say whom it means.
 */
export function readRecipients(text: string, isAddress = isEmailAddress) {
  const people: Recipient[] = [];
  const rest: string[] = [];
  // "Doe" of "Doe, John <…>". More words than that are people whose addresses are missing.
  let waiting: string[] = [];
  const named = withoutDirectionMarks(text).replace(CELLS, '$1 <$2>');
  for (const [, before = '', end = ''] of named.matchAll(PIECES)) {
    const words = before.trim();
    if (end.startsWith('<')) {
      const isFamilyName = words && waiting.length === 1;
      const written = isFamilyName ? `${waiting.pop()}, ${words}` : words;
      const address = plainAddress(end.replace(/[<>]/g, ''));
      const name = written.replace(QUOTED, '$2').trim();
      const isItself = name.toLowerCase() === address.toLowerCase();
      if (isAddress(address) && (isItself || !HOLDS_ADDRESS.test(name)))
        people.push({ name: isItself ? '' : name, address });
      else rest.push(`${written} ${end}`.trim());
    } else if (words.includes('@')) {
      const addresses = words.split(/\s+/).map(plainAddress);
      if (addresses.every(isAddress))
        people.push(...addresses.map((address) => ({ name: '', address })));
      else rest.push(words);
    } else if (words) waiting.push(words);
    if (end === ',' && !words.includes('@')) continue;
    rest.push(...waiting);
    waiting = [];
  }
  return { people, rest };
}

function plainAddress(written: string): string {
  return withoutMarks(written)
    .trim()
    .replace(/^mailto:/i, '')
    .replace(/\.+$/, '');
}
