/** What every store's own domain at Shopify ends with. */
export const SHOP_SUFFIX = '.myshopify.com';

/** For an input's `pattern`: lower case only, with or without protocol and final slash. */
export const SHOP_PATTERN = '(https?:\\/\\/)?[a-z0-9][a-z0-9\\-]*\\.myshopify\\.com\\/?';

const SHOP_DOMAIN = /^[a-z0-9][a-z0-9-]*\.myshopify\.com$/;

export function isShopDomain(text: string): boolean {
  return text.length <= 253 && SHOP_DOMAIN.test(text);
}
