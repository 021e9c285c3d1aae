import { openInBrowser } from './addresses';
import './WebLink.css';

interface WebLinkProps {
  readonly address: string;
  readonly children: string;
  readonly open?: (address: string) => void;
}

/** An address in a text from outside; it opens in the person's browser, unless its owner knows better. */
export const WebLink = ({ address, children, open = openInBrowser }: WebLinkProps) => (
  <button type="button" role="link" className="web-link" title={address} onClick={() => open(address)}>
    {children}
  </button>
);
