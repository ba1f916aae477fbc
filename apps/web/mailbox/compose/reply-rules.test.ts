/*
 * Checks who receives an answer and how its subject begins, with tables of cases run against one
 * received mail.
 */
import { expect, test } from 'vitest';
import { replyRecipients, replySubject } from './reply-rules.ts';

/**
 * The name doubles as the part before the "@", so "ME" and "Bob" differ from "me" and "bob" in
 * case alone and must still count as the same people.
 */
const people = (...names: string[]) =>
  names.map((name) => ({ address: `${name}@x.example`, name }));
const received = {
  from: { address: 'ann@x.example', name: 'ann' },
  to: people('ME', 'bob'),
  cc: people('Bob', 'ann', 'cy'),
  replyTo: [],
  outgoing: false,
};

// Each change overrides fields of the received mail; order and spelling of the recipients count
// too.
test.each([
  { when: 'a reply', to: ['ann'], cc: [] },
  { when: 'a reply-to list', change: { replyTo: people('desk') }, to: ['desk'], cc: [] },
  { when: 'a reply to all', all: true, to: ['ann'], cc: ['bob', 'cy'] },
  { when: 'one’s own mail', all: true, change: { outgoing: true }, to: ['bob'], cc: ['ann', 'cy'] },
])('$when goes to $to and $cc', ({ change, all = false, to, cc }) => {
  expect(replyRecipients({ ...received, ...change }, 'me@x.example', all)).toEqual({
    to: people(...to),
    cc: people(...cc),
  });
});

test.each([
  [' RE: Plan ', 'reply', 'RE: Plan'],
  ['', 'reply', 'Re: '],
  ['FW: Plan', 'forward', 'FW: Plan'],
  ['Re: Plan', 'forward', 'Fwd: Re: Plan'],
] as const)('"%s" as a %s is "%s"', (subject, kind, expected) => {
  expect(replySubject(subject, kind)).toBe(expected);
});
