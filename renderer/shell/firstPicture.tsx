import { renderToStaticMarkup } from 'react-dom/server';
import { BrandMark } from '../kit/BrandMark';
import { loadTexts } from '../kit/texts/texts';
import { EntryFrame } from './EntryFrame';

/**
 * What the window shows before its scripts run, as the build writes it into the page: the same as the version gate's
 * first moment. Its words in the card are left out, since they fade in.
 */
export const firstPicture = (): string =>
  (['de', 'en'] as const)
    .map((language) => {
      loadTexts(language);
      return renderToStaticMarkup(
        <div data-still={language}>
          <EntryFrame brand={<BrandMark size={48} />}>{null}</EntryFrame>
        </div>,
      );
    })
    .join('');
