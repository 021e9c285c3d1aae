/*
 * Puts the main process together and then runs it. The long-lived objects are built in one pass,
 * and many of their callbacks name constants declared further down, so those callbacks must not be
 * called until the declarations have run. A change of session goes from `sessions` through the
 * followers in their listed order, and the window hears of it last. Requests from the window reach
 * the features through the answers that `start` registers, and leaving goes through `quit`, which
 * is handed `leave` to run the exit steps. Only the process that holds the single-instance lock
 * gets as far as `start`.
 */
import { existsSync } from 'node:fs';
import path from 'node:path';
import { app, BrowserWindow, Menu, nativeImage, protocol, shell } from 'electron';
import type { SessionState } from '../bridge';
import { validDiscordInvite } from '../bridge/community';
import { addresses } from './addresses';
import { appUrlCheck } from './app/window/appPage';
import { freedomOf, prepareBrowserSessions } from './app/pages/browserSessions';
import { isTestInWindow, mayCloseEcampusWindows, openEcampusWindow } from './app/pages/ecampusWindow';
import { exitApp, type ExitSteps } from './app/leaving/exitApp';
import iconAddress from './app/window/icon.png?inline';
import { learnAccount } from './app/signIn/learnAccount';
import { makePlatform } from './app/signIn/platform';
import { MainWindow, type FirstShowing } from './app/window/mainWindow';
import { makeSignOut } from './app/leaving/signOut';
import { confirmWithoutRenderer } from './app/leaving/nativeDialog';
import { LeavingPages } from './app/pages/leavingPages';
import { Presses } from './app/pages/presses';
import { guardPage } from './app/pages/navigationGuard';
import { isTestPage } from './app/pages/unsavedAnswer';
import { OtherWindows } from './app/leaving/otherWindows';
import { detectPortable } from './app/portable';
import { QuitCoordinator } from './app/leaving/quitCoordinator';
import { SessionManager, type SessionLease } from './session';
import { tellFollowers, type AccountFollower, type SessionFollower } from './app/signIn/sessionFollowers';
import { offerTextMenu } from './app/window/textMenu';
import { AppTray } from './app/window/tray';
import { ownVersionPolicy } from './app/updates/ownVersionPolicy';
import { answerViewRequest, viewScheme } from './app/pages/viewScheme';
import { within } from './app/within';
import { getAccountId, knownAccountId } from './ecampus/account/accountId';
import { noteOpenedPage } from './ecampus/mail/openedDraft';
import { AppError, errorDetail, loggedDetail } from './errors';
import { berichtsheftFeature } from './features/berichtsheft';
import { chatFeature } from './features/chat';
import { classFeature } from './features/class';
import { classPlansFeature } from './features/classPlans';
import { contentFeature } from './features/content';
import { coursesFeature } from './features/courses';
import { examsFeature } from './features/exams';
import type { Ground } from './features/ground';
import { learnSpaceFeature } from './features/learnSpace';
import { learningTimeFeature } from './features/learningTime';
import { mailFeature } from './features/mail';
import { newsFeature } from './features/news';
import { outlookFeature } from './features/outlook';
import { planFeature } from './features/plan';
import { presenceFeature } from './features/presence';
import { sitesFeature } from './features/sites';
import { todayFeature } from './features/today';
import { updatesFeature } from './features/updates';
import { workspaceOf } from './features/workspace';
import { logAs } from './log';
import { registerIpcHandlers } from './requests';
import { appAnswers } from './requests/app';
import { feedbackAnswers } from './requests/feedback';
import { workspaceAnswers } from './requests/workspace';
import { RequestWrappers } from './requests/wrappers';
import { CurrentJoin } from './services/classPlans/currentJoin';
import { RunningDownloads } from './services/downloads/runningDownloads';
import { openFromToast } from './services/workspace/openFromToast';
import { downloadDirectory } from './storage/downloads';
import { NewFiles } from './storage/newFiles';
import { PersonalFiles } from './storage/personalFiles';
import { SecureStorage } from './storage/secureStorage';
import { systemSecrets } from './storage/systemSecrets';
import { MainTexts } from './texts';

/*
 * Start-up, from top to bottom; README.md says how a feature joins. Making a service writes no file and starts no timer,
 * since a second start of the app comes this far too.
 */

// ——— Ground ———

// Else a window covered by another program's counts as hidden, and a lesson falls silent while somebody takes notes.
if (process.platform === 'win32') app.commandLine.appendSwitch('disable-features', 'CalculateNativeWinOcclusion');
// Where profiles roam, the browser's cache comes over the network with every log-on.
app.commandLine.appendSwitch('disk-cache-size', String(50 * 1024 * 1024));
// Electron takes this only before the app is ready, and only in one call, so a further scheme
// belongs in this list. The handler for the scheme follows in `start`, as that needs a ready app.
protocol.registerSchemesAsPrivileged([{ scheme: viewScheme, privileges: { standard: true, secure: true } }]);

const pageFile = path.join(import.meta.dirname, '../renderer/index.html');
const isAppUrl = appUrlCheck(pageFile);
const texts = new MainTexts();
const storage = new SecureStorage(systemSecrets, { log: logAs('[SecureStorage]') });
/**
 * The folder is read once, here. Moving `userData` with `app.setPath` further down would leave
 * these files where they were.
 */
const files = new PersonalFiles(app.getPath('userData'), storage);
const portable = detectPortable({
  environment: process.env,
  commandLine: process.argv,
  executable: process.execPath,
  exists: existsSync,
});
const icon = nativeImage.createFromDataURL(iconAddress);
const openExternal = (url: string): Promise<void> => shell.openExternal(url);
/**
 * For callers that cannot wait for a result: a failure ends in the log. Whoever has to tell the
 * trainee about it uses `openExternal` and handles the rejection.
 */
const openLink = (url: string): void => {
  openExternal(url).catch((failure: unknown) => logAs('[Links]')(errorDetail(failure)));
};

// ——— The platform and the sign-in ———

const sessions = new SessionManager({
  // One lease is taken per change and handed to all followers, so they work with the same one.
  // Both `sessions` and `sessionFollowers` are still unset while the constructor runs, so it must
  // not report a state by itself.
  onChange: (state: SessionState) => {
    const lease = sessions.lease();
    tellFollowers(sessionFollowers, [state, lease], lease, logAs('[Session]'));
  },
  accountOf: knownAccountId,
});
const platform = makePlatform(sessions);

/**
 * The callback needs `mainWindow` and `updates`, which are made later. That holds because the
 * policy is started in `start` and not here.
 */
const versionPolicy = ownVersionPolicy(files, (decision) => {
  mainWindow.send('versionPolicyChanged', decision);
  updates.followPolicy(decision);
});

// ——— The window, and leaving the app ———

let tray: AppTray | undefined;
/**
 * A function, since `quit` and `exitSteps` do not exist yet at this point. It returns at once; the
 * exit goes on by itself.
 */
const leave = (): void => void exitApp(quit, 'quit', exitSteps);

/**
 * The window and `quit` need each other, so each reaches the other through callbacks that look it
 * up when they run. Passing `quit` itself here would throw, as it is declared below.
 */
const mainWindow: MainWindow = new MainWindow({
  pageFile,
  preloadFile: path.join(import.meta.dirname, '../preload/preload.cjs'),
  icon,
  texts,
  log: logAs('[Window sizing]'),
  quitting: () => quit.quitting,
  // Read at each call, because the tray is made after the window. It stays undefined in a portable
  // app and where making it failed.
  staysInTray: () => tray !== undefined,
  leave: (event) => quit.beforeQuit(event, leave),
  sessionEnds: (event) => {
    // The end of the session is held up only if something would be lost: unsaved work, a running
    // deletion or an open test. With none of the three, or with a quit already under way, the
    // handler returns and the session ends unhindered.
    if (quit.quitting || !(mainWindow.unsavedWork || leaving.deletion.running || isTestInWindow())) return;
    // Windows lets only a program with a visible window hold it up.
    mainWindow.show();
    quit.beforeQuit(event, leave);
  },
  responsive: (responsive) => (responsive ? quit.rendererResponsive() : quit.rendererUnresponsive()),
  presented: () => updates.start(),
  saved: () => updates.reconsider(),
  // What depends on the page is told first, and `quit` last, so a quit that was waiting for the
  // page's answer goes on after the others have heard.
  pageLeft: (how) => {
    sites.pageLeft(how);
    exams.player.leave();
    chat.leave();
    quit.rendererGone();
  },
});

const quit: QuitCoordinator = new QuitCoordinator({
  // The result says whether there was a page to ask. With false no question was sent, so no answer
  // from the window can be expected.
  ask: (question) => {
    const page = mainWindow.listeningPage;
    if (page) mainWindow.send('unsavedWorkCheck', question);
    return page !== undefined;
  },
  reveal: () => mainWindow.show(),
  unsavedWork: () => mainWindow.unsavedWork,
  confirm: (action, signal) => confirmWithoutRenderer(action, signal, { parent: mainWindow.window, texts }),
  log: logAs('[Quit]'),
});

const otherWindows = new OtherWindows();
/**
 * Looked up afresh at each call, so windows opened later are included. Keep it a function; a list
 * made here would stay empty.
 */
const allOtherWindows = (): readonly Electron.BrowserWindow[] =>
  BrowserWindow.getAllWindows().filter((window) => window !== mainWindow.window);

const presses = new Presses();
/**
 * A page that refuses to be left is reported to the same `otherWindows` that closes the windows in
 * `exitSteps`, so both must go on sharing this one object.
 */
const leavingPages = new LeavingPages({ texts, refused: (page) => otherWindows.refused(page) });

/**
 * Each of the four tasks below gets the same 5000 ms. They run side by side, so their limits
 * overlap instead of adding up to 20 seconds.
 */
const settleMs = 5000;
const exitSteps: ExitSteps = {
  closeOtherWindows: () => otherWindows.close(allOtherWindows()),
  settleLocalData: async () => {
    await Promise.all([
      leaving.settle(settleMs),
      within(settleMs, learningTime.tracker.flush(), () => undefined),
      within(settleMs, storage.settle(), () => undefined),
      within(settleMs, runningDownloads.end(), () => undefined),
    ]);
  },
  install: () => updates.install(),
  // Put off to a later turn of the event loop, so that the caller can finish first. `destroy`
  // fires neither `close` nor `beforeunload`, so the page cannot object any more, whereas
  // `app.quit` alone would ask it again.
  quit: () =>
    setImmediate(() => {
      mainWindow.window?.destroy();
      app.quit();
    }),
  log: logAs('[Quit]'),
};

// ——— Signing in, signing out and deleting ———

const leaving = makeSignOut({
  sessions,
  files,
  allOtherWindows,
  // Functions, because `sites` is made further down and itself takes `leaving.outlookWebWipe`. One
  // of the two has to be looked up late.
  outlookWeb: () => sites.outlook,
  sitesGone: () => sites.views.gone,
  deletes: {
    'Outlook credentials, preferences and send protection': { all: () => outlook.auth.deleteLocalData() },
    'course setup and curriculum assignments': { all: () => plan.setup.remove() },
    // Nothing new is stored there, and only their list says what their pages wrote elsewhere.
    'learning content': { all: () => content.clearLessons(), afterSignIn: () => content.clearLessons() },
    'Berichtsheft lines': { all: () => content.clearReportLines() },
  },
});

/** Signing out closes the platform's windows, and whoever goes back to an unsaved answer stays signed in. */
async function assertNoAnswerIsLost(): Promise<void> {
  if (await mayCloseEcampusWindows(isTestPage, leavingPages)) return;
  // The rejection is what stops the caller: the `then` that signs out or deletes is skipped, and
  // the window's request fails with `cancelled`.
  throw new AppError('cancelled', 'The trainee goes back to an answer that was never saved.');
}

const signIn = (asking: Electron.WebContents): Promise<void> =>
  platform.signIn(asking, {
    versionPolicy: () => versionPolicy.ensureFreshForAuth(),
    lastSignIn: leaving.lastSignIn,
    deletion: leaving.deletion,
    // Passed as a question and not as a value, since the trainee may write or save something while
    // the sign-in is running.
    unsavedWork: () => mainWindow.unsavedWork,
  });

// ——— Features ———

const workspace = workspaceOf({
  files,
  portable,
  // `exams`, `news` and `content` are built from `ground`, which contains this workspace, so they
  // can only be reached through callbacks here.
  keptExams: (account) => exams.memory.get(account),
  publish: (snapshots) => mainWindow.send('snapshotsChanged', snapshots),
  poll: (source, options) => news.pollers.checkNow(source, options),
  onFeedAudience: () => content.followContent(),
});
const runningDownloads = new RunningDownloads();
const wrappers = new RequestWrappers({ sessions, isAppUrl, readAccount: getAccountId, log: logAs('[IPC]') });
/**
 * What the features share. Each object in here exists once, and the page events below use the same
 * `presses` and `leavingPages`; a feature that made its own would miss what the others have noted.
 */
const ground: Ground = {
  wrappers,
  sessions,
  workspace,
  files,
  texts,
  send: (name, ...payload) => mainWindow.send(name, ...payload),
  origin: platform.pages.origin,
  shell,
  openExternal,
  openEcampusWindow: (url) =>
    openEcampusWindow(url, {
      origin: platform.pages.origin,
      signInHosts: addresses.signInHosts,
      openExternal: openLink,
      // The lease is taken for each address that is reported, not once for the window, so a page
      // opened after a new sign-in is noted with the client of that time.
      onPage: (address) => noteOpenedPage(sessions.lease().client, address),
      leavingPages,
      presses,
    }),
  leavingPages,
  presses,
  downloadFolder: () => downloadDirectory(app.getPath('downloads')),
  newFiles: new NewFiles(),
  runningDownloads,
};

/**
 * The order matters wherever a feature is passed on directly: `courses` before `chat`, `ownClass`
 * before `mail`, `plan` and `content`, `content` before `berichtsheft` and `classPlans`, `exams`
 * and `plan` before `news`. Moving one above what it takes throws at start-up.
 */
const courses = coursesFeature(ground);
const learnSpace = learnSpaceFeature(ground);
const chat = chatFeature(ground, { texts, courses });
/**
 * One object for both `sites` and `classPlans`, so that the two speak of the same join.
 */
const joining = new CurrentJoin();
const sites = sitesFeature(ground, { mainWindow, quit, outlookWebWipe: leaving.outlookWebWipe, joining });
const learningTime = learningTimeFeature(ground, mainWindow, sites.views);
const ownClass = classFeature(ground);
const mail = mailFeature(ground, ownClass);
const outlook = outlookFeature(ground, { storage });
const { presence, answers: presenceAnswers } = presenceFeature(ground);
const plan = planFeature(ground, ownClass);
const exams = examsFeature(ground);
const content = contentFeature(ground, ownClass);
const berichtsheft = berichtsheftFeature(ground, content.reportLines);
const classPlans = classPlansFeature(ground, { mainWindow, views: sites.views, joining, content });
const news = newsFeature(ground, {
  exams,
  plan,
  portable,
  open: (launch) => openFromToast(launch, mainWindow, workspace),
});
const today = todayFeature(ground, mainWindow);
/**
 * Each entry of `occupied` pairs a reason with a check. `isOpen` and `isAnswering` are handed over
 * without their objects, so they must work without `this`.
 */
const updates = updatesFeature(ground, {
  mainWindow,
  quit,
  exitSteps,
  deletion: leaving.deletion,
  allOtherWindows,
  occupied: [
    ['an exam attempt is open', exams.player.isOpen],
    ['an embedded site is on screen', () => sites.views.embeddedOnScreen],
    ['ChatGPT is answering', chat.isAnswering],
  ],
  portable,
});

// ——— What follows the sign-in, in this order ———

const sessionFollowers: readonly SessionFollower[] = [
  (state) => outlook.auth.follow(state),
  (state, lease) => workspace.follow(state, lease),
  (_state, lease) => news.pollers.follow(lease),
  (_state, lease) => void learnAccount(lease, { known: tellAccount, log: logAs('[Session]') }),
  ({ workspace: number }) => courses.downloads.follow(number),
  ({ generation }) => courses.previews.keepOnly(generation),
  ({ status }) => learnSpace.follow(status),
  () => learningTime.tracker.follow(),
  ({ generation }) => ownClass.rosters.keepOnly(generation),
  ({ generation }) => ownClass.mailRoles.keepOnly(generation),
  ({ status }) => presence.follow(status),
  ({ generation }) => chat.files.follow(generation),
  ({ workspace: number }) => news.notifications.keepOnly(number),
  ({ workspace: number }) => sites.follow(number),
  () => content.followContent(),
  ({ generation }) => exams.player.follow(generation),
  () => updates.flow.considerSoon(),
  (state) => mainWindow.send('sessionChanged', state),
];

/** Whose sign-in it is becomes known a moment after it. */
const accountFollowers: readonly AccountFollower[] = [
  (lease) => workspace.identify(lease),
  (lease) => learningTime.identify(lease.account()),
];
/**
 * `learnAccount` calls this once it knows the account, which may be well after the session
 * followers have run. A follower that needs `lease.account()` therefore belongs in
 * `accountFollowers`.
 */
const tellAccount = (lease: SessionLease): void => tellFollowers(accountFollowers, [lease], lease, logAs('[Session]'));

// ——— What ends with the app, in this order ———

const stops: readonly (() => void)[] = [
  () => updates.flow.stop(),
  () => news.pollers.stop(),
  () => learningTime.tracker.stop(),
  () => content.stop(),
  () => tray?.destroy(),
];

// ——— What answers the window ———

const answerRequests = (): void =>
  registerIpcHandlers({
    ...workspaceAnswers(wrappers, { sessions, workspace }),
    ...courses.answers,
    ...learnSpace.answers,
    ...learningTime.answers,
    ...mail.answers,
    ...outlook.answers,
    ...ownClass.answers,
    ...presenceAnswers,
    ...plan.answers,
    ...chat.answers,
    ...exams.answers,
    ...berichtsheft.answers,
    ...today.answers,
    ...sites.answers,
    ...classPlans.answers,
    ...feedbackAnswers(wrappers),
    ...updates.answers,
    ...appAnswers(wrappers, {
      ...ground,
      mainWindow,
      quit,
      // Put together anew for each request, so the Outlook state is the current one and not that
      // of start-up.
      info: () => ({
        version: app.getVersion(),
        packaged: app.isPackaged,
        outlook: outlook.auth.state,
        backgroundChecks: !portable,
        community: { discord: validDiscordInvite(addresses.community) },
      }),
      versionPolicy: () => versionPolicy.state,
      signIn,
      // The question about unsaved answers comes before anything is signed out. If the trainee
      // goes back to an answer, `signOut` is never called.
      signOut: () => assertNoAnswerIsLost().then(leaving.signOut),
      deleteLocalData: () => assertNoAnswerIsLost().then(() => leaving.deletion.run()),
    }),
  });

// ——— The app's events ———

// A fault that nobody caught ends neither the app nor what is written in its window, but it is told.
for (const event of ['uncaughtException', 'unhandledRejection'] as const) {
  process.on(event, (failure: unknown) => logAs('[App]')(`Nobody caught: ${loggedDetail(failure)}`));
}

// Fires for the main window, for other windows and for embedded contents alike. It has to be
// registered before `start` creates the first page, or that page would go without its guard.
app.on('web-contents-created', (_event, page) => {
  presses.follow(page);
  offerTextMenu(page, texts);
  guardPage(page, {
    isAppUrl,
    openExternal: openLink,
    mayOpenWindow: (opening) => presses.spend(opening),
    freedomOf,
    // True lets the page go although it objects. The main page goes only during a quit. Another
    // window's own page is decided by `leavingPages`, while an embedded one, which is not its
    // window's `webContents`, gets false and stays.
    unloadGoesAhead: (objecting) => {
      const window = BrowserWindow.fromWebContents(objecting);
      // Until a modal window is gone, the one below it cannot be used.
      if (quit.installing || window?.isModal()) return true;
      // A site in the window belongs to it too, and asks by itself.
      if (objecting !== mainWindow.page)
        return window?.webContents === objecting && leavingPages.goesAhead(objecting, window);
      if (!quit.quitting) logAs('[Quit]')('The window stays on its page: something in it is unsaved.');
      return quit.quitting;
    },
  });
});

// A second start gets false here and quits, and the first one receives `second-instance` and shows
// its window. `before-quit` is handled only in the first, so nothing holds up the second one's
// exit.
if (app.requestSingleInstanceLock()) {
  // `start` waits for both promises and takes the result of `updates.arrive()`. It runs after the
  // whole module has, so it may use all the constants above.
  const started = Promise.all([updates.arrive(), app.whenReady()]).then(([arrival]) => start(arrival));
  // A window that came first would find nobody to answer it.
  app.on('second-instance', () => void started.finally(() => mainWindow.show()));
  app.on('before-quit', (event) => quit.beforeQuit(event, leave));
} else {
  app.quit();
}

// Having a listener here turns off Electron's own quitting, so it is done by hand. On macOS the
// app stays without a window, and `activate` brings the window back.
app.on('window-all-closed', () => {
  if (process.platform !== 'darwin') app.quit();
});
app.on('will-quit', () => {
  // A second start can come through here without `start` having run, so a stop must cope with
  // something that never began, as `tray?.destroy()` does.
  for (const stop of stops) stop();
});

/**
 * Browser sessions, view scheme and request handlers are set up before `mainWindow.create`,
 * because the page may load and ask as soon as it exists. Anything the page needs at once belongs
 * above that call.
 */
function start(arrival: FirstShowing | undefined): void {
  app.setAppUserModelId('de.tovilo.desktop');
  // Without a lasting id, notifications from before a restart lead nowhere.
  if (process.platform === 'win32') app.setToastActivatorCLSID('{168AFF35-8FE4-42FA-A8A3-D58FB43C3579}');
  // Without the default menu its shortcuts are gone too, such as those for reloading and the
  // developer tools. An unpackaged app keeps them.
  if (app.isPackaged) Menu.setApplicationMenu(null);
  prepareBrowserSessions({
    userAgent: platform.userAgent,
    isAppUrl,
    // Compared at each call, because the main page is created only further down.
    isMainPage: (page) => page === mainWindow.page,
    isEmbeddedSite: sites.isEmbeddedContents,
  });
  protocol.handle(viewScheme, (request) => answerViewRequest(request, content.forgetting));
  leaving.resume();
  answerRequests();
  learningTime.tracker.start();
  mainWindow.create(arrival);
  news.followActivations();
  // The page is on its way; what follows has time until it is there.
  void versionPolicy.start();
  // Not waited for: clearing up must not delay the window, and a failure is only logged.
  files.removeCopies().catch((failure: unknown) => logAs('[LocalData]')(errorDetail(failure)));
  void outlook.auth.removeEarlierTokens();
  if (!portable) {
    try {
      // If this throws, the app goes on without a tray. The variable then stays undefined, and
      // `staysInTray` answers false.
      tray = new AppTray({ texts, open: () => mainWindow.show() });
    } catch (failure) {
      logAs('[Tray]')(errorDetail(failure));
    }
  }
  app.on('activate', () => mainWindow.show());
  // Kept until shortly after the window first shows, so that it does not compete with the first
  // picture. `once` keeps later showings from repeating it, and `loadLate` begins only when
  // `prepare` has succeeded.
  mainWindow.window?.once('show', () =>
    setTimeout(() => {
      void platform.prepare().then(() => wrappers.loadLate());
    }, 30),
  );
}
