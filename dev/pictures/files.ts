/*
 * Brings the running app to the states of downloading from a course. The function inCourse opens
 * the course, and each place then presses a download button and waits for a sign of the state it
 * wants. Held or failing answers are prepared before the press, since the download starts with it.
 */
import type { RunningApp } from '../runningApp';
import { chooseArea } from './frame';
import type { GoTo, Places } from './places';

const choose = ({ page }: RunningApp, name: string): Promise<void> =>
  page.locator('.view:not([hidden]) main').getByRole('option', { name }).first().click();
/**
 * Takes no first match, unlike choose: the name must fit a single button, or the click throws.
 */
const press = ({ page }: RunningApp, name: RegExp): Promise<void> => page.getByRole('button', { name }).click();
const says = ({ page }: RunningApp, text: RegExp): Promise<void> => page.getByText(text).first().waitFor();

const inCourse =
  (more: GoTo): GoTo =>
  async (running) => {
    await chooseArea(running, 'courses');
    await choose(running, 'Netzwerke planen und einrichten');
    await more(running);
  };

/**
 * Open at the end, so that further words after the label do not matter.
 */
const downloadAll = /^(Alles herunterladen|Download all)/;

export const places: Places = {
  'files-saved': inCourse(async (running) => {
    await choose(running, 'Subnetze berechnen');
    await press(running, /^(Herunterladen|Download)$/);
    await says(running, / gespeichert|^Saved /);
  }),
  'files-folder-on-its-way': inCourse(async (running) => {
    const { faults, world } = running.servers;
    // The folder's download stops at this one document. It is not let go here, so the download
    // stays under way.
    const held = faults.hold(`file_${world.repository.titled('Laborprotokoll Vorlage').refId}`);
    await press(running, downloadAll);
    await held.arrived;
  }),
  'files-folder-with-gaps': inCourse(async (running) => {
    const { faults, world } = running.servers;
    // One document and one whole folder fail while the rest goes through, so the download ends
    // with gaps and reports them.
    faults.status(`file_${world.repository.titled('switch-1.txt').refId}`, 500);
    faults.status(`ref_id=${world.repository.titled('Laborübungen').refId}`, 500);
    await press(running, downloadAll);
    await says(running, /fehlgeschlagen|failed/);
  }),
};
