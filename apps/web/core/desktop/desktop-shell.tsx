/*
 * Builds one frame around the bridge, starts it, and lets the frame's store decide between the
 * start screen and the application. The toasts follow the application, while theme and dialogs are
 * mounted in both cases.
 */
import { type ReactNode, useEffect, useMemo } from 'react';
import { useStore } from 'zustand';
import type { DesktopBridge } from '#contracts/desktop/bridge.ts';
import { useDocumentDirection } from '#core/entry/document-direction.ts';
import { ThemeController } from '#core/preferences/office-theme.tsx';
import { DesktopDialogs } from './desktop-dialogs.tsx';
import { DesktopFrame, showsStartScreen } from './desktop-frame.ts';
import { DesktopToasts } from './desktop-toasts.tsx';
import { StartScreen } from './start-screen.tsx';

/** What surrounds the application in its desktop window. A browser never loads it. */
export function DesktopShell({ bridge, children }: { bridge: DesktopBridge; children: ReactNode }) {
  useDocumentDirection();
  const frame = useMemo(() => new DesktopFrame(bridge), [bridge]);
  // What start gives back becomes React's cleanup, run when the frame changes or the shell
  // unmounts.
  useEffect(() => frame.start(), [frame]);
  const isClosed = useStore(frame.store, showsStartScreen);
  return (
    <>
      <ThemeController />
      {isClosed ? <StartScreen frame={frame} /> : children}
      {!isClosed && <DesktopToasts frame={frame} />}
      <DesktopDialogs frame={frame} />
    </>
  );
}
