/*
 * Adds or edits a visitor area in a dialog: where it lies, its kind, label, seats and voice rule.
 * The form state lives in a versioned form hook, and the fields report partial changes to it.
 * World, area type and area id together identify the place, so they can be chosen only while
 * adding, and changing one of them clears the choices that depend on it. Saving has to deal with
 * an earlier attempt that already made an area somewhere else.
 */
import type { WorldRow } from '#contracts/office/worlds.ts';
import type { VisitorArea, VoiceRule } from '#contracts/visitors/public-office.ts';
import type { VisitorAreaRecord } from '#contracts/visitors/visitor-records.ts';
import { VISITOR_AREA_KINDS } from '#contracts/visitors/vocabulary.ts';
import { CheckField } from '#core/kit/forms/check-field.tsx';
import { findAdded } from '#core/kit/forms/new-record.ts';
import { RecordDialog } from '#core/kit/forms/record-dialog.tsx';
import { RecordSelect } from '#core/kit/forms/record-select.tsx';
import { TextInput } from '#core/kit/forms/text-inputs.tsx';
import { useVersionedForm } from '#core/kit/forms/use-versioned-form.ts';
import { Field, Select } from '#core/kit/page/fields.tsx';
import { LoadingLine } from '#core/resources/resource-view.tsx';
import { type Editing, PlaceList } from '#entry/visitors/kit/form-parts.tsx';
import type { Place } from '#entry/visitors/kit/place-options.ts';
import { useVisitorsApi } from '#entry/visitors/kit/visitors-hooks.ts';
import { usePlaces } from '#entry/visitors/kit/world-snapshot.ts';
import {
  useVisitorsText,
  visitorsLabel,
  ZONE_KIND_LABELS,
} from '#entry/visitors/visitors-texts.ts';
import { DEFAULT_VOICE_RULE } from '#rules/visitors/area-voice-rules.ts';
import { VoiceFields } from './voice-fields.tsx';

export const AREA_TYPE_LABELS = { floor: 'areaFloor', room: 'areaRoom', zone: 'areaZone' } as const;
const AREA_TYPES = ['floor', 'room', 'zone'] as const;

type AreaForm = VisitorArea & { voice: VoiceRule };

/**
 * One constant object, so that "loaded" keeps the same identity across renders; an inline {} would
 * be a new object each time.
 */
const NEW_AREA = {};

interface VisitorAreaDialogProps {
  /** As last loaded. Without one, another is added. */
  area: VisitorAreaRecord | undefined;
  /** Not on offer for a new area: saving one of them again would replace its settings. */
  listed: readonly VisitorAreaRecord[];
  worlds: readonly WorldRow[] | undefined;
  reload(): void;
  onClose(): void;
  onSaved(): void;
}

export function VisitorAreaDialog(props: VisitorAreaDialogProps) {
  const { area, listed, worlds, reload, onClose, onSaved } = props;
  const { v } = useVisitorsText();
  const visitors = useVisitorsApi();
  const zones = async () => (await visitors.zones()).zones;
  // A new area starts at version 0 and has no keptAs name; an existing one uses its own version
  // and a name built from its id.
  const form = useVersionedForm({
    values: formOf(area, worlds),
    version: area ? area.version : 0,
    keptAs: area && `visitor-area/${area.id}`,
    loaded: area ?? NEW_AREA,
    reload,
    // madeId refers to an area that an earlier attempt has already added. Suppose that attempt
    // made room r1 and the user then picked r2: the places differ, so r2 is saved as new with
    // version 0, and r1 is disabled afterwards. With the place unchanged, the given version is
    // used and nothing is disabled. The save comes first, so if it fails, the earlier area is left
    // as it was.
    async save(wanted, version, madeId) {
      const made = madeId && (await zones()).find(({ id }) => id === madeId);
      const isElsewhere = made && placeOf(made) !== placeOf(wanted);
      const seen = { version: isElsewhere ? 0 : version };
      await visitors.saveZone({ ...wanted, label: wanted.label.trim() }, { seen });
      // Nobody meant to open that one to visitors.
      if (isElsewhere) await visitors.disableZone(made.id);
    },
    findMade: findAdded(listed, zones),
  });
  const { values, change } = form;
  const { places, isLoading } = usePlaces(values.worldId);
  // Only areas of the same world and type count as taken, so an id used by a zone does not hide a
  // room with that id. Disabled areas count too, since they are listed with settings of their own.
  const taken = listed
    .filter(({ worldId, areaType }) => worldId === values.worldId && areaType === values.areaType)
    .map(({ areaId }) => areaId);
  // The plural key picks the list, so 'room' reads places.rooms. When editing, nothing is filtered
  // out, because the area's own place is among the taken ones and would vanish from its select.
  // The result stays undefined while there are no places.
  const offered = places?.[`${values.areaType}s`].filter(({ id }) => area || !taken.includes(id));
  const kinds = VISITOR_AREA_KINDS.map((value) => ({
    value,
    label: visitorsLabel(v, ZONE_KIND_LABELS, value),
  }));
  // The disabled fieldset locks all the place fields of an existing area at once. Saving stays
  // blocked until both a world and an area id are set.
  return (
    <RecordDialog
      size="lg"
      title={v(area ? 'editZone' : 'addZone')}
      confirm={v(form.busy ? 'saving' : 'save')}
      disabled={!values.worldId || !values.areaId}
      {...{ form, onClose, onSaved }}
    >
      <fieldset className="vs-group" disabled={area !== undefined}>
        <WhereFields {...{ values, change, worlds, isLoading }} areas={offered} />
      </fieldset>
      <div className="vs-field-row">
        <Field label={v('zoneKind')}>
          <Select options={kinds} value={values.kind} onChange={(kind) => change({ kind })} />
        </Field>
        <Field label={v('label')}>
          <TextInput maxLength={120} value={values.label} onChange={(label) => change({ label })} />
        </Field>
      </div>
      {isLoading ? (
        <LoadingLine />
      ) : (
        <PlaceList
          label={v('seatIds')}
          options={places?.seats}
          value={values.seatIds}
          onChange={(seatIds) => change({ seatIds })}
        />
      )}
      <CheckField
        label={v('enabled')}
        checked={values.enabled}
        onChange={(enabled) => change({ enabled })}
      />
      <VoiceFields
        worldId={values.worldId}
        values={values.voice}
        change={(more) => change({ voice: { ...values.voice, ...more } })}
      />
    </RecordDialog>
  );
}

/**
 * Turns the three parts into one comparable string, such as "w1,room,r2".
 */
const placeOf = ({ worldId, areaType, areaId }: VisitorArea) => [worldId, areaType, areaId].join();

function formOf(
  area: VisitorAreaRecord | undefined,
  worlds: readonly WorldRow[] | undefined,
): AreaForm {
  // The nullish operator keeps stored values that are merely falsy: an area with enabled false
  // stays disabled and an empty label stays empty. A new area starts in the first world, if the
  // worlds are known by then, and as an enabled reception room.
  return {
    worldId: area?.worldId ?? worlds?.[0]?.id ?? '',
    areaType: area?.areaType ?? 'room',
    areaId: area?.areaId ?? '',
    kind: area?.kind ?? 'reception',
    label: area?.label ?? '',
    seatIds: area?.seatIds ?? [],
    enabled: area?.enabled ?? true,
    voice: area?.voice ?? DEFAULT_VOICE_RULE,
  };
}

interface WhereFieldsProps extends Editing<AreaForm> {
  worlds: readonly WorldRow[] | undefined;
  isLoading: boolean;
  /** When they cannot be read, the area's id is typed. */
  areas: readonly Place[] | undefined;
}

/**
 * The select is shown while places are loading, even without options, so the text input appears
 * only once loading has ended without a list. Typed ids are trimmed on each change.
 */
function WhereFields({ values, change, worlds, isLoading, areas }: WhereFieldsProps) {
  const { v } = useVisitorsText();
  // Area, seats and linked event belong to one world, so a change of world clears them and keeps
  // the other voice settings. A change of area type clears the area id alone.
  const voice = { ...values.voice, eventId: null };
  return (
    <div className="vs-field-row">
      <RecordSelect
        required
        label={v('world')}
        options={worlds}
        value={values.worldId}
        onChange={(id) => change({ worldId: id ?? '', areaId: '', seatIds: [], voice })}
      />
      <Field label={v('areaType')}>
        <Select
          options={AREA_TYPES.map((value) => ({ value, label: v(AREA_TYPE_LABELS[value]) }))}
          value={values.areaType}
          onChange={(areaType) => change({ areaType, areaId: '' })}
        />
      </Field>
      {areas || isLoading ? (
        <RecordSelect
          label={v('area')}
          placeholder={v('chooseArea')}
          options={areas}
          value={values.areaId}
          onChange={(id) => change({ areaId: id ?? '' })}
        />
      ) : (
        <Field label={v('area')}>
          <TextInput
            dir="ltr"
            required
            value={values.areaId}
            onChange={(text) => change({ areaId: text.trim() })}
          />
        </Field>
      )}
    </div>
  );
}
