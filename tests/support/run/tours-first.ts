import { BaseSequencer, type TestSpecification } from 'vitest/node';

/** Larger files go first where no earlier run is known. The tours are small, and take the longest. */
export class ToursFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    const sorted = await super.sort(files);
    const isTour = ({ moduleId }: TestSpecification) => moduleId.includes('/tours/');
    return [...sorted.filter(isTour), ...sorted.filter((file) => !isTour(file))];
  }
}
