/*
 * Puts the record routes on the company's router when the area is mounted.
 */
import type { Area } from '#service/frame/area.ts';
import { serveRecords } from './record-routes.ts';

export const recordsArea: Area = {
  name: 'records',
  mount({ company }) {
    serveRecords(company);
  },
};
