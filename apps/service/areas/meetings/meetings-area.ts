import type { Area } from '#service/frame/area.ts';
import { requires } from '#service/frame/route.ts';

export const meetingsArea: Area = {
  name: 'meetings',
  mount({ company }) {
    // The dashboard polls this for ringing calls. Nothing can start a meeting yet.
    company.get('/communications/meetings', requires('communications.read'), (c) => c.json([]));
  },
};
