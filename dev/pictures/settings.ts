/*
 * Opens one tab of the settings, either in the settings area or in the dialog behind the account
 * entry. Both ways share chooseTab and differ in where it looks for the tab. The large variants
 * first switch the letter size in the area and then run an ordinary way on top.
 */
import type { RunningApp } from '../runningApp';
import { chooseArea } from './frame';
import type { GoTo, Places } from './places';

/**
 * The search stays within one container, since the area and the open dialog can both hold a tab of
 * the same name.
 */
const chooseTab = ({ page }: RunningApp, name: RegExp, around = '.view:not([hidden])'): Promise<void> =>
  page.locator(around).getByRole('tab', { name }).click();

const category =
  (name: RegExp): GoTo =>
  async (running) => {
    await chooseArea(running, 'settings');
    await chooseTab(running, name);
  };

const dialog =
  (name: RegExp): GoTo =>
  async (running) => {
    await running.page.locator('.account-entry').click();
    await chooseTab(running, name, 'dialog[open]');
  };

/** The same in the largest letters. */
const large =
  (goTo: GoTo): GoTo =>
  async (running) => {
    await category(/^(Darstellung|Appearance)$/)(running);
    await running.page.getByRole('radio', { name: /^(Groß|Large)$/ }).check();
    await goTo(running);
  };

export const places: Places = {
  settings: category(/^(Darstellung|Appearance)$/),
  'settings-general': category(/^(Allgemein|General)$/),
  'settings-profile': category(/^Profi/),
  'settings-data': category(/^(Daten|Data)$/),
  'settings-about': category(/^(Über|About)$/),
  'settings-large': large(category(/^(Darstellung|Appearance)$/)),
  'settings-large-data': large(category(/^(Daten|Data)$/)),
  'settings-large-dialog': large(dialog(/^(Daten|Data)$/)),
  'settings-dialog': dialog(/^(Allgemein|General)$/),
  'settings-dialog-appearance': dialog(/^(Darstellung|Appearance)$/),
  'settings-dialog-data': dialog(/^(Daten|Data)$/),
};
