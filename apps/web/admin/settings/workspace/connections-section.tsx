/*
 * Lists the services a company can be connected to, each with a chip for its state. Meetings and
 * files take theirs from the modules in the membership.
 */
import { Link2 } from 'lucide-react';
import { useSettingsText } from '#admin/settings-texts.ts';
import { Card } from '#core/kit/page/card.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useWorkspace } from '#core/session/workspace.tsx';

export function ConnectionsSection() {
  const { s } = useSettingsText();
  // A membership without a module list counts as having none.
  const modules = useWorkspace().membership.modules ?? [];
  // An entry without `isConnected` reads as undefined and gets the muted "not set up" chip. The
  // label doubles as the list key, so labels must differ in each language.
  const connections = [
    { label: s('navMeetings'), isConnected: modules.includes('module.communications') },
    { label: s('navFiles'), isConnected: modules.includes('module.files') },
    { label: 'Google Workspace' },
    { label: 'Microsoft 365' },
    { label: s('apiAccess') },
    { label: s('webhooks') },
  ];
  return (
    <>
      <Card flush title={s('settingsConnections')} lead={s('connectionsLead')}>
        <ul className="app-list">
          {connections.map(({ label, isConnected }) => (
            <li key={label} className="st-entry">
              <Link2 />
              <strong>{label}</strong>
              <Chip dot tone={isConnected ? 'success' : 'muted'}>
                {s(isConnected ? 'connected' : 'notConfigured')}
              </Chip>
            </li>
          ))}
        </ul>
      </Card>
      <p className="app-note">{s('connectionsNote')}</p>
    </>
  );
}
