import type { Element } from 'domhandler';
import type { Page } from '../../page';
import { around } from '../../pageText';
import { firstMessage, textOf } from '../../questions/pageRules';
import { formControls, sentControls } from '../../forms/formControls';
import { playerRoute, resolve, type ExamRoute } from './route';

// The pages around the questions: the test's info page, the list of questions, and the platform's last question.

/** A button that can be pressed. */
export interface ButtonPress {
  /** Absolute. */
  readonly actionUrl: string;
  /** What pressing it sends: the button itself, and what the page sends along. */
  readonly fields: readonly (readonly [name: string, value: string])[];
}

/** What a test's info page offers. */
export interface LaunchOffer {
  readonly offer?: 'start' | 'resume';
  readonly press?: ButtonPress;
  /** What the platform says above the page. */
  readonly message: string | undefined;
  /** Why the offer cannot be taken here. */
  readonly unsupported?: string;
}

/** The platform asks whether the test is really to be handed in. */
export interface FinishConfirmation {
  readonly confirm: ButtonPress;
  readonly cancel: ButtonPress;
  readonly notice: string | undefined;
}

/** The title of the test whose page it is; empty where the page has none. */
export const testTitleOf = (page: Page): string => textOf(page.first('#il_mhead_t_focus'));

const buttonsNamed = (page: Page, ...names: readonly string[]): readonly Element[] =>
  page.all('input[name], button[name]').filter(({ attribs }) => names.includes(attribs['name'] ?? ''));

const submitsNamed = (page: Page, name: string): readonly Element[] =>
  buttonsNamed(page, name).filter((button) => button.name === 'button' || button.attribs['type'] === 'submit');

const fieldOf = (button: Element): readonly [string, string] => [
  button.attribs['name'] ?? '',
  button.attribs['value'] ?? textOf(button),
];

const posts = (form: Element | undefined): form is Element => form?.attribs['method']?.toLowerCase() === 'post';

/** Whether a form sends nothing but the button that is pressed. */
function sendsOnlyButton(page: Page, form: Element): boolean {
  const { controls, unexpected } = formControls(page, form);
  return unexpected.length === 0 && sentControls(controls).length === 0;
}

/**
 * Whether a new attempt begins with the answers of the last one. The box belongs to the start's form without lying in
 * it; left out, the platform notes that the trainee does not want them.
 */
function earlierAnswers(page: Page): ButtonPress['fields'] {
  const name = 'chb_use_previous_answers';
  const box = page.first(`input[name="${name}"]`);
  const isTicked = box?.attribs['type'] === 'checkbox' && box.attribs['checked'] !== undefined;
  return isTicked ? [[name, box.attribs['value'] ?? 'on']] : [];
}

/** What a test's info page offers: a start, a way back into the attempt that runs, or nothing. */
export function parseLaunchPage(page: Page, baseUrl: string, refId: string): LaunchOffer {
  const message = firstMessage(page);
  const [button, ...more] = buttonsNamed(page, 'cmd[startPlayer]', 'cmd[resumePlayer]');
  if (!button) return { message };
  if (more.length > 0) return { message, unsupported: 'the info screen offers more than one way into the test' };

  const offer = button.attribs['name'] === 'cmd[resumePlayer]' ? 'resume' : 'start';
  const refused = (unsupported: string): LaunchOffer => ({ message, offer, unsupported });
  const form = around('form', button);
  if (!posts(form)) return refused('the offer has no form');
  const action = form.attribs['action'] ?? '';
  const route = playerRoute(action, baseUrl, refId);
  if (!route) return refused('the offer does not lead to the player Tovilo knows');
  if (route.cmd !== 'post' || !route.hasRtoken || route.fallbackCmd !== undefined) {
    return refused('the offer’s form is not the one known');
  }
  const actionUrl = resolve(action, baseUrl);
  if (!/^[\da-f]{32}$/i.test(new URL(actionUrl).searchParams.get('lock') ?? '')) {
    return refused('the offer’s form carries no start lock');
  }
  if (!sendsOnlyButton(page, form)) return refused('the offer’s form asks for more than the button');
  return { message, offer, press: { actionUrl, fields: [...earlierAnswers(page), fieldOf(button)] } };
}

const isFormOf = (route: ExamRoute | undefined, fallbackCmd: string): boolean =>
  route?.cmd === 'post' && route.hasRtoken && route.fallbackCmd === fallbackCmd;

/** The way from the list of questions to the question itself. */
export function parseSummaryPage(page: Page, baseUrl: string, refId: string): ButtonPress | undefined {
  const [form, ...more] = page.all('form[id="listofquestions"]');
  if (!form || more.length > 0) return undefined;
  const action = form.attribs['action'] ?? '';
  if (!isFormOf(playerRoute(action, baseUrl, refId), 'showQuestion') || !sendsOnlyButton(page, form)) return undefined;
  const [button, ...others] = submitsNamed(page, 'cmd[showQuestion]').filter((each) => page.contains(form, each));
  if (!button || others.some((other) => fieldOf(other)[1] !== fieldOf(button)[1])) return undefined;
  return { actionUrl: resolve(action, baseUrl), fields: [fieldOf(button)] };
}

export function parseFinishConfirmPage(page: Page, baseUrl: string, refId: string): FinishConfirmation | undefined {
  const [confirm, ...moreConfirms] = submitsNamed(page, 'cmd[confirmFinish]');
  const [cancel, ...moreCancels] = submitsNamed(page, 'cmd[backFromFinishing]');
  if (!confirm || !cancel || moreConfirms.length + moreCancels.length > 0) return undefined;
  const form = around('form', confirm);
  if (!posts(form) || around('form', cancel) !== form) return undefined;
  const action = form.attribs['action'] ?? '';
  if (!isFormOf(playerRoute(action, baseUrl, refId), 'confirmFinish') || !sendsOnlyButton(page, form)) return undefined;
  const press = (button: Element): ButtonPress => ({
    actionUrl: resolve(action, baseUrl),
    fields: [fieldOf(button)],
  });
  return { confirm: press(confirm), cancel: press(cancel), notice: firstMessage(page) };
}
