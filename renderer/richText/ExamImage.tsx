/*
 * Shows an image as a placeholder until it has a usable source, then as a button that opens it
 * enlarged in a modal. ExamImage adds the sign-in generation and the key; ExamImageSource starts
 * from stateOf, which uses embedded data at once and otherwise reports loading or failure. Only
 * the loading state asks the shared fetch table from the context, and fetchedState decides whether
 * the answer can be shown.
 */
import { useContext, useEffect, useState } from 'react';
import { cleanImageLabel } from '../../bridge/images';
import { IconButton } from '../kit/IconButton';
import { Modal } from '../kit/Modal';
import { SessionGenerationContext } from '../kit/session/sessionContexts';
import { useTexts } from '../kit/texts/texts';
import styles from './ExamImage.module.css';
import { ExamImageFetchesContext, fetchedState, stateOf, unsigned, type ExamImageFacts } from './examImages';
import { ImagePlaceholder } from './ImagePlaceholder';

interface ViewerProps {
  readonly source: string;
  readonly label: string;
  readonly close: () => void;
}

/** The image as large as the window allows. */
export function ExamImageViewer({ source, label, close }: ViewerProps) {
  const t = useTexts();
  return (
    <Modal open label={label || t('questions.imageOpen')} className={styles.viewer} onClose={close}>
      <IconButton icon="close" label={t('questions.imageClose')} className={styles.close} onClick={close} />
      <figure className={styles.figure}>
        <img src={source} alt={label} data-resolved-theme="light" />
        {label && <figcaption>{label}</figcaption>}
      </figure>
    </Modal>
  );
}

interface SourceProps {
  readonly image: ExamImageFacts;
  readonly generation: number;
}

export function ExamImageSource({ image, generation }: SourceProps) {
  const t = useTexts();
  const { fetchOnce } = useContext(ExamImageFetchesContext);
  const [state, setState] = useState(() => stateOf(image));
  const [enlarged, setEnlarged] = useState(false);
  const source = image.src.trim();
  const label = cleanImageLabel(image.alt);
  const loading = state.kind === 'loading';

  // An image that did not come may do so by its next address.
  const [askedBy, setAskedBy] = useState(source);
  // State set during rendering makes React render this component again at once. Recording the new
  // source ends the repetition, since the next pass finds both equal.
  if (source !== askedBy) {
    setAskedBy(source);
    // An image already on screen keeps its state when only its address changes; a failed one goes
    // back to loading if the address has to be fetched.
    if (state.kind === 'failed') setState(stateOf(image));
  }

  useEffect(() => {
    if (!loading) return;
    // Guards against an answer that comes after the source changed or the component left. The
    // request itself goes on, and its answer stays available to other places through the table.
    let wanted = true;
    void fetchOnce(source, generation).then((answer) => {
      if (wanted) setState(fetchedState(answer));
    });
    return () => {
      wanted = false;
    };
  }, [loading, source, generation, fetchOnce]);

  if (state.kind === 'loading') return <ImagePlaceholder label={t('questions.imageLoading')} busy />;
  // Past this line the state has a source. If the browser cannot draw it, onError sets the state
  // to failed and the next render ends here.
  if (state.kind === 'failed') return <ImagePlaceholder label={label || t('questions.imageMissing')} />;
  return (
    <>
      <button
        type="button"
        className={styles.open}
        title={t('questions.imageOpen')}
        aria-label={label ? t('questions.imageOpenNamed', { name: label }) : t('questions.imageOpen')}
        onClick={() => setEnlarged(true)}
      >
        <img src={state.source} alt={label} data-resolved-theme="light" onError={() => setState({ kind: 'failed' })} />
      </button>
      {enlarged && <ExamImageViewer source={state.source} label={label} close={() => setEnlarged(false)} />}
    </>
  );
}

/** An image of the platform's texts. A new sign-in, or another source, starts afresh. */
export function ExamImage({ image }: { readonly image: ExamImageFacts }) {
  const generation = useContext(SessionGenerationContext) ?? 0;
  // The key leaves out the signature, so /plan.png?il_wac_token=1 and /plan.png?il_wac_token=2
  // share one component and the image stays mounted. Going from generation 1 to 2 changes the key
  // and discards the state.
  return <ExamImageSource key={`${generation} ${unsigned(image.src)}`} image={image} generation={generation} />;
}
