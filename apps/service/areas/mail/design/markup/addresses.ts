const LINK = /^(https?|mailto|tel|sms):/i;
const PICTURE = /^(https?:|data:image\/(png|gif|jpe?g|webp|svg\+xml);)/i;
const SCHEME = /^[a-z][a-z0-9+.-]*:/i;

/** Browsers drop these from an address, so that "java script:" would run. */
function withoutBlanks(address: string): string {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what it is about
  return address.replace(/[\u0000-\u0020\u007f-\u00a0]/g, '');
}

/** An address without a scheme leads to the company's own site, one with a tag is filled later. */
export function isSafeLink(address: string): boolean {
  const bare = withoutBlanks(address);
  return LINK.test(bare) || !SCHEME.test(bare);
}

export function isSafePicture(address: string): boolean {
  const bare = withoutBlanks(address);
  return PICTURE.test(bare) || !SCHEME.test(bare);
}
