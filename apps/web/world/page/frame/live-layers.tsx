import { useEffect, useState } from 'react';
import { CallsInOffice } from '#core/calls/calls-store.ts';
import { officeEventBuffer } from '#core/live/live-events.ts';
import { Overlay } from '#world/page/overlays/overlays.tsx';
import { WorldVoice } from '#world/page/voice/world-voice.tsx';
import type { LiveWorldEntry } from '#world/page/world-entry.ts';
import { useWorldClient, useWorldSession } from '#world/state/world-contexts.ts';

/** What only an office with other people in it has. */
export function LiveLayers({ entry }: { entry: LiveWorldEntry }) {
  const engine = useWorldClient();
  const session = useWorldSession();
  const hasOfficeNews = useHasOfficeNews();
  const { organizationId, worldId, guestToken } = entry;
  const office = { organizationId, worldId };

  if (session.mode === 'guest') {
    const { visitToken, visitId } = session;
    // Without a token voice would act for a member, whose cookies this browser may hold as well.
    const voiceToken = visitToken ?? guestToken;
    return (
      <>
        {voiceToken && <WorldVoice {...office} visitToken={voiceToken} />}
        {visitToken && visitId && <Overlay name="visitChat" props={{ visitToken, visitId }} />}
        {visitToken && <Overlay name="officeVisitor" props={{ ...office, visitToken }} />}
      </>
    );
  }

  if (session.mode !== 'member' || guestToken) return null;
  const { id: userId, name } = session.member.me.user;
  const onOpenPath = (path: string) => location.assign(path);
  return (
    <>
      <WorldVoice {...office} />
      <CallsInOffice />
      <Overlay name="enterVr" props={{ ...office, engine, me: { userId, name }, onOpenPath }} />
      {hasOfficeNews && <Overlay name="officeHostRequests" props={office} />}
    </>
  );
}

/** Most members never meet a visitor or an event: that code is fetched with the first word of one. */
function useHasOfficeNews(): boolean {
  const [hasNews, setHasNews] = useState(false);
  useEffect(() => {
    const check = () => officeEventBuffer.length > 0 && setHasNews(true);
    check();
    window.addEventListener('velkari:office', check);
    return () => window.removeEventListener('velkari:office', check);
  }, []);
  return hasNews;
}
