import type { Texts } from './form';

/** What the guided tours say of each element that they point at. They load with the help, not with the window. */
export const helpTours = {
  onboarding: {
    name: ['Rundgang', 'Tour'],
    steps: {
      welcome: {
        title: ['Willkommen bei Tovilo', 'Welcome to Tovilo'],
        text: [
          'In etwa einer Minute siehst du, wo alles ist. Mit „Weiter“ oder → geht es voran, mit Esc hörst du auf.',
          'In about a minute you see where everything is. “Next” or → moves on, Esc ends the tour.',
        ],
      },
      today: {
        title: ['Heute ist dein Start', 'Today is where you start'],
        text: [
          'Hier siehst du jeden Morgen, welcher Unterricht ansteht, was fällig ist und was neu dazugekommen ist.',
          'Every morning it shows you which class is on, what is due and what has been added.',
        ],
      },
      training: {
        title: ['Ausbildung', 'Training'],
        text: [
          'Kursmaterial, Lernen, Prüfungen, Berichtsheft und Lernzeitkonto. Eine Markierung zeigt, wo etwas ansteht.',
          'Materials, learning, exams, report book and Lernzeitkonto. A mark shows where something is due.',
        ],
      },
      exchange: {
        title: ['Austausch', 'Exchange'],
        text: [
          'Nachrichten, deine Klasse, ZUZ ChatGPT für Lernfragen und die Technik-Hilfe, wenn etwas nicht läuft.',
          'Messages, your class, ZUZ ChatGPT for study questions, and tech help when something does not work.',
        ],
      },
      location: {
        title: ['Wo du gerade bist', 'Where you are'],
        text: [
          'Hier steht, was du offen hast. Der Pfeil führt einen Schritt zurück, Alt+← auch.',
          'This shows what you have open. The arrow takes you one step back, and so does Alt+←.',
        ],
      },
      bell: {
        title: ['Benachrichtigungen', 'Notifications'],
        text: [
          'Die Glocke sammelt neue Nachrichten, Prüfungsergebnisse und Unterlagen, auch was du verpasst hast.',
          'The bell collects new messages, exam results and materials, also what you missed.',
        ],
      },
      account: {
        title: ['Konto & Einstellungen', 'Account & settings'],
        text: [
          'Hier änderst du Design, Schriftgröße und Sprache, importierst deinen Kursablaufplan und meldest dich ab.',
          'This is where you change theme, font size and language, import your course schedule and sign out.',
        ],
      },
      help: {
        title: ['Hilfe & Tipps', 'Help & tips'],
        text: [
          'Antworten zu dem Bereich, in dem du gerade bist, und eine Tour dazu. Die Taste F1 öffnet sie überall.',
          'Answers about the section you are in, and a tour of it. The F1 key opens them anywhere.',
        ],
      },
    },
  },
  today: {
    name: ['Heute', 'Today'],
    steps: {
      commandbar: {
        title: ['Dein Unterricht heute', 'Your class today'],
        text: [
          'Dein Modul und der wievielte Unterrichtstag heute ist. Beides kommt aus deinem Kursablaufplan.',
          'Your module and which class day today is. Both come from your course schedule.',
        ],
      },
      next: {
        title: ['Als Nächstes', 'Up next'],
        text: [
          'Prüfungen und Wochenberichte mit ihren Fristen, das Dringendste zuerst. Ein Klick öffnet sie.',
          'Exams and weekly reports with their deadlines, the most urgent first. A click opens them.',
        ],
      },
      news: {
        title: ['Neu für dich', 'New for you'],
        text: [
          'Ergebnisse, Hinweise deiner Klasse und neue Dateien, die du noch nicht geöffnet hast.',
          'Results, notices of your class and new files that you have not opened yet.',
        ],
      },
      side: {
        title: ['Kalender, Lernzeit und Klasse', 'Calendar, study time and class'],
        text: [
          'Such dir im Kalender einen Tag aus, und du siehst, was dann ist. Darunter stehen deine Lernzeit und deine Klasse.',
          'Pick a day in the calendar to see what is on. Below it are your study time and your class.',
        ],
      },
      actions: {
        title: ['Jetzt prüfen', 'Check now'],
        text: [
          'Tovilo sieht von selbst nach Neuem. Wenn du nicht warten möchtest, fragt es zUdirav hiermit sofort.',
          'Tovilo looks for news by itself. If you would rather not wait, this asks zUdirav right away.',
        ],
      },
    },
  },
  class: {
    name: ['Klasse', 'Class'],
    steps: {
      tabs: {
        title: ['Informationen, Mitglieder, Feedback', 'Information, members, feedback'],
        text: [
          'Zwischen diesen Teilen wechselst du: was die Klasse wissen muss und wer dazugehört. Feedback ist zurzeit ausgeschaltet.',
          'Switch between these parts: what the class needs to know and who belongs to it. Feedback is turned off at the moment.',
        ],
      },
      content: {
        title: ['Was die Klasse betrifft', 'What concerns your class'],
        text: [
          'So, wie es auf der Kursseite in zUdirav steht. Was sich dort geändert hat, ist markiert.',
          'Just as it stands on the class page in zUdirav. Whatever has changed there is marked.',
        ],
      },
    },
  },
  courses: {
    name: ['Kursmaterial', 'Materials'],
    steps: {
      search: {
        title: ['Suchen', 'Search'],
        text: [
          'Findet, was auf dieser Ebene liegt. Mit Strg+F bist du sofort im Suchfeld.',
          'Finds what lies on this level. Ctrl+F takes you straight to the search box.',
        ],
      },
      listing: {
        title: ['Kurse, Ordner und Dateien', 'Courses, folders and documents'],
        text: [
          'Ein Klick öffnet einen Kurs oder Ordner und wählt eine Datei aus. „neu“ steht an neuen Dateien und an den Ordnern, in denen sie liegen.',
          'A click opens a course or folder and selects a file. “new” marks new files and the folders that hold them.',
        ],
      },
      details: {
        title: ['Details und Vorschau', 'Details and preview'],
        text: [
          'Alles über die ausgewählte Datei: ansehen, herunterladen oder mit ChatGPT besprechen.',
          'All about the selected file: look at it, download it or discuss it with ChatGPT.',
        ],
      },
      actions: {
        title: ['Ordnerbaum und Aktualisieren', 'Folder tree and refresh'],
        text: [
          'Der Ordnerbaum führt direkt in jeden Ordner, den du schon geöffnet hast. Daneben liest du diesen Ordner neu.',
          'The folder tree leads straight to any folder you have opened before. Next to it, you read this folder anew.',
        ],
      },
    },
  },
  exams: {
    name: ['Prüfungen', 'Exams'],
    steps: {
      filter: {
        title: ['Anstehend, Absolviert, Üben', 'Upcoming, completed, practice'],
        text: [
          'Was noch kommt, was du geschafft hast, und was du auf diesem PC üben kannst, so oft du willst.',
          'What is still to come, what you have done, and what you can practise on this PC as often as you like.',
        ],
      },
      card: {
        title: ['Eine Prüfung', 'One exam'],
        text: [
          'Termin und Zeitfenster oder dein Ergebnis. Öffne die Prüfung, um mehr zu sehen oder sie zu beginnen.',
          'Its date and time window, or your result. Open the exam to see more or to begin it.',
        ],
      },
      actions: {
        title: ['Aktualisieren', 'Refresh'],
        text: [
          'Liest deine Prüfungen neu aus zUdirav, zum Beispiel wenn du auf ein Ergebnis wartest.',
          'Reads your exams anew from zUdirav, for example while you are waiting for a result.',
        ],
      },
    },
  },
  berichtsheft: {
    name: ['Berichtsheft', 'Report book'],
    steps: {
      weeks: {
        title: ['Deine Wochen', 'Your weeks'],
        text: [
          'Offene Wochen stehen oben, mit ihrer Frist. Ein Klick öffnet den Bericht.',
          'Open weeks come first, with their deadline. A click opens the report.',
        ],
      },
      days: {
        title: ['Tage der Woche', 'Days of the week'],
        text: [
          'Wähl den Tag, den du ausfüllen möchtest, oder sieh dir mit „Alle Tage“ die ganze Woche an.',
          'Choose the day you want to fill in, or see the whole week with “All days”.',
        ],
      },
      fill: {
        title: ['Automatisch ausfüllen', 'Fill automatically'],
        text: [
          'Füllt leere Felder mit den Vorschlägen deiner Klasse. Was du selbst geschrieben hast, bleibt stehen.',
          'Fills empty fields with your class’s suggestions. What you wrote yourself stays as it is.',
        ],
      },
      save: {
        title: ['Speichern oder einreichen', 'Save or submit'],
        text: [
          'Einen Entwurf kannst du später weiterschreiben. Nach dem Einreichen lässt sich der Bericht nicht mehr ändern.',
          'You can go on writing a draft later. Once submitted, the report can no longer be changed.',
        ],
      },
    },
  },
  mail: {
    name: ['Posteingang', 'Inbox'],
    steps: {
      folders: {
        title: ['Ordner', 'Mailboxes'],
        text: [
          'Posteingang, Entwürfe, Gesendete und deine eigenen Ordner, wie in zUdirav.',
          'Inbox, drafts, sent messages and your own folders, just as in zUdirav.',
        ],
      },
      list: {
        title: ['Nachrichten', 'Your mail'],
        text: [
          'Die neuesten stehen oben. Mit ↑ und ↓ gehst du von einer zur nächsten.',
          'The newest come first. ↑ and ↓ take you from one to the next.',
        ],
      },
      reader: {
        title: ['Lesen', 'Reading'],
        text: [
          'Die gewählte Nachricht. Antworten, weiterleiten und Anhänge speichern kannst du gleich hier.',
          'The message you picked. You can reply, forward it and save its attachments right here.',
        ],
      },
      compose: {
        title: ['Verfassen', 'Compose'],
        text: [
          'Beginnt eine neue Nachricht. Tipp einen Namen, und Tovilo schlägt passende Leute vor.',
          'Begins a new message. Type a name, and Tovilo suggests matching people.',
        ],
      },
    },
  },
  chatgpt: {
    name: ['ChatGPT', 'ChatGPT'],
    steps: {
      history: {
        title: ['Unterhaltungen', 'Conversations'],
        text: [
          'Deine früheren Unterhaltungen. Du kannst jede fortsetzen, durchsuchen oder löschen.',
          'Your earlier conversations. You can continue, search or delete any of them.',
        ],
      },
      composer: {
        title: ['Frage stellen', 'Ask a question'],
        text: [
          'Schreib deine Frage und sende sie mit Enter. Eine Datei kannst du dazulegen.',
          'Write your question and send it with Enter. You can add a file to it.',
        ],
      },
      privacy: {
        title: ['Gut zu wissen', 'Good to know'],
        text: [
          'Deine Fragen und Dateien gehen an ZUZ. Lass Passwörter und Persönliches weg, und prüf wichtige Antworten nach.',
          'Your questions and files go to ZUZ. Leave out passwords and personal details, and check answers that matter.',
        ],
      },
    },
  },
  settings: {
    name: ['Einstellungen', 'Settings'],
    steps: {
      tabs: {
        title: ['Kategorien', 'Categories'],
        text: [
          'Such dir aus, was du einstellen möchtest: vom Design bis zu deinen Daten auf diesem PC.',
          'Choose what you want to set, from the theme to your data on this PC.',
        ],
      },
      panel: {
        title: ['Einstellungen ändern', 'Change a setting'],
        text: [
          'Fast alles gilt sofort, ohne zu speichern. Wo doch etwas zu speichern ist, steht ein Knopf dafür.',
          'Nearly everything applies at once, without saving. Where something must be saved, there is a button for it.',
        ],
      },
    },
  },
} as const satisfies Texts;
