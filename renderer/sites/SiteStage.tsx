import { useRef, type ReactNode } from 'react';
import type { EmbeddedSite } from '../../bridge/sites';
import styles from './SiteStage.module.css';
import { useStageCover } from './useStageCover';
import { useStagePlace } from './useStagePlace';

interface SiteStageProps {
  readonly site: EmbeddedSite;
  /** The stage is on screen. */
  readonly active: boolean;
  readonly failed: boolean;
  /** Seen while the site is not. */
  readonly children: ReactNode;
}

/** The place in the window over which the main process lays an open site. Each opening needs a stage of its own. */
export function SiteStage({ site, active, failed, children }: SiteStageProps) {
  const stage = useRef<HTMLDivElement>(null);
  useStagePlace(site, active, stage);
  const picture = useStageCover(site, active, stage);
  return (
    <div
      ref={stage}
      className={styles.stage}
      data-site={site}
      data-on-screen={active && !failed}
      data-failed={failed || undefined}
    >
      {children}
      {picture !== undefined && !failed && <img src={picture} alt="" decoding="sync" />}
    </div>
  );
}
