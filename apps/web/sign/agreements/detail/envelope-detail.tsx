/*
 * Puts together the side panel for one envelope: head, tools, main part with tabs, and dialogs.
 * One panel object from useEnvelopePanel is created at the top and passed down, so its parts share
 * the same data, busy state, error and open dialog. A click travels up through that object, and
 * the result comes back down as a new render. What the user may do is read mostly from the actions
 * listed on the envelope.
 */
import { Archive, Ban, Copy, LayoutTemplate, Share2 } from 'lucide-react';
import { useState } from 'react';
import { AskAiluneButton } from '#assistant/ask-ailune-button.tsx';
import { type MenuItem, OverflowMenu } from '#core/kit/menus/menu.tsx';
import { SegmentedControl } from '#core/kit/page/tabs.tsx';
import { PanelHead, PanelSection } from '#core/kit/panels/panel-parts.tsx';
import { SidePanel } from '#core/kit/panels/side-panel.tsx';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useSignText } from '#sign/texts/sign-texts.ts';
import { ActivityTab } from './activity-tab.tsx';
import { PanelDialogs } from './dialogs/panel-dialogs.tsx';
import { EnvelopeHero, EnvelopeState } from './envelope-hero.tsx';
import { FilesTab } from './files-tab.tsx';
import { RecipientRow } from './recipient-row.tsx';
import { type PanelPartProps, useEnvelopePanel } from './use-envelope-panel.ts';
import './envelope-detail.css';

export interface EnvelopeDetailProps {
  envelopeId: string;
  onClose(): void;
  onChanged?(): void;
}

export function EnvelopeDetail({ envelopeId, onClose, onChanged }: EnvelopeDetailProps) {
  const { s } = useSignText();
  const panel = useEnvelopePanel(envelopeId, onChanged);
  // Undefined until the envelope has loaded. The frame and its close button show at once with a
  // general label, while the tools and dialogs wait, as they need a loaded envelope.
  const loaded = panel.envelope.data;
  // The dot appears only together with the reference. The reference is set left to right, so its
  // parts keep their order in a right-to-left language.
  const crumb = (
    <>
      {s('sign')}
      {loaded && ' · '}
      <bdi dir="ltr">{loaded?.reference}</bdi>
    </>
  );
  return (
    <>
      <SidePanel size="md" label={loaded?.title ?? s('documents')} onClose={onClose}>
        <PanelHead
          crumb={crumb}
          tools={loaded && <Tools envelope={loaded} panel={panel} />}
          closeLabel={s('close')}
          onClose={onClose}
        />
        <ResourceView resource={panel.envelope} keep>
          {(envelope) => <Body envelope={envelope} panel={panel} />}
        </ResourceView>
      </SidePanel>
      {loaded && <PanelDialogs envelope={loaded} panel={panel} />}
    </>
  );
}

function Tools({ envelope, panel }: PanelPartProps) {
  const { s } = useSignText();
  const { actions, status, isSender } = envelope;
  // The extra properties are spread last, so an entry can override the defaults, the disabled
  // state included.
  const item = (key: Parameters<typeof s>[0], more: Partial<MenuItem>): MenuItem => ({
    key,
    label: s(key),
    disabled: panel.busy,
    ...more,
  });
  // Returns a handler for the menu. Calling panel.open directly in the list would open the dialog
  // during the render.
  const opening = (kind: 'share' | 'template' | 'void') => () => panel.open({ kind });
  // The order here is the order in the menu. Saving as a template has two ways in: the listed
  // action, or being the sender of anything past draft. A sender thus sees it on a sent envelope
  // even without save_template, but on a draft needs that action. Entries that don't apply leave
  // false behind, which the filter removes, so the length below counts real items and an empty
  // menu is not drawn.
  const items = [
    actions.includes('share') && item('share', { icon: <Share2 />, onSelect: opening('share') }),
    (actions.includes('save_template') || (status !== 'draft' && isSender)) &&
      item('saveAsTemplate', { icon: <LayoutTemplate />, onSelect: opening('template') }),
    actions.includes('duplicate') &&
      item('duplicate', { icon: <Copy />, onSelect: panel.duplicate }),
    actions.includes('archive') && item('archive', { icon: <Archive />, onSelect: panel.archive }),
    actions.includes('void') &&
      item('void', { icon: <Ban />, tone: 'danger', onSelect: opening('void') }),
  ].filter((one) => one !== false);
  return (
    <>
      <AskAiluneButton entity="sign_envelope" id={envelope.id} label="" />
      {items.length > 0 && <OverflowMenu label={s('moreActions')} items={items} />}
    </>
  );
}

function Body({ envelope, panel }: PanelPartProps) {
  const { s } = useSignText();
  // The choice of tab lives only here, so a newly mounted body starts with the recipients.
  const [tab, setTab] = useState('recipients');
  const { title, recipients } = envelope;
  // Only the chosen tab is mounted, and whatever state a tab keeps for itself is lost on
  // switching. Messages and progress stand above the tabs and stay visible in each of them.
  return (
    <div className="sign-detail">
      <EnvelopeHero envelope={envelope} panel={panel} />
      <PanelSection>
        <EnvelopeState envelope={envelope} panel={panel} />
        <SegmentedControl
          label={title}
          value={tab}
          onChange={setTab}
          items={[
            { value: 'recipients', label: `${s('recipients')} (${recipients.length})` },
            { value: 'activity', label: s('activity') },
            { value: 'files', label: s('filesTab') },
          ]}
        />
      </PanelSection>
      {tab === 'recipients' && (
        <PanelSection>
          <ul className="sign-recipients">
            {recipients.map((recipient) => (
              <RecipientRow key={recipient.id} {...{ envelope, panel, recipient }} />
            ))}
          </ul>
        </PanelSection>
      )}
      {tab === 'activity' && <ActivityTab activity={panel.activity} />}
      {tab === 'files' && <FilesTab envelope={envelope} panel={panel} />}
    </div>
  );
}
