import type { Release } from '../../kit/HighlightList';

/** Every release that brought something to tell, the newest first. */
export const releases: readonly Release[] = [
  {
    version: '2.7.1',
    highlights: [
      { key: 'v271.appearance', icon: 'palette', tint: 'amber' },
      { key: 'v271.outlook', icon: 'mail', tint: 'blue' },
    ],
  },
  {
    version: '2.7.0',
    highlights: [
      { key: 'v270.redesign', icon: 'sparkles', tint: 'violet' },
      { key: 'v270.today', icon: 'today', tint: 'amber' },
      { key: 'v270.modules', icon: 'layers', tint: 'indigo' },
      { key: 'v270.downloads', icon: 'folderDownload', tint: 'green' },
    ],
  },
  {
    version: '2.5.4',
    highlights: [
      { key: 'v254.mail', icon: 'mail', tint: 'blue' },
      { key: 'v254.practice', icon: 'practice', tint: 'green' },
      { key: 'v254.chatgpt', icon: 'chat', tint: 'violet' },
      { key: 'v254.techchat', icon: 'headset', tint: 'teal' },
    ],
  },
  {
    version: '2.5.3',
    highlights: [
      { key: 'v253.ecampus', icon: 'globe', tint: 'sky' },
      { key: 'v253.mail', icon: 'mail', tint: 'blue' },
    ],
  },
  {
    version: '2.5.2',
    highlights: [
      { key: 'v252.mail', icon: 'mail', tint: 'blue' },
      { key: 'v252.outlook', icon: 'inbox', tint: 'sky' },
      { key: 'v252.exams', icon: 'exam', tint: 'indigo' },
      { key: 'v252.setup', icon: 'flag', tint: 'green' },
      { key: 'v252.polish', icon: 'sparkles', tint: 'amber' },
    ],
  },
  {
    version: '2.5.1',
    highlights: [
      { key: 'v251.updates', icon: 'refresh', tint: 'green' },
      { key: 'v251.downloads', icon: 'download', tint: 'blue' },
      { key: 'v251.feedback', icon: 'star', tint: 'amber' },
    ],
  },
  {
    version: '2.5.0',
    highlights: [
      { key: 'v250.daily', icon: 'today', tint: 'amber' },
      { key: 'v250.redesign', icon: 'palette', tint: 'violet' },
      { key: 'v250.weather', icon: 'sun', tint: 'sky' },
      { key: 'v250.help', icon: 'help', tint: 'teal' },
      { key: 'v250.keyboard', icon: 'zap', tint: 'orange' },
    ],
  },
  {
    version: '2.4.0',
    highlights: [{ key: 'v240.classPlans', icon: 'graduationCap', tint: 'green' }],
  },
  {
    version: '2.3.0',
    highlights: [
      { key: 'v230.learn', icon: 'graduationCap', tint: 'green' },
      { key: 'v230.berichtsheft', icon: 'notebook', tint: 'amber' },
      { key: 'v230.lernzeitkonto', icon: 'hourglass', tint: 'orange' },
      { key: 'v230.learnspace', icon: 'monitorPlay', tint: 'sky' },
      { key: 'v230.study', icon: 'barChart', tint: 'indigo' },
    ],
  },
  {
    version: '2.2.0',
    highlights: [
      { key: 'v220.navigation', icon: 'panel', tint: 'slate' },
      { key: 'v220.courses', icon: 'book', tint: 'blue' },
      { key: 'v220.berichtsheft', icon: 'notebook', tint: 'amber' },
      { key: 'v220.learn', icon: 'graduationCap', tint: 'green' },
      { key: 'v220.chatgpt', icon: 'chat', tint: 'violet' },
    ],
  },
  {
    version: '2.1.1',
    highlights: [
      { key: 'v211.class', icon: 'users', tint: 'teal' },
      { key: 'v211.courses', icon: 'search', tint: 'blue' },
      { key: 'v211.shortcuts', icon: 'zap', tint: 'orange' },
      { key: 'v211.window', icon: 'fitWidth', tint: 'slate' },
    ],
  },
  {
    version: '2.1.0',
    highlights: [
      { key: 'v210.quiet', icon: 'moon', tint: 'indigo' },
      { key: 'v210.screen', icon: 'refresh', tint: 'green' },
      { key: 'v210.restart', icon: 'history', tint: 'sky' },
    ],
  },
  {
    version: '2.0.3',
    highlights: [
      { key: 'v203.content', icon: 'book', tint: 'blue' },
      { key: 'v203.branding', icon: 'sparkles', tint: 'orange' },
      { key: 'v203.navigation', icon: 'sidebarCollapse', tint: 'slate' },
    ],
  },
  {
    version: '2.0.2',
    highlights: [
      { key: 'v202.content', icon: 'list', tint: 'blue' },
      { key: 'v202.brand', icon: 'palette', tint: 'orange' },
      { key: 'v202.settings', icon: 'settings', tint: 'slate' },
    ],
  },
  {
    version: '2.0.1',
    highlights: [
      { key: 'v201.titlebar', icon: 'panel', tint: 'slate' },
      { key: 'v201.content', icon: 'layers', tint: 'blue' },
      { key: 'v201.layout', icon: 'sliders', tint: 'teal' },
    ],
  },
  {
    version: '2.0.0',
    highlights: [
      { key: 'v200.canonical', icon: 'flag', tint: 'green' },
      { key: 'v200.practice', icon: 'practice', tint: 'indigo' },
      { key: 'v200.theme', icon: 'contrast', tint: 'violet' },
      { key: 'v200.shell', icon: 'home', tint: 'slate' },
      { key: 'v200.keyboard', icon: 'zap', tint: 'orange' },
    ],
  },
  {
    version: '1.8.1',
    highlights: [
      { key: 'v181.learn', icon: 'graduationCap', tint: 'green' },
      { key: 'v181.trainer', icon: 'lightbulb', tint: 'amber' },
      { key: 'v181.report', icon: 'notebook', tint: 'orange' },
      { key: 'v181.today', icon: 'today', tint: 'sky' },
      { key: 'v181.content', icon: 'refresh', tint: 'blue' },
      { key: 'v181.progress', icon: 'barChart', tint: 'indigo' },
    ],
  },
  {
    version: '1.8.0',
    highlights: [
      { key: 'v180.chatgpt', icon: 'chat', tint: 'violet' },
      { key: 'v180.study', icon: 'lightbulb', tint: 'amber' },
      { key: 'v180.practice', icon: 'practice', tint: 'green' },
      { key: 'v180.members', icon: 'users', tint: 'teal' },
      { key: 'v180.roleMail', icon: 'send', tint: 'blue' },
      { key: 'v180.preview', icon: 'eye', tint: 'sky' },
      { key: 'v180.smooth', icon: 'zap', tint: 'orange' },
      { key: 'v180.privacy', icon: 'shield', tint: 'slate' },
    ],
  },
  {
    version: '1.7.0',
    highlights: [
      { key: 'v170.today', icon: 'today', tint: 'amber' },
      { key: 'v170.schedule', icon: 'calendar', tint: 'green' },
      { key: 'v170.upNext', icon: 'arrow', tint: 'indigo' },
      { key: 'v170.news', icon: 'bell', tint: 'orange' },
      { key: 'v170.class', icon: 'users', tint: 'teal' },
      { key: 'v170.targets', icon: 'link', tint: 'blue' },
      { key: 'v170.exams', icon: 'exam', tint: 'violet' },
      { key: 'v170.account', icon: 'user', tint: 'slate' },
      { key: 'v170.language', icon: 'globe', tint: 'sky' },
      { key: 'v170.updateNotice', icon: 'refresh', tint: 'purple' },
    ],
  },
  {
    version: '1.6.0',
    highlights: [
      { key: 'v160.news', icon: 'bell', tint: 'orange' },
      { key: 'v160.bell', icon: 'inbox', tint: 'amber' },
      { key: 'v160.tray', icon: 'home', tint: 'slate' },
      { key: 'v160.classPage', icon: 'users', tint: 'teal' },
      { key: 'v160.schedule', icon: 'calendar', tint: 'green' },
    ],
  },
  {
    version: '1.5.0',
    highlights: [{ key: 'v150.language', icon: 'globe', tint: 'sky' }],
  },
  {
    version: '1.4.0',
    highlights: [
      { key: 'v140.encryption', icon: 'lock', tint: 'indigo' },
      { key: 'v140.online', icon: 'users', tint: 'teal' },
    ],
  },
  {
    version: '1.3.0',
    highlights: [
      { key: 'v130.mail', icon: 'mail', tint: 'blue' },
      { key: 'v130.exams', icon: 'exam', tint: 'violet' },
      { key: 'v130.design', icon: 'palette', tint: 'amber' },
      { key: 'v130.session', icon: 'history', tint: 'slate' },
    ],
  },
  {
    version: '1.2.0',
    highlights: [
      { key: 'v120.dark', icon: 'moon', tint: 'indigo' },
      { key: 'v120.folders', icon: 'folder', tint: 'amber' },
      { key: 'v120.stability', icon: 'shield', tint: 'green' },
    ],
  },
];
