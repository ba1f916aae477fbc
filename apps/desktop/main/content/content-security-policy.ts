import type { BuildTarget } from '#desktop/main/build-target.ts';

export function contentSecurityPolicy({ remote, publicContent, connect }: BuildTarget): string {
  const remoteSocketOrigin = remote.replace(/^http/, 'ws');
  // "blob:", because the 3D engine fetches textures that the page has decoded itself.
  const connections = ["'self'", 'blob:', 'data:', remote, remoteSocketOrigin, publicContent];
  return [
    "default-src 'self'",
    "script-src 'self' 'wasm-unsafe-eval'",
    "style-src 'self' 'unsafe-inline'",
    `img-src 'self' data: blob: ${publicContent}`,
    "media-src 'self' blob: mediastream:",
    "font-src 'self' data:",
    `connect-src ${[...new Set([...connections, ...connect])].join(' ')}`,
    "worker-src 'self' blob:",
    // Mail is shown in sandboxed frames that the page fills; nothing is framed from elsewhere.
    "frame-src 'self' blob: about:",
    "object-src 'none'",
    "base-uri 'self'",
    "form-action 'self'",
    "frame-ancestors 'none'",
  ].join('; ');
}
