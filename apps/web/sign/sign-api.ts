import { useMemo } from 'react';
import type { Permission } from '#contracts/accounts/session.ts';
import type { CallTable } from '#contracts/calls.ts';
import type { EnvelopeCalls } from '#contracts/sign/envelope-calls.ts';
import { fileNameOf, saveFile, uploadBodyOf } from '#core/browser/files.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';

export type SignApi = ReturnType<typeof signApi>;

function signApi(organizationId: string) {
  const call = productApi.calls<EnvelopeCalls>(organizationId);
  return {
    ...productApi.sign(organizationId),
    /** For a part of the area that names the calls of its own table. */
    calls: <Calls extends CallTable>() => productApi.calls<Calls>(organizationId),
    envelope: call('GET sign/envelopes/:id'),
    activity: call('GET sign/envelopes/:id/activity'),
    startSession: call('POST sign/envelopes/:id/recipients/:recipientId/session'),
    templates: call('GET sign/templates'),
  };
}

/** The same object while the company stays, so loaders may depend on it. */
export function useSignApi(): SignApi {
  const { organizationId } = useWorkspace();
  return useMemo(() => signApi(organizationId), [organizationId]);
}

export function useSignPermissions() {
  const { permissions } = useWorkspace().membership;
  const holds = (permission: Permission) => permissions.includes(permission);
  return {
    read: holds('sign.read'),
    create: holds('sign.create'),
    update: holds('sign.update'),
    remove: holds('sign.delete'),
    export: holds('sign.export'),
    admin: holds('sign.admin'),
    filesCreate: holds('files.create'),
    filesRead: holds('files.read'),
  };
}

/** `path` lies below `sign/`, its ids already encoded. */
export async function downloadSignFile(
  api: Pick<SignApi, 'raw'>,
  path: string,
  fallbackName: string,
): Promise<void> {
  const answer = await api.raw(path);
  downloadBlob(await answer.blob(), fileNameOf(answer) ?? fallbackName);
}

export function downloadBlob(
  data: Blob | BufferSource,
  name: string,
  type = 'application/pdf',
): void {
  saveFile(name, data instanceof Blob ? data : new Blob([data], { type }));
}

/** Its type is what the service finds in it. */
export async function signUploadOf(file: File) {
  const { name, base64 } = await uploadBodyOf(file);
  return { name, base64 };
}
