import { entryOf, germanDate, saysNoExam } from './rows';
import { hasDay, type TableRow } from './tableRows';

/** Whether a row has no days and no name but those of cells that reach down to it. */
const goesOn = ({ written: above }: TableRow, { written }: TableRow): boolean =>
  (['from', 'to', 'code', 'title'] as const).every(
    (role) => written[role].trim() === '' || written[role] === above[role],
  );

/** Whether a row says something of the course, as sums and headings do not. */
const isOfPlan = ({ written: { from, to, code, exam } }: TableRow): boolean =>
  /\d/.test(from + to) || code.trim() !== '' || hasDay([exam]);

/** Where the module stands that a row without days and name belongs to: above it, be there days off between them. */
function moduleAbove(rows: readonly TableRow[]): number {
  const kindOf = (row: TableRow | undefined): string | undefined => row && entryOf(row.written)?.kind;
  const at = rows.findLastIndex((row) => !['holiday', 'vacation'].includes(kindOf(row) ?? ''));
  return kindOf(rows[at]) === 'module' ? at : -1;
}

/** The rows that the plan consists of. An exam may stand in a row of its own, below its module. */
export function planRows(rows: readonly TableRow[]): readonly TableRow[] {
  const found: TableRow[] = [];
  for (const [at, row] of rows.entries()) {
    const above = rows[at - 1];
    if (!above || !goesOn(above, row)) {
      if (isOfPlan(row)) found.push(row);
      continue;
    }
    const { exam } = row.written;
    if (exam === above.written.exam || !hasDay([exam])) continue;
    const place = moduleAbove(found);
    const module = found[place];
    if (module && saysNoExam(module.written.exam) && germanDate(exam) !== undefined) {
      found[place] = { ...module, cells: [...module.cells, exam], written: { ...module.written, exam } };
    } else {
      // Whose exam it is cannot be told, so the row is none that can be read.
      found.push({ ...row, written: { ...row.written, from: '', to: '' } });
    }
  }
  return found;
}
