/*
 * Shows one linked file or folder as a row: its name, its access status, a way to open it at the
 * provider, and a menu of actions. The row holds no state and sends no request; checking and
 * removing are reported to the parent, which runs them and reloads the list.
 */
import { FileText, Folder } from 'lucide-react';
import { useIntegrationDateTime } from '#business/integrations/integration-hooks.ts';
import {
  ACCESS_STATUS_TONES,
  formatBytes,
  storageProviderName,
} from '#business/integrations/integration-rules.ts';
import { useIntegrationText } from '#business/integrations/integration-texts.ts';
import { ProviderLink, Row } from '#business/integrations/parts/rows.tsx';
import type { ExternalFileLink } from '#contracts/integrations/integrations.ts';
import { type MenuItem, OverflowMenu } from '#core/kit/menus/menu.tsx';
import { Chip } from '#core/kit/page/chip.tsx';

/**
 * showsTarget is meant for lists that mix links of several targets; on a single target's page the
 * line would repeat the same record in every row.
 */
interface LinkRowProps {
  link: ExternalFileLink;
  showsTarget: boolean;
  onCheck(): void;
  onRemove(): void;
}

export function LinkRow({ link, showsTarget, onCheck, onRemove }: LinkRowProps) {
  const { ti } = useIntegrationText();
  const dateTime = useIntegrationDateTime();
  const { accessStatus, target } = link;
  const provider = storageProviderName(link.provider);
  // The flags on the link decide which actions exist. With neither canCheck nor canRemove the list
  // stays empty and the menu is not drawn at all.
  const items: MenuItem[] = [];
  if (link.canCheck) items.push({ key: 'check', label: ti('recheck'), onSelect: onCheck });
  if (link.canRemove)
    items.push({ key: 'remove', label: ti('removeLink'), tone: 'danger', onSelect: onRemove });
  // A size of 0 or a missing one leaves the size out; the double negation matters, because React
  // would print a bare 0. The names sit in bdi elements so that a Latin file name does not disturb
  // the order of an Arabic line, or the other way round.
  return (
    <Row
      icon={link.isFolder ? <Folder /> : <FileText />}
      title={<bdi>{link.name}</bdi>}
      end={
        <>
          <Chip dot tone={ACCESS_STATUS_TONES[accessStatus]}>
            {ti(`a_${accessStatus}`)}
          </Chip>
          <ProviderLink url={link.webUrl} label={ti('openIn', { provider })} />
          {items.length > 0 && <OverflowMenu label={ti('manage')} items={items} />}
        </>
      }
    >
      <small>
        {ti('linkedExternal', { provider })}
        {!!link.sizeBytes && (
          <>
            {' '}
            · <bdi dir="ltr">{formatBytes(link.sizeBytes)}</bdi>
          </>
        )}
        {link.modifiedAt && (
          <>
            {' '}
            · <bdi>{dateTime(link.modifiedAt)}</bdi>
          </>
        )}
        {` · ${ti('linkedBy', {})}`}
        <bdi>{link.linkedBy.name}</bdi>
      </small>
      {showsTarget && (
        <small>
          {ti('linkedTo')}: {ti(`target_${target.type}`)} · <bdi>{target.name}</bdi>
        </small>
      )}
      {accessStatus !== 'available' && <small>{ti(`ah_${accessStatus}`)}</small>}
    </Row>
  );
}
