/*
 * Holds the query and the chosen department, and derives rows, departments and matches from four
 * loaded resources. The rows are rebuilt when one of the sources changes, while the matches are
 * computed on each render.
 */
import { useMemo, useState } from 'react';
import type { PeopleData } from '#people/page/use-people-data.ts';
import { departmentsAmong, directoryRows, matchingRows } from './directory-rules.ts';

export type Directory = ReturnType<typeof useDirectory>;

export function useDirectory({ list, hrDirectory, directory, workload }: PeopleData) {
  const [query, setQuery] = useState('');
  const [chosenDepartment, setDepartment] = useState('');
  const members = list.data?.members;
  const profiles = hrDirectory.data?.people;
  // Null takes the presence column away; undefined leaves it in place.
  const entries = directory.data;
  const work = workload.data?.items;
  const rows = useMemo(
    () => directoryRows({ members, profiles, entries, workload: work }),
    [members, profiles, entries, work],
  );
  const departments = useMemo(() => departmentsAmong(rows), [rows]);
  // A choice must not outlast the list that it could be undone in.
  const isOffered = departments.length > 1 && departments.includes(chosenDepartment);
  // The state itself keeps the choice, so it applies again once its department is back on offer.
  const department = isOffered ? chosenDepartment : '';
  return {
    rows,
    matching: matchingRows(rows, { query, department }),
    hasPresence: entries !== null,
    hasWorkload: work !== undefined,
    departments,
    query,
    setQuery,
    department,
    setDepartment,
  };
}
