import type { WorldDocument } from '#rules/office/world-document.ts';

/** The version of the company's office that a draft on this device was started from. */
export function draftLiveBase(document: WorldDocument): string | undefined {
  const { liveBase } = document.metadata;
  return typeof liveBase === 'string' ? liveBase : undefined;
}

export function withLiveBase(
  document: WorldDocument,
  base: string | null | undefined,
): WorldDocument {
  return base ? { ...document, metadata: { ...document.metadata, liveBase: base } } : document;
}

export function withoutLiveBase(document: WorldDocument): WorldDocument {
  const { liveBase: _, ...metadata } = document.metadata;
  return { ...document, metadata };
}

/** Whatever version either was started from, and whatever number it has. */
export function isSameOffice(a: WorldDocument, b: WorldDocument): boolean {
  return contentOf(a) === contentOf(b);
}

function contentOf(document: WorldDocument): string {
  return JSON.stringify({ ...withoutLiveBase(document), version: undefined });
}
