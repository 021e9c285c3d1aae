import type { IpcResult } from '../../../bridge';
import type { BerichtsheftEntry, SavedReportFile } from '../../../bridge/berichtsheft';
import { errorText } from '../../kit/texts/errorText';
import { translate } from '../../kit/texts/texts';
import type { ToastStore } from '../../kit/toastStore';
import { weekLabel } from '../reportTexts';
import type { BookStore } from './BookStore';

interface Options {
  readonly store: BookStore;
  readonly toasts: ToastStore;
  readonly generation: () => number;
}

interface Download {
  readonly running: string;
  readonly failed: string;
  readonly request: () => Promise<IpcResult<SavedReportFile | null>>;
}

const archive = 'archive';

/** Saves what the platform prints, one file at a time. */
export class ReportDownloads {
  constructor(private readonly options: Options) {}

  readonly downloadPdf = async (entry: BerichtsheftEntry): Promise<void> => {
    const { requestId } = entry;
    if (!requestId) return;
    const week = weekLabel(entry, translate);
    await this.#download(requestId, {
      running: translate('berichtsheft.pdfDownloading', { week }),
      failed: translate('berichtsheft.pdfFailed', { week }),
      request: () => window.api.downloadBerichtsheftReport(requestId, this.options.generation()),
    });
  };

  readonly downloadArchive = (): Promise<void> =>
    this.#download(archive, {
      running: translate('berichtsheft.archiveDownloading'),
      failed: translate('berichtsheft.archiveFailed'),
      request: () => window.api.downloadBerichtsheftArchive(this.options.generation()),
    });

  async #download(what: string, { running, failed, request }: Download): Promise<void> {
    const { store, toasts } = this.options;
    if (store.get().downloading !== null) return;
    store.update({ downloading: what });
    const toast = toasts.progress(running);
    const answer = await request();
    store.update({ downloading: null });
    if (!answer.ok) {
      toasts.update(toast, { tone: 'error', text: failed, detail: errorText(answer) });
    } else if (!answer.data) {
      toasts.dismiss(toast);
    } else {
      const { fileName, filePath } = answer.data;
      const text = translate('berichtsheft.fileSaved', { name: fileName });
      toasts.update(toast, { tone: 'success', text, detail: filePath });
    }
  }
}
