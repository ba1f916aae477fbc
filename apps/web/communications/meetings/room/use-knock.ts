import { useMeetingText } from '#communications/meetings/meeting-texts.ts';
import { usePanel } from '#communications/meetings/session/panel-context.ts';

/** The first person at the door. A guest types their own name, so it never stands alone. */
export function useKnock(): { id: string; line: string } | null {
  const text = useMeetingText();
  const people = usePanel().detail.data?.participants;
  const person = people?.find(({ admission }) => admission === 'waiting');
  if (!person) return null;
  const { id, name = '', role } = person;
  return { id, line: text(role === 'guest' ? 'cmGuestAsksToJoin' : 'cmAsksToJoin', { name }) };
}
