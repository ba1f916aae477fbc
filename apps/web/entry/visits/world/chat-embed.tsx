/*
 * Shows the website chat in an iframe inside a sheet and passes a pending handoff from the visitor
 * store into that frame. The frame reports by window message that it is ready; only then is the
 * handoff posted and cleared from the store. Where the view has no chat, a note takes the frame's
 * place.
 */
import { useEffect, useRef, useState } from 'react';
import { OverlaySheet } from '#core/kit/overlay/sheet.tsx';
import { chatAddressOf, visitorWorldStore } from '#entry/visits/visitor-world-store.ts';
import { useOfficeEntryText } from '#entry/visits/world-texts.ts';

/** The company's website chat, in a frame. */
export function OfficeChatEmbed() {
  const { o, language } = useOfficeEntryText();
  const chat = visitorWorldStore(({ view }) => view?.chat);
  // Another chat or language gives another address. The address is also ChatFrame's key, so the
  // readiness flag starts again at false with the new page.
  const address = chat && `${chatAddressOf(chat)}?embed=1&office=1&lang=${language}`;
  return (
    <OverlaySheet
      className="office-chat"
      size="sm"
      title={o('chatTitle')}
      closeLabel={o('chatClose')}
      onClose={() => visitorWorldStore.setState({ chatOpen: false })}
    >
      {address ? (
        <ChatFrame key={address} address={address} title={o('chatTitle')} />
      ) : (
        <p className="vk-note">{o('chatUnavailable')}</p>
      )}
    </OverlaySheet>
  );
}

function ChatFrame({ address, title }: { address: string; title: string }) {
  const frame = useRef<HTMLIFrameElement>(null);
  const [isReady, setIsReady] = useState(false);
  const handoff = visitorWorldStore(({ chatHandoff }) => chatHandoff);
  const { origin } = new URL(address);

  useEffect(() => {
    function hear(message: MessageEvent) {
      // The origin alone would also admit another window of the same site, and the source alone a
      // different page loaded in the frame.
      const isOurs = message.origin === origin && message.source === frame.current?.contentWindow;
      if (isOurs && message.data?.type === 'vk:embed-ready') setIsReady(true);
    }
    window.addEventListener('message', hear);
    return () => window.removeEventListener('message', hear);
  }, [origin]);

  useEffect(() => {
    // Runs again when either half arrives, so a handoff made before the frame is ready waits in
    // the store.
    if (!isReady || !handoff) return;
    const { id, ...opening } = handoff;
    const message = { type: 'vk:office-handoff', handoff: id, ...opening };
    frame.current?.contentWindow?.postMessage(message, origin);
    // Cleared once posted, or a later mount of the frame would send the same handoff again.
    visitorWorldStore.setState({ chatHandoff: null });
  }, [isReady, handoff, origin]);

  return (
    <iframe
      ref={frame}
      src={address}
      title={title}
      allow="clipboard-write"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: Tab, which stays in the sheet, would pass it by
      tabIndex={0}
      data-autofocus
    />
  );
}
