import { OfficePlan } from '#content/offices/plan/office-plan.ts';
import { firstFloor } from './first-floor.ts';
import { groundFloor } from './ground-floor.ts';
import { lifts, STOREYS } from './lifts.ts';
import { secondFloor } from './second-floor.ts';

const FURNISH = { ground: groundFloor, first: firstFloor, second: secondFloor };

/** Three floors: guests and gatherings below, the teams in the middle, calm and a terrace on top. */
export function headquarters(): OfficePlan {
  const office = new OfficePlan({ finish: 'vkTerrazzo', backdrop: 'sage-cloudscape' });
  for (const storey of STOREYS) {
    const floor = office.floor(storey.id, { name: storey.name[0], size: [26, 19] });
    FURNISH[storey.id](floor, office);
    lifts(office, floor, storey);
  }
  return office;
}
