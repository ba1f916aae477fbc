// Put before the real application, so that its journeys can measure what really arrives and stays.
import { leftovers, soundEnergyHeard } from './media/census.ts';
import { unplug } from './media/plugs.ts';

const probes = { leftovers, soundEnergyHeard, unplug };

declare global {
  var meetingProbes: typeof probes;
}

globalThis.meetingProbes = probes;
