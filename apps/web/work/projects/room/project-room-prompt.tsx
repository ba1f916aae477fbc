/*
 * Shows a prompt naming the project of the given room, read through useRoomProject, and leaves
 * what a press does to the caller.
 */
import { FolderKanban } from 'lucide-react';
import { useText } from '#core/texts/dictionary.ts';
import { HudPrompt } from '#world/page/hud/context-prompts.tsx';
import type { OverlayProps } from '#world/page/overlays/overlays.tsx';
import { useRoomProject } from './use-room-project.ts';

export function ProjectRoomPrompt(props: OverlayProps['projectRoomPrompt']) {
  const { t } = useText();
  const project = useRoomProject(props.organizationId, props.worldId, props.roomId).data?.project;
  // Also true while loading, so the prompt never appears without a name.
  if (!project) return null;
  return (
    <HudPrompt onPress={props.onOpen}>
      <FolderKanban />
      <span>
        {t('projectRoom')}: <bdi>{project.name}</bdi>
      </span>
    </HudPrompt>
  );
}
