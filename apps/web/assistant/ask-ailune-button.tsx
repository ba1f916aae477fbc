/*
 * Renders a button that opens the assistant's chat with a question about the record it stands
 * beside. The kind of record selects the question, and the link carries it together with the
 * record and the current path. Members who may not open the assistant's area get no button.
 */
import { Sparkles } from 'lucide-react';
import { useLocation, useNavigate } from 'react-router';
import { type ControlSize, IconButton, SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { canOpenArea } from '#core/session/navigation-areas.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { assistantLink } from './assistant-links.ts';
import { type AssistantTextKey, useAssistantText } from './assistant-texts.ts';

/**
 * Several kinds can share one question, as tickets and support conversations do.
 */
const ASK_PROMPT_KEYS: Readonly<Record<string, AssistantTextKey>> = {
  customer: 'promptCustomer',
  ticket: 'promptTicket',
  support_conversation: 'promptTicket',
  project: 'promptProject',
  task: 'promptTask',
  file: 'promptFile',
  knowledge: 'promptFile',
  meeting: 'promptMeeting',
  sign_envelope: 'promptSign',
};

interface AskAiluneButtonProps {
  entity: string;
  id: string;
  /** Empty for the icon alone. */
  label?: string;
  size?: ControlSize;
  /** The id of the record's name, where each row has this button. */
  describedBy?: string;
}

/** Opens the chat with a question about this record, ready to be sent. */
export function AskAiluneButton(props: AskAiluneButtonProps) {
  const { entity, id, label, size = 'sm', describedBy } = props;
  const { organizationId, membership } = useWorkspace();
  const { z } = useAssistantText();
  const { pathname } = useLocation();
  const navigate = useNavigate();
  // Stands after the hooks, because they must run in the same order on every render.
  if (!canOpenArea(membership, 'ailune')) return null;

  // A kind without an entry gives undefined: the chat then opens without a prepared question but
  // still learns which record is meant.
  const prompt = ASK_PROMPT_KEYS[entity];
  const asking = { q: prompt && z(prompt), entityType: entity, entityId: id, from: pathname };
  const ask = () => navigate(assistantLink(organizationId, asking));
  // An empty label means the icon alone, while a missing label means the default wording, so the
  // two must not be merged into one falsy check.
  if (label === '') {
    return (
      <IconButton
        size="sm"
        label={z('askAbout')}
        icon={<Sparkles />}
        aria-describedby={describedBy}
        onClick={ask}
      />
    );
  }
  return (
    <SecondaryButton size={size} icon={<Sparkles />} onClick={ask}>
      {label ?? z('askAbout')}
    </SecondaryButton>
  );
}
