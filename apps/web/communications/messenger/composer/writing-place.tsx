import { useMessengerText } from '#communications/messenger/messenger-texts.ts';
import { MessageComposer } from './message-composer.tsx';
import type { MessageComposerProps } from './use-composer.ts';

/** Below the messages: the composer or, without the right to write, a sentence. */
export function WritingPlace(props: MessageComposerProps) {
  const t = useMessengerText();
  if (!props.engine.isReadOnly) return <MessageComposer {...props} />;
  return <p className="app-chat-read-only">{t('readOnly')}</p>;
}
