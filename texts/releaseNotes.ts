import type { Texts } from './form';

/** What was new in each release: "v271" is version 2.7.1. */
export const releaseNotes = {
  v271: {
    appearance: {
      title: ['Design und Schriftgröße mit Vorschau', 'Theme and font size with a preview'],
      text: [
        'In den Einstellungen siehst du jetzt sofort, wie Tovilo mit deinem Design und deiner Schriftgröße aussieht.',
        'The settings now show right away how Tovilo looks with your theme and font size.',
      ],
    },
    outlook: {
      title: ['Outlook auf einen Blick', 'Outlook at a glance'],
      text: [
        'Der Posteingang hat einen eigenen Tab für Outlook. Du meldest dich dort direkt bei Microsoft an, getrennt von zUdirav.',
        'The inbox has a tab of its own for Outlook. You sign in there directly with Microsoft, separate from zUdirav.',
      ],
    },
  },
  v270: {
    redesign: {
      title: ['Tovilo sieht neu aus', 'Tovilo has a new look'],
      text: [
        'Ruhiger, übersichtlicher und in allen Bereichen gleich. Hell und dunkel sind dabei, wie du es magst.',
        'Calmer, clearer and alike in every section. Light and dark are both there, as you like it.',
      ],
    },
    today: {
      title: ['Heute beginnt mit dem Wichtigsten', 'Today starts with what matters'],
      text: [
        'Oben steht dein nächster Schritt, darunter Termine, Neues und deine Klasse.',
        'Your next step is at the top, with dates, news and your class below it.',
      ],
    },
    modules: {
      title: ['Dein Modul als Zeitleiste', 'Your module as a timeline'],
      text: [
        'Heute zeigt alle Unterrichtstage deines Moduls. Zeig auf einen Tag, um seine Berichtsheft-Zeilen zu lesen.',
        'Today shows all class days of your module. Point at a day to read its report book lines.',
      ],
    },
    downloads: {
      title: ['Ganze Ordner herunterladen', 'Download whole folders'],
      text: [
        'Ein Klick lädt einen Ordner mit allen Unterordnern nach Downloads\\Tovilo und zeigt, wie weit er ist.',
        'One click downloads a folder with all its subfolders to Downloads\\Tovilo and shows its progress.',
      ],
    },
  },
  v254: {
    mail: {
      title: ['Mails weiterleiten und wiederfinden', 'Forward mails and find them again'],
      text: [
        'Leite Nachrichten weiter, merke dir Favoriten und hole gelöschte Nachrichten aus dem Papierkorb zurück.',
        'Forward messages, mark favourites and take deleted messages back out of the trash.',
      ],
    },
    practice: {
      title: ['Übungen merken sich deine Fehler', 'Practice remembers your mistakes'],
      text: [
        'Nach einer Übung kannst du gezielt die Fragen wiederholen, die noch nicht saßen.',
        'After a practice you can repeat just the questions that did not go well yet.',
      ],
    },
    chatgpt: {
      title: ['Dateien an ZUZ ChatGPT anhängen', 'Attach files for ZUZ ChatGPT'],
      text: [
        'Zieh eine Datei in die Unterhaltung und lass sie dir zusammenfassen oder erklären.',
        'Drop a file into the conversation and have it summarised or explained.',
      ],
    },
    techchat: {
      title: ['Technik-Hilfe in Tovilo', 'Tech help in Tovilo'],
      text: [
        'Der Technik-Chatbot der ZUZ beantwortet Fragen zu Zugängen, Programmen und Technik, ohne dass du Tovilo verlässt.',
        "ZUZ's tech chatbot answers questions about accounts, software and technology, right inside Tovilo.",
      ],
    },
  },
  v253: {
    ecampus: {
      title: ['Zuverlässiger mit zUdirav verbunden', 'A steadier link to zUdirav'],
      text: [
        'Tovilo kommt mit kurzen Aussetzern von zUdirav besser zurecht und sagt dir klar, woran es liegt.',
        'Tovilo copes better with short outages of zUdirav and tells you clearly what is wrong.',
      ],
    },
    mail: {
      title: ['Anhänge aus Mails speichern', 'Save attachments from mails'],
      text: [
        'Anhänge einer zUdirav-Nachricht speicherst du jetzt direkt aus dem Posteingang.',
        'You now save the attachments of a zUdirav message right from the inbox.',
      ],
    },
  },
  v252: {
    mail: {
      title: ['Mail-Einstellungen in Tovilo', 'Mail settings in Tovilo'],
      text: [
        'Signatur, Zeilenlänge und Weiterleitung an deine E-Mail-Adresse stellst du jetzt hier ein.',
        'You now set your signature, the line length and forwarding to your email address here.',
      ],
    },
    outlook: {
      title: ['Outlook-Postfach verbinden', 'Connect your Outlook mailbox'],
      text: [
        'Wenn du magst, liest und schreibst du deine Outlook-Mails neben denen von zUdirav.',
        'If you like, read and write your Outlook mails next to those of zUdirav.',
      ],
    },
    exams: {
      title: ['Prüfungen schneller gefunden', 'Exams found faster'],
      text: [
        'Tovilo zeigt jede Prüfung, sobald sie gelesen ist, statt auf die letzte zu warten.',
        'Tovilo shows each exam as soon as it is read instead of waiting for the last one.',
      ],
    },
    setup: {
      title: ['Einrichtung in wenigen Schritten', 'Set up in a few steps'],
      text: [
        'Ein Assistent hilft dir, deinen Kurs zu wählen und den passenden Kursablaufplan zu finden.',
        'An assistant helps you choose your course and find the matching course schedule.',
      ],
    },
    polish: {
      title: ['Viele kleine Verbesserungen', 'Many small improvements'],
      text: [
        'Klarere Texte, bessere Abstände und weniger Klicks an vielen Stellen.',
        'Clearer texts, better spacing and fewer clicks in many places.',
      ],
    },
  },
  v251: {
    updates: {
      title: ['Updates stören nicht mehr', 'Updates no longer interrupt'],
      text: [
        'Eine neue Version lädt im Hintergrund und wird eingespielt, wenn du gerade Pause machst.',
        'A new version loads in the background and installs while you take a break.',
      ],
    },
    downloads: {
      title: ['Heruntergeladenes gleich öffnen', 'Open downloads right away'],
      text: [
        'Nach einem Download öffnest du die Datei oder ihren Ordner direkt aus der Meldung.',
        'After a download you open the file or its folder right from the message.',
      ],
    },
    feedback: {
      title: ['Klassen-Feedback überarbeitet', 'Class feedback reworked'],
      text: [
        'Das Klassen-Feedback speichert von selbst und sagt dir, wenn noch etwas fehlt.',
        'Class feedback saves by itself and tells you when something is still missing.',
      ],
    },
  },
  v250: {
    daily: {
      title: ['Dein Tag mit Begrüßung', 'Your day with a greeting'],
      text: [
        'Heute begrüßt dich mit Datum, Unterrichtszeiten und dem, was als Nächstes ansteht.',
        'Today greets you with the date, your class times and what comes next.',
      ],
    },
    redesign: {
      title: ['Frischer Anstrich', 'A fresh coat of paint'],
      text: [
        'Neue Farben und Symbole machen es leichter, Dinge auf einen Blick zu unterscheiden.',
        'New colours and icons make it easier to tell things apart at a glance.',
      ],
    },
    weather: {
      title: ['Wetter für deinen Ort', 'Weather for your place'],
      text: [
        'Wähle einen Ort, und Heute zeigt dir das Wetter. Ohne deine Zustimmung wird nichts abgefragt.',
        'Choose a place, and Today shows you the weather. Nothing is asked for without your consent.',
      ],
    },
    help: {
      title: ['Hilfe mit F1', 'Help with F1'],
      text: [
        'Antworten und kurze Touren stehen direkt in Tovilo. Drück F1, wo immer du gerade bist.',
        'Answers and short tours are right inside Tovilo. Press F1 wherever you are.',
      ],
    },
    keyboard: {
      title: ['Alles mit der Tastatur', 'Everything by keyboard'],
      text: [
        'Mit Strg+K springst du in jeden Bereich, mit Alt+← zurück.',
        'Ctrl+K takes you to any section, Alt+← takes you back.',
      ],
    },
  },
  v240: {
    classPlans: {
      title: ['Kursmodule für simpleclub', 'Course modules for simpleclub'],
      text: [
        'Tovilo fügt die Lernpläne deiner Klasse auf Wunsch zu deiner simpleclub-Bibliothek hinzu.',
        "If you wish, Tovilo adds your class's study plans to your simpleclub library.",
      ],
    },
  },
  v230: {
    learn: {
      title: ['simpleclub in Tovilo', 'simpleclub in Tovilo'],
      text: [
        'Der Bereich Lernen zeigt simpleclub direkt in Tovilo. Du meldest dich dort mit deinem ZUZ-Konto an.',
        'The Learn section shows simpleclub right inside Tovilo. You sign in there with your ZUZ account.',
      ],
    },
    berichtsheft: {
      title: ['Vorschläge fürs Berichtsheft', 'Suggestions for the report book'],
      text: [
        'Tovilo füllt leere Tage auf Wunsch mit den Unterrichtsinhalten deiner Klasse. Gespeichert wird erst, wenn du es sagst.',
        'If you wish, Tovilo fills empty days with what your class covered. Nothing is saved until you say so.',
      ],
    },
    lernzeitkonto: {
      title: ['Lernzeitkonto dabei', 'Lernzeitkonto included'],
      text: [
        'Abwesenheiten melden und Nachweise hochladen geht jetzt direkt in Tovilo.',
        'You now report absences and upload proof right inside Tovilo.',
      ],
    },
    learnspace: {
      title: ['DazadUrere 3R per Klick', 'DazadUrere 3R in one click'],
      text: [
        'Im Bereich Heute betrittst du mit einem Klick das Unterrichtsgebäude oder das Tutorengebäude deiner Klasse.',
        "On the Today page, one click takes you into your class's classroom building or tutor building.",
      ],
    },
    study: {
      title: ['Deine Lernzeit', 'Your learning time'],
      text: [
        'Heute zeigt, wie lange du diese Woche gelernt hast. Gezählt wird nur auf diesem Gerät.',
        'Today shows how long you have studied this week. It is counted on this device only.',
      ],
    },
  },
  v220: {
    navigation: {
      title: ['Zurück, wo du warst', 'Back to where you were'],
      text: [
        'Jeder Bereich merkt sich, was offen war. Der Pfad oben führt dich Schritt für Schritt zurück.',
        'Each section remembers what was open. The path at the top leads you back step by step.',
      ],
    },
    courses: {
      title: ['Kursmaterial mit Ordnerbaum', 'Materials with a folder tree'],
      text: [
        'Links siehst du alle Kurse und Ordner, rechts die Details der gewählten Datei.',
        'On the left you see all courses and folders, on the right the details of the file you chose.',
      ],
    },
    berichtsheft: {
      title: ['Woche für Woche im Berichtsheft', 'Week by week in the report book'],
      text: [
        'Blättere zwischen den Wochen und sieh sofort, was offen, abgegeben oder überfällig ist.',
        'Move between the weeks and see at once what is open, submitted or overdue.',
      ],
    },
    learn: {
      title: ['Lernen an einem Ort', 'Learning in one place'],
      text: [
        'Alles zum Lernen steht in einem eigenen Bereich in der Seitenleiste.',
        'Everything for learning has a section of its own in the sidebar.',
      ],
    },
    chatgpt: {
      title: ['Unterhaltungen aufräumen', 'Tidy up your conversations'],
      text: [
        'Durchsuche deine Unterhaltungen mit ZUZ ChatGPT und lösche, was du nicht mehr brauchst.',
        'Search your conversations with ZUZ ChatGPT and delete what you no longer need.',
      ],
    },
  },
  v211: {
    class: {
      title: ['Deine Klasse auf einer Seite', 'Your class on one page'],
      text: [
        'Kursvertretung, Hinweise und alle Mitglieder stehen zusammen. Eine Nachricht ist nur einen Klick entfernt.',
        'Representatives, notices and all members are in one place. A message is only a click away.',
      ],
    },
    courses: {
      title: ['Suchen im Kursmaterial', 'Search your materials'],
      text: [
        'Finde Ordner und Dateien, während du tippst, und sortiere nach Name, Datum oder Größe.',
        'Find folders and files as you type, and sort by name, date or size.',
      ],
    },
    shortcuts: {
      title: ['Mehr Tastenkürzel', 'More keyboard shortcuts'],
      text: [
        'Suchen, zurückgehen und Nachrichten senden geht jetzt ohne Maus.',
        'Searching, going back and sending messages now work without a mouse.',
      ],
    },
    window: {
      title: ['Ein Fenster, das passt', 'A window that fits'],
      text: [
        'Tovilo passt sich kleinen Bildschirmen an. F11 wechselt ins Vollbild.',
        'Tovilo fits itself to small displays. F11 switches to full screen.',
      ],
    },
  },
  v210: {
    quiet: {
      title: ['Leise im Hintergrund', 'Quiet in the background'],
      text: [
        'Tovilo fragt zUdirav seltener und nur nach dem, was sich geändert haben kann.',
        'Tovilo asks zUdirav less often and only for what may have changed.',
      ],
    },
    screen: {
      title: ['Updates mit klarem Fortschritt', 'Updates with clear progress'],
      text: [
        'Während einer Aktualisierung siehst du, was gerade passiert und wann es weitergeht.',
        'During an update you see what is happening and when you can go on.',
      ],
    },
    restart: {
      title: ['Nach dem Neustart gleich weiter', 'Straight on after a restart'],
      text: [
        'Nach einem Update steht das Fenster wieder dort, wo es war.',
        'After an update the window is back where it was.',
      ],
    },
  },
  v203: {
    content: {
      title: ['Mehr Platz für Inhalte', 'More room for content'],
      text: [
        'Listen und Texte nutzen die Breite des Fensters besser aus.',
        "Lists and texts make better use of the window's width.",
      ],
    },
    branding: {
      title: ['Das neue Tovilo-Zeichen', 'The new Tovilo mark'],
      text: [
        'Zeichen und Schriftzug sind überarbeitet und auch klein gut zu erkennen.',
        'Mark and wordmark are redrawn and easy to recognise at small sizes too.',
      ],
    },
    navigation: {
      title: ['Seitenleiste zum Einklappen', 'A sidebar that folds away'],
      text: [
        'Klapp die Seitenleiste ein, wenn du mehr Platz brauchst. Tovilo merkt es sich.',
        'Fold the sidebar away when you need more room. Tovilo remembers it.',
      ],
    },
  },
  v202: {
    content: {
      title: ['Längere Texte besser lesbar', 'Longer texts, easier to read'],
      text: [
        'Mails und Hinweise haben jetzt eine angenehme Zeilenlänge.',
        'Mails and notices now have a comfortable line length.',
      ],
    },
    brand: {
      title: ['Einheitliche Farben', 'One set of colours'],
      text: [
        'Farben sagen in allen Bereichen dasselbe: was neu ist, was läuft und was Aufmerksamkeit braucht.',
        'Colours say the same in every section: what is new, what is running and what needs attention.',
      ],
    },
    settings: {
      title: ['Einstellungen neu sortiert', 'Settings in a new order'],
      text: [
        'Sieben Kategorien statt einer langen Liste: Du findest schneller, was du suchst.',
        'Seven categories instead of one long list: you find what you need faster.',
      ],
    },
  },
  v201: {
    titlebar: {
      title: ['Schlankere Titelleiste', 'A slimmer title bar'],
      text: [
        'Titelleiste und Werkzeuge teilen sich jetzt eine Zeile.',
        'The title bar and the tools now share one row.',
      ],
    },
    content: {
      title: ['Ruhigere Seiten', 'Calmer pages'],
      text: [
        'Was zusammengehört, steht zusammen. Der Rest tritt zurück.',
        'What belongs together is shown together. The rest steps back.',
      ],
    },
    layout: {
      title: ['Passt auf kleine Bildschirme', 'Fits small displays'],
      text: [
        'Auch in einem schmalen Fenster bleibt alles erreichbar.',
        'Everything stays within reach in a narrow window too.',
      ],
    },
  },
  v200: {
    canonical: {
      title: ['Tovilo 2 ist da', 'Tovilo 2 is here'],
      text: [
        'Ein neues Fundament: schneller, sicherer und bereit für alles, was noch kommt.',
        'A new foundation: faster, safer and ready for everything still to come.',
      ],
    },
    practice: {
      title: ['Prüfungen als Übung wiederholen', 'Repeat exams as practice'],
      text: [
        'Übe mit den freigegebenen Fragen abgeschlossener Prüfungen. Alles bleibt auf deinem Computer.',
        'Practise with the released questions of finished exams. Everything stays on your computer.',
      ],
    },
    theme: {
      title: ['Hell, dunkel oder wie Windows', 'Light, dark or as in Windows'],
      text: [
        'Das Design folgt deinem System, oder du legst es fest.',
        'The theme follows your system, or you set it yourself.',
      ],
    },
    shell: {
      title: ['Alle Bereiche in der Seitenleiste', 'Every section in the sidebar'],
      text: [
        'Ausbildung und Austausch stehen getrennt, mit Hinweisen auf alles, was neu ist.',
        'Training and exchange have a group each, with hints at everything new.',
      ],
    },
    keyboard: {
      title: ['Bedienbar ohne Maus', 'Works without a mouse'],
      text: [
        'Jeder Knopf, jede Liste und jeder Dialog lässt sich mit der Tastatur bedienen.',
        'Every button, list and dialog can be used from the keyboard.',
      ],
    },
  },
  v181: {
    learn: {
      title: ['Lerninhalte nach Tagen', 'Learning content by day'],
      text: [
        'Zusammenfassungen stehen bei dem Unterrichtstag, zu dem sie gehören.',
        'You find each summary with the class day it belongs to.',
      ],
    },
    trainer: {
      title: ['Lerntrainer mit Fehlertraining', 'A trainer for your mistakes'],
      text: [
        'Was du falsch beantwortest, kommt wieder, bis es sitzt.',
        'What you answer wrong comes back until you know it.',
      ],
    },
    report: {
      title: ['Berichtsheft füllt sich leichter', 'The report book fills more easily'],
      text: [
        'Berichtsnummer und Abschnitt schlägt Tovilo jetzt selbst vor.',
        'Tovilo now proposes the report number and the section itself.',
      ],
    },
    today: {
      title: ['Heute weiß, was fällig ist', 'Today knows what is due'],
      text: [
        'Offene Berichte und die nächsten Prüfungen stehen ganz oben.',
        'Open reports and your next exams are at the very top.',
      ],
    },
    content: {
      title: ['Inhalte laden schneller', 'Content loads faster'],
      text: [
        'Was Tovilo schon kennt, steht sofort da. Neues kommt nach, sobald es gelesen ist.',
        'What Tovilo already knows is there at once. News follows as soon as it is read.',
      ],
    },
    progress: {
      title: ['Dein Fortschritt im Modul', 'Your progress in the module'],
      text: [
        'Du siehst, an welchem Tag deines Moduls du bist und wie viele noch kommen.',
        'You see which day of your module you are on and how many are still to come.',
      ],
    },
  },
  v180: {
    chatgpt: {
      title: ['ZUZ ChatGPT in Tovilo', 'ZUZ ChatGPT in Tovilo'],
      text: [
        'Stell deine Fragen an ZUZ ChatGPT, ohne Tovilo zu verlassen. Dein Verlauf ist dabei.',
        'Ask ZUZ ChatGPT your questions without leaving Tovilo. Your history comes along.',
      ],
    },
    study: {
      title: ['Lernfragen zum Modul', 'Study questions on your module'],
      text: [
        'Heute bereitet dir eine passende Frage für ZUZ ChatGPT vor. Gesendet wird erst, wenn du es willst.',
        'Today prepares a fitting question for ZUZ ChatGPT. It is sent only when you want it.',
      ],
    },
    practice: {
      title: ['Üben mit Auswertung', 'Practice with a result'],
      text: [
        'Nach jeder Übung siehst du, was richtig war und was du noch einmal ansehen solltest.',
        'After each practice you see what was right and what to look at again.',
      ],
    },
    members: {
      title: ['Wer ist im Kurs?', 'Who is in the course?'],
      text: [
        'Zu jedem Kurs siehst du die Mitglieder und kannst ihnen direkt schreiben.',
        'Each course shows its members, and you can write to them directly.',
      ],
    },
    roleMail: {
      title: ['Mail an Mitglieder', 'Mail to members'],
      text: [
        'Schreib allen Trainern oder Teilnehmern eines Kurses auf einmal.',
        'Write to all trainers or participants of a course at once.',
      ],
    },
    preview: {
      title: ['Dateien ansehen, ohne sie herunterzuladen', 'Look at files without downloading them'],
      text: [
        'PDF, Word, Bilder und Texte öffnest du direkt in Tovilo.',
        'Open PDFs, Word files, pictures and texts right inside Tovilo.',
      ],
    },
    smooth: {
      title: ['Flüssiger in langen Listen', 'Smoother in long lists'],
      text: [
        'Auch Kurse mit Hunderten Dateien lassen sich ruckelfrei durchblättern.',
        'Even courses with hundreds of files scroll without a hitch.',
      ],
    },
    privacy: {
      title: ['Deine Daten bleiben hier', 'Your data stays here'],
      text: [
        'Was Tovilo sich merkt, liegt verschlüsselt auf diesem PC, und du kannst es jederzeit löschen.',
        'What Tovilo remembers is stored encrypted on this PC, and you can delete it at any time.',
      ],
    },
  },
  v170: {
    today: {
      title: ['Neu: der Bereich Heute', 'New: the Today section'],
      text: [
        'Unterricht, Fälliges und Neues stehen auf einer Seite, wenn du Tovilo öffnest.',
        'Your classes, what is due and what is new are on one page when you open Tovilo.',
      ],
    },
    schedule: {
      title: ['Kursablaufplan importieren', 'Import your course schedule'],
      text: [
        'Importiere den Plan als PDF, und Tovilo kennt deine Module, freien Tage und Prüfungen.',
        'Import the schedule as a PDF, and Tovilo knows your modules, days off and exams.',
      ],
    },
    upNext: {
      title: ['Als Nächstes', 'Up next'],
      text: [
        'Die nächsten Termine und Abgaben stehen in der richtigen Reihenfolge bereit.',
        'Your next dates and deadlines are listed in the right order.',
      ],
    },
    news: {
      title: ['Neu für dich', 'New for you'],
      text: [
        'Neue Dateien, Ergebnisse und Hinweise seit deinem letzten Besuch auf einen Blick.',
        'New files, results and notices since your last visit at a glance.',
      ],
    },
    class: {
      title: ['Hinweise deiner Klasse', "Your class's notices"],
      text: [
        'Tovilo hebt hervor, was sich auf der Kursseite geändert hat.',
        'Tovilo highlights what has changed on the class page.',
      ],
    },
    targets: {
      title: ['Meldungen führen ans Ziel', 'Notifications take you there'],
      text: [
        'Ein Klick auf eine Benachrichtigung öffnet genau die Nachricht, Prüfung oder Datei.',
        'A click on a notification opens exactly that message, exam or file.',
      ],
    },
    exams: {
      title: ['Prüfungen mit Auswertung', 'Exams with their evaluation'],
      text: [
        'Sieh dir nach der Prüfung jede Frage mit deiner Antwort noch einmal an.',
        'After an exam, look at every question again together with your answer.',
      ],
    },
    account: {
      title: ['Dein Anzeigename', 'Your display name'],
      text: [
        'Leg fest, wie dich deine Klasse sieht. Dein zUdirav-Name bleibt, wie er ist.',
        'Choose how your class sees you. Your zUdirav name stays as it is.',
      ],
    },
    language: {
      title: ['Sprache jederzeit wechseln', 'Switch the language at any time'],
      text: [
        'Deutsch oder Englisch: Die Umstellung gilt sofort, ohne Neustart.',
        'German or English: the switch takes effect at once, without a restart.',
      ],
    },
    updateNotice: {
      title: ['Was ist neu?', "What's new?"],
      text: [
        'Nach einem Update zeigt dir Tovilo kurz, was sich geändert hat.',
        'After an update Tovilo briefly shows you what has changed.',
      ],
    },
  },
  v160: {
    news: {
      title: ['Benachrichtigungen unter Windows', 'Notifications in Windows'],
      text: [
        'Neue Nachrichten, Prüfungsergebnisse und Unterlagen meldet Tovilo auch, wenn das Fenster zu ist.',
        'Tovilo tells you about new messages, exam results and materials even while its window is closed.',
      ],
    },
    bell: {
      title: ['Die Glocke merkt sich alles', 'The bell remembers everything'],
      text: [
        'Verpasste Benachrichtigungen findest du oben rechts unter der Glocke.',
        'You find missed notifications under the bell at the top right.',
      ],
    },
    tray: {
      title: ['Tovilo bleibt erreichbar', 'Tovilo stays within reach'],
      text: [
        'Schließ das Fenster, und Tovilo wartet im Infobereich der Taskleiste.',
        'Close the window, and Tovilo waits in the notification area of the taskbar.',
      ],
    },
    classPage: {
      title: ['Die Seite deiner Klasse', "Your class's page"],
      text: [
        'Kursvertretung und wichtige Hinweise stehen jetzt auch in Tovilo.',
        'Class representatives and important notices are now in Tovilo too.',
      ],
    },
    schedule: {
      title: ['Termine im Blick', 'Dates in view'],
      text: [
        'Abgaben und Prüfungen zeigen, wie viele Tage noch bleiben.',
        'Deadlines and exams show how many days are left.',
      ],
    },
  },
  v150: {
    language: {
      title: ['Tovilo spricht Englisch', 'Tovilo speaks English'],
      text: [
        'Alle Texte gibt es jetzt auf Deutsch und Englisch. Du wählst in den Einstellungen.',
        'Every text now comes in German and English. You choose in the settings.',
      ],
    },
  },
  v140: {
    encryption: {
      title: ['Verschlüsselt gespeichert', 'Stored encrypted'],
      text: [
        'Persönliche Daten liegen auf deinem PC nur noch verschlüsselt.',
        'Personal data is now stored on your PC in encrypted form only.',
      ],
    },
    online: {
      title: ['Wie viele sind gerade online?', 'How many are online right now?'],
      text: [
        'Oben siehst du, wie viele Tovilo-Apps laufen. Anonym gezählt und abschaltbar.',
        'At the top you see how many Tovilo apps are running. Counted anonymously, and you can turn it off.',
      ],
    },
  },
  v130: {
    mail: {
      title: ['Posteingang in Tovilo', 'The inbox in Tovilo'],
      text: [
        'Lies deine zUdirav-Nachrichten und antworte, ohne den Browser zu öffnen.',
        'Read your zUdirav messages and reply without opening the browser.',
      ],
    },
    exams: {
      title: ['Deine Prüfungsergebnisse', 'Your exam results'],
      text: ['Alle Prüfungen mit Punkten und Status in einer Liste.', 'All exams with points and status in one list.'],
    },
    design: {
      title: ['Klarer gestaltet', 'A clearer design'],
      text: [
        'Größere Überschriften und bessere Kontraste: So findest du vieles schneller.',
        'Larger headings and better contrast make things easier to find.',
      ],
    },
    session: {
      title: ['Abgelaufene Anmeldung? Kein Problem', 'Sign-in expired? No problem'],
      text: [
        'Melde dich neu an und mach genau dort weiter, wo du warst.',
        'Sign in again and go on exactly where you were.',
      ],
    },
  },
  v120: {
    dark: {
      title: ['Dunkles Design', 'Dark theme'],
      text: ['Angenehmer für die Augen, wenn es abends später wird.', 'Easier on the eyes when the evening gets long.'],
    },
    folders: {
      title: ['Ordner ohne Umwege', 'Folders without detours'],
      text: [
        'Öffne verschachtelte Ordner deiner Kurse direkt in Tovilo.',
        'Open the nested folders of your courses right inside Tovilo.',
      ],
    },
    stability: {
      title: ['Stabiler im Alltag', 'Steadier every day'],
      text: [
        'Tovilo kommt mit Verbindungsabbrüchen zurecht und verliert dabei nichts.',
        'Tovilo copes with broken connections and loses nothing along the way.',
      ],
    },
  },
} as const satisfies Texts;
