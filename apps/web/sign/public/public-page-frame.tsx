/*
 * Puts the public signing pages into a shared bar, main area and footer, and adapts the browser
 * document while they are mounted. A change of `step` drives the effect that scrolls to the top
 * and, where the focus was lost with the old content, moves it to the heading. `usePublicDocument`
 * sets the title and the referrer policy and undoes both on leaving.
 */
import { Languages, ShieldCheck } from 'lucide-react';
import { type ReactNode, useEffect, useRef } from 'react';
import type { SignBrand } from '#contracts/sign/sign.ts';
import { focusHeading } from '#core/browser/use-heading-focus.ts';
import { useDocumentDirection } from '#core/entry/document-direction.ts';
import { Button } from '#core/kit/overlay/buttons.tsx';
import { usePreferences } from '#core/preferences/preferences.ts';
import { LANGUAGE_NAMES } from '#core/texts/language-options.ts';
import { brandAccentStyle } from '#rules/sign/brand-rules.ts';
import { SignBrandMark } from '#sign/kit/sign-brand-mark.tsx';
import { useSignDeliveryText } from '#sign/texts/delivery-texts.ts';
import './public-page.css';

interface PublicPageFrameProps {
  title?: string;
  brand?: SignBrand;
  /** Beside the language button. */
  action?: ReactNode;
  footer: string;
  /** Each new one is read from the top. */
  step?: string;
  children: ReactNode;
}

export function PublicPageFrame(props: PublicPageFrameProps) {
  const { title = 'Velkari Sign', brand, action, footer, step, children } = props;
  const root = useRef<HTMLDivElement>(null);
  const main = useRef<HTMLElement>(null);
  const lastStep = useRef(step);
  const { t, language } = useSignDeliveryText();
  const setSetting = usePreferences((preferences) => preferences.setSetting);
  // From 'ar' the button leads to 'en', from anything else to 'ar', and it is labelled in the
  // language that it leads to.
  const other = language === 'ar' ? 'en' : 'ar';
  const accent = brandAccentStyle(brand);
  usePublicDocument(title);
  useEffect(() => {
    if (step) root.current?.scrollTo(0, 0);
    // The button that led here is gone, and the focus with it.
    const isLost = document.activeElement === document.body;
    // `lastStep` starts with the first step, so nothing is focused on arrival. From 'a' to 'b' the
    // heading is, unless something still holds the focus.
    if (isLost && lastStep.current !== step) focusHeading(main.current);
    lastStep.current = step;
  }, [step]);
  return (
    <div ref={root} className="vk-app sign-public" style={accent} data-branded={accent && true}>
      <header className="sign-public-bar">
        <div>
          <SignBrandMark brand={brand} />
        </div>
        <Button icon={<Languages />} lang={other} onClick={() => setSetting('language', other)}>
          {LANGUAGE_NAMES[other]}
        </Button>
        {action}
      </header>
      {/* Step by step the focus leads on; a live region would repeat the page at each field. */}
      <main
        ref={main}
        className="sign-public-main"
        tabIndex={-1}
        aria-live={step ? undefined : 'polite'}
      >
        {children}
      </main>
      <footer className="sign-public-foot">
        <ShieldCheck />
        <span>{footer}</span>
        {brand && <span>{t('poweredBy')}</span>}
      </footer>
    </div>
  );
}

function usePublicDocument(title: string): void {
  useDocumentDirection();
  useEffect(() => {
    // A new title runs the cleanup first, so this reads the outer title again: with X outside,
    // going from A to B finds X here, not A.
    const before = document.title;
    const policy = document.createElement('meta');
    policy.name = 'referrer';
    policy.content = 'no-referrer';
    document.head.append(policy);
    document.title = title;
    return () => {
      policy.remove();
      document.title = before;
    };
  }, [title]);
}
