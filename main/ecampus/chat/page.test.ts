/*
 * Builds small pages around a body that carries the settings as JSON, and checks what
 * parseZuzChatBootstrap makes of them: errors for an unknown page, the state of consent, limits
 * for numbers, the prompt, and the offer of files and internet. Each test replaces just the parts
 * of the default page that matter to it, so the defaults must stay a page that parses as ready.
 */
import { expect, test } from 'vitest';
import { readPage } from '../page';
import { parseZuzChatBootstrap } from './page';

interface Given {
  readonly settings?: unknown;
  readonly models?: string;
  readonly form?: string;
  readonly more?: string;
}

/**
 * One text model and one image model. The line break inside the first label has to collapse, which
 * gives "Sol 2".
 */
const models = `<input type="radio" name="model" id="settings-model-2" value="sol" data-model-type="chat">
  <label for="settings-model-2"> Sol\n 2 </label>
  <input type="radio" name="model" id="settings-model-3" value="pinsel" data-model-type="image">`;
const form = `<p id="settings-history"></p><textarea id="question"></textarea><button id="submit-button"></button>`;
const decided = { tos_accepted: true, expiration: 30 };

async function setupOf({ settings = decided, models: radios = models, form: fields = form, more = '' }: Given = {}) {
  // A plain quote of the JSON would end the attribute, so each becomes an entity that the HTML
  // parser turns back.
  const json = JSON.stringify(settings).replaceAll('"', '&quot;');
  return parseZuzChatBootstrap(await readPage(`<body data-settings="${json}">${radios}${fields}${more}</body>`));
}

test('a page without settings, text model or question form is not the one that is known', async () => {
  for (const [given, detail] of [
    [{ settings: [] }, 'no settings.'],
    [{ settings: null }, 'no settings.'],
    [{ models: models.replace('"chat"', '"image"') }, 'no text model.'],
    [{ form: '' }, 'the question form is missing.'],
  ] as const) {
    await expect(setupOf(given)).rejects.toMatchObject({
      reason: 'zuz-chat-unavailable',
      message: expect.stringContaining(detail) as string,
    });
  }
});

test('the bare page is ready, with everything that it does not offer turned off', async () => {
  // Model 3 is the image model, so the choice falls back to the last text model, "sol".
  const { availability, settings } = await setupOf({ settings: { ...decided, model: 3 } });
  expect(availability).toEqual({
    status: 'ready',
    models: [{ id: 'sol', label: 'Sol 2' }],
    model: 'sol',
    history: true,
    messageMaxLength: 100_000,
    contextSize: 5,
    attachments: {
      enabled: false,
      maxFileBytes: null,
      maxRequestBytes: null,
      acceptedMimeTypes: [],
      acceptedExtensions: [],
      multiple: false,
      maxFiles: 0,
    },
    internet: null,
  });
  expect(settings).toEqual({
    about: '',
    prompt: '',
    role: null,
    temperature: 0,
    features: [],
    options: [],
    costLimit: null,
    history: true,
  });
});

test('the terms are decided when the settings and the dialog say so', async () => {
  const dialog = '<input id="dialog-tos-1" checked>';
  // Empty settings leave the terms undecided; in the next case a checked dialog outweighs terms
  // that the settings call accepted.
  expect((await setupOf({ settings: {} })).availability.status).toBe('consent-required');
  expect((await setupOf({ more: dialog })).availability.status).toBe('consent-required');
  // Without an expiration the terms are still decided, but no history is kept.
  expect((await setupOf({ settings: { tos_accepted: true } })).availability).toMatchObject({ history: false });
});

test('numbers are held to what the page takes', async () => {
  const contextSizes = [];
  // 0 rises to 1, 80 falls to 50, "abc" gives the default of 5, and "12px" is read up to its
  // digits.
  for (const size of ['0', '80', 'abc', '12px']) {
    const { availability } = await setupOf({ more: `<p id="messages" data-context-size="${size}"></p>` });
    contextSizes.push(availability.status === 'ready' && availability.contextSize);
  }
  expect(contextSizes).toEqual([1, 50, 5, 12]);

  const sliders = `<input id="settings-temperature" min="0" max="1" step="0.1"><input id="settings-cost-limit" step="10">`;
  const slid = async (settings: object) =>
    (await setupOf({ settings: { ...decided, ...settings }, more: sliders })).settings;
  // 0.73 is nearest to seven steps of 0.1. A cost limit of 4 rounds to zero steps of 10, and that
  // 0 is replaced by the fallback of 10.
  expect(await slid({ temperature: 0.73, cost_limit: 4 })).toMatchObject({ temperature: 0.7, costLimit: 10 });
  expect(await slid({})).toMatchObject({ temperature: 0.5, costLimit: 50 });

  // Every character may take three bytes of what is left beside the settings.
  const limited = form.replace('submit-button"', 'submit-button" data-post-max-size="30000"');
  const { availability } = await setupOf({ form: limited });
  const { messageMaxLength } = availability.status === 'ready' ? availability : { messageMaxLength: 0 };
  // 30000 bytes divided by three would be 10000 characters; the bounds leave room for a body of
  // settings between roughly 150 and 600 bytes.
  expect(messageMaxLength).toBeGreaterThan(9800);
  expect(messageMaxLength).toBeLessThan(9950);
});

test('a template of one’s own gives a role, the usual one does not', async () => {
  const prompts = [
    { id: 'default', title: 'Standard', content: 'Kurz.\r\nKlar.' },
    { id: 12, title: ' Strenger\n Prüfer ', content: 'Frag nach.' },
  ];
  const chosen = async (template: unknown) =>
    (await setupOf({ settings: { ...decided, prompts, template, prompt: 'Unbenutzt' } })).settings;
  expect(await chosen('default')).toMatchObject({ prompt: 'Kurz.\nKlar.', role: null });
  expect(await chosen(12)).toMatchObject({ prompt: 'Frag nach.', role: 'Strenger Prüfer' });
  // Ids are compared with their type: the text "12" does not find the number 12. The prompt is
  // then empty and not "Unbenutzt", since templates exist.
  expect(await chosen('12')).toMatchObject({ prompt: '', role: null });
});

test('files and the internet are there when the platform permits them', async () => {
  // The page permits both types, but the program's own filter must drop exe.
  const types = '{&quot;pdf&quot;:&quot;application/pdf&quot;,&quot;exe&quot;:&quot;application/x-msdownload&quot;}';
  // The internet field lies in a hidden block on purpose: an explicit permission outweighs that,
  // while without permissions it decides.
  const more = `<button id="upload-button"></button><input id="file-input" type="file" data-mime-types="${types}" multiple>
    <div hidden><input name="features" value="internet-access"></div>`;
  const permitted = { 'file-uploads': true, 'internet-access': true };
  const one = await setupOf({ settings: { ...decided, permissions: permitted, features: ['internet-access'] }, more });
  expect(one.availability).toMatchObject({
    internet: 'on',
    attachments: { acceptedExtensions: ['pdf'], maxFiles: 10, maxFileBytes: 4 * 1024 * 1024 },
  });
  const other = await setupOf({ settings: { ...decided, permissions: { 'file-uploads': false } }, more });
  expect([other.attachments.enabled, other.fileTypes.size]).toEqual([false, 0]);
  // Where nothing is said about permissions, what the page hides is not offered.
  expect((await setupOf({ more })).availability).toMatchObject({ internet: null, attachments: { enabled: true } });
});
