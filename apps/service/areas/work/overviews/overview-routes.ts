/*
 * Serves the work calendar, the events of all areas, the team's load and the report. The handlers
 * only name the rights and pass the input on. The two figure calls are given a WorkReading built
 * for that request, while the calendar calls start from the caller.
 */
import { Hono } from 'hono';
import { WORK_CALLS } from '#contracts/work/work-calls.ts';
import { WorkReading } from '#service/areas/work/work-reading.ts';
import { forEveryMember, requires, type ServiceEnv } from '#service/frame/route.ts';
import { serving } from '#service/frame/serving.ts';
import { calendarEvents, workCalendar } from './work-calendar.ts';
import { teamRows, workReport } from './work-figures.ts';

export function overviewRoutes() {
  const routes = new Hono<ServiceEnv>();
  const serve = serving(routes, WORK_CALLS);

  serve('GET work/calendar', requires('tasks.read'), (c, { input }) => workCalendar(c.var, input));
  // No particular right is asked for here, so what a member must not see is up to each area's
  // calendarEvents, which is given the caller.
  serve('GET calendar/events', forEveryMember, (c, { input }) => calendarEvents(c.var, input));
  serve('GET work/team', requires('tasks.approve', 'tasks.admin'), (c, { input }) => ({
    items: teamRows(new WorkReading(c.var), input.limit),
  }));
  serve('GET work/reports', [requires('tasks.read'), requires('projects.read')], (c, { input }) =>
    workReport(new WorkReading(c.var), input.from, input.to),
  );

  return routes;
}
