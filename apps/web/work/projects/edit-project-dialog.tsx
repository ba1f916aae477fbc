/*
 * Lets a user change a project's name, description, days, business links and room in one form. The
 * form starts from a draft of the loaded project, the two link rows write into that same draft
 * through `change`, and saving turns the draft into an update that carries a version. Customer and
 * deal are replaced as a pair, and so are world and room, so that a new outer choice always clears
 * the inner one that belonged to the old.
 */
import { useMemo } from 'react';
import type { WorkProjectDetail } from '#contracts/work/work.ts';
import { RecordChoice } from '#core/kit/forms/record-choice.tsx';
import { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Field } from '#core/kit/page/fields.tsx';
import { CUSTOMERS, recordsOf } from '#core/resources/record-source.ts';
import { useResource } from '#core/resources/use-resource.ts';
import { productApi } from '#core/service/product-api.ts';
import { useWorkspace } from '#core/session/workspace.tsx';
import { localName } from '#rules/texts/local-name.ts';
import { DayField, DescriptionField, FieldRow, NameField } from '#work/dialogs/work-fields.tsx';
import { useWorkApi, useWorkPermissions } from '#work/model/work-hooks.ts';
import { useProjectText } from '#work/texts/project-texts.ts';
import { changeOf, draftOf, type ProjectDraft } from './project-draft.ts';

interface EditProjectDialogProps {
  p: WorkProjectDetail;
  onClose(): void;
  onSaved(): void;
}

export function EditProjectDialog({ p, onClose, onSaved }: EditProjectDialogProps) {
  const { w } = useProjectText();
  const api = useWorkApi();
  const rights = useWorkPermissions();
  const form = useVersionedForm({
    values: draftOf(p),
    version: p.version,
    keptAs: `project/${p.id}`,
    // The version comes from the form rather than from `p`, which may be loaded anew while the
    // draft is still open. `changeOf` also gets the user's rights, not the draft alone.
    save: (draft, version) => api.updateProject(p.id, { version, ...changeOf(draft, rights) }),
    reload: onSaved,
  });
  const { values, change } = form;
  return (
    <RecordDialog
      size="lg"
      title={w('editProject')}
      form={form}
      disabled={!values.name.trim()}
      onClose={onClose}
    >
      <NameField label={w('projectName')} {...form.field('name')} />
      <DescriptionField {...form.field('description')} />
      <FieldRow>
        <DayField label={w('startsOn')} max={values.dueOn} {...form.field('startsOn')} />
        <DayField label={w('dueOn')} min={values.startsOn} {...form.field('dueOn')} />
      </FieldRow>
      <BusinessLinks {...{ p, values, change }} />
      <RoomLink {...{ p, values, change }} />
    </RecordDialog>
  );
}

interface LinksProps {
  p: WorkProjectDetail;
  values: ProjectDraft;
  change(changes: Partial<ProjectDraft>): void;
}

function BusinessLinks({ p, values, change }: LinksProps) {
  const { w } = useProjectText();
  const { customerId, dealId } = values.business;
  const { crm, sales } = useWorkPermissions();
  // Memoised on the customer, so the source stays the same object until another one is picked.
  // Without a customer every deal passes the filter; with one, only the deals whose `customer_id`
  // equals it.
  const deals = useMemo(
    () =>
      recordsOf('deals', {
        linkedTo: customerId || undefined,
        isOffered: (deal) => !customerId || deal.customer_id === customerId,
      }),
    [customerId],
  );
  // The links as loaded, not as edited. The project brings names for these alone, so `chosenName`
  // is given only while the choice still equals them; after another pick the old name would label
  // the wrong record.
  const before = draftOf(p).business;
  // With neither right the row is left out; with one of them, only its own field appears.
  if (!crm && !sales) return null;
  return (
    <FieldRow>
      {crm && (
        <Field label={w('customer')}>
          <RecordChoice
            source={CUSTOMERS}
            placeholder="—"
            chosenName={customerId === before.customerId ? p.customer?.name : undefined}
            value={customerId}
            onChange={(id) => change({ business: { customerId: id, dealId: '' } })}
          />
        </Field>
      )}
      {sales && (
        <Field label={w('deal')}>
          <RecordChoice
            source={deals}
            placeholder="—"
            chosenName={dealId === before.dealId ? p.deal?.name : undefined}
            value={dealId}
            onChange={(id) => change({ business: { customerId, dealId: id } })}
          />
        </Field>
      )}
    </FieldRow>
  );
}

/**
 * The worlds are loaded per organization, the rooms again whenever the chosen world changes. With
 * no world chosen the room list is empty without a request, and the room field is disabled.
 */
function RoomLink({ p, values, change }: LinksProps) {
  const { w, language } = useProjectText();
  const { worldId, roomId } = values.place;
  const { organizationId } = useWorkspace();
  const api = productApi.worlds(organizationId);
  const worlds = useResource(() => api.list(), [organizationId]);
  const rooms = useResource(
    async () => (worldId ? api.rooms(worldId) : []),
    [organizationId, worldId],
  );
  // While they load, the data are still those of the office chosen before.
  const loaded = (rooms.state === 'ready' && rooms.data) || undefined;
  // In both fields `own` carries the stored link with its name, or the `currentLink` text when the
  // project brings no name for it.
  return (
    <FieldRow>
      <RecordSelect
        label={w('world')}
        placeholder="—"
        options={worlds.data ?? undefined}
        own={{ id: p.world_id, name: p.room?.worldName ?? w('currentLink') }}
        value={worldId}
        onChange={(id) => change({ place: { worldId: id ?? '', roomId: '' } })}
      />
      <RecordSelect
        label={w('projectRoom')}
        hint={w('projectRoomHint')}
        placeholder="—"
        disabled={!worldId}
        options={loaded?.map((room) => ({ id: room.id, name: localName(language, room) }))}
        own={{ id: p.room_id, name: p.room?.roomName ?? w('currentLink') }}
        value={roomId}
        onChange={(id) => change({ place: { worldId, roomId: id ?? '' } })}
      />
    </FieldRow>
  );
}
