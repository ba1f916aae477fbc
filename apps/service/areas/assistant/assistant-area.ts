/*
 * Plugs the assistant into the service as one area: it lists the background jobs and the one
 * skill, mounts the route groups on the host, and keeps the jobs of a person in step with
 * membership. A changed member is planned anew for the check-in and the briefing, while one who
 * leaves has the asking and reminding jobs cancelled.
 */
import { findEmployee } from '#service/areas/hr/staff.ts';
import { onBehalfOf } from '#service/directory/members.ts';
import type { Area } from '#service/frame/area.ts';
import { serveApprovals } from './approval-routes.ts';
import { briefing, planBriefing } from './chat/briefing.ts';
import { serveChat } from './chat/chat-routes.ts';
import { listWaiting } from './chat/waiting-skill.ts';
import { asking, planCheckin, reminding } from './checkin-asking.ts';
import { serveCheckins } from './checkins/checkin-routes.ts';
import { closingWeek, tellingManager } from './checkins/team-news.ts';
import { applyRetention, expiring } from './retention.ts';
import { addSampleAssistant } from './sample-assistant.ts';
import { serveSettings } from './settings-routes.ts';
import { serveVoice } from './voice/voice-routes.ts';

export const assistantArea: Area = {
  name: 'assistant',
  edition: 2,
  jobs: [briefing, asking, reminding, tellingManager, closingWeek, expiring],
  assistant: { skills: [listWaiting] },

  mount(host) {
    serveChat(host);
    serveApprovals(host);
    serveCheckins(host);
    serveVoice(host);
    serveSettings(host);
    host.events.on('memberChanged', ({ organizationId, accountId }) => {
      // Planning waits for a clock task with no delay, so it runs outside the event handler and
      // both lookups see the records as they stand by then. Whoever is not found is skipped.
      host.clock.after(0, () => {
        const company = { ...host, organizationId };
        const person = findEmployee(company, accountId);
        if (person) planCheckin(company, person);
        const member = onBehalfOf(company, accountId);
        if (member) planBriefing(member);
      });
    });
  },

  memberLeft(company, { accountId }) {
    asking.cancel(company, accountId);
    reminding.cancel(company, accountId);
  },

  setUpCompany: applyRetention,
  addSample: addSampleAssistant,
};
