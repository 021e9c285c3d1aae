import { askWhereToSave } from '../app/window/askWhereToSave';
import { mailAnswers, mailFavoriteAnswers } from '../requests/mail';
import { writeMailAnswers } from '../requests/writeMail';
import type { classFeature } from './class';
import type { Ground } from './ground';

/** The platform's mail. */
export const mailFeature = (ground: Ground, ownClass: Pick<ReturnType<typeof classFeature>, 'mailRoles'>) => ({
  answers: {
    ...mailAnswers(ground.wrappers, { ...ground, askWhereToSave }),
    ...mailFavoriteAnswers(ground.wrappers, ground.workspace),
    ...writeMailAnswers(ground.wrappers, ownClass),
  },
});
