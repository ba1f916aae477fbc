import type { CompanyRecord } from '#contracts/records.ts';
import { defineRecordKind } from '#service/records/record-kind.ts';

export interface Project extends CompanyRecord {
  customer_id: string | null;
}

export interface Task extends CompanyRecord {
  project_id: string | null;
  due_on: string | null;
}

export const projects = defineRecordKind<Project>({
  collection: 'projects',
  noun: 'project',
  toRead: 'projects.read',
  toArchive: 'projects.update',
  links: (project) => [{ collection: 'customers', id: project.customer_id }],
});

export const tasks = defineRecordKind<Task>({
  collection: 'tasks',
  noun: 'task',
  toRead: 'tasks.read',
  toArchive: 'tasks.update',
  links: (task) => [{ collection: 'projects', id: task.project_id }],
});
