/*
 * Gives the icons of the kit their own names and collects them in two tables, from which the type
 * of all names and a list for looping are derived. The names are those of the kit, not of the
 * library: "alert" is triangle-alert and "close" is x, so a drawing can be exchanged here without
 * touching its users. A new library icon takes an import and an entry in the table. FileIcon and
 * ImageIcon are named so that they do not cover the browser's own File and Image.
 */
import type { LucideIcon } from 'lucide-react';
import Alert from 'lucide-react/icons/triangle-alert';
import Arrow from 'lucide-react/icons/arrow-right';
import Back from 'lucide-react/icons/arrow-left';
import BarChart from 'lucide-react/icons/chart-column';
import Baseline from 'lucide-react/icons/baseline';
import Bell from 'lucide-react/icons/bell';
import Blackboard from 'lucide-react/icons/presentation';
import Bold from 'lucide-react/icons/bold';
import Book from 'lucide-react/icons/book-open';
import Calendar from 'lucide-react/icons/calendar';
import Chat from 'lucide-react/icons/message-square';
import Check from 'lucide-react/icons/check';
import CheckCircle from 'lucide-react/icons/circle-check';
import Chevron from 'lucide-react/icons/chevron-right';
import ChevronDown from 'lucide-react/icons/chevron-down';
import ChevronLeft from 'lucide-react/icons/chevron-left';
import ChevronUp from 'lucide-react/icons/chevron-up';
import Circuit from 'lucide-react/icons/cpu';
import Clock from 'lucide-react/icons/clock';
import Close from 'lucide-react/icons/x';
import Cloud from 'lucide-react/icons/cloud';
import CloudRain from 'lucide-react/icons/cloud-rain';
import Code from 'lucide-react/icons/code-xml';
import Compose from 'lucide-react/icons/square-pen';
import Contrast from 'lucide-react/icons/contrast';
import Copy from 'lucide-react/icons/copy';
import Database from 'lucide-react/icons/database';
import Download from 'lucide-react/icons/download';
import Exam from 'lucide-react/icons/clipboard-check';
import ExternalLink from 'lucide-react/icons/external-link';
import Eye from 'lucide-react/icons/eye';
import FileAudio from 'lucide-react/icons/file-headphone';
import FileIcon from 'lucide-react/icons/file';
import FilePen from 'lucide-react/icons/file-pen';
import FileText from 'lucide-react/icons/file-text';
import FileUnknown from 'lucide-react/icons/file-question-mark';
import FileZip from 'lucide-react/icons/file-archive';
import FitWidth from 'lucide-react/icons/move-horizontal';
import Flag from 'lucide-react/icons/flag';
import Folder from 'lucide-react/icons/folder';
import FolderDownload from 'lucide-react/icons/folder-down';
import Forward from 'lucide-react/icons/forward';
import Globe from 'lucide-react/icons/globe';
import Glossary from 'lucide-react/icons/book-a';
import GraduationCap from 'lucide-react/icons/graduation-cap';
import Grid from 'lucide-react/icons/layout-grid';
import HalfCircle from 'lucide-react/icons/circle-minus';
import Headset from 'lucide-react/icons/headset';
import Help from 'lucide-react/icons/circle-question-mark';
import History from 'lucide-react/icons/history';
import Home from 'lucide-react/icons/house';
import Hourglass from 'lucide-react/icons/hourglass';
import ImageIcon from 'lucide-react/icons/image';
import Inbox from 'lucide-react/icons/inbox';
import Info from 'lucide-react/icons/info';
import Italic from 'lucide-react/icons/italic';
import Layers from 'lucide-react/icons/layers';
import Lightbulb from 'lucide-react/icons/lightbulb';
import Link from 'lucide-react/icons/link';
import List from 'lucide-react/icons/list';
import ListChecks from 'lucide-react/icons/list-checks';
import ListOrdered from 'lucide-react/icons/list-ordered';
import Lock from 'lucide-react/icons/lock';
import Mail from 'lucide-react/icons/mail';
import MailOpen from 'lucide-react/icons/mail-open';
import MapPin from 'lucide-react/icons/map-pin';
import Maximize from 'lucide-react/icons/maximize-2';
import Mentoring from 'lucide-react/icons/handshake';
import Minimize from 'lucide-react/icons/minimize-2';
import MonitorPlay from 'lucide-react/icons/monitor-play';
import Moon from 'lucide-react/icons/moon';
import Network from 'lucide-react/icons/network';
import Notebook from 'lucide-react/icons/notebook-pen';
import Palette from 'lucide-react/icons/palette';
import Panel from 'lucide-react/icons/panel-right';
import Paperclip from 'lucide-react/icons/paperclip';
import Plus from 'lucide-react/icons/plus';
import Practice from 'lucide-react/icons/dumbbell';
import Question from 'lucide-react/icons/message-circle-question-mark';
import Refresh from 'lucide-react/icons/refresh-cw';
import RemoveFormatting from 'lucide-react/icons/remove-formatting';
import Reply from 'lucide-react/icons/reply';
import ReplyAll from 'lucide-react/icons/reply-all';
import Save from 'lucide-react/icons/save';
import School from 'lucide-react/icons/school';
import Search from 'lucide-react/icons/search';
import Send from 'lucide-react/icons/send';
import Settings from 'lucide-react/icons/settings';
import Shield from 'lucide-react/icons/shield';
import SidebarCollapse from 'lucide-react/icons/panel-left-close';
import SidebarExpand from 'lucide-react/icons/panel-left-open';
import Signout from 'lucide-react/icons/log-out';
import Sliders from 'lucide-react/icons/sliders-horizontal';
import Sparkles from 'lucide-react/icons/sparkles';
import Star from 'lucide-react/icons/star';
import Sun from 'lucide-react/icons/sun';
import Today from 'lucide-react/icons/calendar-check-2';
import Trash from 'lucide-react/icons/trash-2';
import Underline from 'lucide-react/icons/underline';
import Undo from 'lucide-react/icons/undo-2';
import User from 'lucide-react/icons/user';
import Users from 'lucide-react/icons/users';
import XCircle from 'lucide-react/icons/circle-x';
import Zap from 'lucide-react/icons/zap';
import ZoomIn from 'lucide-react/icons/zoom-in';
import ZoomOut from 'lucide-react/icons/zoom-out';
import type { ReactNode } from 'react';

/** Icons of the library, each imported by itself so that the window loads no other. */
export const libraryIcons = {
  alert: Alert,
  arrow: Arrow,
  back: Back,
  barChart: BarChart,
  baseline: Baseline,
  bell: Bell,
  blackboard: Blackboard,
  bold: Bold,
  book: Book,
  calendar: Calendar,
  chat: Chat,
  check: Check,
  checkCircle: CheckCircle,
  chevron: Chevron,
  chevronDown: ChevronDown,
  chevronLeft: ChevronLeft,
  chevronUp: ChevronUp,
  circuit: Circuit,
  clock: Clock,
  close: Close,
  cloud: Cloud,
  cloudRain: CloudRain,
  code: Code,
  compose: Compose,
  contrast: Contrast,
  copy: Copy,
  database: Database,
  download: Download,
  exam: Exam,
  externalLink: ExternalLink,
  eye: Eye,
  file: FileIcon,
  fileAudio: FileAudio,
  filePen: FilePen,
  fileText: FileText,
  fileUnknown: FileUnknown,
  fileZip: FileZip,
  fitWidth: FitWidth,
  flag: Flag,
  folder: Folder,
  folderDownload: FolderDownload,
  forward: Forward,
  globe: Globe,
  glossary: Glossary,
  graduationCap: GraduationCap,
  grid: Grid,
  halfCircle: HalfCircle,
  headset: Headset,
  help: Help,
  history: History,
  home: Home,
  hourglass: Hourglass,
  image: ImageIcon,
  inbox: Inbox,
  info: Info,
  italic: Italic,
  layers: Layers,
  lightbulb: Lightbulb,
  link: Link,
  list: List,
  listChecks: ListChecks,
  listOrdered: ListOrdered,
  lock: Lock,
  mail: Mail,
  mailOpen: MailOpen,
  mapPin: MapPin,
  maximize: Maximize,
  mentoring: Mentoring,
  minimize: Minimize,
  monitorPlay: MonitorPlay,
  moon: Moon,
  network: Network,
  notebook: Notebook,
  palette: Palette,
  panel: Panel,
  paperclip: Paperclip,
  plus: Plus,
  practice: Practice,
  question: Question,
  refresh: Refresh,
  removeFormatting: RemoveFormatting,
  reply: Reply,
  replyAll: ReplyAll,
  save: Save,
  school: School,
  search: Search,
  send: Send,
  settings: Settings,
  shield: Shield,
  sidebarCollapse: SidebarCollapse,
  sidebarExpand: SidebarExpand,
  signout: Signout,
  sliders: Sliders,
  sparkles: Sparkles,
  star: Star,
  sun: Sun,
  today: Today,
  trash: Trash,
  underline: Underline,
  undo: Undo,
  user: User,
  users: Users,
  xCircle: XCircle,
  zap: Zap,
  zoomIn: ZoomIn,
  zoomOut: ZoomOut,
} as const satisfies Readonly<Record<string, LucideIcon>>;

/** Icons drawn here, on the same grid of 24 by 24. */
export const ownIcons = {
  stop: <rect x="6" y="6" width="12" height="12" rx="2" fill="currentColor" stroke="none" />,
  filePdf: (
    <>
      <path d="M15 2H6a2 2 0 0 0-2 2v16a2 2 0 0 0 2 2h12a2 2 0 0 0 2-2V7z" />
      <path d="M14 2v4a2 2 0 0 0 2 2h4" />
      <text x="12" y="18" textAnchor="middle" fontSize="6" fontWeight="700" fill="currentColor" stroke="none">
        PDF
      </text>
    </>
  ),
} as const satisfies Readonly<Record<string, ReactNode>>;

/**
 * Follows from the keys of both tables, so a misspelt name fails when types are checked and a new
 * entry counts at once. This works because the tables use "satisfies": it checks the values but
 * keeps the exact keys, whereas a plain Record annotation would widen them to string. The two
 * tables hold different things. A library entry is a component to be rendered; an own entry is
 * finished content without an svg element around it. Whoever draws an icon by its name has to find
 * out first which table holds it.
 */
export type IconName = keyof typeof libraryIcons | keyof typeof ownIcons;

/**
 * Lists the library icons first and the own ones after them, so "stop" and "filePdf" come last.
 * The filter drops nothing, as each name comes from one of the tables; it is there for the types,
 * because Object.keys gives only string[] and the check turns that into IconName[]. A name must
 * not stand in both tables: it would appear twice here, and the gallery, which uses the names as
 * React keys, would get the same key twice.
 */
export const iconNames = [...Object.keys(libraryIcons), ...Object.keys(ownIcons)].filter(
  (name): name is IconName => name in libraryIcons || name in ownIcons,
);
