/*
 * Starts the web application: page-wide behaviour is installed first, then React is mounted in the
 * element `root`. This import has to stay on top, because modules are evaluated in the order they
 * are imported. With a desktop bridge the router is wrapped in a shell that is loaded on demand.
 */
import './start-up/before-other-modules.ts';
import '#core/kit/styles/base.css';
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import type { DesktopBridge } from '#contracts/desktop/bridge.ts';
import { copyWithoutMarks, pasteWithoutMarks } from '#core/browser/clipboard.ts';
import { logger } from '#core/kit/logger.ts';
import { guardSecondPresses } from '#core/kit/second-presses.ts';
import { installTooltips } from '#core/kit/tooltips/tooltips.ts';
import {
  followOtherTabs,
  languageInAddress,
  usePreferences,
} from '#core/preferences/preferences.ts';
import { desktopBridge } from '#core/service/desktop-bridge.ts';
import { AppRouter } from './app-router.tsx';
import { RecoveryScreen } from './interface-error-boundary.tsx';
import { captureAttribution } from './sign-up/attribution.ts';
import { normalizeArabicDigits, pinNumberInputLang } from './start-up/number-inputs.ts';
import { writeOnAtEnd } from './start-up/text-caret.ts';

pinNumberInputLang();
normalizeArabicDigits();
writeOnAtEnd();
captureAttribution();
installTooltips(document);
guardSecondPresses(document);
copyWithoutMarks(document);
pasteWithoutMarks(document);
followOtherTabs();
// Comes before the mount, so that the first render already has the language of the address.
takeLanguageFromAddress();
void mount();

function takeLanguageFromAddress(): void {
  const language = languageInAddress();
  // What is signed speaks its language on its own page alone, which reads the address itself.
  const isSigning = /^\/sign(?:\/p\/.*)?$/.test(location.pathname);
  // The pattern matches `/sign` and `/sign/p/abc` but not `/sign-in`, where the address still sets
  // the preference.
  if (language && !isSigning) usePreferences.getState().setSetting('language', language);
}

async function mount(): Promise<void> {
  const container = document.getElementById('root');
  if (!container) throw new Error('The host page has no element "root".');
  const application = desktopBridge ? await inDesktopFrame(desktopBridge) : <AppRouter />;
  createRoot(container).render(<StrictMode>{application}</StrictMode>);
}

async function inDesktopFrame(bridge: DesktopBridge) {
  try {
    const { DesktopShell } = await import('#core/desktop/desktop-shell.tsx');
    return (
      <DesktopShell bridge={bridge}>
        <AppRouter />
      </DesktopShell>
    );
  } catch (failure) {
    // No error boundary is mounted yet, so the failure is turned into a screen here. If it were
    // thrown on, `mount` would reject and the page would stay empty.
    logger.error('The desktop frame did not load', failure);
    return <RecoveryScreen failure={failure} />;
  }
}
