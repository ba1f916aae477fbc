/*
 * Maps the name of a wizard row to the form fields that edit it. The recipients and settings
 * editors get something beyond the draft state or take it whole, while the others have the state
 * spread into their props.
 */
import { AudienceEditor } from './audience-editor.tsx';
import { DesignSourceEditor } from './design-source-editor.tsx';
import { SenderEditor } from './sender-editor.tsx';
import { SettingsEditor } from './settings/settings-editor.tsx';
import { SubjectEditor } from './subject-editor.tsx';
import type { WizardRowProps } from './wizard-row.tsx';

export function RowEditor({ row, campaign, state, timing }: WizardRowProps) {
  switch (row) {
    case 'recipients':
      return <AudienceEditor campaignId={campaign.id} state={state} />;
    case 'sender':
      return <SenderEditor {...state} />;
    case 'subject':
      return <SubjectEditor {...state} />;
    case 'design':
      return <DesignSourceEditor campaignId={campaign.id} {...state} />;
    case 'settings':
      return <SettingsEditor {...state} timing={timing} />;
  }
}
