/*
 * Loads the automation that the address names and gives it to the editor, together with a way to
 * reload it after a change.
 */
import { useParams } from 'react-router';
import { ResourceView } from '#core/resources/resource-view.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { MailBackLink } from '#mail/kit/back-link.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { useAutomationText } from './automation-texts.ts';
import { useAutomationsApi } from './automations-api.ts';
import { AutomationEditor } from './editor/automation-editor.tsx';

export function AutomationPage() {
  const { id = '' } = useParams();
  // The key starts afresh for each id, so nothing loaded or edited for one automation appears
  // under another.
  return <SavedAutomation key={id} id={id} />;
}

function SavedAutomation({ id }: { id: string }) {
  const { t } = useAutomationText();
  const api = useAutomationsApi();
  const automation = useResource(() => api.automation(id), [api, id]);
  const view = (
    <ResourceView resource={automation} keep>
      {(loaded) => <AutomationEditor automation={loaded} onChanged={automation.reload} />}
    </ResourceView>
  );
  // Until there is data, a page with a title and a way back surrounds the loading or error state.
  // Once there is, the editor stands without that frame.
  if (automation.data) return view;
  return (
    <MailPage title={t('navAutomations')} actions={<MailBackLink to="automations" />}>
      {view}
    </MailPage>
  );
}
