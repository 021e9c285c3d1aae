import type { ReactNode, Ref } from 'react';
import { areas, type Area } from '../../../bridge/navigation';
import type { TopBarSlots } from '../../kit/page/topBarSlots';
import './TopBar.css';

interface TopBarProps {
  readonly current: Area;
  readonly ref: Ref<HTMLElement>;
  /** What stands at its end in every area. */
  readonly children: ReactNode;
}

/** Every area has a place of its own for its location and its actions, so that they stay as they are while hidden. */
export const TopBar = ({ current, ref, children }: TopBarProps) => (
  <header ref={ref} className="topbar">
    {areas.map((area) => (
      <div key={area} className="topbar-slot" data-location={area} hidden={area !== current} />
    ))}
    <div className="topbar-tools">
      {areas.map((area) => (
        <div key={area} className="topbar-slot" data-actions={area} hidden={area !== current} />
      ))}
      <div className="topbar-end">{children}</div>
    </div>
  </header>
);

/** Where the area's screen puts its things in the bar; nowhere until the bar is there. */
export const topBarSlots = (bar: HTMLElement | null, area: Area): TopBarSlots => ({
  location: bar?.querySelector<HTMLElement>(`[data-location="${area}"]`) ?? null,
  actions: bar?.querySelector<HTMLElement>(`[data-actions="${area}"]`) ?? null,
});
