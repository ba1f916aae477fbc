/*
 * Connects the framed editor to its console by messages. The hook announces that it is ready, then
 * turns each load message into a source for the creator, or into the invalid state. Saving goes
 * the other way as a request that waits for its reply, and thumbnails are taken with the capture
 * function that the editor has registered.
 */
import { useEffect, useState } from 'react';
import type { AvatarAppearance } from '#contracts/office/appearance.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import { avatarAppearanceSchema } from '#rules/avatar/appearance.ts';
import type { CapturePortrait, CreatorSource } from '#world/character-creator/creator-source.ts';
import { failureText } from '#world/vocabulary/failure-text.ts';
import {
  listenStudioMessages,
  postStudioMessage,
  requestStudioReply,
  type StudioMessage,
} from '#world/vocabulary/studio-bridge.ts';

const THUMBNAIL_PX = 512;

/**
 * The source and its load number exist only while editing, so a reader has to check the state
 * first.
 */
type Studio =
  | { state: 'waiting' }
  | { state: 'invalid' }
  | { state: 'editing'; source: CreatorSource; load: number };

/** The conversation with the console around the frame, and what it has asked to be shown. */
export function useStudioConsole(): Studio {
  const [studio, setStudio] = useState<Studio>({ state: 'waiting' });

  useEffect(() => {
    // Kept in the effect and not in state: registering a capture needs no render, and the listener
    // below still reads the latest one.
    let capture: CapturePortrait | undefined;
    let loads = 0;
    const registerCapture = (offered: CapturePortrait) => {
      capture = offered;
    };

    function load({ appearance, language, title }: StudioMessage) {
      // On a failed parse data is undefined, so a malformed recipe ends in the invalid state and
      // doesn't throw inside the listener.
      const initial = avatarAppearanceSchema.safeParse(appearance).data;
      if (!initial) {
        setStudio({ state: 'invalid' });
        postStudioMessage({ type: 'studio:error', message: 'Invalid character recipe.' });
        return;
      }
      // Anything other than "ar", a missing language included, becomes "en".
      usePreferences.setState({ language: language === 'ar' ? 'ar' : 'en' });
      const source = { initial, title: String(title ?? ''), registerCapture, save };
      setStudio({ state: 'editing', source, load: ++loads });
    }

    const stop = listenStudioMessages((message) => {
      if (message.type === 'studio:character-load') load(message);
      if (message.type === 'studio:thumbnail') void sendThumbnail(message, capture);
    });
    // Sent after the listener is in place, so that a load message sent in answer isn't missed.
    postStudioMessage({ type: 'studio:ready', kind: 'character' });
    return stop;
  }, []);

  return studio;
}

/**
 * The fresh id ties the reply to this request, so two saves under way can't take each other's
 * answer. Unless ok is exactly true the promise rejects, which is how the creator learns of the
 * failure.
 */
async function save(appearance: AvatarAppearance): Promise<void> {
  const requestId = crypto.randomUUID();
  const answer = await requestStudioReply(
    { type: 'studio:character-save', requestId, appearance },
    (reply) => reply.type === 'studio:saved' && reply.requestId === requestId,
  );
  if (answer.ok !== true) throw new Error(String(answer.message ?? ''));
}

async function sendThumbnail({ requestId }: StudioMessage, capture?: CapturePortrait) {
  try {
    // Thrown inside the try, so a request that comes before a capture is registered is answered
    // with an error under its own requestId.
    if (!capture) throw new Error('The preview is still loading.');
    const dataUrl = await capture(THUMBNAIL_PX);
    postStudioMessage({ type: 'studio:thumbnail-result', requestId, dataUrl });
  } catch (failure) {
    postStudioMessage({ type: 'studio:error', requestId, message: failureText(failure) });
  }
}
