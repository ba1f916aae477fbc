/*
 * Lists the office page's chunk and the chunks it imports in a `meta` tag, so that the page's head
 * names them before any office code runs. The hook runs as `post` because only then does a build
 * have its finished chunks to search.
 */
import type { Plugin, Rolldown } from 'vite';

const OFFICE_PAGE = '/world/page/world-page.tsx';

/** Names the office's scripts in the page's head, where `core/routes/office-code.ts` looks. */
export function officeCode(): Plugin {
  return {
    name: 'office-code',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      handler(_html, { bundle = {} }) {
        const chunks = Object.values(bundle).filter((output) => output.type === 'chunk');
        const page = chunks.find(({ facadeModuleId }) => facadeModuleId?.endsWith(OFFICE_PAGE));
        // A bundle without the office page gets no tag.
        if (!page) return [];
        const content = [...withImports(page, chunks)].map((file) => `/${file}`).join(' ');
        return [{ tag: 'meta', attrs: { name: 'office-code', content }, injectTo: 'head' }];
      },
    },
  };
}

/**
 * Follows static imports; dynamic ones are not in `imports`. The recursion shares `found`, which
 * is both the result and the mark of visited chunks, so circular imports come to an end.
 */
function withImports(
  chunk: Rolldown.OutputChunk,
  chunks: readonly Rolldown.OutputChunk[],
  found = new Set<string>(),
): Set<string> {
  if (found.has(chunk.fileName)) return found;
  found.add(chunk.fileName);
  for (const each of chunks) {
    if (chunk.imports.includes(each.fileName)) withImports(each, chunks, found);
  }
  return found;
}
