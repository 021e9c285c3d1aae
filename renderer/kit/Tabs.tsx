/*
 * Draws a Fluent TabList whose selected value belongs to the caller. Moving the focus to a tab
 * also selects it, so an arrow key leads from focus through onTabSelect to onChange. In an upright
 * list moveAcross adds the left and right arrows by moving the focus alone, and the selection
 * follows the same way.
 */
import { Tab, TabList } from '@fluentui/react-components';
import type { KeyboardEvent, ReactNode } from 'react';
import { classWords } from './classWords';
import { nextMenuIndex } from './page/menuFocus';
import { Icon } from './Icon';
import type { IconName } from './icons';
import './Tabs.css';

interface TabsProps<Value extends string> {
  readonly label: string;
  readonly value: Value;
  readonly tabs: readonly {
    readonly value: Value;
    readonly label: ReactNode;
    readonly icon?: IconName | undefined;
    readonly id?: string | undefined;
    /** The id of what the tab shows. */
    readonly panel?: string | undefined;
    readonly disabled?: boolean | undefined;
  }[];
  /** One below the other, for more than fit side by side. */
  readonly upright?: boolean | undefined;
  readonly className?: string | undefined;
  readonly onChange: (value: Value) => void;
}

/** The library serves the keys along the list; those across it lead the same way. */
function moveAcross(event: KeyboardEvent<HTMLElement>): void {
  // Right counts as down and left as up; every other key gives undefined and is left to the
  // library.
  const along = { ArrowRight: 'ArrowDown', ArrowLeft: 'ArrowUp' }[event.key];
  if (along === undefined) return;
  // Disabled tabs are left out, so the index and the length passed on count only tabs that can
  // take the focus. If none of them has it, the index is -1.
  const tabs = [...event.currentTarget.querySelectorAll<HTMLElement>('[role="tab"]:enabled')];
  const next = nextMenuIndex(along, tabs.indexOf(document.activeElement as HTMLElement), tabs.length);
  event.preventDefault();
  if (next !== null) tabs[next]?.focus();
}

/** The tabs of a page. The arrow keys choose. */
export function Tabs<Value extends string>({
  label,
  value,
  tabs,
  upright = false,
  className,
  onChange,
}: TabsProps<Value>) {
  const choose = (chosen: unknown) => {
    // The library hands back an unknown value. Finding its tab restores the type, and a value
    // without a tab changes nothing.
    const tab = tabs.find((one) => one.value === chosen);
    if (tab) onChange(tab.value);
  };
  return (
    <TabList
      className={classWords('tabs', upright && 'is-upright', className)}
      size="small"
      vertical={upright}
      selectTabOnFocus
      onKeyDown={upright ? moveAcross : undefined}
      aria-label={label}
      selectedValue={value}
      onTabSelect={(_, data) => choose(data.value)}
    >
      {tabs.map((tab) => (
        <Tab
          key={tab.value}
          value={tab.value}
          id={tab.id}
          aria-controls={tab.panel}
          disabled={tab.disabled ?? false}
          {...(tab.icon && { icon: <Icon name={tab.icon} /> })}
        >
          {tab.label}
        </Tab>
      ))}
    </TabList>
  );
}
