/*
 * Contains the German and English wording of a welcome: a title and lead, four steps with a title
 * and text each, and a closing label to start. The steps cover signing in, notifications, the
 * portable version and importing a course schedule.
 */
import type { Texts } from './form';

/**
 * The news and portable steps describe opposite behaviour: one promises notices while Tovilo sits
 * in the notification area, the other says nothing is checked once the window is closed. A change
 * to background checks affects both. The schedule step names the place of the settings gear and
 * the Today page, so its wording depends on that layout.
 */
export const welcome = {
  title: ['Willkommen bei Tovilo', 'Welcome to Tovilo'],
  lead: [
    'Dein ZUZ-zUdirav als Desktop-App: Kurse und Unterlagen, Berichtsheft, Prüfungen und Posteingang an einem Ort.',
    'Your ZUZ zUdirav as a desktop app: courses and materials, report book, exams and inbox in one place.',
  ],
  steps: {
    signIn: {
      title: ['Anmelden wie gewohnt', 'Sign in as usual'],
      text: [
        'Du meldest dich im zUdirav-Fenster mit deinem ZUZ-Konto über Microsoft an. Tovilo speichert dein Passwort nicht.',
        'You sign in in the zUdirav window with your ZUZ account through Microsoft. Tovilo does not store your password.',
      ],
    },
    news: {
      title: ['Nichts mehr verpassen', 'Never miss anything'],
      text: [
        'Solange Tovilo läuft, auch im Infobereich der Taskleiste, meldet es neue Nachrichten, Prüfungsergebnisse und Unterlagen.',
        'While Tovilo runs, also from the notification area of the taskbar, it tells you about new messages, exam results and materials.',
      ],
    },
    portable: {
      title: ['Portable Version', 'Portable version'],
      text: [
        'Diese Version läuft nur, solange ihr Fenster offen ist, und prüft nicht im Hintergrund. Neues siehst du in den Bereichen der App.',
        "This version only runs while its window is open and does not check in the background. You see what's new in the app's sections.",
      ],
    },
    schedule: {
      title: ['Tipp: Kursablaufplan', 'Tip: course schedule'],
      text: [
        'Importiere nach der Anmeldung deinen Kursablaufplan als PDF in den Einstellungen (Zahnrad unten links). Dann zeigt Heute, an welchem Tag im Modul du bist.',
        'After signing in, import your course schedule PDF in the settings (gear at the bottom left). The Today page then shows which day of the module you are on.',
      ],
    },
  },
  start: ["Los geht's", 'Get started'],
} as const satisfies Texts;
