/*
 * Turns the chat's page into what the app can offer and into the settings that go along with a
 * question. parseZuzChatBootstrap first reads the JSON on the body element, then combines it with
 * elements of the form: for the most part the JSON says what is wished and the elements what is
 * possible. Without settings, a text model or the question form it throws; other gaps get a
 * default or turn an offer off. The question settings must be complete before the longest message
 * is worked out, because their own bytes count against the request limit.
 */
import type { Element } from 'domhandler';
import type { ZuzChatAttachments, ZuzChatModel, ZuzChatStatus } from '../../../bridge/chat';
import { AppError } from '../../errors';
import type { Page } from '../page';
import { rawTextOf } from '../pageText';
import { displayTitle } from '../values';
import { parsedJson, recordOf, recordsIn } from './answers';
import { isModelId } from './answerStream';
import { acceptedTypesOf, type ZuzChatFileTypes } from './fileTypes';
import { mostFiles, zuzChatAnswerBody, type ZuzChatSettings } from './question';

/** What the chat's page offers this trainee. */
export interface ZuzChatSetup {
  readonly availability: ZuzChatStatus;
  readonly settings: ZuzChatSettings;
  /** The largest request that the page takes, in bytes. */
  readonly postMaxSize: number | null;
  readonly attachments: ZuzChatAttachments;
  readonly fileTypes: ZuzChatFileTypes;
}

type Fields = Readonly<Record<string, unknown>>;

const maxFileBytes = 4 * 1024 * 1024;
export const longestQuestion = 100_000;
export const mostContext = 50;
/** A character takes up to so many bytes. */
const widestCharacter = 3;

const unreadablePage = (detail: string): AppError =>
  new AppError('ecampus-unavailable', `ZUZ ChatGPT's page is not as known: ${detail}`, {
    reason: 'zuz-chat-unavailable',
  });

const held = (value: number, least: number, most: number): number => Math.max(least, Math.min(most, value));

/**
 * Null, lists and objects become empty text, so they never show up as "null" or "[object Object]"
 * in a field.
 */
const textLike = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean' ? String(value) : '';

/** Without a number at its beginning a value is none. */
const floatOf = (value: unknown): number => Number.parseFloat(textLike(value));

/** "12px" is 12. */
function integerAttribute(text: string | undefined): number | undefined {
  const value = Number.parseInt(text ?? '', 10);
  return Number.isNaN(value) ? undefined : value;
}

/**
 * Zero and negative limits count as absent, so they cannot shrink a message or a request to
 * nothing.
 */
const positive = (value: number | undefined): number | undefined =>
  value !== undefined && value > 0 ? value : undefined;

/** As the page's own fields would hold it. */
const fieldText = (value: unknown): string => textLike(value).replace(/\r\n?/g, '\n');

export function parseZuzChatBootstrap(page: Page): ZuzChatSetup {
  const settings = recordOf(parsedJson(page.first('body')?.attribs['data-settings'] ?? ''));
  if (!settings) throw unreadablePage('no settings.');
  const { models, model } = modelsOf(page, settings);
  const question = page.first('textarea#question');
  const submit = page.first('#submit-button');
  if (!page.first('#settings-history') || !question || !submit) throw unreadablePage('the question form is missing.');

  // A missing or null value is undecided, while false is a decision. A checked dialog asks for
  // consent again even when the settings say accepted.
  const undecided =
    (settings['tos_accepted'] ?? null) === null || page.first('#dialog-tos-1')?.attribs['checked'] !== undefined;
  // An expiration that is missing or 0 turns history off, and the question then carries its
  // context itself.
  const history = Boolean(settings['tos_accepted']) && Boolean(settings['expiration']);
  const postMaxSize = positive(integerAttribute(submit.attribs['data-post-max-size'])) ?? null;
  const { attachments, fileTypes } = filesOf(page, settings, postMaxSize);
  const internet = internetOf(page, settings);
  const questionSettings: ZuzChatSettings = {
    about: fieldText(settings['about']),
    ...promptOf(settings),
    temperature: rangeInput(page, '#settings-temperature', floatOf(settings['temperature']) || 0.5, 0) ?? 0,
    features: internet === 'on' ? ['internet-access'] : [],
    options: fileOptions(page, settings['options']),
    costLimit: rangeInput(page, '#settings-cost-limit', floatOf(settings['cost_limit']) || 50, 10) ?? null,
    history,
  };
  const setup = { settings: questionSettings, postMaxSize, attachments, fileTypes };
  // Settings and file types are returned here too; just the availability is cut down to the
  // status.
  if (undecided) return { ...setup, availability: { status: 'consent-required' } };

  // The body with an empty text shows how many bytes the settings and the model take. Earlier
  // messages and files are not part of it.
  const empty = zuzChatAnswerBody(questionSettings, { text: '', model, context: null });
  // With a limit of 30000 bytes and an empty body of 300, 29700 / 3 leaves 9900 characters.
  // Without a limit this is Infinity and the other bounds decide.
  const room = Math.floor(((postMaxSize ?? Infinity) - Buffer.byteLength(empty)) / widestCharacter);
  // The lower bound of 1 holds even when the settings alone exceed the limit and the room is
  // negative.
  const messageMaxLength = Math.max(
    1,
    Math.min(longestQuestion, positive(integerAttribute(question.attribs['maxlength'])) ?? Infinity, room),
  );
  const contextSize = integerAttribute(page.first('#messages')?.attribs['data-context-size']) ?? 5;
  return {
    ...setup,
    availability: {
      status: 'ready',
      models,
      model,
      history,
      messageMaxLength,
      contextSize: held(contextSize, 1, mostContext),
      attachments,
      internet,
    },
  };
}

/** The models that answer in words, and the one of them that is chosen. */
function modelsOf(page: Page, settings: Fields): { readonly models: readonly ZuzChatModel[]; readonly model: string } {
  const labels = new Map<string, string>();
  for (const label of page.all('label')) {
    const { for: field } = label.attribs;
    // The first label of a field wins; later ones for the same field are ignored.
    if (field !== undefined && !labels.has(field)) labels.set(field, displayTitle(rawTextOf(label)));
  }
  const radios = page.all('input[type="radio"][name="model"]').filter(({ attribs }) => isModelId(attribs['value']));
  const modelOf = ({ attribs }: Element): ZuzChatModel => {
    const id = attribs['value'] ?? '';
    // An empty label counts as none, so the id is shown in its place.
    return { id, label: labels.get(attribs['id'] ?? '') || id };
  };
  // A radio that names no type counts as a text model.
  const inWords = radios.filter(({ attribs }) => (attribs['data-model-type'] ?? 'chat') === 'chat');
  const last = inWords.at(-1);
  if (!last) throw unreadablePage('no text model.');
  const named = `settings-model-${textLike(settings['model'])}`;
  // The setting holds the number in the radio's id, not its value. When it names no radio, or one
  // that is not a text model, the last text model is taken.
  const chosen = radios.find(({ attribs }) => attribs['id'] === named);
  const model = modelOf(chosen && inWords.includes(chosen) ? chosen : last).id;
  return { models: inWords.map(modelOf), model };
}

/** The value that the page's slider would take; the fallback stands for 0. */
function rangeInput(page: Page, selector: string, wanted: number, fallback: number): number | undefined {
  const input = page.first(selector);
  if (!input) return undefined;
  const read = (name: string, otherwise: number): number => {
    const value = floatOf(input.attribs[name]);
    return Number.isNaN(value) ? otherwise : value;
  };
  const min = read('min', 0);
  // Keeps the range in order when the page gives a maximum below the minimum.
  const max = Math.max(min, read('max', 100));
  // A step of 0 would divide by zero below, so anything not positive becomes 1.
  const step = positive(read('step', 1)) ?? 1;
  let steps = Math.round((held(wanted, min, max) - min) / step);
  // Rounding can pass the maximum when the range is no multiple of the step: from 0 to 10 in steps
  // of 4, a wanted 10 gives 3 steps, or 12, and is taken back to 2 steps, or 8. The tiny margin
  // forgives floating-point error.
  if (min + steps * step > max + 1e-9) steps = Math.floor((max - min) / step);
  // Cutting to ten decimals removes floating-point residue: 7 * 0.1 is 0.7000000000000001 and
  // becomes 0.7.
  return Number((min + steps * step).toFixed(10)) || fallback;
}

/** The chosen template takes the place of a prompt of one's own. */
function promptOf(settings: Fields): Pick<ZuzChatSettings, 'prompt' | 'role'> {
  const { prompts, template } = settings;
  const templates = recordsIn(prompts);
  if (templates.length === 0) return { prompt: fieldText(settings['prompt']), role: null };
  const chosen = templates.find(({ id }) => id === template);
  // An id that begins with a number marks a template of one's own, such as 12; "default" gives NaN
  // and therefore no role.
  const isOwn = !Number.isNaN(Number.parseInt(textLike(chosen?.['id']), 10));
  return { prompt: fieldText(chosen?.['content']), role: isOwn ? displayTitle(textLike(chosen?.['title'])) : null };
}

const holds = (list: unknown, word: string): boolean =>
  Array.isArray(list) && list.some((entry) => textLike(entry) === word);

/** What the platform allows this person; it need not say anything. */
const permissionsOf = (settings: Fields): Fields | undefined => recordOf(settings['permissions']);

function internetOf(page: Page, settings: Fields): 'on' | 'off' | null {
  const input = page.first('input[name="features"][value="internet-access"]');
  if (!input) return null;
  const permissions = permissionsOf(settings);
  // Once permissions are given, nothing but true allows it, and a missing entry refuses. Without
  // them, the field must not lie inside a hidden element.
  const allowed = permissions
    ? permissions['internet-access'] === true
    : !page.all('[hidden]').some((hidden) => page.contains(hidden, input));
  if (!allowed) return null;
  return holds(settings['features'], 'internet-access') ? 'on' : 'off';
}

const fileOption = 'analyze-inline-attachments';

/**
 * The option must be both set and present on the page; a stored option that the page no longer has
 * is dropped.
 */
const fileOptions = (page: Page, options: unknown): ZuzChatSettings['options'] =>
  holds(options, fileOption) && page.all('input[name="options"]').some(({ attribs }) => attribs['value'] === fileOption)
    ? [fileOption]
    : [];

function filesOf(
  page: Page,
  settings: Fields,
  maxRequestBytes: number | null,
): Pick<ZuzChatSetup, 'attachments' | 'fileTypes'> {
  const input = page.first('input#file-input[type="file"]');
  const fileTypes = acceptedTypesOf(parsedJson(input?.attribs['data-mime-types'] ?? ''));
  const permissions = permissionsOf(settings);
  const permitted = !permissions || permissions['file-uploads'] === true;
  const upload = page.first('#upload-button');
  // Any one of these turns files off. The returned map is then empty too, so no type stays
  // accepted by way of fileTypes.
  if (!permitted || !upload || upload.attribs['hidden'] !== undefined || fileTypes.size === 0) {
    const none = { acceptedMimeTypes: [], acceptedExtensions: [], multiple: false, maxFiles: 0 };
    return { attachments: { enabled: false, maxFileBytes: null, maxRequestBytes, ...none }, fileTypes: new Map() };
  }
  const multiple = input?.attribs['multiple'] !== undefined;
  return {
    attachments: {
      enabled: true,
      maxFileBytes,
      maxRequestBytes,
      acceptedMimeTypes: [...new Set(fileTypes.values())],
      acceptedExtensions: [...fileTypes.keys()],
      multiple,
      maxFiles: multiple ? mostFiles : 1,
    },
    fileTypes,
  };
}
