/*
 * Drives one long browser journey about people's names: the greeting, mentions in the quick-add
 * line, the assignee picker, the inbox, leave approvals, customer search and the meeting form. It
 * first renames sample people straight in the company's store, then works the pages and compares
 * what they show with the assignees stored on tasks. The steps share one company and largely one
 * page, so their order matters: later steps rely on the names set at the start and on a removed
 * member being put back.
 */
import { expect, test } from 'vitest';
import { customers } from '#service/areas/customers/customers.ts';
import { leaveOf } from '#service/areas/hr/leave/leave.ts';
import { tasksOf } from '#service/areas/work/work-records.ts';
import { accountsIn } from '#service/directory/accounts.ts';
import { membersOf, onBehalfOf, saveMember } from '#service/directory/members.ts';
import { sampleId } from '#service/sample/ids.ts';
import { samplePerson } from '#service/sample/people.ts';
import { INBOX } from '#tests/support/areas/support-desk.ts';
import { button } from '#tests/support/controls.ts';
import { prepareVisits } from '#tests/support/visits.ts';

const { url, newVisitor, company } = prepareVisits();

/**
 * The keys are those of the sample people. Three of them get the same name, so a page can tell
 * them apart only by something else, such as the mail address. Both Arabic names begin with a
 * given name of two words.
 */
const NAMES = {
  employee: 'عبد الرحمن خالد سالم المطيري',
  finance: 'عبد الله ناصر',
  manager: 'Priya Nasser',
  hr: 'Mohammed Ali',
  support: 'Mohammed Ali',
  restricted: 'Mohammed Ali',
} as const;

test('people are greeted and found by their whole given name, and namesakes are told apart', async () => {
  await company().store.transaction(() => {
    for (const [key, name] of Object.entries(NAMES)) {
      const accounts = accountsIn(company());
      const { accountId } = samplePerson(key as keyof typeof NAMES);
      // The account is read and spread first, so that saving changes the name and keeps its other
      // fields.
      accounts.save({ ...accounts.get(accountId), name });
    }
  });
  const greeted = await newVisitor({ as: 'employee', language: 'ar' });
  await greeted.goto(url('/app/sample/home'));
  // The anchors and the isolating marks around the name make this exact: the first word alone, or
  // all four words of the full name, would not match.
  await greeted.getByRole('heading', { name: /^أهلًا، \u2068عبد الرحمن\u2069$/ }).waitFor();

  const page = await newVisitor({ as: 'owner' });
  await page.goto(url('/app/sample/work'));
  const line = page.getByRole('textbox', { name: 'Quick add task' });
  // Returns a function, so that each poll reads the store afresh. Until the task exists the result
  // is undefined and the poll goes on.
  const assigneeOf = (name: string) => () => tasksOf(company()).where({ name })[0]?.assignee_ids;
  // The mention joins the two words that the stored name keeps apart, and must still find it. The
  // task is then looked up as the words before the @, so neither the mention nor the word after it
  // may stay in its name.
  await line.fill('مراجعة الرسومات @عبدالله غدًا');
  await page.locator('.wk-quick-add').getByText('@عبد الله ناصر').waitFor();
  await line.press('Enter');
  await expect.poll(assigneeOf('مراجعة الرسومات')).toEqual([samplePerson('finance').memberId]);

  await line.fill('Review drawings @mohammed');
  await page.getByText('Which “mohammed” do you mean?').waitFor();
  // Enter with the question still open has to raise the same question as an alert instead of
  // picking one of the three.
  await line.press('Enter');
  await page.getByRole('alert').getByText('Which “mohammed” do you mean?').waitFor();
  const oneOf = (key: string) => page.getByRole('button', { name: new RegExp(`${key}@sample`) });
  await oneOf('support').click();
  // A second choice replaces the first: the stored list below holds this member alone, not both.
  await oneOf('restricted').click();
  await line.press('Enter');
  await expect.poll(assigneeOf('Review drawings')).toEqual([samplePerson('restricted').memberId]);

  await line.fill('Order tiles @mohammed');
  await oneOf('restricted').click();
  // Kept from before the removal, both to build the removed state and to restore the member
  // afterwards.
  const chosen = membersOf(company()).get(samplePerson('restricted').memberId);
  await company().store.transaction(() => saveMember(company(), { ...chosen, status: 'removed' }));
  // The choice was made while the member still belonged to the company, so it is out of date when
  // the line is sent. The line must then be refused and the person no longer offered.
  await line.press('Enter');
  await page.getByText(/restricted@sample.example.* has left the company/).waitFor();
  expect(await oneOf('restricted').count()).toBe(0);
  await oneOf('hr').click();
  await line.press('Enter');
  await expect.poll(assigneeOf('Order tiles')).toEqual([samplePerson('hr').memberId]);
  await company().store.transaction(() => saveMember(company(), chosen));

  await line.fill('Call back @mohammed');
  await oneOf('hr').click();
  // The same mention in a new text asks again. A choice made for the line before must not be
  // carried over, hence no pressed button.
  await line.fill('Order paper @mohammed');
  await page.getByText('Which “mohammed” do you mean?').waitFor();
  expect(await page.getByRole('button', { name: /^Mohammed Ali/, pressed: true }).count()).toBe(0);

  await button(page, 'New task').click();
  const assignee = page.getByRole('combobox', { name: 'Assignee' });
  // Being attached is enough here, because the entries of a closed list do not count as visible.
  await assignee.getByText(/Mohammed Ali · \u2068support@sample/).waitFor({ state: 'attached' });

  // Whoever took a conversation keeps the name that they had then.
  await page.goto(url(INBOX));
  // The account of support was renamed above, so the earlier name has to come from what was kept
  // with the conversation.
  await page.locator('.sup-row-handler', { hasText: 'Priya Nair' }).first().waitFor();

  const [waiting] = leaveOf(company()).where({ status: 'submitted' });
  const marina = customers.find(company(), sampleId('customer marina'));
  const owner = onBehalfOf(company(), samplePerson('owner').accountId);
  if (!waiting || !marina || !owner) throw new Error('The sample lacks what this asks for.');
  await company().store.transaction(() => {
    for (const key of ['hr', 'support'] as const) {
      const { accountId: userId } = samplePerson(key);
      // Copies one submitted request for two namesakes. The new id keeps the copies from
      // overwriting the original or each other.
      leaveOf(company()).save({ ...waiting, id: sampleId(`leave of ${key}`), userId });
    }
    // The copy goes without its id and gets another phone number, which leaves two customers of
    // the same name.
    const { id: _id, ...details } = marina;
    customers.create(owner, { ...details, phone: '+97150000222' });
  });
  await page.goto(url('/app/sample/people?tab=approvals'));
  for (const key of ['hr', 'support'])
    await page
      .getByRole('row', { name: `${key}@sample.example` })
      .first()
      .waitFor();

  // Both are reached at the address that the mail came from.
  await page.goto(
    url(`/app/sample/email/m/${sampleId('mailbox owner')}/t/${sampleId('mail thread lobby')}`),
  );
  await page.locator('.mb-card').getByLabel('More actions').last().click();
  await page.getByRole('menuitem', { name: 'Find the customer' }).click();
  await page.getByText(/Marina Bay Hotels · \u2068\+97150000222/).waitFor();

  // The meetings' panel lies over the pages, outside of their workspace.
  await page.goto(url('/app/sample/meetings'));
  await button(page, 'Start or plan a meeting').click();
  await button(page, 'New meeting').click();
  await page.getByText(/Mohammed Ali · \u2068support@sample/).waitFor();
});
