/*
 * What a list of files needs from signing: a lookup of statuses, a chip for one status and a
 * button that starts a request from a file. The lookup and the button check the module and the
 * permission themselves, so a file view can use them without asking first. The chip just draws the
 * status it is given.
 */
import { PenLine } from 'lucide-react';
import { encoded } from '#contracts/calling/api-paths.ts';
import type { DraftCalls } from '#contracts/sign/draft-calls.ts';
import type { EnvelopeStatus } from '#contracts/sign/sign.ts';
import { SecondaryButton } from '#core/kit/overlay/buttons.tsx';
import { Chip } from '#core/kit/page/chip.tsx';
import { useResource } from '#core/resources/use-resource.ts';
import { useHasModule, useWorkspace } from '#core/session/workspace.tsx';
import { useSignApi, useSignPermissions } from './sign-api.ts';
import { useSignText } from './texts/sign-texts.ts';

export type SignStatusOf = (fileId: string) => EnvelopeStatus | undefined;

/** How the newest request that was made from a company file stands. Files do without it. */
export function useFileSignStatuses(): SignStatusOf {
  const api = useSignApi();
  const { read } = useSignPermissions();
  // Without the module or the right to read, nothing is requested and the lookup answers undefined
  // for each file.
  const mayAsk = useHasModule('module.sign') && read;
  const { data } = useResource(async () => {
    if (!mayAsk) return null;
    const { items } = await api.calls<DraftCalls>()('GET sign/file-statuses')();
    // One answer serves the whole list of files, and the map spares a search per row. If a file
    // came twice, the later item would win.
    return new Map(items.map(({ fileId, status }) => [fileId, status]));
  }, [api, mayAsk]);
  // Also undefined while loading, which the chip treats like a file without a request.
  return (fileId) => data?.get(fileId);
}

/** A request that came to nothing leaves no mark on its file. */
export function FileSignChip({ status }: { status: EnvelopeStatus | undefined }) {
  const { s } = useSignText();
  if (status === 'completed') return <Chip tone="success">{s('f_fileSigned')}</Chip>;
  // Three statuses share one mark, as they are all the same to someone looking at files. The rest,
  // and undefined, give false, which React draws as nothing.
  const isUnderWay = status === 'sent' || status === 'in_progress' || status === 'finalizing';
  return isUnderWay && <Chip tone="info">{s('f_fileOutForSignature')}</Chip>;
}

export function SendForSignatureButton({ fileId }: { fileId: string }) {
  const { s } = useSignText();
  const { go } = useWorkspace();
  const { create } = useSignPermissions();
  const hasModule = useHasModule('module.sign');
  // Stands after the hooks, which must run in the same order on each render.
  if (!hasModule || !create) return null;
  return (
    <SecondaryButton
      size="sm"
      icon={<PenLine />}
      onClick={() => go(encoded`sign?new=1&file=${fileId}`)}
    >
      {s('f_sendForSignature')}
    </SecondaryButton>
  );
}
