/*
 * Adds sample projects with their teams, milestones and posted updates. The table holds days
 * relative to the company's today, which are turned into calendar days as records are created. For
 * each project the record comes first, then its milestones, then its updates, since both need the
 * created project. The first team member acts as the author throughout, set back in time to suit
 * each step. Ids are derived from the keys, so tasks elsewhere can point to a project or milestone
 * without looking it up.
 */
import { addDays } from '#contracts/calendar-days.ts';
import type { ProjectHealth } from '#contracts/work/work.ts';
import { BLANK_PROJECT, postUpdate } from '#service/areas/work/projects/project-changes.ts';
import { milestones, type Project, projects } from '#service/areas/work/work-records.ts';
import { companyDay } from '#service/directory/company-day.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { SAMPLE_OFFICE_ID, sampleId } from '#service/sample/ids.ts';
import { type SampleKey, sampleActor, samplePerson } from '#service/sample/people.ts';

interface SampleProject {
  name: string;
  description: string;
  /**
   * Active unless given.
   */
  status?: Project['status'];
  /**
   * Sets both the time of creation and the start day.
   */
  daysAgo: number;
  /**
   * Left out, the project has no due day; 0 would mean today.
   */
  dueIn?: number;
  /** The first one owns it. */
  team: [SampleKey, ...SampleKey[]];
  /** The customer has the project's key. */
  isForCustomer?: boolean;
  /**
   * The key of a room in the sample office.
   */
  room?: string;
  /**
   * The key becomes the milestone's id without the project's key in it, so it must be unique
   * across all projects here. Task stories refer to it by this key. A negative dueIn lies in the
   * past, and isDone left out means open.
   */
  milestones?: Record<string, [name: string, dueIn: number, isDone?: boolean]>;
  /**
   * Write them from oldest to newest, as they are posted in this order.
   */
  updates?: [daysAgo: number, health: ProjectHealth, body: string][];
}

/**
 * The entries cover different stages: projects under way, one completed, one archived, and a new
 * one with neither customer nor due day. A key is also used to find the project's stories,
 * customer and deal, so renaming it here alone breaks those links.
 */
const PROJECTS: Record<string, SampleProject> = {
  marina: {
    name: 'Marina Bay lobby redesign',
    description: 'A new reception, lounge and lighting, built while the hotel stays open.',
    daysAgo: 60,
    dueIn: 38,
    team: ['manager', 'owner', 'employee', 'sales', 'finance', 'restricted'],
    isForCustomer: true,
    room: 'design-studio',
    milestones: {
      concept: ['Concept approved', -12, true],
      drawings: ['Working drawings', 9],
      handover: ['Hand-over', 38],
    },
    updates: [
      [16, 'on_track', 'The hotel chose the second concept, with the long stone desk.'],
      [9, 'on_track', 'The survey is done: the ceiling is 20 cm higher than on the old plans.'],
      [
        1,
        'at_risk',
        'The marble supplier is closed until Monday, which holds up the floor. Lighting is ready for approval, and the desk drawings are nearly done.',
      ],
    ],
  },
  oasis: {
    name: 'تجهيز المقر الجديد لمجموعة الواحة',
    description: 'تأثيث ثلاثة طوابق لستين موظفًا، مع قاعات الاجتماعات واللوحات الإرشادية.',
    daysAgo: 35,
    dueIn: 55,
    team: ['admin', 'manager', 'employee', 'finance', 'hr'],
    isForCustomer: true,
    room: 'olive-room',
    milestones: { plans: ['اعتماد المخططات', -6, true], furniture: ['توريد الأثاث', 24] },
    updates: [[3, 'on_track', 'اعتمد العميل مخططات الطوابق الثلاثة، وننتظر عروض أسعار الأثاث.']],
  },
  saffron: {
    name: 'Saffron Café second branch',
    description: '42 seats inside and 18 on the terrace, to open before the season.',
    daysAgo: 20,
    dueIn: 21,
    team: ['sales', 'manager', 'employee'],
    isForCustomer: true,
    milestones: { permit: ['Terrace permit', -3], opening: ['Opening day', 21] },
    updates: [[11, 'off_track', 'The municipality wants a new terrace plan before it decides.']],
  },
  northlight: {
    name: 'Northlight Clinics refit',
    description: 'Eighteen treatment rooms, one after the other, outside opening hours.',
    daysAgo: 112,
    dueIn: 50,
    team: ['employee', 'manager', 'support', 'admin'],
    isForCustomer: true,
    milestones: {
      ground: ['Ground floor reopened', -30, true],
      first: ['First floor reopened', 44],
    },
    updates: [[4, 'on_track', 'Twelve rooms are back in use. Two more follow each fortnight.']],
  },
  showroom: {
    name: 'Our own showroom',
    description: 'A corner of the studio where clients can touch the materials.',
    daysAgo: 2,
    team: ['owner'],
  },
  ufuq: {
    name: 'مكتبة مدارس الأفق',
    description: 'مكتبة وركن للقراءة للمرحلة الابتدائية.',
    status: 'completed',
    daysAgo: 90,
    dueIn: -25,
    team: ['manager', 'hr', 'employee'],
    isForCustomer: true,
  },
  fair: {
    name: 'Stand at the design fair',
    description: 'Dropped when the fair moved to next year.',
    status: 'archived',
    daysAgo: 140,
    team: ['sales', 'owner'],
  },
};

export function addSampleProjects(company: CompanyContext): void {
  const today = companyDay(company);
  for (const [key, sample] of Object.entries(PROJECTS)) {
    const { name, description, status = 'active', daysAgo, dueIn, team, room } = sample;
    // Creation is dated to the project's age, so marina was created 60 days ago by its manager
    // and, due in 38, spans 98 days.
    const owner = sampleActor(company, team[0], { daysAgo });
    // The blank project supplies defaults and must stay first, because the fields after it
    // override them. The customer and deal ids, like the world and room ids, are added in pairs or
    // not at all.
    const project = projects.create(owner, {
      ...BLANK_PROJECT,
      id: sampleId(`project ${key}`),
      name,
      description,
      status,
      starts_on: addDays(today, -daysAgo),
      due_on: dueIn === undefined ? null : addDays(today, dueIn),
      members: team.map((who, index) => ({
        id: samplePerson(who).memberId,
        role: index === 0 ? 'owner' : 'member',
      })),
      ...(sample.isForCustomer && {
        customer_id: sampleId(`customer ${key}`),
        deal_id: sampleId(`deal ${key}`),
      }),
      ...(room && { world_id: SAMPLE_OFFICE_ID, room_id: room }),
    });
    // The dueIn here is the milestone's and hides the project's. Milestones are created by the
    // same actor, so they are as old as the project itself.
    for (const [milestone, [name, dueIn, isDone]] of Object.entries(sample.milestones ?? {})) {
      milestones.create(owner, {
        id: sampleId(`milestone ${milestone}`),
        name,
        status: isDone ? 'completed' : 'open',
        project_id: project.id,
        description: null,
        due_on: addDays(today, dueIn),
      });
    }
    // Here daysAgo is the age of the update, not of the project, so each one gets an actor with
    // its own time.
    for (const [daysAgo, health, body] of sample.updates ?? []) {
      postUpdate(sampleActor(company, team[0], { daysAgo }), project, { health, body });
    }
  }
}
