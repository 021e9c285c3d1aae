import type { ScheduleInfo } from '../../../bridge/plan';
import type { SecureJsonFile } from '../../storage/secureJsonFile';
import type { SchedulesFile } from './readPlan';

interface EarlierPlan {
  readonly plan: ScheduleInfo | null;
  /** There is none for the account, but one that named no account. */
  readonly earlierPlanHidden: boolean;
}

/** The plans from before there was a setup; they are only read. */
export class AccountSchedules {
  constructor(private readonly file: Pick<SecureJsonFile<SchedulesFile>, 'read'>) {}

  async get(account: string): Promise<EarlierPlan> {
    const known = await this.file.read();
    const plan = known && Object.hasOwn(known.plans, account) ? (known.plans[account] ?? null) : null;
    return { plan, earlierPlanHidden: !plan && known?.earlier === true };
  }
}
