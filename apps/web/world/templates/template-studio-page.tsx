/*
 * Waits in a frame for the parent to send a template, checks it and opens an editing session for
 * it. The hook holds the state, from waiting to loaded or failed, and each later load message
 * replaces it. Failures are both shown here and posted back.
 */
import { useEffect, useState } from 'react';
import { EntryLoading } from '#core/entry/entry-loading.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { LazyPage, lazyPage } from '#core/routes/lazy-page.tsx';
import { WorldSerializer } from '#rules/office/format/world-codec.ts';
import { FrameMessage } from '#world/frame-message.tsx';
import { useBuilderText } from '#world/vocabulary/builder-texts.ts';
import { failureText } from '#world/vocabulary/failure-text.ts';
import {
  listenStudioMessages,
  postStudioMessage,
  type StudioMessage,
} from '#world/vocabulary/studio-bridge.ts';
import type { LoadedTemplate } from './studio-link.ts';

const TemplateStudioSession = lazyPage<'TemplateStudioSession', { template: LoadedTemplate }>(
  () => import('./template-studio-session.tsx'),
  'TemplateStudioSession',
);

type Studio =
  | { state: 'waiting' }
  | { state: 'failed'; message: string }
  | { state: 'loaded'; template: LoadedTemplate };

/** The editor of office templates that the operators' console shows in a frame. */
export function TemplateStudioFrame() {
  const { b } = useBuilderText();
  const studio = useConsoleLoads();

  // Without a frame, a window is its own parent. The check follows the hooks, as React needs them
  // called in the same order at each render.
  if (window.parent === window) {
    return <FrameMessage>{b('openFromConsole')}</FrameMessage>;
  }
  if (studio.state === 'failed') return <FrameMessage role="alert">{studio.message}</FrameMessage>;
  if (studio.state === 'waiting') return <EntryLoading />;
  // The nonce as key gives each load a fresh session, even when the same template is sent again.
  return (
    <LazyPage>
      <TemplateStudioSession key={studio.template.nonce} template={studio.template} />
    </LazyPage>
  );
}

function useConsoleLoads(): Studio {
  const [studio, setStudio] = useState<Studio>({ state: 'waiting' });

  useEffect(() => {
    let loads = 0;

    function load({ snapshot, language, title, readOnly, mode }: StudioMessage) {
      try {
        // The snapshot is deserialized first, so a document that fails leaves the language and the
        // count of loads as they were. A missing one becomes null, because JSON.stringify gives no
        // text for undefined.
        const template = {
          snapshot: WorldSerializer.deserialize(JSON.stringify(snapshot ?? null)),
          title: String(title ?? ''),
          readOnly: Boolean(readOnly),
          mode: String(mode ?? ''),
          nonce: ++loads,
        };
        // Every value other than 'ar' means English.
        usePreferences.setState({ language: language === 'ar' ? 'ar' : 'en' });
        setStudio({ state: 'loaded', template });
      } catch (failure) {
        const message = failureText(failure);
        // This also replaces a template that was already open, and so ends its session.
        setStudio({ state: 'failed', message });
        postStudioMessage({ type: 'studio:error', message });
      }
    }

    const stop = listenStudioMessages((message) => {
      if (message.type === 'studio:load') load(message);
    });
    // Sent only after the listener stands, or a load message sent in reply could be missed.
    postStudioMessage({ type: 'studio:ready', kind: 'template' });
    return stop;
  }, []);

  return studio;
}
