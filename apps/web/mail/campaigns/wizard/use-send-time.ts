import { useState } from 'react';
import type { Campaign } from '#contracts/mail/campaigns/campaigns.ts';
import { useKeptState } from '#core/kit/forms/use-kept-state.ts';
import { utcToZoneLocal } from '#mail/kit/zone-time.ts';
import type { WallTime } from './timing-rules.ts';

interface Choice {
  when: WallTime;
  /** The schedule that stood there. */
  over: string | null;
}

/**
 * Of the campaign's schedule, unless somebody has chosen another time since. It stands beside the
 * draft, for only scheduling hands it to the service.
 */
export function useSendTime({ id, scheduledAt = null, timezone }: Campaign) {
  const [choice, choose] = useKeptState<Choice>(`campaign/${id}/when`);
  const zone = timezone || 'UTC';
  const [proposed] = useState(() => utcToZoneLocal(null, zone));
  const scheduled = scheduledAt ? utcToZoneLocal(scheduledAt, zone) : proposed;
  const isOvertaken = choice !== undefined && choice.over !== scheduledAt;
  const when = choice && !isOvertaken ? choice.when : scheduled;
  return {
    when,
    /** Somebody has scheduled it anew after a time was chosen here. */
    isOvertaken,
    setWhen: (chosen: WallTime) => choose({ when: chosen, over: scheduledAt }),
    forget: () => choose(undefined),
    /** Without a schedule, the time that it had is still proposed. */
    follow(changed: Campaign) {
      choose(changed.scheduledAt ? undefined : { when, over: null });
    },
  };
}
