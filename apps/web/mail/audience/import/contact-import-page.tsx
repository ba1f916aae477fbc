/*
 * Chooses what to show for importing contacts by the source in the query: 'file' or 'paste' opens
 * the wizard, anything else shows the ways to import. Two of those links lead to the import path
 * with a source set, the third to the integrations. The permission is checked first, so without it
 * neither appears.
 */
import { ClipboardPaste, FileSpreadsheet, Plug } from 'lucide-react';
import { Link, useSearchParams } from 'react-router';
import { NotPermitted } from '#core/resources/resource-view.tsx';
import { useMay } from '#core/session/workspace.tsx';
import { MailPage } from '#mail/kit/mail-page.tsx';
import { useMailPath } from '#mail/mail-links.ts';
import { ContactImportWizard } from './contact-import-wizard.tsx';
import { useImportText } from './import-texts.ts';
import './import.css';

export function ContactImportPage() {
  const { t } = useImportText();
  const source = useSearchParams()[0].get('source');
  if (!useMay()('marketing.create')) return <NotPermitted />;
  // Past this line the source is one of the two values the wizard accepts. It is also the wizard's
  // key, so switching between them mounts a new one.
  if (source !== 'file' && source !== 'paste') return <ImportChoice />;
  return (
    <MailPage title={t(source === 'file' ? 'importOptionFile' : 'importOptionPaste')}>
      <ContactImportWizard key={source} source={source} />
    </MailPage>
  );
}

function ImportChoice() {
  const { t } = useImportText();
  const mailPath = useMailPath();
  // The literal types let the lead's key be built from the title's: 'importOptionFile' gives
  // 'importOptionFileLead'.
  const choices = [
    { to: 'contacts/import?source=file', icon: <FileSpreadsheet />, text: 'importOptionFile' },
    { to: 'contacts/import?source=paste', icon: <ClipboardPaste />, text: 'importOptionPaste' },
    { to: 'integrations', icon: <Plug />, text: 'importOptionTool' },
  ] as const;
  return (
    <MailPage title={t('importTitle')}>
      <ul className="mail-import-choices">
        {choices.map(({ to, icon, text }) => (
          <li key={to}>
            <Link className="app-card" to={mailPath(to)}>
              {icon}
              <strong>{t(text)}</strong>
              <span className="app-note">{t(`${text}Lead`)}</span>
            </Link>
          </li>
        ))}
      </ul>
    </MailPage>
  );
}
