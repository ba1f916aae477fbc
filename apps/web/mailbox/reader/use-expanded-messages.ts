/*
 * Keeps the ids of the open cards and adds incoming messages as the list changes.
 */
import { useState } from 'react';
import type { MailMessage } from '#contracts/mailbox/mail.ts';

/** Those unread and the last one; then also whatever arrives while the thread is open. */
export function useExpandedMessages(messages: MailMessage[]) {
  const [expanded, setExpanded] = useState(() =>
    messages.filter((one) => one.unread || one === messages.at(-1)).map(({ id }) => id),
  );
  const [known, setKnown] = useState(messages);
  // Set during render, so React renders again at once. Without `setKnown` the lists would stay
  // different and this would loop. Outgoing arrivals stay closed.
  if (known !== messages) {
    const arrived = messages.filter(
      ({ id, outgoing }) => !outgoing && !known.some((one) => one.id === id),
    );
    setKnown(messages);
    setExpanded([...expanded, ...arrived.map(({ id }) => id)]);
  }
  const toggle = (id: string) =>
    setExpanded((was) => (was.includes(id) ? was.filter((one) => one !== id) : [...was, id]));
  return { expanded, toggle };
}
