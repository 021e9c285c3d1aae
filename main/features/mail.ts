import { mailFavoriteAnswers } from '../requests/mail';
import type { Ground } from './ground';

/** The platform's mail. */
export const mailFeature = ({ workspace, wrappers }: Ground) => ({
  answers: { ...mailFavoriteAnswers(wrappers, workspace) },
});
