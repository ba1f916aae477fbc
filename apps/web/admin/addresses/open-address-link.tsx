/*
 * Links to a slug's address on the service's origin, in a new tab that gets neither a referrer nor
 * access to this window.
 */
import { ExternalLink } from 'lucide-react';
import { useSettingsText } from '#admin/settings-texts.ts';
import { serviceOrigin } from '#core/service/desktop-bridge.ts';

export function OpenAddressLink({ slug }: { slug: string }) {
  const { s } = useSettingsText();
  return (
    <a
      className="vk-btn vk-btn-secondary vk-btn-sm"
      href={`${serviceOrigin()}/${slug}`}
      target="_blank"
      rel="noreferrer"
    >
      <ExternalLink />
      {s('openAddress')}
    </a>
  );
}
