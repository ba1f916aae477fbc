/*
 * Joins a shell under test to a running test service, with a counting relay between them. A
 * restarted shell uses the same relay by default, so `timesCalled` adds up over restarts.
 */
import { SAMPLE_PASSWORD } from '#scripts/settings.ts';
import { startTestService } from '#service/testing/test-service.ts';
import { type Network, type ShellOptions, startShell, type TestShell } from './test-shell.ts';

export const ME = '/api/v1/product/me';

/** The shell in front of the local service. `wire.network` can be replaced to disturb the way. */
export async function startWithService(options: ShellOptions = {}) {
  const service = await startTestService();
  const calls: string[] = [];
  const wire: { network: Network } = { network: service.fetch };
  const network: Network = (request) => {
    // Noted before it is passed on, so failed requests count too; the query is left out.
    calls.push(new URL(request.url).pathname);
    return wire.network(request);
  };
  const shell = await startShell({ ...options, network });
  return {
    shell,
    service,
    wire,
    timesCalled: (path: string) => calls.filter((each) => each === path).length,
    // Reuses the first shell's folder. `changes` come last and win, so a `network` among them goes
    // past the relay and its count.
    restart: (changes: ShellOptions = {}) =>
      startShell({ ...options, folder: shell.folder, network, ...changes }),
  };
}

/**
 * `key` is the part of the sample address before the @. The given headers come last and can
 * replace the content type.
 */
export function signIn(shell: TestShell, key = 'owner', headers = {}): Promise<Response> {
  return shell.fetch('/api/v1/product/auth/login', {
    method: 'POST',
    headers: { 'content-type': 'application/json', ...headers },
    body: JSON.stringify({ email: `${key}@sample.example`, password: SAMPLE_PASSWORD }),
  });
}
