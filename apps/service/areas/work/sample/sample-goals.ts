/*
 * Adds sample goals with their objectives and key results. The table nests the three levels, and
 * the loops walk it from the top down because each child stores the id of the parent just created.
 * Everything under a goal is created by the goal's owner.
 */
import { addDays } from '#contracts/calendar-days.ts';
import { goals, keyResults, objectives } from '#service/areas/work/goals/goals.ts';
import { companyDay } from '#service/directory/company-day.ts';
import type { CompanyContext } from '#service/frame/context.ts';
import { sampleId } from '#service/sample/ids.ts';
import { type SampleKey, sampleActor, samplePerson } from '#service/sample/people.ts';

interface SampleGoal {
  name: string;
  owner: SampleKey;
  dueIn: number;
  /**
   * Keyed by the objective's name. A result without a unit is measured as a count.
   */
  objectives: Record<string, [name: string, current: number, target: number, unit?: string][]>;
}

/**
 * The goals differ in stage: two are due ahead with results short of their targets, while team was
 * due ten days ago with its 2 of 2 reached.
 */
const GOALS: Record<string, SampleGoal> = {
  hotels: {
    name: 'Become the first choice of hotels',
    owner: 'owner',
    dueIn: 120,
    objectives: {
      'Win new hotel clients': [
        ['Signed agreements', 3, 5],
        ['Proposals sent', 11, 15],
      ],
      'Be recommended': [['Clients who would recommend us', 82, 90, '%']],
    },
  },
  punctual: {
    name: 'تسليم كل مشروع في موعده',
    owner: 'manager',
    dueIn: 75,
    objectives: {
      'تقليل تأخر التوريد': [
        ['موردون باتفاقيات سنوية', 2, 6],
        ['طلبيات وصلت في موعدها', 68, 95, '%'],
      ],
    },
  },
  team: {
    name: 'Grow the design team',
    owner: 'hr',
    dueIn: -10,
    objectives: { 'Hire before the season': [['Designers hired', 2, 2]] },
  },
};

export function addSampleGoals(company: CompanyContext): void {
  const status = 'active';
  for (const [key, sample] of Object.entries(GOALS)) {
    // Set 80 days back, before the earliest due day, so team had 70 days from its creation to its
    // due day.
    const actor = sampleActor(company, sample.owner, { daysAgo: 80 });
    const goal = goals.create(actor, {
      id: sampleId(`goal ${key}`),
      name: sample.name,
      status,
      owner_id: samplePerson(sample.owner).memberId,
      due_on: addDays(companyDay(company), sample.dueIn),
    });
    for (const [name, results] of Object.entries(sample.objectives)) {
      // Only the goal gets an id derived from its key; objectives and key results are linked by
      // the id that create returns.
      const objective_id = objectives.create(actor, { name, status, goal_id: goal.id }).id;
      for (const [name, current, target, unit = 'count'] of results) {
        keyResults.create(actor, { name, status, objective_id, current, target, unit });
      }
    }
  }
}
