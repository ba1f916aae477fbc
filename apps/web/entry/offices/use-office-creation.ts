import { useState } from 'react';
import type { WorldRow } from '#contracts/office/worlds.ts';
import { useAction } from '#core/async/use-action.ts';
import { useStepKeys } from '#core/async/use-step-keys.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useSessionStore } from '#core/session/session-store.ts';
import { templatePickerState } from './template-rules.ts';

export interface OfficeCreationOptions {
  organizationId: string;
  defaultName: string;
  onCreated(world: WorldRow): void | Promise<void>;
}

export type OfficeCreation = ReturnType<typeof useOfficeCreation>;

/** What the picker and the dialog share: the templates, the choice, and making the office once. */
export function useOfficeCreation({
  organizationId,
  defaultName,
  onCreated,
}: OfficeCreationOptions) {
  const offer = useResource(() => productApi.worlds(organizationId).templates(), [organizationId]);
  const [chosenId, choose] = useState<string>();
  const [name, setName] = useState(defaultName);
  const { run, busy, error } = useAction();
  const retry = useStepKeys('new-office');
  const templates = offer.data?.templates ?? [];
  const template = templates.find(({ id }) => id === chosenId) ?? templates[0];

  function submit() {
    if (!template || busy) return;
    const wanted = { templateId: template.id, name: name.trim() };
    void run(async () => {
      const key = retry.keyFor(organizationId, wanted);
      const world = await productApi.worlds(organizationId).create(wanted, { key });
      await useSessionStore.getState().remember(organizationId, world.id);
      await onCreated(world);
      retry.forget();
    });
  }

  const isRefused = offer.state === 'notPermitted' || offer.state === 'notEnabled';
  const state = isRefused ? ('unavailable' as const) : templatePickerState(offer.data);
  return { state, offer, templates, template, choose, name, setName, submit, busy, error } as const;
}
