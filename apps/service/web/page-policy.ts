const THIS_MACHINE = ['localhost', '127.0.0.1'];
export const HTTP_HERE = THIS_MACHINE.map((host) => `http://${host}:*`).join(' ');
const SOCKETS_HERE = THIS_MACHINE.map((host) => `ws://${host}:*`).join(' ');

/** Framed by the operators' console, which beside a local service runs on this machine too. */
const STUDIO = /^\/preview\/(?:template|character)-studio\/?$/;

/** A route whose page is made for other websites sets a content policy of its own instead. */
export function framingRule(path: string): string {
  return `frame-ancestors ${STUDIO.test(path) ? HTTP_HERE : "'self'"}`;
}

export interface PageSurroundings {
  secondOrigin: string;
  /** Hot reload writes a script of its own into the page. */
  isHot?: boolean | undefined;
  /** The address of the script that reports sign-ups, where the build has one. */
  advertisingTag?: string | undefined;
}

/** What the web application may run, load and talk to. */
export function pagePolicy(path: string, surroundings: PageSurroundings): string {
  const { secondOrigin, isHot, advertisingTag } = surroundings;
  const tagOrigin = advertisingTag ? ` ${new URL(advertisingTag).origin}` : '';
  // Only the network knows to which of its hosts the tag reports.
  const tagReports = advertisingTag ? `${tagOrigin} https:` : '';
  return [
    "default-src 'self'",
    `script-src 'self' 'wasm-unsafe-eval'${isHot ? " 'unsafe-inline'" : ''}${tagOrigin}`,
    "style-src 'self' 'unsafe-inline'",
    // Logos and the pictures of a mail template may lie anywhere.
    "img-src 'self' data: blob: https:",
    "media-src 'self' blob: mediastream:",
    "font-src 'self' data:",
    // A media-room service has a port of its own; the 3D engine fetches what the page decoded.
    `connect-src 'self' blob: data: ${HTTP_HERE} ${SOCKETS_HERE}${tagReports}`,
    "worker-src 'self' blob:",
    `frame-src 'self' blob: ${secondOrigin}`,
    "object-src 'none'",
    "base-uri 'self'",
    "form-action 'self'",
    framingRule(path),
  ].join('; ');
}
