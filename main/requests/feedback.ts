import type { WorkspaceRequests } from '../../bridge/requests/workspace';
import { assertFeedbackEnabled } from './guards';
import type { AnswersOf, RequestWrappers } from './wrappers';

type Answered = Pick<WorkspaceRequests, 'getDailyFeedback' | 'getFeedbackStatus' | 'submitFeedback' | 'deleteFeedback'>;

/** The classroom feedback is turned off: nothing that is sent with its requests is looked at. */
export function feedbackAnswers({ handleSession }: Pick<RequestWrappers, 'handleSession'>): AnswersOf<Answered> {
  const refused = handleSession(assertFeedbackEnabled);
  return {
    getDailyFeedback: refused,
    getFeedbackStatus: refused,
    submitFeedback: refused,
    deleteFeedback: refused,
  };
}
