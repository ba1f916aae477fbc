import { OfficePlan } from '#content/offices/plan/office-plan.ts';

/** A floor to build on, and nothing else. */
export function empty(): OfficePlan {
  const office = new OfficePlan({ finish: 'vkOak', backdrop: 'sage-cloudscape' });
  const floor = office.floor('ground', { name: 'Ground floor', size: [20, 16] });
  office.entrance(floor.at(10, 8));
  return office;
}
