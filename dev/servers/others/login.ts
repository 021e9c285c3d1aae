/*
 * Shows an account form and, once the answers match a person, sends the browser back with a pass
 * as its code. The return address travels inside the form: it is read from the query first and
 * from the posted answers afterwards.
 */
import { fieldOf, pageResponse, redirect, type Html } from '../html';
import type { Site } from '../sites';
import { accountForm } from './accountForm';

const form = (back: string, message?: string): Html =>
  accountForm({ title: 'ZUZ-Konto', heading: 'Mit deinem ZUZ-Konto anmelden', back, message });

/** The single sign-on that zUdirav's sign-in passes through: another site, which sends people back with a pass. */
export const login: Site = async (request, world) => {
  const url = new URL(request.url);
  if (url.pathname !== '/authorize') return new Response('Not found', { status: 404 });
  if (request.method !== 'POST') return pageResponse(form(url.searchParams.get('back') ?? ''));
  const answers = await request.formData();
  const back = fieldOf(answers, 'back');
  const person = world.people.signingIn(fieldOf(answers, 'account'), fieldOf(answers, 'password'));
  if (!person) return pageResponse(form(back, 'Konto oder Passwort stimmen nicht.'));
  // The closing slash ends the host name, so a longer host with the same beginning is refused.
  // This runs before a pass is given.
  if (!back.startsWith('https://zudirav.test/')) return new Response('Unknown site', { status: 400 });
  return redirect(`${back}?code=${world.passes.give(person)}`);
};
