import { useLayoutEffect } from 'react';
import styles from './TitleBar.module.css';

const onWindows = navigator.userAgent.toLowerCase().includes('win');

/** The strip by which the window is dragged, where the app draws its own title bar. */
export function TitleBar() {
  useLayoutEffect(() => {
    if (onWindows) document.documentElement.dataset.platform = 'win32';
  }, []);
  return onWindows ? <div className={styles.strip} /> : null;
}
