/*
 * Announces an arriving visitor with a short banner and a chime while the visitors' page is not
 * open. An arrival event first has to pass the alert mode and a quiet period; then the visitor is
 * fetched, and that record decides whether a banner is due. The hook holds the visitor on show,
 * and the component renders it and leads to the visit on a click.
 */
import { X } from 'lucide-react';
import { useRef } from 'react';
import type { WebsiteVisitor } from '#contracts/support/website-visitors.ts';
import { useFleeting } from '#core/async/use-fleeting.ts';
import { IconButton } from '#core/kit/overlay/buttons.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { playSupportChime } from '#core/support-presence/support-bell.ts';
import { countryName } from '#rules/texts/formats.ts';
import { useSupportVisitorEvents } from '#support/live/stream-hooks.ts';
import { TwoLines } from '#support/parts/text-parts.tsx';
import { useSupportApi } from '#support/support-api.ts';
import { useSupportText } from '#support/support-texts.ts';
import { useVisitorAlerts } from './use-visitor-alerts.ts';
import { shortAddress } from './visitor-formats.ts';
import { Flag } from './visitor-parts.tsx';

const SHOWN_MS = 10_000;
const QUIET_MS = 20_000;

interface BannerProps {
  /** Tracking is on. */
  enabled: boolean;
  /** The visitors' page is open. */
  watching: boolean;
}

export function VisitorArrivalBanner({ enabled, watching }: BannerProps) {
  const { s, language } = useSupportText();
  const { go } = useWorkspace();
  const [visitor, hide] = useArrival({ enabled, watching });
  // `watching` is checked here as well as in the hook, so a banner already up disappears when the
  // visitors' page opens.
  if (!visitor || watching) return null;

  const country = countryName(visitor.country, language);
  const kind = visitor.visitNumber === 1 ? 'viArrived' : 'viReturned';
  return (
    <div className="sup-arrival" role="status">
      <button
        type="button"
        className="sup-visitor"
        onClick={() => {
          // Opening the page only suppresses the banner; without hiding it, it could come back if
          // the page is left before its time is up.
          hide();
          go(`support/visitors/${visitor.id}`);
        }}
      >
        <Flag country={visitor.country} />
        <TwoLines
          first={<b>{country ? s(`${kind}From`, { country }) : s(kind)}</b>}
          second={visitor.pageTitle || shortAddress(visitor.pageUrl) || visitor.widget.name}
        />
      </button>
      <IconButton size="sm" label={s('close')} icon={<X />} onClick={hide} />
    </div>
  );
}

function useArrival({ enabled, watching }: BannerProps) {
  const api = useSupportApi();
  const { mode } = useVisitorAlerts(useWorkspace().organizationId, enabled);
  const [arrived, show] = useFleeting<WebsiteVisitor>(SHOWN_MS);
  // A ref, because handlers need the newest value at once and no rendering depends on it. Minus
  // infinity lets the first arrival through.
  const lastAt = useRef(Number.NEGATIVE_INFINITY);

  useSupportVisitorEvents(async ({ event, visitId }) => {
    const before = lastAt.current;
    if (event !== 'arrived' || watching || !mode || mode === 'off') return;
    // After an arrival at 0 s, one at 12 s is dropped and one at 20 s passes.
    if (Date.now() - before < QUIET_MS) return;
    // Claimed before the fetch, so that a second arrival during the wait is already held back and
    // cannot ring as well.
    lastAt.current = Date.now();
    // A missed banner is not worth an error message.
    const [result] = await Promise.allSettled([api.visitors.get(visitId)]);
    if (result.status === 'rejected') return;
    const { visitor } = result.value;
    if (visitor.online && (mode === 'all' || visitor.visitNumber === 1)) {
      show(visitor);
      playSupportChime(`visit:${visitId}`);
    } else {
      // A visitor who has left or does not fit the mode caused no banner, so the claim is undone
      // and the next arrival is not silenced by it.
      lastAt.current = before;
    }
  }, enabled);

  return [arrived, () => show(null)] as const;
}
