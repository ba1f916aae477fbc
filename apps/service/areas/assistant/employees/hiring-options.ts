/*
 * Gathers everything that a member may choose from when hiring or editing an AI employee. The same
 * answer is the yardstick in checkJob, so an option left out here is also refused there, unless
 * the employee already had it. Files and folders depend on what the caller may read, and desks
 * come from the published state of each world.
 */
import type { HiringOptions, Named } from '#contracts/assistant/ai-employees.ts';
import { files, folders } from '#service/areas/files/files.ts';
import { activeDepartments } from '#service/areas/hr/departments.ts';
import { staffOf } from '#service/areas/hr/staff.ts';
import { IN_USE, queuesOf } from '#service/areas/support/setup-records.ts';
import { publishedWorld, worldsOf } from '#service/areas/worlds/worlds.ts';
import type { CompanyContext, MemberContext } from '#service/frame/context.ts';
import { readableRecords } from '#service/records/readable-records.ts';
import type { RecordKind } from '#service/records/record-kind.ts';
import { EMPLOYEE_TOOLS } from './employee-tools.ts';

const VOICES = ['marin', 'cedar'];

/**
 * Copies just the two fields, so that the rest of a record does not travel with the options.
 */
export const named = ({ id, name }: Named): Named => ({ id, name });

/** Nobody hands an employee a file that they may not read themselves. */
export function hiringOptionsFor(caller: MemberContext): HiringOptions {
  const readable = (kind: RecordKind) =>
    readableRecords(caller, kind, '')
      .filter(({ status }) => status !== 'archived')
      .map(named);
  // Teams and knowledge spaces are empty lists, so checkJob accepts such an id only when the
  // employee already has it.
  return {
    workforceReady: true,
    departments: [...activeDepartments(caller).values()].map(named),
    teams: [],
    queues: queuesOf(caller).where(IN_USE).map(named),
    knowledgeSpaces: [],
    folders: readable(folders),
    files: readable(files),
    tools: EMPLOYEE_TOOLS.map(({ key, risk }) => ({ key, risk })),
    voices: VOICES,
    worlds: worldsOf(caller)
      .all()
      .map((world) => ({ ...named(world), desks: desksIn(caller, world.id) })),
    members: staffOf(caller).map(({ userId, name }) => ({ userId, name, employeeId: userId })),
  };
}

/** Chairs are named after their model: room and number tell one from the next. */
function desksIn(company: CompanyContext, worldId: string): Named[] {
  const { entities, rooms } = publishedWorld(company, worldId).snapshot;
  const counts = new Map<string, number>();
  return entities
    .filter((one) => one.visible && one.entityType === 'seat' && one.interactions.includes('sit'))
    .map(({ id, name, roomId }) => {
      const room = rooms.find((one) => one.id === roomId);
      const label = room ? `${room.name} · ${name}` : name;
      // Numbers are given in the order of the snapshot, before sorting. Two seats named Chair in a
      // room named Studio become “Studio · Chair 1” and “Studio · Chair 2”, and a lone one still
      // gets its 1.
      counts.set(label, (counts.get(label) ?? 0) + 1);
      return { id, name: `${label} ${counts.get(label)}` };
    })
    .sort((one, other) => one.name.localeCompare(other.name, 'en', { numeric: true }));
}
