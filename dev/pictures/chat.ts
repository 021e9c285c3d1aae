/*
 * Brings the running app to the states of the chat that are to be pictured. The function chat sets
 * the rules of the platform, opens the area, waits until it is usable and then runs a further step
 * such as conversation or choose. Answers and faults come from the local servers and are prepared
 * before the app asks for them.
 */
import { writeFile } from 'node:fs/promises';
import path from 'node:path';
import { giveCoursePlan } from '../coursePlan';
import { pdfOf } from '../files/pdf';
import type { RunningApp } from '../runningApp';
import type { Chats } from '../servers/life/chats';
import { chooseArea } from './frame';
import type { GoTo, Places } from './places';

const main = ({ page }: RunningApp) => page.locator('.view:not([hidden]) main');
const field = (running: RunningApp) => main(running).locator('#chat-input');

/** The chat as the platform has set it up, and then something more. */
const chat =
  (more: GoTo = () => Promise.resolve(), rules: Partial<Chats['rules']> = {}): GoTo =>
  async (running) => {
    // The rules must be changed before the area opens; those that are not named keep their values.
    Object.assign(running.servers.world.chats.rules, rules);
    await chooseArea(running, 'chatgpt');
    // Depending on the rules there is an input or just a text below the heading. Either one ends
    // the wait, and first() keeps a page with both from being an error.
    await main(running).locator('#chat-input, h1 ~ p').first().waitFor();
    await more(running);
  };

/** An earlier conversation with a long answer, and the next question. */
const conversation: GoTo = async (running) => {
  await main(running)
    .locator('.chat-sidebar')
    .getByRole('button', { name: 'Subnetze mit VLSM berechnen' })
    .first()
    .click();
  await main(running).getByRole('log').waitFor();
  // The question is typed but not sent, so the picture shows it in the field.
  await field(running).fill('Bei 192.168.40.144 mit einem /29. Stimmt das?');
};

/** The person chooses these files in the system's dialog. */
const choose =
  (files: Readonly<Record<string, string | Uint8Array>>): GoTo =>
  async (running) => {
    const paths = Object.keys(files).map((name) => path.join(running.home, name));
    // Names and data come from the same object in the same order, so the position joins each path
    // to its content.
    await Promise.all(Object.values(files).map((data, at) => writeFile(paths[at] ?? '', data)));
    // Runs in Electron's main process, where the real dialog would wait for a person. The
    // replacement stays for later dialogs of this app too, and must be there before the paperclip
    // is clicked.
    await running.app.evaluate(({ dialog }, filePaths) => {
      dialog.showOpenDialog = () => Promise.resolve({ canceled: false, filePaths });
    }, paths);
    await main(running)
      .locator('.chat-composer button')
      .filter({ has: running.page.locator('.lucide-paperclip') })
      .click();
  };

const pdf = pdfOf({ pages: 3 });

export const places: Places = {
  chat: chat(conversation),
  'chat-suggestions': async (running) => {
    // The plan has to exist before the chat opens, as the suggestions are awaited right
    // afterwards.
    await giveCoursePlan(running);
    await chat()(running);
    await main(running).locator('#chat-suggestions ~ div').waitFor();
  },
  'chat-starters': chat(undefined, { keepsHistory: false }),
  'chat-files': chat(async (running) => {
    await choose({ 'Subnetze berechnen – Arbeitsblatt 3.pdf': pdf, 'Notizen zum Labor.txt': 'VLAN 20' })(running);
    await main(running).getByRole('listitem').filter({ hasText: 'Notizen' }).waitFor();
  }),
  'chat-refused': chat(async (running) => {
    await choose({ 'Foto vom Aufbau.pdf': 'no PDF', 'Leer.txt': '', 'Arbeitsblatt 3.pdf': pdf })(running);
    await main(running).getByRole('alert').waitFor();
  }),
  'chat-answering': chat(async (running) => {
    // The answer is reserved before the question is sent. Once the question has arrived, a first
    // piece is written and the answer is left unfinished, which keeps the chat in the midst of
    // answering.
    const answer = running.servers.world.chats.writeNext();
    await field(running).fill('Was ist der Unterschied zwischen Hub und Switch?');
    await field(running).press('Enter');
    await answer.asked;
    answer.start().write('Ein **Hub** schickt alles an alle. Ein **Switch** merkt sich, ');
    await main(running).getByText('merkt sich').waitFor();
  }),
  'chat-terms': chat(undefined, { termsDecided: false }),
  'chat-unavailable': async (running) => {
    running.servers.faults.status('/_chatgpt/', 500, 3);
    await chat()(running);
  },
  'chat-list-open': async (running) => {
    await chat(conversation)(running);
    // The window is narrowed after the conversation was picked from the sidebar, because the way
    // back to the list is wanted here. The picture is ready when the search there has the focus.
    await running.page.setViewportSize({ width: 800, height: 700 });
    await main(running).locator('.chat-to-list').click();
    await main(running).locator('.chat-sidebar input:focus').waitFor();
  },
};
