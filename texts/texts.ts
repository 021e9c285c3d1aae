import { attendance } from './attendance';
import { berichtsheft } from './berichtsheft';
import { changelog } from './changelog';
import { chatgpt } from './chatgpt';
import { classPlans } from './classPlans';
import { common } from './common';
import { compose } from './compose';
import { courses } from './courses';
import { daily } from './daily';
import { deleteData } from './deleteData';
import { design } from './design';
import { embedded } from './embedded';
import { errors } from './errors';
import { examPlayer } from './examPlayer';
import { exams } from './exams';
import { firstRun } from './firstRun';
import { help } from './help';
import { klasse } from './klasse';
import { learn } from './learn';
import { leave } from './leave';
import { mail } from './mail';
import { mailManage } from './mailManage';
import { mailSettings } from './mailSettings';
import { materialsNews } from './materialsNews';
import { members } from './members';
import { nav } from './nav';
import { news } from './news';
import { notices } from './notices';
import { notifications } from './notifications';
import { outlook } from './outlook';
import { outlookWeb } from './outlookWeb';
import { practice } from './practice';
import { presence } from './presence';
import { preview } from './preview';
import { questions } from './questions';
import { review } from './review';
import { roleMail } from './roleMail';
import { session } from './session';
import { settings } from './settings';
import { sidebar } from './sidebar';
import { signIn } from './signIn';
import { system } from './system';
import { toasts } from './toasts';
import { today } from './today';
import { trainer } from './trainer';
import { tray } from './tray';
import { unsaved } from './unsaved';
import { update } from './update';
import { updateScreen } from './updateScreen';
import { versionGate } from './versionGate';
import { welcome } from './welcome';
import type { Texts } from './form';

/** Every text of the app, German first, English second. */
export const texts = {
  outlookWeb,
  outlook,
  mailManage,
  common,
  nav,
  today,
  signIn,
  versionGate,
  welcome,
  changelog,
  courses,
  learn,
  trainer,
  preview,
  materialsNews,
  berichtsheft,
  exams,
  examPlayer,
  questions,
  practice,
  review,
  mail,
  compose,
  mailSettings,
  chatgpt,
  presence,
  notifications,
  news,
  settings,
  feedback: {},
  notices,
  klasse,
  members,
  roleMail,
  schedule: {},
  session,
  errors,
  deleteData,
  leave,
  update,
  updateScreen,
  unsaved,
  toasts,
  tray,
  embedded,
  classPlans,
  system,
  sidebar,
  search: {},
  daily,
  help,
  firstRun,
  attendance,
  design,
} as const satisfies Texts;
