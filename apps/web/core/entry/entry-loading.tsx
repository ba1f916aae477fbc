import { BrandLogo } from '#core/kit/brand/brand-logo.tsx';
import { useDocumentDirection } from './document-direction.ts';
import { useEntryText } from './entry-texts.ts';
import './entry-layout.css';

export function EntryLoading() {
  useDocumentDirection();
  const { t } = useEntryText();
  return (
    <main className="vk-app app-entry" aria-busy="true">
      <div className="app-entry-loading" role="status">
        <BrandLogo />
        <p>{t('loading')}</p>
      </div>
    </main>
  );
}
