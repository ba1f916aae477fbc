import type { Area } from '#service/frame/area.ts';
import { timestamp } from '#service/frame/clock.ts';
import { requires } from '#service/frame/route.ts';
import { sampleId } from '#service/sample/ids.ts';
import { sampleActor, samplePerson } from '#service/sample/people.ts';
import { departments } from './departments.ts';
import { invitationRoutes } from './invitation-routes.ts';
import { INVITATION_LIFETIME_MS, mailLink } from './invitations.ts';
import { joinRoutes } from './join-routes.ts';
import { memberList } from './member-list.ts';

const SAMPLE_DEPARTMENTS = ['Design Studio', 'Sales', 'Finance', 'الموارد البشرية', 'خدمة العملاء'];

export const membersArea: Area = {
  name: 'members',
  recordKinds: [departments],

  mount({ api, company }) {
    api.route('/product/auth', joinRoutes());
    company.route('/members/invitations', invitationRoutes());
    company.get('/members', requires('people.read', 'people.admin'), (c) =>
      c.json(memberList(c.var)),
    );
  },

  addSample(company) {
    const hr = sampleActor(company, 'hr', { daysAgo: 300 });
    for (const name of SAMPLE_DEPARTMENTS) {
      departments.create(hr, { id: sampleId(`department ${name}`), name, status: 'active' });
    }
    mailLink(company, {
      id: sampleId('invitation karim'),
      memberId: sampleId('member karim'),
      email: 'karim.mansour@sample.example',
      name: 'Karim Mansour',
      role: 'employee',
      inviterName: samplePerson('owner').name,
      outcome: null,
      expiresAt: timestamp(company.clock, INVITATION_LIFETIME_MS),
      tokenDigests: [],
    });
  },
};
