import type { Area } from '#service/frame/area.ts';
import { addSampleWork } from './sample-work.ts';
import { projects, tasks } from './work-records.ts';

export const workArea: Area = {
  name: 'work',
  recordKinds: [projects, tasks],
  addSample: addSampleWork,
};
