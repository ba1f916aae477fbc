/*
 * Makes up the accounts a company can connect through Meta, derived from its name alone, and shows
 * them as a grant. Nothing is stored here: the list is built anew on each call, and only the
 * `connected` marks come from the company's channels. The ids are the same for every company, so
 * an account is told apart only within one company.
 */
import type { MetaAssetChoice, MetaGrant } from '#contracts/support/channel-calls.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { isConnected } from './connecting.ts';

/**
 * Offered as the account to choose during consent, and stored on each channel connected from it.
 */
export const META_BUSINESS_ID = '104400000000001';

export interface MetaAsset {
  channelType: MetaAssetChoice['channelType'];
  assetId: string;
  name: string;
  displayIdentifier: string;
  canMessage: boolean;
}

/** What every company owns at the provider that this service plays. */
export function metaAssetsOf(companyName: string): MetaAsset[] {
  // "Baker & Sons" becomes "bakerandsons". Letters and digits of any script stay, so an Arabic
  // name keeps its letters; a name with neither gives an empty handle.
  const handle = companyName
    .toLowerCase()
    .replaceAll('&', 'and')
    .replace(/[^\p{L}\p{N}]+/gu, '');
  const rows: [MetaAsset['channelType'], assetId: string, name: string, identifier: string][] = [
    ['whatsapp', '109900000000142', companyName, '+971 4 555 0142'],
    ['whatsapp', '109900000000177', `${companyName} Sales`, '+971 4 555 0177'],
    ['messenger', '112200000000001', companyName, `m.me/${handle}`],
    ['messenger', '112200000000002', `${companyName} Careers`, `m.me/${handle}.careers`],
    ['instagram', '178400000000001', companyName, `@${handle}`],
  ];
  // Whether a page may be messaged from hangs on the ending of its identifier. A handle holds no
  // dot, so no company name can produce that ending by accident.
  return rows.map(([channelType, assetId, name, displayIdentifier]) => ({
    channelType,
    assetId,
    name,
    displayIdentifier,
    canMessage: !displayIdentifier.endsWith('.careers'),
  }));
}

export function grantFor(caller: MemberContext): MetaGrant {
  const { name: companyName } = caller.company;
  const of = (type: MetaAsset['channelType']) =>
    metaAssetsOf(companyName)
      .filter(({ channelType }) => channelType === type)
      .map((asset) => ({ ...asset, connected: isConnected(caller, accountOf(asset)) }));
  return {
    whatsapp: of('whatsapp').map(({ assetId, name, displayIdentifier, connected }) => ({
      phoneNumberId: assetId,
      verifiedName: name,
      displayPhoneNumber: displayIdentifier,
      wabaName: companyName,
      qualityRating: 'GREEN',
      connected,
    })),
    pages: of('messenger').map(({ assetId, name, canMessage, connected }) => ({
      pageId: assetId,
      name,
      canMessage,
      connected,
    })),
    instagram: of('instagram').map(({ assetId, name, displayIdentifier, connected }) => ({
      igId: assetId,
      username: displayIdentifier.slice(1),
      pageName: name,
      connected,
    })),
  };
}

/**
 * Gives the pair by which a channel is looked up. Marking and connecting both go through it, so
 * they agree on what counts as the same account.
 */
export function accountOf({ channelType, assetId }: MetaAsset) {
  return { channelType, externalAssetId: assetId };
}
