import { openInBrowser } from './addresses';
import './WebLink.css';

interface WebLinkProps {
  readonly address: string;
  readonly children: string;
}

/** An address in a text from outside; it opens in the person's browser. */
export const WebLink = ({ address, children }: WebLinkProps) => (
  <button type="button" role="link" className="web-link" title={address} onClick={() => openInBrowser(address)}>
    {children}
  </button>
);
