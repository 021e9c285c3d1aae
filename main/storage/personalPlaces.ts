/**
 * Every place in the data folder where a person's data lie, in the order in which they are deleted. Nothing personal can
 * be kept anywhere else: `PersonalFiles` opens only what is named here.
 */
export const personalPlaces = {
  'Outlook credentials, preferences and send protection': 'outlook',
  'exam details': 'exam-details.json',
  'exam listing': 'exam-listing.json',
  Kursablaufplan: 'schedule.json',
  'course setup and curriculum assignments': 'course-setup.json',
  'display names': 'profile.json',
  'account memory': 'account-memory.json',
  'trainer progress': 'trainer-progress.json',
  'learning time': 'learning-time.json',
  'learning content': 'learning-content',
  'Berichtsheft lines': 'report-lines',
} as const;

type Place = (typeof personalPlaces)[keyof typeof personalPlaces];

/** One of the places, or something inside it. */
export type PersonalPlace = Place | `${Place}/${string}`;
