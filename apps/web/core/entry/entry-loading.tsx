import { useLocation } from 'react-router';
import { BrandLogo } from '#core/kit/brand/brand-logo.tsx';
import { useDocumentDirection } from './document-direction.ts';
import { useEntryText } from './entry-texts.ts';
import './entry-layout.css';

/** Pages of customers, signers and guests, who have no workspace here. */
const FOR_OUTSIDERS = /^\/(invoice|sign|visit|meeting)(\/|$)/;

export function EntryLoading() {
  useDocumentDirection();
  const { t } = useEntryText();
  const { pathname } = useLocation();
  return (
    <main className="vk-app app-entry" aria-busy="true">
      {/* Not read out: a page waits for several things in a row, and says itself when it has come. */}
      <div className="app-entry-loading">
        <BrandLogo />
        <p>{t(FOR_OUTSIDERS.test(pathname) ? 'pageLoading' : 'loading')}</p>
      </div>
    </main>
  );
}
