import { Callout } from '#core/kit/overlay/callout.tsx';
import { PHONE_QUERY, useMediaQuery } from '#core/kit/styles/use-media-query.ts';
import { useVisitText } from '#entry/visits/visit-texts.ts';

/** No office opens on a phone: better said here than once the host has let somebody in. */
export function PhoneAdvice() {
  const { v } = useVisitText();
  return useMediaQuery(PHONE_QUERY) && <Callout tone="warning">{v('phoneAdvice')}</Callout>;
}
