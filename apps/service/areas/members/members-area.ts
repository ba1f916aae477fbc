import type { Area } from '#service/frame/area.ts';
import { timestamp } from '#service/frame/clock.ts';
import { requires } from '#service/frame/route.ts';
import { sampleId } from '#service/sample/ids.ts';
import { sampleActor, samplePerson } from '#service/sample/people.ts';
import { departments } from './departments.ts';
import { invitationRoutes } from './invitation-routes.ts';
import { INVITATION_LIFETIME_MS, invitationsOf, mailLink } from './invitations.ts';
import { joinRoutes } from './join-routes.ts';
import { memberList } from './member-list.ts';

const SAMPLE_DEPARTMENTS = ['Design Studio', 'Sales', 'Finance', 'الموارد البشرية', 'خدمة العملاء'];

const SAMPLE_INVITATION = {
  id: sampleId('invitation karim'),
  memberId: sampleId('member karim'),
  email: 'karim.mansour@sample.example',
  name: 'Karim Mansour',
  role: 'employee',
  inviterName: samplePerson('owner').name,
  outcome: null,
  tokenDigests: [],
};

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
  },

  // The outbox is empty after a restart, and a link cannot be read back from its digest.
  atSampleStart(company) {
    const invitation = invitationsOf(company).find(SAMPLE_INVITATION.id) ?? SAMPLE_INVITATION;
    if (invitation.outcome) return;
    const expiresAt = timestamp(company.clock, INVITATION_LIFETIME_MS);
    mailLink(company, { ...invitation, expiresAt });
  },
};
