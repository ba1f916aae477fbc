/*
 * Answers what waits for the asker's approval, putting requests from the service's areas and the
 * assistant's own pending actions into one list of names.
 */
import { approvalsFor } from '#service/areas/assistant/approvals.ts';
import {
  type AssistantSkill,
  paragraphs,
  plainName,
  replyList,
} from '#service/records/assistant-help.ts';
import { OWN, words } from '#service/records/wish.ts';

export const listWaiting: AssistantSkill = {
  tool: 'list_waiting_for_me',
  needs: 'ai.read',
  subject: words('wait waiting approve approval ينتظرني موافقة موافقات موافقتي'),
  knows: words('open pending need today بانتظار ينتظر تنتظر اليوم', OWN),
  answer(asker, { say, says }) {
    // "What am I waiting for?" is what others have not done yet.
    if (says(words('i')) && says(words('waiting'))) return undefined;
    // Areas without approvals add nothing, and what the asker requested is left out even if a
    // source returns it.
    const requests = asker.areas
      .flatMap((area) => area.approvals ?? [])
      .flatMap((source) => source.waitingFor(asker))
      .filter(({ requestedBy }) => requestedBy !== asker.account.id);
    // Pending actions that the asker can see but not decide do not count as waiting for them.
    const actions = approvalsFor(asker, { status: 'pending' }).filter(({ canDecide }) => canDecide);
    const names = [...requests.map(({ name }) => name), ...actions.map(({ summary }) => summary)];
    if (names.length === 0)
      return {
        text: say('I found nothing that waits for your approval.', 'لم أجد ما ينتظر موافقتك.'),
      };
    return {
      text: paragraphs(
        say('Waiting for your approval:', 'بانتظار موافقتك:'),
        replyList(names.map(plainName)),
      ),
    };
  },
};
