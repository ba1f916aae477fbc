import type { Page } from 'playwright';
import type { BuildTarget } from '#desktop/main/build-target.ts';

export interface Launch {
  target: BuildTarget;
  /** The staged application. */
  directory: string;
  userData: string;
  args: string[];
  env: Record<string, string>;
  switches: string[];
}

/** A running desktop application, whichever runtime it is on. */
export interface DesktopRun {
  /** Its window. After a crash of the page only `evaluate` still reaches it. */
  page: Page;
  evaluate(expression: string): Promise<unknown>;
  /** What it has asked the system's browser to open. */
  opened(): Promise<string[]>;
  isVisible(): Promise<boolean>;
  pressCloseButton(): Promise<void>;
  /** As from the menu: the page is asked first. */
  requestQuit(): Promise<void>;
  hasEnded(): boolean;
  /** Starts the program once more, and waits until that second one has ended. */
  startAgain(args: string[]): Promise<void>;
  /** Ends it without asking. */
  close(): Promise<void>;
}
