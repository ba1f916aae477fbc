/*
 * Runs typed lines through the parser and compares the task name that is left with the fields
 * taken out of it. The first table covers lines that are settled at once; the tests after it cover
 * words that stay unclear until an answer is passed in, and the project search that runs before
 * parsing. Every line with a day in it is read against one fixed Wednesday, so the expected dates
 * do not depend on the clock.
 */
import { expect, test } from 'vitest';
import { parseQuickAdd, projectsNamedIn, type QuickAdd } from './parse-quick-add.ts';

const WEDNESDAY = '2024-05-08';
const PEOPLE = [
  'Reri Dadazu',
  'Ruriv',
  'أحمد',
  'عبد الرحمن خالد',
  'عبد الله سالم',
  'Ben Abel',
  'Ben Garcia',
].map((name) => ({ memberId: name, userId: name, name }));
/**
 * "Web" is also the beginning of "Website", so "#web" has to prefer the whole name, while "#webs"
 * can only mean the longer one.
 */
const PROJECTS = ['Website', 'Web', 'Mobile app', 'مكتبة'].map((name) => ({ id: name, name }));

/**
 * Gives every answer the same typed words. Their order counts, as the parser takes the first
 * answer that fits.
 */
const answering = (typed: string, answers: string[]) =>
  answers.map((answer) => ({ typed, answer }));

const person = (name: string) => ({ memberId: name, memberName: name });
const project = (name: string) => ({ projectId: name, projectName: name });

// A weekday means the next one after today, so "wed" on Wednesday 8 May is 15 May. Day and month
// are read day first, and a day gone by moves to next year: "1/5" is 1 May 2025. "12/31" can only
// be month first. Only one day is taken from a line, so "today" stays in the name behind "next
// week".
test.each<[string, string, Partial<QuickAdd>]>([
  ['Send deck tomorrow !high', 'Send deck', { dueOn: '2024-05-09', priority: 'high' }],
  ['Call بكرة', 'Call', { dueOn: '2024-05-09' }],
  ['اتصل غدًا !عاجلة', 'اتصل', { dueOn: '2024-05-09', priority: 'urgent' }],
  ['Call بعد بكرة', 'Call', { dueOn: '2024-05-10' }],
  ['Call بعد غد', 'Call', { dueOn: '2024-05-10' }],
  ['Call Day After Tomorrow', 'Call', { dueOn: '2024-05-10' }],
  ['Review wed', 'Review', { dueOn: '2024-05-15' }],
  ['Review FRIDAY', 'Review', { dueOn: '2024-05-10' }],
  ['Review يوم الخميس', 'Review', { dueOn: '2024-05-09' }],
  ['Review الاحد', 'Review', { dueOn: '2024-05-12' }],
  ['Review الإثنين المقبل', 'Review', { dueOn: '2024-05-13' }],
  ['Review الجمعة القادمة', 'Review', { dueOn: '2024-05-10' }],
  ['Plan next week today', 'Plan today', { dueOn: '2024-05-13' }],
  ['Pay rent 1/5', 'Pay rent', { dueOn: '2025-05-01' }],
  ['Pay rent 12/31', 'Pay rent', { dueOn: '2024-12-31' }],
  ['Pay rent 31.12.', 'Pay rent', { dueOn: '2024-12-31' }],
  ['Pay rent ٣١/١٢/٢٠٢٦', 'Pay rent', { dueOn: '2026-12-31' }],
  ['Pay rent 13/13 or 8/5', 'Pay rent 13/13 or', { dueOn: '2024-05-08' }],
  ['Transfer 50.00 to Ana', 'Transfer 50.00 to Ana', {}],
  ['Order 10-12 chairs fri', 'Order 10-12 chairs', { dueOn: '2024-05-10' }],
  ['Release 3.5 with 24/7 support', 'Release 3.5 with 24/7 support', {}],
  ['Order 1/2 litre, pay 1/6', 'Order 1/2 litre, pay', { dueOn: '2024-06-01' }],
  ['Fix leak !URGENT', 'Fix leak', { priority: 'urgent' }],
  ['Fix today, leak !high,', 'Fix today, leak !high,', {}],
  ['#web launch', 'launch', project('Web')],
  ['#website launch', 'launch', project('Website')],
  ['#webs', '', project('Website')],
  ['#mobile app now', 'now', project('Mobile app')],
  ['Ship #mob now', 'Ship now', project('Mobile app')],
  ['رفوف #مكتبه @احمد', 'رفوف', { ...project('مكتبة'), ...person('أحمد') }],
  ['Ask @re about it', 'Ask about it', person('Reri Dadazu')],
  [
    'مراجعة الرسومات @عبدالله غدًا',
    'مراجعة الرسومات',
    { ...person('عبد الله سالم'), dueOn: '2024-05-09' },
  ],
  ['Write to sales@ruriv.com', 'Write to sales@ruriv.com', {}],
  ['Mail @nobody and @ruriv # 4', 'Mail @nobody and @ruriv # 4', {}],
  ['tomorrow', '', { dueOn: '2024-05-09' }],
])('"%s" is the task "%s"', (text, name, rest) => {
  // `toEqual` ignores keys that are undefined, so each row lists only the fields that the line
  // sets.
  expect(parseQuickAdd(text, WEDNESDAY, PEOPLE, PROJECTS)).toEqual({ name, ...rest });
});

test('where several fit, nobody is taken until one is chosen', () => {
  const parse = (...answers: string[]) =>
    parseQuickAdd('Ask @ben today', WEDNESDAY, PEOPLE, PROJECTS, answering('@ben', answers));
  expect(parse()).toMatchObject({
    name: 'Ask @ben',
    memberId: undefined,
    unclear: [{ typed: '@ben', options: [{ id: 'Ben Abel' }, { id: 'Ben Garcia' }] }],
  });
  expect(parse('Ben Garcia')).toMatchObject({ name: 'Ask', memberId: 'Ben Garcia' });
  // The first answer wins over the one behind it, which lets a later choice replace an earlier
  // one.
  expect(parse('Ben Abel', 'Ben Garcia')).toMatchObject({ memberId: 'Ben Abel' });
  // The typed words as their own answer mean that nobody is meant: they stay in the name, and the
  // question counts as answered.
  expect(parse('@ben')).toMatchObject({ name: 'Ask @ben', unclear: [{ answer: '@ben' }] });
  const whoStayed = PEOPLE.filter(({ name }) => name !== 'Ben Abel');
  const chosen = answering('@ben', ['Ben Abel']);
  // The chosen person is no longer among the people. The one Ben who remains must not be taken in
  // his place, so the question is open again.
  expect(parseQuickAdd('Ask @ben', WEDNESDAY, whoStayed, [], chosen)).toMatchObject({
    name: 'Ask @ben',
    unclear: [{ options: [{ id: 'Ben Garcia' }], answer: undefined }],
  });
});

test('half a name takes nobody, also where only one has it', () => {
  const people = [...PEOPLE, { memberId: 'أبو بكر', userId: '', name: 'أبو بكر' }];
  const unclearIn = (line: string) => {
    const { memberId, unclear: [asked] = [] } = parseQuickAdd(line, WEDNESDAY, people, []);
    return { memberId, typed: asked?.typed, options: asked?.options.map(({ id }) => id) };
  };
  expect(unclearIn('مراجعة @عبد غدًا')).toEqual({
    typed: '@عبد',
    options: ['عبد الرحمن خالد', 'عبد الله سالم'],
  });
  // Only one person fits here, but "أبو" is just half of that name, so it is asked all the same.
  expect(unclearIn('اتصل @أبو سالم')).toEqual({ typed: '@أبو', options: ['أبو بكر'] });
});

test('a day that may be a fraction is none until it is chosen', () => {
  const parse = (line: string, ...answers: string[]) =>
    parseQuickAdd(line, WEDNESDAY, [], [], answering('3/4', answers));
  const line = 'Buy 3/4 inch pipe';
  // Read as a date, "3/4" is 3 April, which has passed by 8 May 2024, hence 2025.
  const options = [{ id: '2025-04-03', name: '2025-04-03' }];
  expect(parse(line)).toEqual({ name: line, unclear: [{ typed: '3/4', options }] });
  expect(parse(line, '3/4')).toMatchObject({ name: line });
  expect(parse(line, '2025-04-03')).toMatchObject({ name: 'Buy inch pipe', dueOn: '2025-04-03' });
  // A plain day elsewhere in the line settles it: "3/4" stays in the name and nothing is asked.
  expect(parse(`${line} today`)).toEqual({ name: line, dueOn: WEDNESDAY });
  expect(parse('Pay 31/12 with Ana')).toEqual({ name: 'Pay with Ana', dueOn: '2024-12-31' });
});

test('of hundreds that begin alike, the one whose whole name is written is found', async () => {
  const all = Array.from({ length: 400 }, (_, at) => ({ id: `p${at}`, name: `Villa ${at}` }));
  const search = async (text: string) => {
    const found = all.filter(({ name }) => name.includes(text));
    return { items: found.slice(0, 50), hasMore: found.length > 50 };
  };
  // "Villa" fits all 400 projects and only 50 come back, without number 398. The search goes on
  // with "Villa 398", which fits one, and stops there before it reaches "!high".
  const line = 'Order sand #Villa 398 !high';
  const { name, projectId } = parseQuickAdd(line, '', [], await projectsNamedIn(line, search));
  expect([name, projectId]).toEqual(['Order sand', 'p398']);
});
