import type { Area } from '#service/frame/area.ts';
import { recordRoutes } from './record-routes.ts';

export const recordsArea: Area = {
  name: 'records',
  mount({ company }) {
    company.route('/', recordRoutes());
  },
};
