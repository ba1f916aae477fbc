import {
  type Browser,
  type BrowserContext,
  chromium,
  type LaunchOptions,
  type Page,
} from 'playwright';
import type { Language } from '#contracts/language.ts';
import { findChromium } from '#scripts/find-chromium.js';

export const WAIT_MS = 45_000;
const WIDE = { width: 1280, height: 800 };

/** Above all the address bar's own hidden pages, which every window would load and draw. */
const UNWANTED_FEATURES = [
  'WebUIOmniboxPopup',
  'WebUIOmniboxAimPopup',
  'WebUIOmniboxFullPopup',
  'InitialWebUI',
  'WebUIReloadButton',
  'PreloadTopChromeWebUI',
  'Translate',
  'MediaRouter',
  'OptimizationHints',
  'PaintHolding',
  'HttpsUpgrades',
  // A second process for each context, which hardly any page goes on to use.
  'SpareRendererForSitePerProcess',
];

/** Software 3D, and a fake camera, microphone and screen. */
export function launchOptions(): LaunchOptions {
  return {
    executablePath: findChromium(),
    args: [
      '--use-angle=swiftshader',
      '--enable-unsafe-swiftshader',
      // Without a graphics card, pages cost a fraction when only WebGL goes through its stand-in.
      '--disable-gpu-compositing',
      '--disable-gpu-rasterization',
      `--disable-features=${UNWANTED_FEATURES.join()}`,
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
      '--autoplay-policy=no-user-gesture-required',
      '--allow-loopback-in-peer-connection',
      '--disable-quic',
    ],
  };
}

export function launchBrowser(switches: readonly string[] = []): Promise<Browser> {
  const { args = [], ...options } = launchOptions();
  return chromium.launch({ ...options, args: [...args, ...switches] });
}

/** Of all pages so far. A journey fails when there is one. */
export const uncaughtErrors: string[] = [];

export interface PageOptions {
  /** Uncaught errors that the journey brings about on purpose. */
  mayThrow?: RegExp;
  language?: Language;
  theme?: 'light' | 'dark';
  viewport?: { width: number; height: number };
  /** The device's time zone. */
  timezoneId?: string;
  /** Further device preferences that the person has chosen before. */
  preferences?: Record<string, unknown>;
}

/** A page with cookies and storage of its own, as on another person's computer. */
export async function openPage(browser: Browser, options: PageOptions = {}): Promise<Page> {
  return openPageIn(await browser.newContext(deviceOf(options)), options);
}

export function deviceOf({ theme = 'light', viewport = WIDE, timezoneId }: PageOptions) {
  return { viewport, colorScheme: theme, timezoneId };
}

export async function openPageIn(context: BrowserContext, options: PageOptions): Promise<Page> {
  await prepare(context, options);
  return context.newPage();
}

/** From its next document on. */
export async function prepare(context: BrowserContext, options: PageOptions): Promise<void> {
  const { language = 'en', theme = 'light' } = options;
  context.setDefaultTimeout(WAIT_MS);
  context.on('weberror', (fault) => {
    const text = `${fault.page()?.url()}: ${fault.error().stack || fault.error()}`;
    if (!options.mayThrow?.test(text)) uncaughtErrors.push(text);
  });
  const state = { language, themeMode: theme, dashboardLinked: true, ...options.preferences };
  const stored = JSON.stringify({ state, version: 0 });
  await context.addInitScript(`
    // tsx names functions through this helper, also those that are sent into the page.
    globalThis.__name = (value) => value;
    if (location.origin !== 'null' && !localStorage.getItem('kari:preferences:v1')) {
      localStorage.setItem('kari:preferences:v1', ${JSON.stringify(stored)});
    }`);
}
