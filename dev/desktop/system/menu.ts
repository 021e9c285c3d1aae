/*
 * Models menus as plain data that code can inspect and trigger. A template is turned into items
 * recursively, since an item with a submenu builds a Menu, which in turn builds its items. The
 * application menu is one reference shared by the whole process.
 */
import type { Menu as OfficialMenu, MenuItem as Official, MenuItemConstructorOptions } from 'electron';
import type { PartOf } from '../partOf';

type Template = readonly (MenuItemConstructorOptions | MenuItem)[];

export class MenuItem implements PartOf<Official, 'role' | 'submenu'> {
  readonly id: string;
  readonly type: Official['type'];
  readonly role?: NonNullable<MenuItemConstructorOptions['role']>;
  readonly submenu: Menu | undefined;
  label: string;
  enabled: boolean;
  visible: boolean;
  checked: boolean;
  /** What choosing the item does. */
  readonly click: () => void;

  constructor(options: MenuItemConstructorOptions) {
    const { submenu } = options;
    this.id = options.id ?? '';
    if (options.role) this.role = options.role;
    // The submenu also decides the default type: an item that has one is 'submenu' unless the
    // options name a type.
    this.submenu = submenu ? Menu.buildFromTemplate(submenu as Template) : undefined;
    this.type = options.type ?? (submenu ? 'submenu' : 'normal');
    this.label = options.label ?? '';
    this.enabled = options.enabled ?? true;
    this.visible = options.visible ?? true;
    this.checked = options.checked ?? false;
    // Passes this item, no window and an empty event to the handler; without a handler it does
    // nothing. It neither looks at enabled nor changes checked, so both are left to the caller.
    this.click = () =>
      (options.click as ((item: unknown, window: undefined, event: object) => void) | undefined)?.(this, undefined, {});
  }
}

/** A menu that is never painted: its items can be read and chosen. */
export class Menu implements PartOf<OfficialMenu, 'append' | 'getMenuItemById' | 'items'> {
  static #application: Menu | null = null;
  readonly items: MenuItem[] = [];

  static buildFromTemplate(template: Template): Menu {
    const menu = new Menu();
    // An existing MenuItem is added as the same object, so later changes to its label or checked
    // state show in this menu too.
    for (const item of template) menu.append(item instanceof MenuItem ? item : new MenuItem(item));
    return menu;
  }

  static setApplicationMenu(menu: Menu | null): void {
    Menu.#application = menu;
  }

  static getApplicationMenu(): Menu | null {
    return Menu.#application;
  }

  append(item: MenuItem): void {
    this.items.push(item);
  }

  getMenuItemById(id: string): MenuItem | null {
    // Searches this menu's own items, not their submenus; the first match wins if an id occurs
    // twice.
    return this.items.find((item) => item.id === id) ?? null;
  }

  popup(): void {
    return;
  }

  closePopup(): void {
    return;
  }
}
