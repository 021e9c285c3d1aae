import { askWhereToSave } from '../app/window/askWhereToSave';
import { mailAnswers, mailFavoriteAnswers } from '../requests/mail';
import type { Ground } from './ground';

/** The platform's mail. */
export const mailFeature = (ground: Ground) => ({
  answers: {
    ...mailAnswers(ground.wrappers, { ...ground, askWhereToSave }),
    ...mailFavoriteAnswers(ground.wrappers, ground.workspace),
  },
});
