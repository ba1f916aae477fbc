/*
 * Works out which ways lead from the viewer to a given member. `useReach` reads the session and
 * the office once per render and returns a function to call per member; that function uses no
 * hooks, so it can run inside a list. A closed way is undefined, by which `RowActions` knows to
 * drop the item.
 */
import { encoded } from '#contracts/calling/api-paths.ts';
import type { CompanyMember } from '#contracts/people/members.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { openDirectChat, requestCallInPanel } from '#world/state/communications-panel-store.ts';
import { useOfficePresence } from './use-office-presence.ts';

/** The ways to somebody that are open to the viewer. */
export type Reach = Partial<
  Record<'goTo' | 'message' | 'call' | 'openWorld', (() => void) | undefined>
>;

export function useReach(firstWorldId: string | undefined): (member: CompanyMember) => Reach {
  const {
    me,
    membership: { permissions },
    openWorld,
  } = useWorkspace();
  const office = useOfficePresence();
  const when = (isOpen: boolean, way: () => void) => (isOpen ? way : undefined);

  return ({ userId: id, name, status }) => {
    // Whoever has not joined has no account to write to or call.
    if (status !== 'active') return {};
    const isOther = id !== me.user.id;
    // `goTo` needs the office and the person in it, `openWorld` needs there to be no office, so
    // the two are never offered together.
    return {
      goTo: when(isOther && !!office?.isHere(id), () => office?.goTo(id)),
      message: when(permissions.includes('communications.read'), () => openDirectChat(id)),
      call: when(isOther && permissions.includes('communications.call.create'), () =>
        requestCallInPanel({ kind: 'member', id, name }),
      ),
      openWorld: when(!office && !!firstWorldId, () =>
        openWorld(firstWorldId + encoded`?person=${id}`),
      ),
    };
  };
}
