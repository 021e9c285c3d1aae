import { EventEmitter } from 'node:events';
import type { Notification as Official, NotificationConstructorOptions } from 'electron';
import { app } from '../app/app';
import type { PartOf } from '../partOf';

/** A notification that nobody sees; what a person would do with it comes as its events. */
export class Notification extends EventEmitter implements PartOf<Official> {
  readonly title: string;
  readonly body: string;
  readonly toastXml: string;

  constructor({ title = '', body = '', toastXml = '' }: NotificationConstructorOptions = {}) {
    super();
    app.assertReady('Cannot create Notification');
    this.title = title;
    this.body = body;
    this.toastXml = toastXml;
  }

  static isSupported(): boolean {
    return true;
  }

  /** Only Windows activates an app by its notifications. */
  static handleActivation(): void {
    return;
  }

  show(): void {
    this.emit('show');
  }

  close(): void {
    this.emit('close');
  }
}
