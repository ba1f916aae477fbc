import type { CompanyContext } from '#service/frame/context.ts';
import { companyCollection } from '#service/store/collection.ts';

/** A repository on a project, or an issue or pull request on a task. */
interface GithubLink {
  connectionId: string;
  recordId: string;
  outsideId: string;
}

const linksOf = companyCollection<GithubLink & { id: string }>('github-links', {
  indexes: [['recordId'], ['outsideId']],
});

// The id is made of what is linked, so linking or unlinking twice changes nothing.
const idOf = (link: GithubLink) => `${link.connectionId} ${link.recordId} ${link.outsideId}`;

export function addGithubLink(company: CompanyContext, link: GithubLink): void {
  linksOf(company).save({ ...link, id: idOf(link) });
}

export function removeGithubLink(company: CompanyContext, link: GithubLink): void {
  linksOf(company).remove(idOf(link));
}

export function githubLinks(company: CompanyContext, fields: Partial<GithubLink>): GithubLink[] {
  return linksOf(company).where(fields);
}

export function countGithubLinks(company: CompanyContext, connectionId: string): number {
  return linksOf(company).count({ connectionId });
}
