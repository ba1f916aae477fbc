import { useEffect, useEffectEvent } from 'react';
import { useLocation } from 'react-router';
import { useWorkspace } from '#core/session/workspace.tsx';
import { UndoToastHost } from './actions/work-toast.tsx';
import { useOpenTaskId } from './model/task-address.ts';
import { TaskPanel } from './panel/task-panel.tsx';

interface TaskRouteBridgeProps {
  /** A path of the router around it. What lies below it is handed over to Work. */
  base: string;
  onClose(): void;
}

/** Shows the task that the router's location names, over a page that is not Work's. */
export function TaskRouteBridge({ base, onClose }: TaskRouteBridgeProps) {
  const { go } = useWorkspace();
  const { pathname, search } = useLocation();
  const taskId = useOpenTaskId();

  const follow = useEffectEvent((path: string, search: string) => {
    const isBelow = path.startsWith(`${base}/`);
    if (isBelow) {
      const query = new URLSearchParams(search);
      query.delete('task');
      go(`work${path.slice(base.length)}${query.size > 0 ? `?${query}` : ''}`);
    }
    if (isBelow || !taskId) onClose();
  });
  useEffect(() => follow(pathname, search), [pathname, search]);

  if (!taskId) return null;
  return (
    <>
      <TaskPanel key={taskId} taskId={taskId} onClose={onClose} />
      <UndoToastHost />
    </>
  );
}
