import { type ReactNode, type Ref, useEffect, useId, useRef } from 'react';
import { focusHeading, isFocusLost } from '#core/browser/use-heading-focus.ts';
import { usePageTitle } from '#core/browser/use-page-title.ts';
import { BrandLogo } from '#core/kit/brand/brand-logo.tsx';
import { classNames } from '#core/kit/styles/class-names.ts';
import { usePreferences } from '#core/preferences/preferences.ts';
import { useDocumentDirection } from './document-direction.ts';
import { FloorPlan } from './floor-plan.tsx';
import './entry-layout.css';

interface EntryLayoutProps {
  title: ReactNode;
  lead?: ReactNode;
  className?: string;
  /** For a page of many pictures. */
  wide?: boolean;
  topLink?: ReactNode;
  beforeTitle?: ReactNode;
  titleRef?: Ref<HTMLHeadingElement>;
  /** A picture in place of the floor plan. It is decoration. */
  aside?: ReactNode;
  children?: ReactNode;
}

export function EntryLayout(props: EntryLayoutProps) {
  const { title, lead, className, wide, topLink, beforeTitle, titleRef, aside, children } = props;
  const titleId = useId();
  useDocumentDirection();
  const page = useRef<HTMLElement>(null);
  usePageTitle(page);
  // After a press on the page before. Whoever has only just loaded this one begins at its top.
  useEffect(() => {
    if (navigator.userActivation?.hasBeenActive && isFocusLost()) focusHeading(page.current);
  }, []);
  return (
    <main
      ref={page}
      className={classNames('vk-app app-entry', wide && 'app-entry-wide', className)}
    >
      <header className="app-entry-top">
        <BrandLogo />
        {topLink}
        <LanguageToggle />
      </header>
      <section className="app-entry-card" aria-labelledby={titleId}>
        {beforeTitle}
        <h1 id={titleId} ref={titleRef} tabIndex={titleRef ? -1 : undefined}>
          {title}
        </h1>
        {lead && <p className="app-entry-lead">{lead}</p>}
        {children}
      </section>
      {aside ? (
        <div className="app-entry-aside" aria-hidden="true">
          {aside}
        </div>
      ) : (
        <FloorPlan />
      )}
    </main>
  );
}

/** Each offer is written in the language it leads to, for those who cannot read the present one. */
const LANGUAGE_OFFERS = {
  en: { to: 'ar', text: 'العربية', name: 'التبديل إلى العربية' },
  ar: { to: 'en', text: 'English', name: 'Switch to English' },
} as const;

export function LanguageToggle() {
  const offer = usePreferences(({ language }) => LANGUAGE_OFFERS[language]);
  return (
    <button
      type="button"
      className="app-entry-language"
      lang={offer.to}
      aria-label={offer.name}
      onClick={() => usePreferences.getState().setSetting('language', offer.to)}
    >
      {offer.text}
    </button>
  );
}
