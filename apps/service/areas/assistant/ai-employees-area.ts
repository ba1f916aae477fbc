import type { Area } from '#service/frame/area.ts';
import { mountEmployeeRoutes } from './employees/employee-routes.ts';
import { startingWork } from './employees/employment.ts';
import { addSampleEmployees } from './employees/sample-employees.ts';
import { mountOffice } from './office/office-routes.ts';

/** Apart from the assistant's area, since support's sample gives these employees work. */
export const aiEmployeesArea: Area = {
  name: 'ai-employees',
  jobs: [startingWork],
  mount(host) {
    mountEmployeeRoutes(host);
    mountOffice(host);
  },
  addSample: addSampleEmployees,
};
