import type { SupportAgent } from '#contracts/support/support.ts';
import { Button, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';
import { agentKey, isAiAgent } from '#rules/support/desk-rules.ts';
import { useSupportPermissions } from '#support/frame/support-context.ts';
import { FieldProblem, SettingsErrorLine, SettingsNotice } from '#support/settings/kit/lines.tsx';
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
  if (isAiAgent(agent)) return <small className="app-note sups-wrapping">{sa('aiNoPhoto')}</small>;
  if (admin || isOwn) return <AgentPhotoActions agent={agent} onChanged={onChanged} />;
  return <small className="app-note">{sa(agent.photoUrl ? 'photoSet' : 'imageNone')}</small>;
}

function AgentPhotoActions({ agent, onChanged }: AgentPhotoProps) {
  const { sa } = useSupportAdminText();
  const api = useSupportApi();
  const { name, photoUrl } = agent;
  const { input, open, problem, action } = useImageUpload(
    (picture) => api.saveAgentPhoto(agentKey(agent), picture).then(onChanged),
    sa('photoSaved'),
  );
  const remove = () => api.removeAgentPhoto(agentKey(agent)).then(onChanged);
  const choose = photoUrl ? 'imageReplace' : 'imageUpload';
  return (
    <div className="sups-field sups-wrapping">
      <div className="sups-inline">
        <SecondaryButton
          size="sm"
          aria-label={sa('photoOf', {
            action: sa(photoUrl ? 'photoReplace' : 'photoUpload'),
            name,
          })}
          title={`${sa('photoNote')} ${sa('imageRules')}`}
          disabled={action.busy !== null}
          onClick={open}
        >
          {sa(action.busy === 'upload' ? 'imageUploading' : choose)}
        </SecondaryButton>
        {photoUrl && (
          <Button
            size="sm"
            aria-label={sa('photoOf', { action: sa('photoRemove'), name })}
            disabled={action.busy !== null}
            onClick={() => action.run('remove', remove, sa('photoRemoved'))}
          >
            {sa(action.busy === 'remove' ? 'working' : 'remove')}
          </Button>
        )}
      </div>
      <FieldProblem message={problem} />
      <SettingsErrorLine error={action.error} />
      <SettingsNotice message={action.notice} />
      {input}
    </div>
  );
}
