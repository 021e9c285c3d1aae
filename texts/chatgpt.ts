/*
 * Holds the wording of the ChatGPT view in German and English: conversations and their deletion,
 * suggestions, consent, errors, attached files and study drafts. Labels and messages are shown to
 * the trainee, while the entries named `prompt` are whole questions written for the assistant, so
 * a change there alters what it is asked to do. Under `study`, the keys of `action` return in
 * `prompt`, where each has four wordings: for an attached document, for known topics, for today's
 * lesson and for the module as a whole. The last two ask for the topics first, because the draft
 * can't name them.
 */
import type { Texts } from './form';

/**
 * German comes first in each pair, and both languages must keep the same `{{…}}` names. The
 * endings `_one` and `_other` follow i18next's plural keys, picked by `count`: for `inDays`, 1
 * gives “tomorrow” and 3 gives “in 3 days”. Zero counts as `_other` in both languages, which would
 * read “in 0 days”, so the exam day has its own text, `today`. `study.lead` covers what
 * `studyContextOf` can return: day 3 of 10 fits `dayOf`, day 3 with a null total fits `day`, and a
 * null day leaves `module`.
 */
export const chatgpt = {
  assistantTitle: ['ChatGPT', 'ChatGPT'],
  assistantLead: ['Dein Lernassistent von ZUZ', 'Your study assistant from ZUZ'],
  providedBy: ['Bereitgestellt von ZUZ über zUdirav', 'Provided by ZUZ through zUdirav'],
  noHistory: ['ZUZ speichert diese Unterhaltung nicht.', 'ZUZ does not keep this conversation.'],
  newConversation: ['Neue Unterhaltung', 'New conversation'],
  untitled: ['Unterhaltung ohne Titel', 'Untitled conversation'],
  newTooltip: ['Neue Unterhaltung beginnen', 'Start a new conversation'],
  conversations: ['Unterhaltungen', 'Conversations'],
  search: ['Unterhaltungen durchsuchen', 'Search conversations'],
  clearSearch: ['Suche leeren', 'Clear search'],
  searchEmpty: ['Keine Unterhaltung passt zur Suche.', 'No conversation matches the search.'],
  groups: {
    today: ['Heute', 'Today'],
    yesterday: ['Gestern', 'Yesterday'],
    week: ['Letzte 7 Tage', 'Last 7 days'],
    month: ['Dieser Monat', 'This month'],
    older: ['Älter', 'Older'],
  },
  copy: ['Kopieren', 'Copy'],
  copied: ['Kopiert', 'Copied'],
  modelWithHint: ['{{model}} · {{hint}}', '{{model}} · {{hint}}'],
  modelHint: {
    fast: ['schnell', 'fast'],
    thorough: ['gründlich', 'thorough'],
  },
  more: ['Weitere laden', 'Load more'],
  listFailed: ['Deine Unterhaltungen konnten nicht geladen werden.', 'Your conversations could not be loaded.'],
  noConversations: ['Noch keine Unterhaltungen.', 'No conversations yet.'],
  delete: {
    rowLabel: ['„{{title}}“ löschen', 'Delete “{{title}}”'],
    ask: ['Bei ZUZ endgültig löschen?', 'Delete for good at ZUZ?'],
    no: ['Nein', 'No'],
    yes: ['Löschen', 'Delete'],
    deleting: ['Wird bei ZUZ gelöscht…', 'Deleting at ZUZ…'],
    all: ['Alle Unterhaltungen löschen', 'Delete all conversations'],
    askAll_one: ['Deine Unterhaltung bei ZUZ endgültig löschen?', 'Delete your conversation at ZUZ for good?'],
    askAll_other: [
      'Alle {{count}} Unterhaltungen bei ZUZ endgültig löschen?',
      'Delete all {{count}} conversations at ZUZ for good?',
    ],
    askNewest_one: [
      'Die neueste Unterhaltung bei ZUZ endgültig löschen?',
      'Delete the newest conversation at ZUZ for good?',
    ],
    askNewest_other: [
      'Die neuesten {{count}} Unterhaltungen bei ZUZ endgültig löschen? ZUZ hat noch ältere.',
      'Delete the newest {{count}} conversations at ZUZ for good? ZUZ has older ones.',
    ],
    noUndo: [
      'ZUZ hat keinen Papierkorb: Was gelöscht ist, kommt nicht zurück.',
      'ZUZ has no bin: what is deleted does not come back.',
    ],
    yesAll_one: ['Löschen', 'Delete'],
    yesAll_other: ['Alle {{count}} löschen', 'Delete all {{count}}'],
    progress: ['{{done}} von {{total}} gelöscht', '{{done}} of {{total}} deleted'],
    stop: ['Anhalten', 'Stop'],
    stopping: ['Hält an…', 'Stopping…'],
    doneAll_one: ['1 Unterhaltung gelöscht.', '1 conversation deleted.'],
    doneAll_other: ['{{count}} Unterhaltungen gelöscht.', '{{count}} conversations deleted.'],
    stoppedAll: [
      'Angehalten: {{done}} von {{total}} gelöscht. Der Rest ist noch da.',
      'Stopped: {{done}} of {{total}} deleted. The rest is still there.',
    ],
    failedOne: ['„{{title}}“ wurde nicht gelöscht: {{reason}}', '“{{title}}” was not deleted: {{reason}}'],
    failedAll: [
      'Nach {{done}} von {{total}} ging es nicht weiter: {{reason}}',
      'It stopped after {{done}} of {{total}}: {{reason}}',
    ],
  },
  messagesFailed: ['Diese Unterhaltung konnte nicht geladen werden.', 'This conversation could not be loaded.'],
  emptyTitle: ['Was möchtest du wissen?', 'What would you like to know?'],
  suggest: {
    title: ['Womit möchtest du heute lernen?', 'What would you like to learn with today?'],
    week: ['Diese Woche hast du {{duration}} gelernt.', 'This week you have learned for {{duration}}.'],
    note: [
      'Vorschläge schreiben eine Frage ins Eingabefeld – gesendet wird erst mit deinem Klick. „Fortsetzen“ öffnet deine letzte Unterhaltung.',
      'Proposals write a question into the field – it goes out only with your click. “Continue” opens your last conversation.',
    ],
    quiz: {
      title: ['Frag mich zu „{{title}}“ ab', 'Quiz me on “{{title}}”'],
      hint: ['Dein Modul · fünf Fragen, eine nach der anderen', 'Your module · five questions, one at a time'],
      prompt: [
        'Stell mir fünf Fragen zum Modul „{{title}}“ und warte nach jeder Frage auf meine Antwort.',
        'Ask me five questions about the module “{{title}}” and wait for my answer after each question.',
      ],
    },
    explain: {
      title: ['Erkläre mir ein Thema aus „{{title}}“', 'Explain a topic from “{{title}}”'],
      hint: ['Dein Modul · an einem Beispiel', 'Your module · with an example'],
      prompt: [
        'Erkläre mir ein wichtiges Thema aus dem Modul „{{title}}“ an einem Beispiel aus der Praxis. Frag mich danach, ob ich es verstanden habe.',
        'Explain an important topic from the module “{{title}}” to me with a practical example. Then ask me whether I have understood it.',
      ],
    },
    exam: {
      title: ['Probeprüfung zu „{{name}}“', 'Mock exam on “{{name}}”'],
      today: ['Die Prüfung ist heute', 'The exam is today'],
      inDays_one: ['Die Prüfung ist morgen', 'The exam is tomorrow'],
      inDays_other: ['Die Prüfung ist in {{count}} Tagen', 'The exam is in {{count}} days'],
      prompt: [
        'Ich schreibe bald eine Prüfung im Modul „{{name}}“. Stell mir zehn prüfungsnahe Fragen dazu, eine nach der anderen, und sag mir nach jeder Antwort, was richtig war.',
        'I will soon sit an exam in the module “{{name}}”. Ask me ten exam-style questions about it, one at a time, and tell me after each answer what was right.',
      ],
    },
    resume: {
      title: ['Letzte Unterhaltung fortsetzen', 'Continue your last conversation'],
      hint: ['„{{title}}“', '“{{title}}”'],
      link: ['Letzte Unterhaltung fortsetzen: „{{title}}“', 'Continue your last conversation: “{{title}}”'],
    },
  },
  starter: {
    explain: {
      title: ['Thema erklären', 'Explain a topic'],
      hint: ['Schritt für Schritt verstehen.', 'Understand it step by step.'],
      prompt: [
        'Erkläre mir ein Thema Schritt für Schritt. Frage mich zuerst, welches Thema ich verstehen möchte.',
        'Explain a topic to me step by step. First ask which topic I would like to understand.',
      ],
    },
    quiz: {
      title: ['Wissen abfragen', 'Test my knowledge'],
      hint: ['Mit Fragen gezielt üben.', 'Practise with focused questions.'],
      prompt: [
        'Hilf mir, mein Wissen zu prüfen. Frage mich zuerst nach dem Thema und stelle mir dann eine Frage nach der anderen.',
        'Help me check my knowledge. First ask me for the topic, then ask one question at a time.',
      ],
    },
    material: {
      title: ['Material besprechen', 'Discuss material'],
      hint: ['Eine Frage zu deinen Unterlagen.', 'Ask about your learning material.'],
      prompt: [
        'Ich möchte Lernmaterial mit dir besprechen. Frage mich zuerst, welches Material und welche Frage ich dazu habe.',
        'I would like to discuss learning material. First ask me which material and what question I have about it.',
      ],
    },
  },
  emptyHistory: [
    'Deine Frage geht an ZUZ ChatGPT. ZUZ speichert die Unterhaltung in deinem Verlauf.',
    'Your question goes to ZUZ ChatGPT. ZUZ keeps the conversation in your history.',
  ],
  emptyNoHistory: [
    'Deine Frage geht an ZUZ ChatGPT. ZUZ speichert diese Unterhaltung nicht: Sie bleibt nur, solange sie hier offen ist.',
    'Your question goes to ZUZ ChatGPT. ZUZ does not keep this conversation: it lasts only while it is shown here.',
  ],
  messages: ['Verlauf der Unterhaltung', 'Conversation history'],
  older: ['Ältere Nachrichten laden', 'Load earlier questions'],
  you: ['Du', 'You'],
  assistant: ['ZUZ ChatGPT', 'ZUZ ChatGPT'],
  answering: ['ZUZ ChatGPT antwortet …', 'ZUZ ChatGPT is answering …'],
  stopped: ['Gestoppt', 'Stopped'],
  modelSwitched: [
    'ZUZ hat mit {{model}} geantwortet, weil das gewählte Modell für diesen Monat aufgebraucht ist.',
    "ZUZ answered with {{model}} because the chosen model's allowance for this month is used up.",
  ],
  interrupted: ['Die Antwort wurde unterbrochen.', 'The answer was interrupted.'],
  questionBack: ['Deine Frage steht wieder im Eingabefeld.', 'Your question is back in the field.'],
  message: ['Deine Frage', 'Your question'],
  placeholder: ['Nachricht schreiben …', 'Write a question …'],
  hint: ['Enter sendet, Umschalt+Enter beginnt eine neue Zeile', 'Enter sends, Shift+Enter starts a new line'],
  count: ['{{length}} / {{max}} Zeichen', '{{length}} / {{max}} characters'],
  model: ['Modell', 'Model'],
  stop: ['Antwort stoppen', 'Stop answer'],
  send: ['Senden', 'Send'],
  loading: ['ZUZ ChatGPT wird geladen …', 'ZUZ ChatGPT is being loaded …'],
  consentTitle: ['ZUZ ChatGPT wartet auf deine Entscheidung', 'ZUZ ChatGPT is waiting for your decision'],
  consentText: [
    'Bevor du ZUZ ChatGPT nutzt, möchte ZUZ, dass du seinen Nutzungsbedingungen und seiner Datenschutzerklärung zustimmst oder sie ablehnst.',
    'Before you use ZUZ ChatGPT, ZUZ asks you to accept or decline its terms of use and privacy policy.',
  ],
  consentHow: [
    'Das entscheidest du auf der zUdirav-Seite von ZUZ ChatGPT. Tovilo stimmt nie für dich zu. Prüfe danach hier erneut.',
    'You decide on the ZUZ ChatGPT page in zUdirav. Tovilo never agrees on your behalf. Check again here afterwards.',
  ],
  recheck: ['Erneut prüfen', 'Check again'],
  draftKept: [
    'Deine noch nicht gesendete Frage bleibt hier, bis ZUZ ChatGPT wieder bereit ist.',
    'Your unsent question stays here until ZUZ ChatGPT is ready again.',
  ],
  unavailableTitle: ['ZUZ ChatGPT ist nicht verfügbar', 'ZUZ ChatGPT is not available'],
  code: ['Codeblock', 'Code block'],
  codeIn: ['Codeblock ({{language}})', 'Code block ({{language}})'],
  table: ['Tabelle', 'Table'],
  image: ['Bild', 'Image'],
  imageNotShown: ['Bilder aus Antworten zeigt Tovilo nicht an.', 'Tovilo does not show images from answers.'],
  errors: {
    offline: [
      'ZUZ ChatGPT ist gerade nicht erreichbar. Prüfe deine Internetverbindung und versuche es erneut.',
      'ZUZ ChatGPT cannot be reached right now. Check your internet connection, then try again.',
    ],
    unavailable: [
      'ZUZ ChatGPT antwortet gerade nicht wie erwartet. Versuche es später erneut.',
      'ZUZ ChatGPT is not answering as expected right now. Try again later.',
    ],
    forbidden: ['ZUZ ChatGPT lässt das für dein Konto nicht zu.', 'ZUZ ChatGPT does not allow this for your account.'],
    notFound: [
      'Diese Unterhaltung gibt es bei ZUZ ChatGPT nicht mehr.',
      'This conversation no longer exists at ZUZ ChatGPT.',
    ],
    refused: ['ZUZ ChatGPT hat die Anfrage nicht angenommen.', 'ZUZ ChatGPT did not accept the request.'],
    refusedWith: [
      'ZUZ ChatGPT hat die Anfrage nicht angenommen: „{{message}}“',
      'ZUZ ChatGPT did not accept the request: “{{message}}”',
    ],
  },
  addFile: ['Datei hinzufügen', 'Add file'],
  removeFile: ['Datei entfernen: {{name}}', 'Remove file: {{name}}'],
  attachWhileAnswering: [
    'Warte, bis die Antwort fertig ist, dann kannst du Dateien hinzufügen.',
    'Wait for the answer to finish, then you can add files.',
  ],
  attachFull_one: ['Eine Nachricht nimmt nur eine Datei.', 'A message takes one file only.'],
  attachFull_other: ['Eine Nachricht nimmt höchstens {{count}} Dateien.', 'A message takes at most {{count}} files.'],
  typesMore: ['{{types}} und {{count}} weitere', '{{types}} and {{count}} more'],
  filesLine: ['{{types}} · max. {{size}} pro Datei', '{{types}} · max. {{size}} per file'],
  dropHere: ['Datei hier ablegen', 'Drop file here'],
  filesAttached: ['Angehängte Dateien', 'Attached files'],
  filesSent: ['Mitgesendete Dateien', 'Files sent along'],
  fileSending: ['wird gesendet', 'sending'],
  fileTypeUnknown: ['Datei', 'File'],
  filesRefused_one: ['Diese Datei wurde nicht übernommen:', 'This file was not added:'],
  filesRefused_other: ['Diese {{count}} Dateien wurden nicht übernommen:', 'These {{count}} files were not added:'],
  filesGoneSession: [
    'Deine ausgewählten Dateien wurden entfernt, weil sich deine Anmeldung geändert hat. Füge sie nach dem Anmelden erneut hinzu.',
    'Your chosen files were removed because your sign-in changed. Add them again after signing in.',
  ],
  filesGoneOff: [
    'ZUZ ChatGPT nimmt gerade keine Dateien an. Deine ausgewählten Dateien wurden entfernt.',
    'ZUZ ChatGPT is not accepting files right now. Your chosen files were removed.',
  ],
  filesFollowUp: [
    'Ob ZUZ ChatGPT eine angehängte Datei bei Folgefragen noch berücksichtigt, ist nicht sicher. Hänge sie bei Bedarf erneut an.',
    'It is not certain that ZUZ ChatGPT still takes an attached file into account for follow-up questions. Attach it again if needed.',
  ],
  filesFollowUpNoHistory: [
    'Ohne Verlauf bekommt ZUZ ChatGPT eine Datei nur mit der Frage, an die du sie gehängt hast. Hänge sie für Folgefragen erneut an.',
    'Without a history, ZUZ ChatGPT gets a file only with the question you attached it to. Attach it again for follow-up questions.',
  ],
  shortcutsLabel: ['Vorschläge für die angehängte Datei', 'Suggestions for the attached file'],
  shortcut: {
    summarize: {
      label: ['Zusammenfassen', 'Summarize'],
      prompt: [
        'Fasse die angehängte Datei zusammen. Nenne die wichtigsten Punkte in Stichpunkten.',
        'Summarize the attached file. List the key points as bullet points.',
      ],
    },
    explain: {
      label: ['Einfach erklären', 'Explain simply'],
      prompt: [
        'Erkläre mir den Inhalt der angehängten Datei einfach und verständlich, mit Beispielen.',
        'Explain the content of the attached file simply and clearly, with examples.',
      ],
    },
    questions: {
      label: ['Lernfragen erstellen', 'Create study questions'],
      prompt: [
        'Erstelle Lernfragen mit Lösungen zum Inhalt der angehängten Datei.',
        'Create study questions with answers about the content of the attached file.',
      ],
    },
    quiz: {
      label: ['Mich dazu abfragen', 'Quiz me'],
      prompt: [
        'Frag mich zum Inhalt der angehängten Datei ab. Stell mir eine Frage nach der anderen und warte jeweils auf meine Antwort.',
        'Quiz me on the content of the attached file. Ask me one question at a time and wait for my answer each time.',
      ],
    },
  },
  internetOn: ['Internet an', 'Internet on'],
  internetOff: ['Internet aus', 'Internet off'],
  internetHow: [
    'Internetzugriff folgt deinen Einstellungen in ZUZ ChatGPT auf zUdirav',
    'Internet access follows your settings in ZUZ ChatGPT on zUdirav',
  ],
  study: {
    from: ['Aus Heute übernommen', 'From Today'],
    context: ['Kontext aus Heute', 'Context from Today'],
    day: ['Tag {{day}}', 'Day {{day}}'],
    shortcutsLabel: ['Lernvorschläge', 'Study suggestions'],
    action: {
      review: ['Stoff wiederholen', 'Review'],
      quiz: ['Mich abfragen', 'Quiz me'],
      questions: ['Prüfungsfragen erstellen', 'Create practice questions'],
      explain: ['Einfach erklären', 'Explain simply'],
    },
    lead: {
      dayOf: [
        'Ich lerne aktuell im Modul „{{module}}“, Tag {{day}} von {{total}}.',
        'I am currently studying the module “{{module}}”, day {{day}} of {{total}}.',
      ],
      day: [
        'Ich lerne aktuell im Modul „{{module}}“, Tag {{day}}.',
        'I am currently studying the module “{{module}}”, day {{day}}.',
      ],
      module: ['Ich lerne aktuell im Modul „{{module}}“.', 'I am currently studying the module “{{module}}”.'],
    },
    topics: ['Aktuelle Themen:', 'Current topics:'],
    prompt: {
      review: {
        document: [
          'Hilf mir, den Stoff aus dem angehängten Dokument systematisch zu wiederholen.',
          'Help me review the material in the attached document systematically.',
        ],
        topics: ['Hilf mir, diese Themen systematisch zu wiederholen.', 'Help me review these topics systematically.'],
        today: [
          'Frag mich zuerst, welche Themen wir heute behandelt haben. Hilf mir dann, den Stoff systematisch zu wiederholen.',
          'First ask me which topics we covered today. Then help me review the material systematically.',
        ],
        module: [
          'Frag mich zuerst, welche Themen wir bisher behandelt haben. Hilf mir dann, den Stoff strukturiert zu wiederholen.',
          'First ask me which topics we have covered so far. Then help me review the material in a structured way.',
        ],
      },
      quiz: {
        document: [
          'Frage mich Schritt für Schritt zum Inhalt des angehängten Dokuments ab. Stelle jeweils nur eine Frage und warte auf meine Antwort.',
          'Quiz me on the content of the attached document step by step. Ask only one question at a time and wait for my answer.',
        ],
        topics: [
          'Frage mich Schritt für Schritt zu diesen Themen ab. Stelle jeweils nur eine Frage und warte auf meine Antwort.',
          'Quiz me on these topics step by step. Ask only one question at a time and wait for my answer.',
        ],
        today: [
          'Frag mich zuerst, welche Themen wir heute behandelt haben. Frage mich dann Schritt für Schritt dazu ab: Stelle jeweils nur eine Frage und warte auf meine Antwort.',
          'First ask me which topics we covered today. Then quiz me on them step by step: ask only one question at a time and wait for my answer.',
        ],
        module: [
          'Frag mich zuerst, welche Themen wir bisher behandelt haben. Frage mich dann Schritt für Schritt dazu ab: Stelle jeweils nur eine Frage und warte auf meine Antwort.',
          'First ask me which topics we have covered so far. Then quiz me on them step by step: ask only one question at a time and wait for my answer.',
        ],
      },
      questions: {
        document: [
          'Erstelle Übungsfragen zum Inhalt des angehängten Dokuments, wie sie in einer Prüfung vorkommen könnten. Zeig mir die Lösungen erst, wenn ich danach frage.',
          'Create practice questions on the content of the attached document, like those that could come up in an exam. Show me the answers only when I ask for them.',
        ],
        topics: [
          'Erstelle Übungsfragen zu diesen Themen, wie sie in einer Prüfung vorkommen könnten. Zeig mir die Lösungen erst, wenn ich danach frage.',
          'Create practice questions on these topics, like those that could come up in an exam. Show me the answers only when I ask for them.',
        ],
        today: [
          'Frag mich zuerst, welche Themen wir heute behandelt haben. Erstelle dann Übungsfragen dazu, wie sie in einer Prüfung vorkommen könnten. Zeig mir die Lösungen erst, wenn ich danach frage.',
          'First ask me which topics we covered today. Then create practice questions on them, like those that could come up in an exam. Show me the answers only when I ask for them.',
        ],
        module: [
          'Frag mich zuerst, welche Themen wir bisher behandelt haben. Erstelle dann Übungsfragen dazu, wie sie in einer Prüfung vorkommen könnten. Zeig mir die Lösungen erst, wenn ich danach frage.',
          'First ask me which topics we have covered so far. Then create practice questions on them, like those that could come up in an exam. Show me the answers only when I ask for them.',
        ],
      },
      explain: {
        document: [
          'Erkläre mir den Inhalt des angehängten Dokuments einfach und verständlich, mit Beispielen.',
          'Explain the content of the attached document to me simply and clearly, with examples.',
        ],
        topics: [
          'Erkläre mir diese Themen einfach und verständlich, mit Beispielen.',
          'Explain these topics to me simply and clearly, with examples.',
        ],
        today: [
          'Frag mich zuerst, welche Themen wir heute behandelt haben. Erkläre sie mir dann einfach und verständlich, mit Beispielen.',
          'First ask me which topics we covered today. Then explain them to me simply and clearly, with examples.',
        ],
        module: [
          'Frag mich zuerst, welche Themen wir bisher behandelt haben. Erkläre sie mir dann einfach und verständlich, mit Beispielen.',
          'First ask me which topics we have covered so far. Then explain them to me simply and clearly, with examples.',
        ],
      },
    },
    conflictTitle: ['Noch nicht gesendete Frage in ChatGPT', 'Unsent question in ChatGPT'],
    conflictText: [
      'In ChatGPT steht eine Frage, die du noch nicht gesendet hast. Der Lernentwurf aus Heute würde sie ersetzen.',
      'ChatGPT holds a question you have not sent yet. The study draft from Today would replace it.',
    ],
    conflictFiles: ['Angehängte Dateien bleiben in beiden Fällen erhalten.', 'Attached files stay either way.'],
    replace: ['Ersetzen', 'Replace'],
    keep: ['Meine Frage behalten', 'Keep my question'],
  },
  askAgain: ['Frage erneut ins Eingabefeld', 'Put the question back into the field'],
  askAgainHint: [
    'Die Frage ist bei ZUZ angekommen, die Antwort nicht. Nichts wird von selbst erneut gesendet.',
    'The question reached ZUZ, the answer did not. Nothing is sent again by itself.',
  ],
} as const satisfies Texts;
