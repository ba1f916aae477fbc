/*
 * Joins members with HR profiles, presence entries and workload into one row per member, then
 * derives the department choices and the search result from those rows. The members decide who
 * appears: a profile, entry or workload without a member is dropped. No state is kept, and the
 * rows stay in the order of the members.
 */
import type { JobProfile } from '#contracts/people/hr.ts';
import type { CompanyMember, DirectoryEntry } from '#contracts/people/members.ts';
import type { TeamRow } from '#contracts/work/work.ts';
import { foldNames, foldSpelling } from '#rules/texts/search-matching.ts';

/** A member with all that the page knows of them. */
export interface DirectoryRow {
  /** The user's id. */
  id: string;
  member: CompanyMember;
  presence: DirectoryEntry | undefined;
  work: TeamRow | undefined;
  department: string;
  jobLine: string;
  /** What a search looks through, in lower case. */
  searched: string;
}

export interface DirectoryFilter {
  query: string;
  department: string;
}

interface Sources {
  members?: readonly CompanyMember[] | undefined;
  profiles?: readonly Pick<JobProfile, 'user_id' | 'job_title' | 'department_name'>[] | undefined;
  entries?: readonly DirectoryEntry[] | null;
  workload?: readonly TeamRow[] | undefined;
}

export function directoryRows({
  members = [],
  profiles,
  entries,
  workload,
}: Sources): DirectoryRow[] {
  const profileOf = new Map(profiles?.map((profile) => [profile.user_id, profile]));
  const presenceOf = new Map(entries?.map((entry) => [entry.id, entry]));
  const workOf = new Map(workload?.map((work) => [work.userId, work]));
  return members.map((member) => {
    const id = member.userId;
    const [profile, presence] = [profileOf.get(id), presenceOf.get(id)];
    // `||` rather than `??`, so an empty department in the profile also falls back to the presence
    // entry.
    const department = profile?.department_name || presence?.department || '';
    // 'Designer' in 'Sales' gives 'Designer · Sales'; with one of them empty the separator goes
    // too.
    const jobLine = [profile?.job_title || presence?.position, department]
      .filter(Boolean)
      .join(' · ');
    // The line break keeps a search word from matching across two fields, as the words of a query
    // hold no white space.
    const searched = foldNames([member.name, member.email, jobLine].join('\n'));
    return { id, member, presence, work: workOf.get(id), department, jobLine, searched };
  });
}

export function departmentsAmong(rows: readonly DirectoryRow[]): string[] {
  const names = new Set(rows.map(({ department }) => department).filter(Boolean));
  return [...names].sort((one, other) => one.localeCompare(other));
}

export function matchingRows(
  rows: readonly DirectoryRow[],
  { query, department }: DirectoryFilter,
): DirectoryRow[] {
  // 'sal ann' becomes two parts that must both occur, in whatever order. An empty query gives one
  // empty part, which every row contains, so nobody is filtered out.
  const wanted = foldSpelling(query).split(/\s+/);
  return rows.filter(
    (row) =>
      (!department || row.department === department) &&
      wanted.every((part) => row.searched.includes(part)),
  );
}
