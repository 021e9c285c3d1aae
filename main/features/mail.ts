/*
 * Answers the mail channels by loading the handlers for mail, favourites and writing together and
 * merging them into one set. Of the three, the writing handlers alone get the class feature, for
 * its `mailRoles`.
 */
import { mailChannels } from '../../bridge/requests/mail';
import { askWhereToSave } from '../app/window/askWhereToSave';
import type { classFeature } from './class';
import type { Ground } from './ground';

/** The platform's mail. */
export const mailFeature = (ground: Ground, ownClass: Pick<ReturnType<typeof classFeature>, 'mailRoles'>) => ({
  answers: ground.wrappers.late(mailChannels, async () => {
    const [{ mailAnswers, mailFavoriteAnswers }, { writeMailAnswers }] = await Promise.all([
      import('../requests/mail'),
      import('../requests/writeMail'),
    ]);
    return {
      ...mailAnswers(ground.wrappers, { ...ground, askWhereToSave }),
      ...mailFavoriteAnswers(ground.wrappers, ground.workspace),
      ...writeMailAnswers(ground.wrappers, ownClass),
    };
  }),
});
