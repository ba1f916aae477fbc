/*
 * Shows the photo column of the agents table, choosing between buttons and a plain note by who is
 * looking and at whom. Uploading and removing both go through the API with the agent's key and
 * then call onChanged, so the owner of the list can load it again.
 */
import type { SupportAgent } from '#contracts/support/support.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { agentKey, isAiAgent } from '#rules/support/agent-rules.ts';
import { useSupportPermissions } from '#support/frame/support-context.ts';
import { PictureButtons } from '#support/settings/kit/pictures/picture-buttons.tsx';
import { useImageUpload } from '#support/settings/kit/pictures/use-image-upload.ts';
import { useSupportAdminText } from '#support/settings/settings-texts.ts';
import { useSupportApi } from '#support/support-api.ts';

interface AgentPhotoProps {
  agent: SupportAgent;
  onChanged(): void;
}

export function AgentPhotoCell({ agent, onChanged }: AgentPhotoProps) {
  const { sa } = useSupportAdminText();
  const { admin } = useSupportPermissions();
  const isOwn = useWorkspace().me.user.id === agent.userId;
  // Checked first, so even an administrator gets no photo buttons for an AI agent.
  if (isAiAgent(agent)) return <small className="app-note sups-wrapping">{sa('aiNoPhoto')}</small>;
  // Administrators may change anyone's photo, others only their own. The buttons are a separate
  // component, so the upload hook is set up only for rows that offer them.
  if (admin || isOwn) return <AgentPhotoActions agent={agent} onChanged={onChanged} />;
  return <small className="app-note">{sa(agent.photoUrl ? 'photoSet' : 'imageNone')}</small>;
}

function AgentPhotoActions({ agent, onChanged }: AgentPhotoProps) {
  const { sa } = useSupportAdminText();
  const api = useSupportApi();
  const { name, photoUrl } = agent;
  // Returns the whole chain, so the upload counts as finished only after onChanged has run; a
  // failed save skips onChanged.
  const upload = useImageUpload(
    (picture) => api.saveAgentPhoto(agentKey(agent), picture).then(onChanged),
    sa('photoSaved'),
  );
  return (
    <div className="sups-field sups-wrapping">
      <PictureButtons
        upload={upload}
        hasPicture={Boolean(photoUrl)}
        title={`${sa('photoNote')} ${sa('imageRules')}`}
        chooseLabel={sa('photoOf', {
          action: sa(photoUrl ? 'photoReplace' : 'photoUpload'),
          name,
        })}
        removeLabel={sa('photoOf', { action: sa('photoRemove'), name })}
        removedText={sa('photoRemoved')}
        onRemove={() => api.removeAgentPhoto(agentKey(agent)).then(onChanged)}
      />
    </div>
  );
}
