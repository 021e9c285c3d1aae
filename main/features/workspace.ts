import { sources } from '../../bridge/workspace';
import { checkTimes } from '../addresses';
import { maxScanFolders } from '../ecampus/files/scanLimits';
import { logAs } from '../log';
import { AccountMemory } from '../services/workspace/accountMemory';
import { readAccountMemory } from '../services/workspace/readRecord';
import { unitedMemory } from '../services/workspace/unitedMemory';
import { WorkspaceData, type WorkspaceOptions } from '../services/workspace/workspaceData';
import type { PersonalFiles } from '../storage/personalFiles';

interface Needs extends Pick<WorkspaceOptions, 'keptExams' | 'publish' | 'poll' | 'onFeedAudience'> {
  readonly files: PersonalFiles;
  /** The portable app checks nothing by itself. */
  readonly portable: boolean;
}

/** What the app knows of each trainee; part of the ground that features stand on. */
export const workspaceOf = ({ files, portable, ...rest }: Needs): WorkspaceData =>
  new WorkspaceData({
    ...rest,
    memory: new AccountMemory(
      files.open('account-memory.json', {
        parse: readAccountMemory,
        unite: unitedMemory,
        log: logAs('[AccountMemory]'),
      }),
    ),
    checkedSources: portable ? [] : sources,
    shortestGapMs: (source) => checkTimes[source].shortestGapMs,
    materialsScanLimit: maxScanFolders,
    log: logAs('[Workspace]'),
  });
