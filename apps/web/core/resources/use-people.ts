import { type DependencyList, useEffect, useEffectEvent } from 'react';
import { type OfferedPerson, offerPeople } from '#core/service/offered-people.ts';
import { type Resource, useResource } from './use-resource.ts';

/**
 * For a list that people are chosen from: `useResource`, loaded again as soon as the service has
 * refused one of them, who is then named as having left.
 */
export function usePeople<Value>(
  load: () => Promise<Value>,
  dependencies: DependencyList,
  peopleIn: (value: Value) => readonly OfferedPerson[],
): Resource<Value> {
  const resource = useResource(load, dependencies);
  const people = useEffectEvent(() => (resource.data ? peopleIn(resource.data) : []));
  const refresh = useEffectEvent(async () => {
    const newest = await load();
    resource.set(() => newest);
    return peopleIn(newest);
  });
  useEffect(() => offerPeople({ people: () => people(), refresh: () => refresh() }), []);
  return resource;
}
