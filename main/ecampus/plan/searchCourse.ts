import type { RepositoryItem } from '../../../bridge/courses';
import type { CurriculumIssue } from '../../../bridge/plan';
import { errorCode } from '../../errors';
import { candidateOf, ranked, type FoundCandidate } from './candidates';
import { folderIn, nextFolder, type SearchFolder } from './searchFolders';

const deepest = 12;
const mostItems = 4000;
const mostCandidates = 150;

/** These end the search; any other failure costs only the folder in which it came. */
const endings: ReadonlySet<string> = new Set(['session-expired', 'session-changed', 'cancelled']);
const refusals: ReadonlySet<string> = new Set(['forbidden', 'not-found']);

interface Options {
  readonly origin: string;
  /** Proposes every file that could be a plan, and not only those that something speaks for. */
  readonly extended: boolean;
  readonly mostFolders: number;
  /** Whether this is another of the person's courses: it is searched when they choose it. */
  readonly isOtherCourse: (refId: string) => boolean;
  readonly read: (folder: SearchFolder) => Promise<readonly RepositoryItem[]>;
  readonly isTimeUp: () => boolean;
}

export interface CourseFindings {
  /** The likeliest first. */
  readonly candidates: readonly FoundCandidate[];
  readonly issues: readonly CurriculumIssue[];
  readonly pages: number;
  /** Where the first plan lay the search went on, and left out the rest. */
  readonly skipped: boolean;
}

/** Looks for the course's plan, the likeliest folders first. */
export const searchCourse = (course: SearchFolder, options: Options): Promise<CourseFindings> =>
  new Search(course, options).run();

class Search {
  readonly #issues = new Set<CurriculumIssue>();
  readonly #candidates = new Map<string, FoundCandidate>();
  readonly #seen = new Set<string>();
  readonly #waiting: SearchFolder[];
  #items = 0;
  #pages = 0;
  /** The branch in which the first plan lay: a quick search goes on in no other. */
  #focus: string | undefined;
  #skipped = false;

  constructor(
    private readonly course: SearchFolder,
    private readonly options: Options,
  ) {
    this.#waiting = [course];
  }

  async run(): Promise<CourseFindings> {
    const { isTimeUp, mostFolders } = this.options;
    for (let folder = this.#next(); folder; folder = this.#next()) {
      if (folder.locked) {
        this.#issues.add('restricted');
        continue;
      }
      if (this.#pages >= mostFolders || this.#isFull() || isTimeUp()) {
        this.#issues.add('limit');
        break;
      }
      this.#pages++;
      await this.#readFolder(folder);
    }
    return {
      candidates: ranked([...this.#candidates.values()]),
      issues: [...this.#issues],
      pages: this.#pages,
      skipped: this.#skipped,
    };
  }

  /** The likeliest folder that is not read yet. */
  #next(): SearchFolder | undefined {
    for (;;) {
      const folder = nextFolder(this.#waiting);
      if (!folder) return undefined;
      this.#waiting.splice(this.#waiting.indexOf(folder), 1);
      if (this.#focus !== undefined && folder.branch !== this.#focus) {
        this.#skipped = true;
      } else if (!this.#seen.has(folder.id)) {
        this.#seen.add(folder.id);
        return folder;
      }
    }
  }

  async #readFolder(folder: SearchFolder): Promise<void> {
    let items: readonly RepositoryItem[];
    try {
      items = await this.options.read(folder);
    } catch (failure) {
      const code = errorCode(failure);
      if (this.options.isTimeUp()) this.#issues.add('limit');
      else if (endings.has(code)) throw failure;
      else this.#issues.add(refusals.has(code) ? 'restricted' : 'unavailable');
      return;
    }
    for (const item of items) {
      if (this.#isFull()) {
        this.#issues.add('limit');
        return;
      }
      this.#items++;
      if (/^\d{1,12}$/.test(item.id) && item.parentId === folder.id) this.#take(item, folder);
    }
  }

  #isFull(): boolean {
    return this.#items >= mostItems || this.#candidates.size >= mostCandidates;
  }

  #take(item: RepositoryItem, folder: SearchFolder): void {
    const { extended, isOtherCourse, origin } = this.options;
    const inside = folderIn(item, folder, origin);
    if (inside) {
      if (isOtherCourse(inside.id)) return;
      if (folder.depth >= deepest) this.#issues.add('limit');
      else this.#waiting.push(inside);
      return;
    }
    const found = candidateOf(item, folder, { courseId: this.course.id, origin });
    if (!found || this.#candidates.has(item.id) || (!extended && found.candidate.hints.length === 0)) return;
    this.#candidates.set(item.id, found);
    if (!extended) this.#focus ??= folder.branch ?? folder.id;
  }
}
