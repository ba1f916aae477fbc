/*
 * Opens the Google picker for one account, in the system's browser on the desktop and in a pop-up
 * elsewhere, and tells whether the pop-up was blocked.
 */
import { useState } from 'react';
import { useIntegrationsApi } from '#business/integrations/integration-hooks.ts';
import { useIntegrationText } from '#business/integrations/integration-texts.ts';
import { clearOnReturn } from '#business/integrations/parts/use-reload-on-return.ts';
import type { LinkTarget } from '#contracts/integrations/integrations.ts';
import type { ActionRunner } from '#core/async/use-action.ts';
import { openLinkInDesktop } from '#core/desktop/desktop-links.ts';
import { isDesktop } from '#core/service/desktop-bridge.ts';

export function useGooglePicker(runner: ActionRunner, target: LinkTarget) {
  const { ti } = useIntegrationText();
  const { files } = useIntegrationsApi();
  const [isBlocked, setBlocked] = useState(false);

  async function open(connectionId: string) {
    const ask = () =>
      runner.run(() => files.googlePicker(connectionId, target), { notice: ti('pickerOpened') });
    // The desktop shell denies every new window; the system's browser takes its place.
    if (isDesktop) {
      const answer = await ask();
      if (!answer) return;
      openLinkInDesktop(answer.url);
      return clearOnReturn(runner);
    }
    // Before the request: browsers allow a new window only within the click.
    const picker = window.open('', 'velkari-drive-picker', 'width=1050,height=720');
    setBlocked(!picker);
    // A blocked window ends the attempt before any request is sent, and an older runner message
    // gives way to the hint about pop-ups.
    if (!picker) return runner.clear();
    const answer = await ask();
    // The window was opened empty, so it has to be closed when no address comes to fill it.
    if (!answer) return picker.close();
    // Resolving against this page's address lets the server answer with a relative path as well as
    // a full one.
    picker.location.href = new URL(answer.url, location.href).href;
    clearOnReturn(runner);
  }

  return { open, isBlocked };
}
