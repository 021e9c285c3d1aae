import type { Texts } from './form';

/**
 * What the help's articles say, in the words that stand on the screens. They load with the help, not with the window.
 * Keywords are what else somebody may search for. A body's blocks are parted by an empty line; lines with "• " are a list.
 */
export const helpArticles = {
  start: {
    title: ['Erste Schritte', 'Getting started'],
    summary: ['Was Tovilo kann und womit du anfängst.', 'What Tovilo can do and where to begin.'],
    keywords: [
      'Anfang, Einstieg, neu hier, Einrichtung, Rundgang, Tour, Kursablaufplan, Stundenplan, zUdirav',
      'beginning, start, new here, setup, tour, course schedule, course plan, timetable, zUdirav',
    ],
    body: [
      'Tovilo holt deinen Tag auf zUdirav in ein Fenster: Unterricht, Kursmaterial, Berichtsheft, Prüfungen und Nachrichten.\n\n• Beginne bei „Heute“: Dort steht, was ansteht und was neu ist.\n• Hol dir deinen Kursablaufplan, unter „Einstellungen“ bei „Profil & Verbindungen“. Dann kennt Tovilo dein Modul und deinen Unterrichtstag.\n• Weißt du irgendwo nicht weiter, drück F1: Die Hilfe beginnt mit dem Bereich, in dem du gerade bist.',
      'Tovilo brings your day on zUdirav into one window: class, materials, report book, exams and messages.\n\n• Begin with “Today”: it shows what is due and what is new.\n• Get your course schedule, in the settings under “Profile & Connections”. Tovilo then knows your module and your class day.\n• Wherever you are stuck, press F1: help begins with the section you are in.',
    ],
  },
  navigation: {
    title: ['Seitenleiste und obere Leiste', 'Sidebar and top bar'],
    summary: [
      'Wo du die Bereiche, die Suche und den Rückweg findest.',
      'Where to find the sections, the search and the way back.',
    ],
    keywords: [
      'Navigation, Menü, Bereiche, Suche, zurück, Pfad, einklappen, Konto',
      'navigation, menu, sections, search, back, path, location, collapse, account',
    ],
    body: [
      'Links stehen alle Bereiche. Eine Markierung zeigt, wo etwas neu oder fällig ist. Du kannst die Seitenleiste einklappen; in einem schmalen Fenster ist sie es von selbst.\n\nOben siehst du, wo du bist, und kommst mit dem Pfeil oder Alt+← zurück. „Suchen“ bringt dich in jeden Bereich. Rechts sind Glocke, Hilfe und dein Konto.\n\nWas du in einem Bereich schreibst, ist noch da, wenn du zurückkommst.',
      'All sections are on the left. A mark shows where something is new or due. You can collapse the sidebar; in a narrow window it collapses by itself.\n\nThe top bar shows where you are, and its arrow or Alt+← takes you back. “Search” leads to any section. On the right are the bell, help and your account.\n\nWhat you write in a section is still there when you come back.',
    ],
  },
  shortcuts: {
    title: ['Tastenkürzel', 'Keyboard shortcuts'],
    summary: ['Schneller arbeiten mit der Tastatur.', 'Work faster with the keyboard.'],
    keywords: [
      'Tastatur, Tasten, Shortcut, Strg, F1, F6, F11, Vollbild, Escape',
      'keyboard, keys, hotkey, Ctrl, F1, F6, F11, full screen, Escape',
    ],
    body: [
      '• F1: Hilfe, F11: Vollbild, Esc: schließen\n• Strg+K: zu einem Bereich springen\n• Alt+←: zurück\n• F6: in eine eingebettete Seite wie simpleclub hinein und wieder heraus\n\n• Strg+F: Kursmaterial durchsuchen\n• Strg+S: Bericht als Entwurf speichern\n• Strg+Enter: neue Nachricht senden\n• Enter und Umschalt+Enter: im Chat senden oder neue Zeile\n• ↑ und ↓: durch Nachrichten und Prüfungsantworten gehen\n\nIn einer eingebetteten Seite lädt F5 neu, und Strg mit + oder − ändert die Größe.',
      '• F1: help, F11: full screen, Esc: close\n• Ctrl+K: jump to a section\n• Alt+←: back\n• F6: into an embedded page such as simpleclub and out again\n\n• Ctrl+F: search the materials\n• Ctrl+S: save a report as draft\n• Ctrl+Enter: send a new message\n• Enter and Shift+Enter: send or start a new line in the chat\n• ↑ and ↓: go through messages and exam answers\n\nIn an embedded page, F5 reloads and Ctrl with + or − changes the size.',
    ],
  },
  notifications: {
    title: ['Benachrichtigungen und Glocke', 'Notifications and the bell'],
    summary: ['Wie du von Neuem erfährst und es wiederfindest.', 'How you hear of news and find it again.'],
    keywords: [
      'Glocke, Neuigkeiten, Meldung, ungelesen, Windows, Hintergrund, Infobereich, portable Version',
      'bell, news, alert, unread, Windows, background, notification area, portable version',
    ],
    body: [
      'Solange Tovilo läuft, auch im Infobereich der Taskleiste, sieht es für dich nach: bei Nachrichten, Prüfungsergebnissen und Kursmaterial. Neues meldet auch Windows, wenn du es in der Einrichtung zugelassen hast („Einstellungen“, „Profil & Verbindungen“); ein Klick auf die Meldung öffnet es.\n\nDie Glocke oben rechts sammelt alles seit deiner Anmeldung, auch was du verpasst hast. „Alle gelesen“ räumt dort auf, deine Nachrichten bleiben, wie sie sind.\n\nDie portable Version sieht nicht im Hintergrund nach und hat keine Glocke.',
      'While Tovilo runs, also in the notification area of the taskbar, it looks for new messages, exam results and course materials. Windows tells you about them too if you allowed it in the setup (settings, “Profile & Connections”); a click on the notification opens them.\n\nThe bell at the top right collects everything since you signed in, also what you missed. “Mark all read” tidies up there and leaves your messages as they are.\n\nThe portable version does not check in the background and has no bell.',
    ],
  },
  privacy: {
    title: ['Deine Daten auf diesem PC', 'Your data on this PC'],
    summary: ['Was Tovilo hier speichert und wie du es löschst.', 'What Tovilo stores here and how you delete it.'],
    keywords: [
      'Datenschutz, Daten löschen, Passwort, Abmelden, gespeichert, verschlüsselt, anderer Computer, Privatsphäre, Logout, ausloggen',
      'privacy, delete data, password, sign out, stored, encrypted, other computer, shared PC, logout, log out',
    ],
    body: [
      'Dein Passwort speichert Tovilo nie. Auf diesem PC liegen, verschlüsselt für dein Windows-Konto, unter anderem deine Kursablaufpläne, Prüfungsdetails, Lernzeit und dein Anzeigename.\n\n• „Abmelden“ beendet deine Anmeldung. Diese Daten bleiben.\n• „Lokale Daten löschen…“ meldet dich ab und löscht sie, für alle Konten auf diesem PC. Deine Dateien in Downloads\\Tovilo bleiben.\n\nBeides findest du unter „Einstellungen“ bei „Daten“.',
      'Tovilo never stores your password. This PC keeps, encrypted for your Windows account, among other things your course schedules, exam details, learning time and display name.\n\n• “Sign out” ends your sign-in. These data stay.\n• “Delete local data…” signs you out and deletes them, for all accounts on this PC. Your files in Downloads\\Tovilo stay.\n\nYou find both in the settings under “Data”.',
    ],
  },
  today: {
    title: ['Heute im Überblick', 'Today at a glance'],
    summary: ['Was heute ansteht und was neu für dich ist.', 'What is on today and what is new for you.'],
    keywords: [
      'Startseite, Kalender, Stundenplan, Fristen, Unterricht, Termine, Wetter, Lernzeit, Modul, anpassen',
      'home page, calendar, timetable, deadlines, class, dates, weather, learning time, module, customize',
    ],
    body: [
      'Oben steht dein Modul mit dem Unterrichtstag, sobald Tovilo deinen Kursablaufplan kennt. Darunter stehen Prüfungen und Berichte mit ihren Fristen, das Dringendste zuerst, und unter „Neu“, was du noch nicht geöffnet hast.\n\n• Ein Klick führt immer gleich an die richtige Stelle.\n• Tovilo sieht von selbst nach Neuem. „Jetzt prüfen“ in der oberen Leiste fragt zUdirav sofort.\n• Wetter, Aufteilung und Bewegung stellst du mit „Heute anpassen“ ein.',
      'At the top is your module with the class day, as soon as Tovilo knows your course schedule. Below it are exams and reports with their deadlines, the most urgent first, and under “New” what you have not opened yet.\n\n• A click always leads right to the place.\n• Tovilo looks for news by itself. “Check now” in the top bar asks zUdirav at once.\n• You set weather, layout and motion with “Customize Today”.',
    ],
  },
  class: {
    title: ['Deine Klasse', 'Your class'],
    summary: ['Hinweise lesen, Leute finden und ihnen schreiben.', 'Read notices, find people and write to them.'],
    keywords: [
      'Mitglieder, Kursvertretung, Mitschüler, Hinweise, Ankündigungen, Feedback, Unterlagen, Dozent',
      'members, representatives, classmates, notices, announcements, feedback, documents, trainer',
    ],
    body: [
      'Die Seite deiner Klasse öffnest du links mit „Klasse“. Sie zeigt, was auf der Kursseite in zUdirav steht.\n\n• „Informationen“: wichtige Hinweise, die Kursvertretung und der Weg zu den Unterlagen. Ist ein Hinweis neu oder anders, ist er als „Geändert“ markiert.\n• „Mitglieder“: alle aus deiner Klasse. Wähl jemanden aus, um eine Nachricht zu schreiben.\n• „Feedback“: ist zurzeit ausgeschaltet.',
      'You open your class’s page with “Class” on the left. It shows what stands on the class page in zUdirav.\n\n• “Information”: important notices, the class representatives and the way to the documents. A notice that is new or different is marked as “Changed”.\n• “Members”: everyone in your class. Pick somebody to write a message.\n• “Feedback”: is turned off at the moment.',
    ],
  },
  courses: {
    title: ['Kursmaterial finden', 'Finding course materials'],
    summary: ['So kommst du über Kurse und Ordner zu einer Datei.', 'How courses and folders lead you to a file.'],
    keywords: [
      'Dateien, Unterlagen, Skript, Ordner, Kurs, Ordnerbaum, Arbeitsblatt, neue Dateien, suchen',
      'files, documents, handout, folder, course, folder tree, worksheet, new files, search',
    ],
    body: [
      '„Meine Kurse“ zeigt alle Kurse und Gruppen, in denen du in zUdirav eingetragen bist. Ein Klick öffnet einen Kurs oder Ordner, Alt+← führt zurück.\n\n• „Neu“ zeigt nur neue Dateien.\n• Die Suche (Strg+F) findet, was im offenen Ordner liegt. Tiefere Ordner öffnest du dafür zuerst.\n• Mit dem Ordnerbaum aus der oberen Leiste springst du direkt zu einem anderen Ordner.',
      '“My courses” shows all courses and groups that zUdirav has you in. A click opens a course or folder, Alt+← takes you back.\n\n• “New” shows new files only.\n• The search (Ctrl+F) finds what lies in the open folder. Open deeper folders first to search them.\n• The folder tree from the top bar takes you straight to another folder.',
    ],
  },
  preview: {
    title: ['Vorschau und Herunterladen', 'Preview and download'],
    summary: [
      'Dateien erst ansehen, dann einzeln oder als Ordner laden.',
      'Look at files first, then download one or a whole folder.',
    ],
    keywords: [
      'PDF, Word, speichern, Downloads, öffnen, extern, Ordner laden, ZIP, ansehen, drucken',
      'PDF, Word, save, downloads, open, externally, download folder, ZIP, view, print',
    ],
    body: [
      'Wähl eine Datei aus: Rechts stehen ihre Details, und „Vorschau laden“ zeigt PDF, Word, Bilder und Texte gleich hier.\n\n• „Herunterladen“ speichert sie in Downloads\\Tovilo. Dort hast du sie auch offline.\n• „Extern öffnen“ öffnet sie im passenden Programm, auch zum Drucken.\n• „Alles herunterladen“ lädt den offenen Ordner mit allen Unterordnern.\n• „Mit ChatGPT besprechen“ hängt die Datei an eine Frage an. Gesendet wird erst, wenn du es willst. Der Knopf ist da, sobald du „ChatGPT“ einmal geöffnet hast.',
      'Select a file: its details stand on the right, and “Load preview” shows PDF, Word, images and texts right here.\n\n• “Download” saves it to Downloads\\Tovilo. There you also have it offline.\n• “Open externally” opens it in the matching program, also to print it.\n• “Download all” downloads the open folder with all its subfolders.\n• “Discuss with ChatGPT” attaches the file to a question. Nothing is sent until you say so. The button is there once you have opened “ChatGPT”.',
    ],
  },
  learn: {
    title: ['Lernen mit simpleclub', 'Learning with simpleclub'],
    summary: ['Lernvideos und Übungen, ohne Tovilo zu verlassen.', 'Videos and exercises without leaving Tovilo.'],
    keywords: [
      'Videos, Lernplattform, Kursmodule, Lernplan, Bibliothek, Übungen, Lernzeit, Anmeldung',
      'videos, learning platform, course modules, study plan, library, exercises, learning time, sign-in',
    ],
    body: [
      '„Lernen“ zeigt simpleclub direkt in Tovilo. Du meldest dich dort einmal selbst an, mit deinem ZUZ-Konto.\n\n• Gibt es für deine Klasse Kursmodule, nimmst du sie mit „Kursmodule hinzufügen“ auf einmal in deine Bibliothek auf.\n• Deine aktive Zeit hier zählt zur Lernaktivität auf „Heute“, nur auf diesem Gerät.\n• Mit F6 kommst du per Tastatur in die Seite hinein und wieder heraus.',
      '“Learn” shows simpleclub right inside Tovilo. You sign in there once yourself, with your ZUZ account.\n\n• If there are course modules for your class, “Add course modules” puts them into your library all at once.\n• Your active time here counts towards the learning activity on “Today”, on this device only.\n• F6 takes you into the page and out again by keyboard.',
    ],
  },
  exams: {
    title: ['Prüfungen und Ergebnisse', 'Exams and results'],
    summary: ['Termine sehen, Prüfungen schreiben und danach üben.', 'See dates, sit exams and practise afterwards.'],
    keywords: [
      'Test, Klausur, Noten, Punkte, Auswertung, Übung, üben, Termin, Versuch',
      'test, grades, points, evaluation, practice, practise, date, attempt, score',
    ],
    body: [
      '„Anstehend“ zeigt Termine und was du jetzt bearbeiten kannst, „Ergebnisse“ Punkte und Auswertungen. In einer Prüfung speichert zUdirav deine Antwort, sobald du die Frage wechselst oder den Test beendest.\n\n„Lokal üben“ wiederholt Fragen abgeschlossener Prüfungen, so oft du willst. Das läuft nur auf diesem PC, nichts geht an ZUZ, und deine Ergebnisse bleiben, wie sie sind. Verlässt du eine Übung vor dem Ende, sind ihre Antworten weg.',
      '“Upcoming” shows dates and what you can work on now, “Results” points and evaluations. In an exam, zUdirav saves your answer once you move to another question or finish the test.\n\n“Practise locally” repeats the questions of finished exams, as often as you like. It runs on this PC only, nothing goes to ZUZ, and your results stay as they are. If you leave a practice before its end, its answers are gone.',
    ],
  },
  berichtsheft: {
    title: ['Wochenbericht ausfüllen', 'Filling in a weekly report'],
    summary: ['Von der leeren Woche zum fertigen Bericht.', 'From an empty week to a finished report.'],
    keywords: [
      'Bericht, Woche, Stunden, UE, Tätigkeiten, Vorschläge, automatisch, Berichtsnummer, Praktikum',
      'report, week, hours, lessons, activities, suggestions, automatic, report number, internship',
    ],
    body: [
      'Öffne eine Woche, wähl einen Tag und trag Tätigkeiten und Stunden ein. zUdirav verlangt an jedem Tag eine Zahl: Bei Krankheit, Urlaub und Feiertagen ist es die 0.\n\n• „Automatisch ausfüllen“ füllt leere Felder mit den Vorschlägen deiner Klasse, für einen Tag oder die Woche. Was du selbst geschrieben hast, bleibt.\n• Mit „Vorschlag“ sind Zeilen markiert, die schon aus dem Unterricht deiner Klasse stammen. Prüf sie: Gespeichert wird erst, wenn du es tust.',
      'Open a week, choose a day and enter activities and hours. zUdirav wants a number for every day: for illness, vacation and public holidays it is 0.\n\n• “Fill automatically” fills empty fields with your class’s suggestions, for a day or the whole week. What you wrote yourself stays.\n• “Proposal” marks lines that already come from your class’s lessons. Check them: nothing is saved until you save it.',
    ],
  },
  berichtsheftSubmit: {
    title: ['Speichern und Einreichen', 'Saving and submitting'],
    summary: ['Was ein Entwurf ist und was beim Einreichen passiert.', 'What a draft is and what submitting does.'],
    keywords: [
      'Wochenbericht einreichen, abgeben, Abgabe, Entwurf, Frist, überfällig, PDF, Archiv, Strg+S',
      'submit a weekly report, hand in, submission, draft, deadline, overdue, PDF, archive, Ctrl+S',
    ],
    body: [
      '„Als Entwurf speichern“ (Strg+S) legt deinen Bericht in zUdirav ab. Du kannst ihn danach weiter ändern. Ungespeichertes bleibt beim Wechsel in andere Bereiche stehen, und vor dem Beenden fragt Tovilo nach.\n\n„Einreichen“ gibt den Bericht bei ZUZ ab. Danach lässt er sich nicht mehr bearbeiten.\n\nBestätigt zUdirav die Abgabe nicht, nimm zuerst „Status prüfen“, damit nichts doppelt ankommt.',
      '“Save as draft” (Ctrl+S) stores your report in zUdirav. You can still change it afterwards. What is unsaved stays when you go to other sections, and Tovilo asks before it quits.\n\n“Submit” hands the report in to ZUZ. After that it can no longer be edited.\n\nIf zUdirav does not confirm the submission, use “Check status” first, so that nothing arrives twice.',
    ],
  },
  lernzeitkonto: {
    title: ['Lernzeitkonto', 'Lernzeitkonto'],
    summary: ['Eine Abwesenheit melden und ihren Nachweis hochladen.', 'Report an absence and upload its proof.'],
    keywords: [
      'krank, Krankmeldung, Attest, Abwesenheit, Fehlzeiten, fehlen, Nachweis, hochladen, Entschuldigung',
      'sick, sick note, certificate, absences, absent, proof, upload, excuse',
    ],
    body: [
      'Dieser Bereich zeigt das Lernzeitkonto der ZUZ direkt in Tovilo. zUdirav meldet dich dort an.\n\n• Melde, wenn du fehlst, und lade den Nachweis hoch.\n• Sieh nach, welche Abwesenheiten schon eingetragen sind.\n\nTovilo zeigt die Seite nur an und ändert dort nichts. Lädt sie nicht, hilft „Neu laden“ oder „Im Browser öffnen“.',
      'This section shows ZUZ’s Lernzeitkonto right inside Tovilo. zUdirav signs you in there.\n\n• Report when you are absent, and upload the proof.\n• See which absences are already entered.\n\nTovilo only shows the page and changes nothing there. If it does not load, “Reload” or “Open in browser” helps.',
    ],
  },
  mail: {
    title: ['Posteingang', 'Inbox'],
    summary: ['Nachrichten lesen, schreiben und sortieren.', 'Read, write and sort your messages.'],
    keywords: [
      'Mail, E-Mail, Nachricht schreiben, antworten, Entwurf, Anhang, Outlook, Papierkorb, Favorit',
      'mail, email, write a message, reply, draft, attachment, Outlook, trash, favourite',
    ],
    body: [
      'Wähl links eine Nachricht, um sie zu lesen; ↑ und ↓ führen zur nächsten. „Verfassen“ beginnt eine neue: Tipp einen Namen und nimm einen Vorschlag.\n\n• „Als Entwurf speichern“ legt sie in zUdirav unter „Entwürfe“ ab. Schließt du sie ohne zu speichern, fragt Tovilo nach.\n• Was im Papierkorb liegt, kannst du wiederherstellen.\n• Dein Microsoft-Postfach steht daneben, unter „Outlook“.',
      'Pick a message on the left to read it; ↑ and ↓ lead to the next. “Compose” begins a new one: type a name and take a suggestion.\n\n• “Save as draft” stores it in zUdirav under “Entwürfe” (drafts). If you close it without saving, Tovilo asks first.\n• What lies in the trash can be restored.\n• Your Microsoft mailbox is next to it, under “Outlook”.',
    ],
  },
  chatgpt: {
    title: ['ZUZ ChatGPT', 'ZUZ ChatGPT'],
    summary: ['Fragen stellen, Dateien besprechen, Wissen testen.', 'Ask questions, discuss files, test yourself.'],
    keywords: [
      'KI, Chat, Assistent, Frage, Datei anhängen, Unterhaltung, Verlauf, löschen, Modell',
      'AI, chat, assistant, question, attach a file, conversation, history, delete, model',
    ],
    body: [
      'Schreib deine Frage unten ins Feld. Enter sendet, Umschalt+Enter beginnt eine neue Zeile. Mit „Datei hinzufügen“ fragst du zu deinen Unterlagen.\n\n• Links stehen deine Unterhaltungen. Was du dort löschst, ist auch bei ZUZ endgültig weg.\n• Deine Fragen gehen an ZUZ. Schreib nichts hinein, was dort niemand lesen soll.\n• Antworten können falsch sein: Prüf, was wichtig ist.',
      'Write your question into the field at the bottom. Enter sends it, Shift+Enter starts a new line. “Add file” lets you ask about your documents.\n\n• Your conversations are on the left. What you delete there is gone for good at ZUZ too.\n• Your questions go to ZUZ. Write nothing that nobody there should read.\n• Answers can be wrong: check whatever matters.',
    ],
  },
  techchat: {
    title: ['Technik-Hilfe', 'Tech help'],
    summary: [
      'Wenn ein Zugang, ein Programm oder der PC nicht will.',
      'When an account, a program or the PC won’t work.',
    ],
    keywords: [
      'Support, Chatbot, Passwort vergessen, Zugang, Programm, Störung, Problem, Computer',
      'support, chatbot, forgot password, account, software, fault, problem, computer',
    ],
    body: [
      'Der Technik-Chatbot der ZUZ beantwortet Fragen zu Zugängen, Programmen und Technik. Öffne ihn links mit „Technik-Hilfe“ und schreib, was nicht geht.\n\n• Er kennt deine zUdirav-Anmeldung nicht. Sag ihm also, worum es geht, aber nie dein Passwort.\n• Sein Verlauf endet, sobald du ihn schließt. Kopier dir vorher, was du noch brauchst.',
      'ZUZ’s tech chatbot answers questions about accounts, software and technology. Open it on the left with “Tech help” and write what does not work.\n\n• It does not know your zUdirav sign-in. So tell it what it is about, but never your password.\n• The conversation ends as soon as you close it. Copy what you still need first.',
    ],
  },
  settings: {
    title: ['Einstellungen', 'Settings'],
    summary: ['Aussehen, Sprache, Konto und Daten anpassen.', 'Change appearance, language, account and data.'],
    keywords: [
      'Design, Dunkelmodus, hell, Schriftgröße, Sprache, Englisch, Anzeigename, Updates, Vollbild, Outlook verbinden',
      'theme, dark mode, light, font size, language, German, display name, updates, full screen, connect Outlook',
    ],
    body: [
      'Du öffnest sie links unten oder mit deinem Konto oben rechts. Die meisten Änderungen gelten sofort; den Anzeigenamen speicherst du selbst.\n\n• „Allgemein“: Sprache, Updates und Online-Anzeige\n• „Darstellung“: hell oder dunkel, Schriftgröße und Vollbild\n• „Profil & Verbindungen“: Anzeigename und Kursablaufplan\n• „Daten“: abmelden oder lokale Daten löschen',
      'You open them at the bottom left or with your account at the top right. Most changes apply at once; you save your display name yourself.\n\n• “General”: language, updates and the online counter\n• “Appearance”: light or dark, font size and full screen\n• “Profile & Connections”: display name and course schedule\n• “Data”: sign out or delete local data',
    ],
  },
} as const satisfies Texts;
