/*
 * Pins down the rules for delivery problems, sender names, ink colours and fixed recipients
 * through tables of inputs and expected results. The functions are called directly, without
 * rendering anything.
 */
import { expect, test } from 'vitest';
import { MEMBER_PLACEHOLDER_EMAIL } from '#contracts/sign/sign.ts';
import { contrastInk } from '#rules/sign/brand-rules.ts';
import { isDeliveryProblem } from '#rules/sign/delivery-problems.ts';
import { buildFixedRecipients, NO_CHOICE } from '#rules/sign/role-rules.ts';
import { senderDisplayName, senderLine } from '#rules/sign/sender-names.ts';

// The state alone does not decide: "failed" counts as a problem without a reason, but not once it
// was superseded.
test.each([
  ['failed', 'superseded', false],
  ['failed', null, true],
  ['delivered', 'complaint', false],
  ['unavailable', 'not_configured', true],
] as const)('%s for the reason %s is a problem: %s', (state, reason, isProblem) => {
  expect(isDeliveryProblem(state, reason)).toBe(isProblem);
});

// Address characters turn into spaces, and a name with nothing left falls away. The direction
// override U+202E becomes a space too. The cut at 60 counts whole characters: an emoji takes two
// UTF-16 units, and halving one would leave a broken character.
test.each([
  ['Ann <ann@a.example>', 'Ann ann a.example via Velkari Sign'],
  [' <@>, ', 'Velkari Sign'],
  ['Ann\u202eLee', 'Ann Lee via Velkari Sign'],
  ['😀'.repeat(70), `${'😀'.repeat(60)} via Velkari Sign`],
])('the sender %j is shown safely', (name, shown) => {
  expect(senderDisplayName(name, 'en')).toBe(shown);
  expect(senderLine(name, 'en')).toBe(shown);
});

// The isolate marks U+2068 and U+2069 hold the full stop beside the Latin name; without them it
// would follow the line's right-to-left direction.
test('in an Arabic mail, the sender’s Latin name keeps its full stop', () => {
  expect(senderLine('Ann Lee Jr.', 'ar')).toBe('\u200f\u2068Ann Lee Jr.\u2069 عبر Velkari Sign');
});

test.each([
  ['#b3b3b3', '#14161c'],
  ['#b2b2b2', '#ffffff'],
  ['#FFCC00', '#14161c'],
  ['#fff', '#ffffff'],
])('on %s the ink is %s', (colour, ink) => {
  expect(contrastInk(colour)).toBe(ink);
});

// Null means that the role is not filled yet, as for an address without a full domain or an
// unknown member. A chosen member wins over a typed name and address.
test.each([
  [{}, null],
  [{ name: 'Bo', email: 'bo@nowhere' }, null],
  [{ userId: 'left' }, null],
  [
    { name: ' Bo ', email: ' BO@b.example ' },
    [{ roleId: 'other', name: 'Bo', email: 'bo@b.example' }],
  ],
  [
    { userId: 'ann', name: 'Bo', email: 'bo@b.example' },
    [{ roleId: 'other', userId: 'ann', name: 'Ann', email: MEMBER_PLACEHOLDER_EMAIL }],
  ],
])('the choice %j for the other role', (choice, recipients) => {
  const roles = ['main', 'other'].map((id) => ({ id, role: 'signer' as const, label: id }));
  const choices = { other: { ...NO_CHOICE, ...choice } };
  expect(
    buildFixedRecipients({ roles }, 'main', choices, [{ userId: 'ann', name: 'Ann' }]),
  ).toEqual(recipients);
});
