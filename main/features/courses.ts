import { session } from 'electron';
import { partitions } from '../app/pages/partitions';
import { fetchFile } from '../ecampus/files/fetchFile';
import { logAs } from '../log';
import { convertDocxInWorker, createDocxWorker } from '../preview/word/inWorker';
import { coursesAnswers } from '../requests/courses';
import { fileAnswers } from '../requests/files';
import { previewAnswers } from '../requests/preview';
import { BrowserDownloads } from '../services/downloads/browserDownloads';
import { CourseDownloads } from '../services/downloads/courseDownloads';
import { MaterialPreviews } from '../services/preview/materialPreviews';
import type { Ground } from './ground';

/** Courses with their files: listed, opened, saved and previewed. */
export function coursesFeature(ground: Ground) {
  const { downloadFolder, newFiles, origin, wrappers } = ground;
  const downloads = new CourseDownloads();
  const browserDownloads = new BrowserDownloads({
    browser: () => session.fromPartition(partitions.ecampus),
    folder: downloadFolder,
    newFiles,
    origin,
  });
  const log = logAs('[Preview]');
  const previews = new MaterialPreviews({
    convertDocx: (bytes, signal) => convertDocxInWorker(createDocxWorker, bytes, { signal, log }),
    log,
  });
  return {
    downloads,
    previews,
    answers: {
      ...coursesAnswers(wrappers, ground),
      ...fileAnswers(wrappers, {
        ...ground,
        browserDownloads,
        courseDownloads: downloads,
        log: logAs('[IliasClient]'),
      }),
      ...previewAnswers(wrappers, { previews, fetchFile }),
    },
  };
}
