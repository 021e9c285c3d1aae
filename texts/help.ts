import type { Texts } from './form';

export const help = {
  areas: {
    general: ['Tovilo allgemein', 'Tovilo in general'],
  },
  open: ['Hilfe & Tipps', 'Help & tips'],
  openTooltip: ['Hilfe & Tipps (F1)', 'Help & tips (F1)'],
  title: ['Hilfe & Tipps', 'Help & tips'],
  subtitle: ['Antworten, Touren und Tipps direkt in Tovilo', 'Answers, tours and tips right inside Tovilo'],
  close: ['Hilfe schließen', 'Close help'],
  searchLabel: ['Hilfe durchsuchen', 'Search help'],
  searchPlaceholder: ['Hilfe durchsuchen, z. B. „Bericht einreichen“', 'Search help, e.g. “submit a report”'],
  here: ['In diesem Bereich', 'In this section'],
  startTour: ['Tour starten', 'Start tour'],
  showTour: ['Auf dem Bildschirm zeigen', 'Show me on screen'],
  tourUnavailable: [
    'Die Tour zeigt Elemente, die gerade nicht zu sehen sind. Öffne zuerst die passende Ansicht.',
    'The tour points at things that are not on screen right now. Open the matching view first.',
  ],
  tourElsewhere: [
    'Die Tour dazu startest du im Bereich „{{area}}“: Öffne ihn in der Seitenleiste.',
    'Its tour starts in “{{area}}”: open that section in the sidebar.',
  ],
  allTopics: ['Alle Themen', 'All topics'],
  backToTopics: ['Zurück zur Übersicht', 'Back to the overview'],
  results_one: ['{{count}} Treffer', '{{count}} result'],
  results_other: ['{{count}} Treffer', '{{count}} results'],
  noResults: ['Keine Treffer', 'No results'],
  noResultsHint: [
    'Versuche ein anderes Wort, zum Beispiel den Namen eines Bereichs wie „Prüfungen“ oder „Posteingang“.',
    'Try another word, for example the name of a section such as “Exams” or “Inbox”.',
  ],
  whatsNew: ['Was ist neu', 'What’s new'],
  localNote: ['In Tovilo enthalten, ohne Anfrage an zUdirav', 'Built into Tovilo, no request to zUdirav'],
  intro: {
    title: ['Rundgang durch Tovilo', 'Tour of Tovilo'],
    text: [
      'In wenigen Schritten: Seitenleiste, obere Leiste, Benachrichtigungen, Konto und Hilfe.',
      'A few short steps: sidebar, top bar, notifications, account and help.',
    ],
    start: ['Rundgang starten', 'Start the tour'],
  },
  techchat: {
    eyebrow: ['Technik-Support der ZUZ', 'ZUZ tech support'],
    title: ['Technik-Chatbot', 'Tech chatbot'],
    text: [
      'Fragen zu Zugängen, Programmen und Technik beantwortet der Chatbot der ZUZ. Er öffnet in Tovilo, ohne deine zUdirav-Anmeldung, und vergisst den Verlauf beim Schließen.',
      "ZUZ's chatbot answers questions about accounts, software and technology. It opens in Tovilo, without your zUdirav sign-in, and forgets the conversation when closed.",
    ],
    open: ['Chatbot öffnen', 'Open chatbot'],
  },
  community: {
    eyebrow: ['Community & Support', 'Community & support'],
    title: ['Quorvel Community auf Discord', 'Quorvel community on Discord'],
    text: [
      'Stelle Fragen, teile Tipps und erfahre Neues zu Tovilo, gemeinsam mit anderen, die die App nutzen.',
      'Ask questions, share tips and hear what is new in Tovilo, together with others who use the app.',
    ],
    note: [
      'Öffnet sich in deinem Browser. Mitglied wirst du erst, wenn du die Einladung dort selbst annimmst.',
      'Opens in your browser. You only join when you accept the invitation there yourself.',
    ],
    unavailable: ['Der Einladungslink wird in Kürze ergänzt.', 'The invitation link will be added shortly.'],
    open: ['Discord öffnen', 'Open Discord'],
    soon: ['Link folgt', 'Link coming soon'],
    failed: ['Discord ließ sich nicht im Browser öffnen.', 'Discord could not be opened in your browser.'],
  },
  areaLead: {
    today: [
      'Dein Tag auf einen Blick: Unterricht, Fälliges und Neues.',
      'Your day at a glance: class, what is due and what is new.',
    ],
    class: ['Hinweise, Mitglieder und Feedback deiner Klasse.', 'Notices, members and feedback of your class.'],
    courses: [
      'Kurse, Ordner und Dateien aus zUdirav, mit Vorschau.',
      'Courses, folders and documents from zUdirav, with previews.',
    ],
    learn: [
      'simpleclub direkt in Tovilo, mit den Kursmodulen deiner Klasse.',
      'simpleclub right inside Tovilo, with your class’s course modules.',
    ],
    exams: ['Termine, Ergebnisse, Auswertungen und Übungen.', 'Dates, results, evaluations and practice.'],
    berichtsheft: [
      'Wochenberichte ausfüllen, speichern und einreichen.',
      'Fill in, save and submit your weekly reports.',
    ],
    lernzeitkonto: ['Abwesenheiten melden und Nachweise hochladen.', 'Report absences and upload proof.'],
    mail: ['Dein zUdirav-Postfach: lesen und schreiben.', 'Your zUdirav mailbox: read and write.'],
    chatgpt: [
      'Fragen an ZUZ ChatGPT, mit Dateien und Verlauf.',
      'Questions to ZUZ ChatGPT, with attachments and history.',
    ],
    techchat: [
      'Fragen zu Technik und Zugängen an den Chatbot der ZUZ.',
      "Questions about technology and accounts for ZUZ's chatbot.",
    ],
    settings: ['Darstellung, Sprache, Konto und Daten.', 'Appearance, language, account and data.'],
  },
  tour: {
    progress: ['Schritt {{current}} von {{total}}', 'Step {{current}} of {{total}}'],
    next: ['Weiter', 'Next'],
    back: ['Zurück', 'Back'],
    skip: ['Überspringen', 'Skip'],
    done: ['Fertig', 'Done'],
    close: ['Tour beenden', 'End tour'],
    missing: [
      'Dieses Element ist gerade nicht zu sehen, etwa weil das Fenster schmal ist oder eine andere Ansicht offen ist.',
      'This is not on screen right now, for example because the window is narrow or another view is open.',
    ],
  },
  offer: {
    eyebrow: ['Neu in Tovilo', 'New to Tovilo'],
    title: ['Kurzer Rundgang gefällig?', 'Fancy a quick tour?'],
    text: [
      'In etwa einer Minute zeigt er dir Seitenleiste, obere Leiste und wo du Hilfe findest. Dabei wird nichts geöffnet, geladen oder geändert.',
      'In about a minute it shows you the sidebar, the top bar and where to find help. Nothing is opened, loaded or changed along the way.',
    ],
    start: ['Rundgang starten', 'Start the tour'],
    skip: ['Überspringen', 'Skip'],
    close: ['Angebot schließen', 'Close the offer'],
    note: [
      'Jederzeit wieder über das Fragezeichen oben rechts oder mit F1.',
      'Any time again from the question mark at the top right, or with F1.',
    ],
    announce: [
      'Neu in Tovilo: Ein kurzer Rundgang wird angeboten. Du erreichst das Angebot mit der Tabulatortaste nach der oberen Leiste.',
      'New to Tovilo: a quick tour is on offer. Tab reaches it right after the top bar.',
    ],
  },
} as const satisfies Texts;
