/*
 * Answers the app's general requests from its pages: signing in and out, opening addresses,
 * language, theme, unsaved work and window size. Arguments arrive over IPC, where types promise
 * nothing, so addresses, settings and actions are tested before they take effect. The work itself
 * is done by the services in `options`; a handler with nothing to tell answers null, and a failure
 * is thrown.
 */
import { nativeTheme, type IpcMainInvokeEvent, type WebContents } from 'electron';
import { colourSchemes, unsavedWorkAnswers, type AppInfo, type VersionPolicyDecision } from '../../bridge';
import type { AppRequests } from '../../bridge/requests/app';
import type { MainWindow } from '../app/window/mainWindow';
import type { QuitCoordinator } from '../app/leaving/quitCoordinator';
import type { SessionManager } from '../session';
import { AppError } from '../errors';
import type { MainTexts } from '../texts';
import { isOn, parseUrl } from '../urls';
import { assertInput } from './guards';
import type { AnswersOf, RequestWrappers } from './wrappers';

interface Options {
  readonly sessions: SessionManager;
  readonly texts: MainTexts;
  readonly mainWindow: MainWindow;
  readonly quit: QuitCoordinator;
  readonly info: () => AppInfo;
  readonly versionPolicy: () => VersionPolicyDecision;
  /** Signs in with a window above the asking one. */
  readonly signIn: (asking: WebContents) => Promise<void>;
  /** Both answer what could not be removed. */
  readonly signOut: () => Promise<readonly string[]>;
  readonly deleteLocalData: () => Promise<readonly string[]>;
  readonly openExternal: (url: string) => Promise<void>;
  readonly openEcampusWindow: (url: string) => Promise<void>;
  /** The platform's origin. */
  readonly origin: string;
}

/** The requests of this file's feature; updates, presence and the classroom client have theirs elsewhere. */
type Answered = Omit<
  AppRequests,
  | 'checkForUpdates'
  | 'getUpdateState'
  | 'applyUpdate'
  | 'deferUpdate'
  | 'dismissUpdateFailure'
  | 'getPresence'
  | 'setPresenceEnabled'
  | 'getLearnSpaceStatus'
>;

export function appAnswers({ handle }: RequestWrappers, options: Options): AnswersOf<Answered> {
  const { deleteLocalData, info, mainWindow, openExternal, quit, sessions, signIn, signOut, texts, versionPolicy } =
    options;
  const onlyMainPage = ({ sender }: IpcMainInvokeEvent): void => {
    // Compares the sender itself, so a request from any other page is refused. Both sizing
    // handlers call this first, before they look at the action.
    if (sender !== mainWindow.page) throw new AppError('forbidden', 'Window sizing is unavailable.');
  };
  return {
    login: handle(async (event) => {
      await signIn(event.sender);
      return null;
    }),
    getSession: handle(() => sessions.state),
    getAppInfo: handle(info),
    getVersionPolicy: handle(versionPolicy),
    openExternal: handle(async (_event, url) => {
      // Opens the normalized address that was checked, not the text as it was given.
      await openExternal(externalUrl(url));
      return null;
    }),
    openNoticeLink: handle(async (_event, url) => {
      const address = externalUrl(url);
      // Both ways get the same check first, so a notice cannot bring a plain HTTP address into the
      // app's own window either. After that the origin decides: the platform's own pages open in
      // the app, others outside it.
      await (isOn(options.origin, address) ? options.openEcampusWindow : openExternal)(address);
      return null;
    }),
    signOut: handle(async () => {
      const failures = await signOut();
      // Thrown after the sign-out has run, so the error reports what is left and undoes nothing.
      if (failures.length > 0) throw new Error(`Signed out, but a sign-in was not wiped: ${failures.join('; ')}`);
      return null;
    }),
    deleteLocalData: handle(async () => {
      const failures = await deleteLocalData();
      if (failures.length > 0) throw new Error(`Signed out, but not everything was deleted: ${failures.join('; ')}`);
      return null;
    }),
    answerUnsavedWorkCheck: handle((_event, id, given) => {
      // Searching the known answers gives back a typed value. An unknown answer is dropped without
      // an error, unlike the settings below, and the quit coordinator hears nothing of it.
      const answer = unsavedWorkAnswers.find((known) => known === given);
      if (answer) quit.answer(id, answer);
      return null;
    }),
    setUnsavedWork: handle((_event, unsaved) => {
      assertInput(typeof unsaved === 'boolean', 'unsaved must be true or false.');
      mainWindow.unsavedWork = unsaved;
      return null;
    }),
    setLanguage: handle((_event, language) => {
      assertInput(language === 'de' || language === 'en', 'Unknown language.');
      texts.setLanguage(language);
      return null;
    }),
    setNativeTheme: handle((_event, given) => {
      const scheme = colourSchemes.find((known) => known === given);
      assertInput(scheme !== undefined, 'Unknown colour scheme.');
      // Electron applies this to the whole app, so it also changes what `prefers-color-scheme`
      // tells the pages of other windows.
      nativeTheme.themeSource = scheme;
      return null;
    }),
    getWindowSizing: handle((event) => {
      onlyMainPage(event);
      return mainWindow.sizing;
    }),
    changeWindowSizing: handle((event, action) => {
      onlyMainPage(event);
      assertInput(action === 'toggle-fullscreen', 'Unknown window sizing action.');
      return mainWindow.toggleFullscreen();
    }),
  };
}

const longestUrl = 4096;

/** An address that the system's browser may be sent to. */
export function externalUrl(given: unknown): string {
  // The length is tested before parsing, so an endless string costs no work. Exactly 4096
  // characters still pass.
  assertInput(
    typeof given === 'string' && given.length <= longestUrl,
    'Only secure HTTPS URLs can be opened externally.',
  );
  const url = parseUrl(given);
  assertInput(url !== undefined, 'Invalid external URL.');
  // A user name or password in front of the host can make an address look like another one, and
  // would be handed to the browser with it.
  assertInput(
    url.protocol === 'https:' && url.username === '' && url.password === '',
    'Only secure HTTPS URLs without credentials can be opened externally.',
  );
  // The parser's own spelling: a host typed in capitals comes back in lower case.
  return url.href;
}
