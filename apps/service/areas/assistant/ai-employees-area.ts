import type { Area } from '#service/frame/area.ts';
import { serveEmployees } from './employees/employee-routes.ts';
import { startingWork } from './employees/employment.ts';
import { addSampleEmployees } from './employees/sample-employees.ts';
import { serveOffice } from './office/office-routes.ts';

/** Apart from the assistant's area, since support's sample gives these employees work. */
export const aiEmployeesArea: Area = {
  name: 'ai-employees',
  jobs: [startingWork],
  mount(host) {
    serveEmployees(host);
    serveOffice(host);
  },
  addSample: addSampleEmployees,
};
