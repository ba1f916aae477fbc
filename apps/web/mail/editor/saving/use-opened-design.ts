/*
 * Opens the design of a template or a campaign and gives it a saver for as long as it is shown.
 * The first effect finds or makes the template, looks up edits kept on the device and hands both
 * to `open`, which fills the shared store and then publishes the saver. The second effect starts
 * autosaving and leaves that saver when another replaces it or the component goes. Callers can
 * also use `open` with a template they hold, or `reload` to run the loading again.
 */
import { useCallback, useEffect, useReducer, useState } from 'react';
import type { MailTemplate } from '#contracts/mail/design/templates.ts';
import { useSteadyCallback } from '#core/async/use-steady-callback.ts';
import { useLanguage } from '#core/preferences/preferences.ts';
import { useMay, useWorkspace } from '#core/session/workspace.tsx';
import { useCampaignsApi } from '#mail/campaigns/campaigns-api.ts';
import type { EditorMeta } from '#mail/design/store/editing-and-undo.ts';
import { mailBuilderStore } from '#mail/design/store/mail-builder-store.ts';
import { templatesApi } from '#mail/editor/editor-api.ts';
import { mailLanguage } from '#mail/kit/mail-language.ts';
import { DesignSaver, lastEditsSent } from './design-saver.ts';
import { type KeptEdits, keptEdits } from './kept-edits.ts';

export type OpenedDesign =
  | { state: 'loading' }
  | { state: 'failed'; failure: unknown }
  /** A campaign without a design, seen by somebody who may not begin one. */
  | { state: 'none' }
  | { state: 'open'; saver: DesignSaver };

/**
 * Loads what is to be edited into the store. Not a resource: those load again when the language
 * changes, and would take the edits with them.
 */
export function useOpenedDesign(
  kind: 'campaign' | 'template',
  id: string,
  /** The template that is chosen for the campaign, which may not know of it yet. */
  chosenId?: string | null,
) {
  const { organizationId, me } = useWorkspace();
  const userId = me.user.id;
  const mayEdit = useMay()('marketing.update');
  const campaigns = useCampaignsApi();
  const [made] = useState(() => new Map<string, MailTemplate>());
  const language = useLanguage();
  const writtenIn = useSteadyCallback(() => mailLanguage(language));
  const [revision, reload] = useReducer((count: number) => count + 1, 0);
  const [opened, setOpened] = useState<OpenedDesign>({ state: 'loading' });

  const open = useCallback(
    (template: MailTemplate, kept?: KeptEdits) => {
      // The store comes before the saver, which reads its edits from there, and the reset before
      // `putBack`, which lays the kept edits over the template's own values.
      mailBuilderStore.getState().reset(template.document, metaOf(template));
      if (kept) putBack(kept);
      const { keep } = keptEdits(organizationId, userId);
      const storage = { ...templatesApi(organizationId), keep };
      // Edits kept from version 4 of a template that is now at 6 make the saver start with a
      // conflict, so autosaving holds back until the member decides.
      setOpened({ state: 'open', saver: new DesignSaver(template, storage, kept) });
    },
    [organizationId, userId],
  );

  useEffect(() => {
    const run = new AbortController();
    const { signal } = run;
    setOpened({ state: 'loading' });
    void (async () => {
      try {
        const templateId = kind === 'template' ? id : chosenId;
        const template = templateId
          ? await readTemplate(organizationId, templateId)
          : await templateOfCampaign(organizationId, id, {
              campaigns,
              mayEdit,
              made,
              signal,
              writtenIn: writtenIn(),
            });
        // Checked after each wait, so that a run that has been replaced cannot put its template
        // over the newer one.
        if (signal.aborted) return;
        if (!template) return setOpened({ state: 'none' });
        const kept = mayEdit
          ? await keptEdits(organizationId, userId).find(template.id)
          : undefined;
        if (!signal.aborted) open(template, kept);
      } catch (failure) {
        if (!signal.aborted) setOpened({ state: 'failed', failure });
      }
    })();
    return () => run.abort();
  }, [
    organizationId,
    userId,
    kind,
    id,
    chosenId,
    campaigns,
    mayEdit,
    made,
    open,
    revision,
    writtenIn,
  ]);

  const saver = opened.state === 'open' ? opened.saver : null;
  useEffect(() => {
    // Without the right to edit, the saver is neither started nor left, so closing the page sends
    // nothing.
    if (!saver || !mayEdit) return;
    saver.startAutosaving();
    return () => saver.leave();
  }, [saver, mayEdit]);

  return { opened, open, reload };
}

async function readTemplate(organizationId: string, id: string): Promise<MailTemplate> {
  // The order matters: read before the last edits arrive, the template would lack them and carry a
  // version that is about to be outdated.
  await lastEditsSent(id);
  return templatesApi(organizationId).read(id);
}

/** On top of the template, as edits that are still to be saved. */
function putBack(kept: KeptEdits): void {
  const { document, meta, reset } = mailBuilderStore.getState();
  // Kept values win over the template's. Those left out when the edits were kept, such as a blank
  // name, or `html` outside code mode, fall back to the template's. Picking them by name keeps
  // `version` and `autosave` out of the meta.
  const { name, subject, preheader, mode, direction, language, html } = { ...meta, ...kept };
  const facts = { name, subject, preheader, mode, direction, language, html };
  reset(kept.document ?? document, { ...meta, ...facts });
  // One stands for all the kept edits together: a count above zero is what makes `startAutosaving`
  // schedule a save and `isSettled` answer false.
  mailBuilderStore.setState({ changes: 1 });
}

interface Opening {
  campaigns: Pick<ReturnType<typeof useCampaignsApi>, 'campaign' | 'save'>;
  mayEdit: boolean;
  /** By campaign, the templates that it may not know of yet. */
  made: Map<string, MailTemplate>;
  signal: AbortSignal;
  writtenIn: ReturnType<typeof mailLanguage>;
}

/** Makes one for a campaign that has none yet. */
async function templateOfCampaign(
  organizationId: string,
  campaignId: string,
  { campaigns, mayEdit, made, signal, writtenIn }: Opening,
): Promise<MailTemplate | undefined> {
  const templates = templatesApi(organizationId);
  const { templateId, name, version } = await campaigns.campaign(campaignId);
  if (templateId) return readTemplate(organizationId, templateId);
  // A page that is gone must not leave a template behind.
  if (!mayEdit || signal.aborted) return undefined;
  const template =
    made.get(campaignId) ?? (await templates.create({ name, kind: 'marketing', ...writtenIn }));
  // Remembered before the campaign is told: should that save fail, a reload takes this template
  // from the map and repeats only the linking, without creating a second one.
  made.set(campaignId, template);
  await campaigns.save(campaignId, { templateId: template.id, version });
  return template;
}

function metaOf(template: MailTemplate): EditorMeta {
  const { kind, mode, html, name, subject, preheader, direction, language } = template;
  return { kind, mode, html: html ?? '', name, subject, preheader, direction, language };
}
