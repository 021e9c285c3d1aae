import { useId, type ReactNode, type Ref } from 'react';
import { Badge } from '../../kit/Badge';
import type { IconName } from '../../kit/icons';
import type { Tint } from '../../kit/look/tints';
import { QuestionPagePanel } from './QuestionPage';
import styles from './StatePanel.module.css';

interface StatePanelProps {
  readonly role?: 'alert' | 'status';
  readonly tint: Tint;
  readonly icon: IconName;
  readonly title: string;
  /** The ids of what is heard with the title. */
  readonly describedBy?: string | undefined;
  readonly headingRef: Ref<HTMLHeadingElement>;
  readonly children: ReactNode;
  readonly actions: ReactNode;
}

/** Stands where no question is: before the exam, after it, or where it goes on elsewhere. */
export function StatePanel({ role, tint, icon, title, describedBy, headingRef, children, actions }: StatePanelProps) {
  const id = useId();
  return (
    <QuestionPagePanel>
      <section className={styles.panel} role={role} aria-labelledby={id}>
        <Badge tint={tint} icon={icon} />
        <div className={styles.text}>
          <h2 id={id} ref={headingRef} tabIndex={-1} aria-describedby={describedBy}>
            {title}
          </h2>
          {children}
        </div>
        <div className={styles.actions}>{actions}</div>
      </section>
    </QuestionPagePanel>
  );
}
