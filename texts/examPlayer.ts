/*
 * Words a whole exam attempt, from opening and the start warning through the questions to handing
 * in. An answer counts as saved only after the user moves to another question or finishes the
 * test, and the status, low-time and leave texts all rest on that rule. Handing in can take two
 * steps: finish sends the user on, and finalConfirm answers a further question that the platform
 * may or may not ask. When the app cannot go on, the fallback group gives a title and text for
 * each cause and points to the platform or the later result.
 */
import type { Texts } from './form';

/**
 * finish.next warns that the first step may already hand in the test, so the finish texts must not
 * suggest that a second confirmation is certain. For unanswered questions, count 1 of total 10
 * gives "1 von 10 Fragen ist" and count 3 gives "3 von 10 Fragen sind"; the English is alike in
 * both. allAnswered takes only the total. Both timeWarningLow and lowTimeUnsaved contain the 5
 * minutes as plain text, so a different threshold means editing both. fallback.uncertain claims
 * neither success nor failure, and it promises that no step is repeated automatically, as
 * timeExpired promises that nothing is handed in.
 */
export const examPlayer = {
  openExam: ['Prüfung öffnen', 'Open exam'],
  continueExam: ['Prüfung fortsetzen', 'Continue exam'],
  level: ['Bearbeitung', 'Taking the exam'],
  eyebrow: ['Prüfung in zUdirav', 'Exam in zUdirav'],
  opening: ['Prüfung wird geöffnet…', 'Opening the exam…'],
  openFailed: ['Die Prüfung konnte nicht geöffnet werden.', 'The exam could not be opened.'],
  unavailable: [
    'zUdirav bietet diese Prüfung gerade nicht zum Bearbeiten an.',
    'zUdirav does not offer this exam for taking right now.',
  ],
  unsupportedTest: [
    'Diese Prüfung kann Tovilo nicht darstellen. Öffne sie im zUdirav.',
    'Tovilo cannot show this exam. Open it in zUdirav.',
  ],
  back: ['Zurück zur Übersicht', 'Back to the overview'],
  timeLeft: ['Verbleibend', 'Time left'],
  questions: ['Fragen', 'Questions'],
  questionsShort: ['Fragen {{position}}/{{total}}', 'Questions {{position}}/{{total}}'],
  position: ['Frage {{current}} von {{total}}', 'Question {{current}} of {{total}}'],
  answered: ['Beantwortet', 'Answered'],
  unanswered: ['Unbeantwortet', 'Unanswered'],
  navItem: ['Frage {{position}}, {{status}}', 'Question {{position}}, {{status}}'],
  navItemCurrent: [
    'Frage {{position}}, {{status}}, aktuelle Frage',
    'Question {{position}}, {{status}}, current question',
  ],
  progress: [
    'Bearbeitungsstand: {{answered}} von {{total}} beantwortet',
    'Progress: {{answered}} of {{total}} answered',
  ],
  progressUnknown: ['Bearbeitungsstand nur im zUdirav', 'Progress only in zUdirav'],
  noList: [
    'Frage {{position}} von {{total}}. Die Fragenliste ist im zUdirav ausgeblendet.',
    'Question {{position}} of {{total}}. The list of questions is hidden in zUdirav.',
  ],
  previous: ['Zurück', 'Previous'],
  next: ['Weiter', 'Next'],
  finishButton: ['Test beenden', 'Finish test'],
  continueInEcampus: ['Im zUdirav fortsetzen', 'Continue in zUdirav'],
  reopen: ['Prüfung neu öffnen', 'Open the exam again'],
  skipToQuestion: ['Zur Frage springen', 'Skip to the question'],
  timeWarningLow: ['Weniger als 5 Minuten verbleibend', 'Less than 5 minutes remaining'],
  timeWarningUp: ['Zeit abgelaufen', 'Time is up'],
  drawerClose: ['Fragenliste schließen', 'Close the list of questions'],
  stepFailed: ['Der Schritt konnte nicht ausgeführt werden.', 'The step could not be carried out.'],
  continueFailed: ['Das zUdirav-Fenster konnte nicht geöffnet werden.', 'The zUdirav window could not be opened.'],
  disconnected: [
    'Die Verbindung zu dieser Prüfung wurde getrennt, weil sich die Anmeldung geändert hat. Öffne die Prüfung neu, um weiterzumachen.',
    'The connection to this exam ended because the sign-in changed. Open the exam again to go on.',
  ],
  timeUp: [
    'Die Bearbeitungszeit ist abgelaufen. Tovilo nimmt keine Antworten mehr an.',
    'The working time is up. Tovilo takes no more answers.',
  ],
  lowTimeUnsaved: [
    'Weniger als 5 Minuten übrig: Deine Antwort auf diese Frage ist erst gespeichert, wenn du die Frage wechselst oder den Test beendest.',
    'Less than 5 minutes left: your answer to this question is only saved once you move to another question or finish the test.',
  ],
  answer: {
    dirty: ['Antwort nicht gespeichert', 'Answer not saved'],
    saving: ['Antwort wird gespeichert…', 'Saving answer…'],
    saved: ['Antwort gespeichert', 'Answer saved'],
    failed: ['Speichern fehlgeschlagen', 'Saving failed'],
  },
  notice: {
    saveRejected: [
      'zUdirav hat deine Antwort nicht gespeichert. Deine Auswahl ist noch da – versuche es erneut.',
      'zUdirav did not save your answer. Your choice is still here – try again.',
    ],
    recoveredSaved: [
      'Die Verbindung war kurz unterbrochen. zUdirav hat deine Antwort gespeichert.',
      'The connection broke off for a moment. zUdirav saved your answer.',
    ],
    recoveredNotSaved: [
      'Die Verbindung war kurz unterbrochen. zUdirav hat deine Antwort nicht gespeichert – deine Auswahl ist noch da.',
      'The connection broke off for a moment. zUdirav did not save your answer – your choice is still here.',
    ],
    finishCancelled: [
      'Die Abgabe wurde abgebrochen. Du kannst weiterarbeiten.',
      'Handing in was cancelled. You can go on working.',
    ],
    finishInterrupted: [
      'Die Abgabe wurde nicht abgeschlossen. Deine Prüfung läuft im zUdirav weiter.',
      'Handing in did not complete. Your exam goes on in zUdirav.',
    ],
  },
  unsupported: {
    title: [
      'Diese Frage wird von Tovilo noch nicht unterstützt.',
      'This question type is not supported by Tovilo yet.',
    ],
    text: [
      'Tovilo sendet für diese Frage nichts. Du kannst zu anderen Fragen wechseln oder die Prüfung sicher im zUdirav fortsetzen.',
      'Tovilo sends nothing for this question. You can move to other questions or continue the exam safely in zUdirav.',
    ],
    pendingChange: [
      'zUdirav hält für diese Frage eine noch nicht gespeicherte Änderung. Setze die Prüfung im zUdirav fort, damit dort nichts verloren geht.',
      'zUdirav holds an unsaved change of this question. Continue the exam in zUdirav so nothing is lost there.',
    ],
    continue: ['Prüfung sicher im zUdirav fortsetzen', 'Continue safely in zUdirav'],
  },
  start: {
    title: ['Prüfung jetzt starten?', 'Start the exam now?'],
    duration: ['Bearbeitungszeit: {{duration}}', 'Working time: {{duration}}'],
    noDuration: ['zUdirav nennt keine begrenzte Bearbeitungszeit', 'zUdirav names no limited working time'],
    attempts_one: ['Höchstens {{count}} Durchlauf', 'At most {{count}} attempt'],
    attempts_other: ['Höchstens {{count}} Durchläufe', 'At most {{count}} attempts'],
    clock: [
      'Mit dem Start beginnt im zUdirav deine Bearbeitungszeit. Sie läuft weiter, auch wenn du Tovilo schließt.',
      'Starting begins your working time in zUdirav. It keeps running even if you close Tovilo.',
    ],
    saving: [
      'Deine Antwort wird gespeichert, sobald du zu einer anderen Frage wechselst oder den Test beendest – wie im Test-Player von zUdirav.',
      "Your answer is saved once you move to another question or finish the test – as in zUdirav's test player.",
    ],
    confirm: ['Prüfung starten', 'Start exam'],
  },
  finish: {
    title: ['Test wirklich beenden?', 'Really finish the test?'],
    confirm: ['Weiter zur Abgabe', 'Continue to hand in'],
    allAnswered: [
      'Alle {{total}} Fragen sind laut zUdirav beantwortet.',
      'zUdirav shows all {{total}} questions answered.',
    ],
    unanswered_one: [
      '{{count}} von {{total}} Fragen ist laut zUdirav noch unbeantwortet.',
      'zUdirav shows {{count}} of {{total}} questions unanswered.',
    ],
    unanswered_other: [
      '{{count}} von {{total}} Fragen sind laut zUdirav noch unbeantwortet.',
      'zUdirav shows {{count}} of {{total}} questions unanswered.',
    ],
    savesFirst: [
      'Deine Antwort auf Frage {{position}} wird dabei gespeichert.',
      'Your answer to question {{position}} is saved on the way.',
    ],
    next: [
      'zUdirav kann danach noch einmal um Bestätigung bitten. Fragt zUdirav nicht nach, ist der Test damit abgegeben.',
      'zUdirav may ask for a confirmation after this. If it does not ask, the test is handed in with this step.',
    ],
  },
  finalConfirm: {
    title: ['Test endgültig abgeben?', 'Hand in the test for good?'],
    confirm: ['Endgültig abgeben', 'Hand in for good'],
    cancel: ['Zurück zur Prüfung', 'Back to the exam'],
    ecampusSays: ['zUdirav:', 'zUdirav:'],
    text: [
      'Mit „Endgültig abgeben“ bestätigst du im zUdirav, dass du den Test beendest.',
      '“Hand in for good” confirms in zUdirav that you finish the test.',
    ],
    waiting: ['zUdirav bittet um Bestätigung…', 'zUdirav asks for a confirmation…'],
  },
  finished: {
    title: ['Test abgegeben', 'Test handed in'],
    text: [
      'zUdirav hat deinen Test beendet. Die Auswertung erscheint bei der Prüfung, sobald zUdirav sie freigibt.',
      'zUdirav has finished your test. The evaluation shows with the exam once zUdirav releases it.',
    ],
    toResults: ['Zur Prüfung', 'To the exam'],
  },
  fallback: {
    unsupportedPage: {
      title: ['Im zUdirav weitermachen', 'Go on in zUdirav'],
      text: [
        'Tovilo kann diese Seite der Prüfung nicht sicher darstellen. Deine Prüfung läuft unverändert im zUdirav weiter.',
        'Tovilo cannot show this page of the exam safely. Your exam goes on unchanged in zUdirav.',
      ],
    },
    unsupportedFinish: {
      title: ['Abgabe im zUdirav', 'Hand in on zUdirav'],
      text: [
        'zUdirav möchte vor der Abgabe noch etwas von dir, das Tovilo nicht darstellt, zum Beispiel Pflichtfragen oder eine Übersicht deiner Antworten. Setze die Abgabe im zUdirav fort.',
        'zUdirav wants something before you hand in that Tovilo does not show, such as required questions or an overview of your answers. Continue handing in on zUdirav.',
      ],
    },
    uncertain: {
      title: ['Unklar, ob zUdirav es angenommen hat', 'Not sure whether zUdirav took it'],
      text: [
        'Die Verbindung ist abgebrochen, und Tovilo konnte nicht sicher feststellen, ob zUdirav den letzten Schritt angenommen hat. Tovilo wiederholt nichts von selbst. Sieh dir den Stand im zUdirav an.',
        'The connection broke off, and Tovilo could not tell for sure whether zUdirav took the last step. Tovilo repeats nothing by itself. Look at the state in zUdirav.',
      ],
    },
    timeExpired: {
      title: ['Zeit abgelaufen – im zUdirav fortsetzen', 'Time is up – continue in zUdirav'],
      text: [
        'Deine Bearbeitungszeit ist um. Tovilo nimmt keine Antworten mehr an und gibt nichts von selbst ab. zUdirav zeigt dir, wie es weitergeht.',
        'Your working time is over. Tovilo takes no more answers and hands nothing in by itself. zUdirav shows you how it goes on.',
      ],
    },
    attemptEnded: {
      title: ['Die Prüfung ist beendet', 'The exam has ended'],
      text: [
        'zUdirav zeigt diese Prüfung nicht mehr als laufend an. Das Ergebnis erscheint bei der Prüfung, sobald zUdirav es freigibt.',
        'zUdirav no longer shows this exam as running. The result shows with the exam once zUdirav releases it.',
      ],
    },
    continued: {
      title: ['Im zUdirav-Fenster geöffnet', 'Opened in an zUdirav window'],
      text: [
        'Deine Prüfung ist jetzt im zUdirav-Fenster geöffnet. Arbeite dort weiter, oder öffne sie wieder hier in Tovilo. Drücke dort vorher auf „Weiter“: Erst damit speichert zUdirav deine Antwort.',
        'Your exam is open in the zUdirav window now. Go on there, or open it here in Tovilo again. Press “Weiter” there first: only then does zUdirav save your answer.',
      ],
    },
  },
  leave: {
    title: ['Antwort nicht gespeichert', 'Answer not saved'],
    text: [
      'Diese Antwort wurde noch nicht von zUdirav bestätigt. Wenn du die Prüfung jetzt verlässt, geht deine Auswahl verloren.',
      'This answer has not been confirmed by zUdirav yet. If you leave the exam now, your choice is lost.',
    ],
    timeRuns: [
      'Die Prüfung und ihre Bearbeitungszeit laufen im zUdirav weiter.',
      'The exam and its working time go on in zUdirav.',
    ],
    confirm: ['Verlassen ohne Speichern', 'Leave without saving'],
    cancel: ['Zurück zur Prüfung', 'Back to the exam'],
  },
} as const satisfies Texts;
