/*
 * Sums up a customer's projects: how many are active, and one timeline over all of them, whatever
 * their status. A caller who may not read projects gets an empty object instead of a refusal.
 */
import type { CustomerFacts } from '#contracts/customers/customers.ts';
import type { MemberContext } from '#service/frame/context.ts';
import { may } from '#service/frame/route.ts';
import { timelineOf } from '#service/records/activity.ts';
import { projects } from './work-records.ts';

export function projectsOfCustomer(caller: MemberContext, customerId: string): CustomerFacts {
  if (!may(caller, 'projects.read')) return {};
  const own = projects.all(caller).filter(({ customer_id }) => customer_id === customerId);
  return {
    summary: { activeProjects: own.filter(({ status }) => status === 'active').length },
    timeline: timelineOf(caller, ...own.map(({ id }) => id)),
  };
}
