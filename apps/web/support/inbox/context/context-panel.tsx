/*
 * Shows the side panel of a conversation, with tabs for the customer, the details and, where the
 * member may open that area, the assistant. The panel owns which tab and which dialog are open.
 * Tabs ask for a dialog by name through onDialog, and the panel draws it from the current detail.
 * Changes made in a tab or a dialog both end in a reload of the conversation, which brings new
 * detail to them.
 */
import { useState } from 'react';
import { Link, useLocation } from 'react-router';
import { assistantLink } from '#assistant/assistant-links.ts';
import type { ConversationDetail } from '#contracts/support/conversations.ts';
import { PageTabs } from '#core/kit/page/tabs.tsx';
import { PanelSection } from '#core/kit/panels/panel-parts.tsx';
import { canOpenArea } from '#core/session/navigation-areas.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import type { LoadedConversation } from '#support/inbox/data/use-conversation.ts';
import { useSupportText } from '#support/support-texts.ts';
import { CustomerTab } from './customer-tab.tsx';
import { DetailsTab } from './details-tab.tsx';
import {
  CreateCustomerDialog,
  EraseIdentityDialog,
  LinkCustomerDialog,
  MergeIdentityDialog,
} from './identity-dialogs.tsx';
import {
  ConversationMergeDialog,
  ConversationTaskDialog,
  LiveSessionDialog,
} from './ticket-dialogs.tsx';
import './context.css';

/**
 * Text keys, not the questions themselves; the translated text is both the button and the question
 * that is asked.
 */
const PROMPTS = ['ixAiluneSummarize', 'ixAiluneNeed', 'ixAiluneSuggest'] as const;
/**
 * The Tab type is taken from these keys, so a new tab needs its label here and a place in the tabs
 * list below.
 */
const TAB_LABELS = {
  customer: 'ixTabCustomer',
  details: 'ixTabDetails',
  ailune: 'ixTabAilune',
} as const;

type Tab = keyof typeof TAB_LABELS;

/**
 * The names a tab may ask for. Each needs its own branch in SupportContextPanel, or asking for it
 * shows nothing.
 */
export type ContextDialog =
  'task' | 'merge' | 'live' | 'link' | 'create' | 'mergeIdentity' | 'erase';

export interface ContextTabProps {
  detail: ConversationDetail;
  /**
   * Replaces whichever dialog is open, since the panel keeps a single name.
   */
  onDialog(dialog: ContextDialog): void;
  /**
   * To be called after a change to the data behind detail, which is otherwise not read again from
   * here.
   */
  onChanged(): void;
}

export function SupportContextPanel({
  conversation: { detail, reload },
  compact,
}: {
  conversation: LoadedConversation;
  compact?: boolean;
}) {
  const { s } = useSupportText();
  const hasAssistant = canOpenArea(useWorkspace().membership, 'ailune');
  // Starts on a tab that is there for everyone, whether or not the assistant is.
  const [tab, setTab] = useState<Tab>('customer');
  // One value for all dialogs, so two can never be open together. 'task' and 'merge' also need a
  // ticket: for a conversation without one they draw nothing.
  const [open, setOpen] = useState<ContextDialog | null>(null);
  const tabs: Tab[] = hasAssistant ? ['customer', 'details', 'ailune'] : ['customer', 'details'];
  const { ticket } = detail;
  const { identity, conversationCount } = detail.customer;
  const props = { detail, onDialog: setOpen, onChanged: () => reload() };
  // Shared by the dialogs: closing clears the name, and finishing reloads the conversation.
  const dialog = { compact, onClose: () => setOpen(null), onDone: props.onChanged };
  return (
    <>
      <PageTabs
        label={s('ixContextTabs')}
        value={tab}
        onChange={setTab}
        items={tabs.map((value) => ({ value, label: s(TAB_LABELS[value]) }))}
      />
      <div className="sup-context">
        {tab === 'customer' && <CustomerTab {...props} />}
        {tab === 'details' && <DetailsTab {...props} />}
        {tab === 'ailune' && <AssistantTab detail={detail} />}
      </div>
      {open === 'task' && ticket && <ConversationTaskDialog ticket={ticket} {...dialog} />}
      {open === 'merge' && ticket && <ConversationMergeDialog ticket={ticket} {...dialog} />}
      {open === 'live' && <LiveSessionDialog detail={detail} {...dialog} />}
      {open === 'link' && <LinkCustomerDialog identity={identity} {...dialog} />}
      {open === 'create' && <CreateCustomerDialog identity={identity} {...dialog} />}
      {open === 'mergeIdentity' && <MergeIdentityDialog identity={identity} {...dialog} />}
      {open === 'erase' && (
        <EraseIdentityDialog identity={identity} count={conversationCount} {...dialog} />
      )}
    </>
  );
}

/**
 * Offers links into the assistant, one for each prompt and a last one that opens it without a
 * question.
 */
function AssistantTab({ detail: { ticket, conversation } }: { detail: ConversationDetail }) {
  const { s } = useSupportText();
  const { organizationId } = useWorkspace();
  // The ticket is preferred as the subject, and the conversation stands in when there is none. The
  // type and the id must switch together, or the link would point to the wrong record. The current
  // path goes along as from.
  const about = {
    entityType: ticket ? 'ticket' : 'support_conversation',
    entityId: ticket?.id ?? conversation.id,
    from: useLocation().pathname,
  };
  return (
    <PanelSection>
      <p className="app-note">{s('ixAiluneLead')}</p>
      {PROMPTS.map((prompt) => (
        <Link
          key={prompt}
          className="vk-btn vk-btn-secondary"
          to={assistantLink(organizationId, { ...about, q: s(prompt) })}
        >
          {s(prompt)}
        </Link>
      ))}
      <Link className="vk-btn" to={assistantLink(organizationId, about)}>
        {s('ixAiluneOpen')}
      </Link>
    </PanelSection>
  );
}
