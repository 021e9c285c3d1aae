import { inPieces } from '../../kit/texts/inPieces';
import { WebLink } from '../../kit/WebLink';
import { withLinks } from '../model/body';

/** A text whose addresses open in the person's browser. */
export const Linkified = ({ text }: { readonly text: string }) =>
  withLinks(text).map((part, at) =>
    part.isLink ? (
      <WebLink key={at} address={part.text}>
        {part.text}
      </WebLink>
    ) : (
      inPieces(part.text)
    ),
  );
