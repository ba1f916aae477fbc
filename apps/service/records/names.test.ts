/*
 * Checks that the name of a record does not leak through the things it hangs on. Both tests start
 * a service with sample data, add things as the owner and compare what different sample people are
 * told. The first asks namedFor directly; the second signs people in and looks for the names in
 * the serialised answers.
 */
import { expect, test } from 'vitest';
import { MeetingInput } from '#contracts/communications/meeting-forms.ts';
import { startConversation } from '#service/areas/chat/conversations.ts';
import { addFile } from '#service/areas/files/files.ts';
import { createMeeting } from '#service/areas/meetings/new-meetings.ts';
import { ticketsOf } from '#service/areas/support/desk-records.ts';
import { addTask } from '#service/areas/work/tasks/task-changes.ts';
import { workOf } from '#service/areas/work/testing/work-client.ts';
import { projects } from '#service/areas/work/work-records.ts';
import { membersOf, onBehalfOf } from '#service/directory/members.ts';
import { customRolesOf } from '#service/directory/roles.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, samplePerson } from '#service/sample/people.ts';
import { COMPANY, startTestService, type TestService } from '#service/testing/test-service.ts';
import { allKinds, namedFor } from './readable-records.ts';

function memberIn(service: TestService, key: SampleKey) {
  const member = onBehalfOf(service, samplePerson(key).accountId);
  if (!member) throw new Error(`${key} is no member`);
  return member;
}

function planPrivately(service: TestService, title: string) {
  const startsAt = new Date(service.clock.now()).toISOString();
  const input = MeetingInput.parse({ title, type: 'team', startsAt, waitingRoom: true });
  return createMeeting(memberIn(service, 'owner'), input);
}

function foundGroup(service: TestService, title: string) {
  return startConversation(memberIn(service, 'owner'), { kind: 'group', title }, []).conversation;
}

test('whatever can hang on something else is named only to those who may read it', async () => {
  const service = await startTestService();
  const role = { id: 'nothing', key: 'nothing', name: 'Nothing', description: '', custom: true };
  customRolesOf(service).save({ ...role, permissions: [] });
  // The role grants no permission, so nothing excuses a name that this member would still get.
  membersOf(service).update(samplePerson('restricted').memberId, { role: role.id });
  // One of each thing that has a name without being a kind of record.
  const others = {
    meeting: planPrivately(service, 'Severance').id,
    ticket: ticketsOf(service).all()[0]?.id ?? '',
    conversation: foundGroup(service, 'Severance').id,
    mailbox: sampleId('mailbox owner'),
  };
  const words = service.areas.flatMap(({ names = {} }) => Object.keys(names));
  // An area that adds a word to its names fails here until others holds an example of it.
  expect(words.sort()).toEqual(Object.keys(others).sort());

  // A kind without sample records has no id to ask about and drops out.
  const things = allKinds(service)
    .map(({ noun, all }) => [noun, all(service)[0]?.id ?? ''])
    .concat(Object.entries(others))
    .filter(([, id]) => id) as [string, string][];
  const namedTo = (key: SampleKey) =>
    things.filter(([type, id]) => namedFor(memberIn(service, key), type, id));
  // The owner has to get every name, or the empty list below could come from ids that lead
  // nowhere.
  expect(namedTo('owner')).toEqual(things);
  expect(namedTo('restricted')).toEqual([]);
});

test('a task and its project keep the names of private files, meetings and projects', async () => {
  const service = await startTestService();
  const owner = memberIn(service, 'owner');
  const content = await service.store.transaction(() =>
    service.bytes.keep(Buffer.from('signed by both')),
  );
  // Its only reader is the owner, though it is linked to a project whose name the employee gets:
  // the link must not widen who learns the file's name.
  const file = addFile(owner, {
    name: 'Severance agreement.pdf',
    mimeType: 'application/pdf',
    content,
    readerIds: [owner.account.id],
    link: { type: 'projects', id: sampleId('project marina') },
  });
  const { id } = planPrivately(service, 'Severance terms');
  const task = addTask(owner, {
    name: 'Prepare the papers',
    project_id: sampleId('project marina'),
    attachments: [{ id: 'attached', file_id: file.id }],
    meeting_ids: [id],
  });
  const toldTo = async (key: SampleKey) => {
    const client = await service.signIn(key);
    const work = workOf(client);
    const projectId = task.project_id ?? '';
    // With allSettled a refused call does not end the round, and the other answers are still
    // searched.
    const answers = await Promise.allSettled([
      work.task(task.id),
      work.tasks({ projectId }),
      work.project(projectId),
      work.files(projectId),
      client.get(`${COMPANY}/company/records/tasks/${task.id}`),
    ]);
    return JSON.stringify(answers);
  };
  // Shows that the names do reach somebody who may read them, without which their absence for the
  // employee would prove nothing.
  expect((await toldTo('owner')).match(/Severance \w+/g)).toHaveLength(4);
  expect(await toldTo('employee')).not.toContain('Severance');
  const project = projects.find(service, task.project_id ?? '')?.name ?? '';
  expect(await toldTo('employee')).toContain(project);
  const toRestricted = await toldTo('restricted');
  // The task itself is readable here, so the project's name is missing because it is withheld, not
  // because every call was refused.
  expect(toRestricted).toContain(task.name);
  expect(toRestricted).not.toContain(project);
});
