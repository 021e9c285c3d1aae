import type { CSSProperties } from 'react';
import { Badge } from './Badge';
import type { IconName } from './icons';
import './NoticeItem.css';
import type { Tint } from './look/tints';

interface NoticeItemProps {
  /** Its place in the list, from 0. */
  readonly index: number;
  readonly icon: IconName;
  readonly tint: Tint;
  readonly title: string;
  readonly text: string;
}

type WithIndex = CSSProperties & { readonly '--index': number };

/** One entry of a notice's list; the entries come one after another. */
export function NoticeItem({ index, icon, tint, title, text }: NoticeItemProps) {
  const place: WithIndex = { '--index': index };
  return (
    <li className="notice-item" style={place}>
      <Badge tint={tint} icon={icon} />
      <div>
        <strong>{title}</strong>
        <p>{text}</p>
      </div>
    </li>
  );
}
