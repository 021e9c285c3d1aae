/*
 * Draws a purely visual mark that assistive technology skips.
 */
import './Spinner.css';

export const Spinner = () => <span className="spinner" aria-hidden />;
