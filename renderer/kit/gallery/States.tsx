/*
 * Shows how the kit speaks of places and trouble: a path for the top bar, a warning, an error
 * within the page, an empty area and a failed one. The failure is made up, and every handler does
 * nothing.
 */
import { InlineError } from '../InlineError';
import { Notice } from '../Notice';
import { FailedState } from '../FailedState';
import { Section } from '../Section';
import { StateMessage } from '../StateMessage';
import { useTexts } from '../texts/texts';
import { TopBarContent } from '../TopBarContent';

/**
 * Fills the handlers of the samples. The last step of the path gets none, being the place where
 * one already is.
 */
const nothing = () => undefined;
/**
 * "as const" keeps ok as false and code as 'offline'. Without it they would widen to boolean and
 * string, which a type that tells failures apart by them would refuse.
 */
const failure = { ok: false, code: 'offline', error: 'The platform cannot be reached.' } as const;

export function States() {
  const t = useTexts();
  return (
    <Section title="TopBarContent, Notice, StateMessage, FailedState">
      <TopBarContent
        path={[
          { key: 'courses', label: t('nav.myCourses'), icon: 'book', onSelect: nothing },
          { key: 'class', label: 'FISI 25-A', icon: 'users', onSelect: nothing },
          { key: 'folder', label: 'Netzwerke planen und einrichten', icon: 'folder' },
        ]}
      />
      <Notice tone="warning" icon="lock">
        <strong>{t('session.expiredTitle')}</strong> {t('session.expiredTextPortable')}
      </Notice>
      <InlineError text={t('mail.refreshFailed')} detail={t('errors.offline')} onRetry={nothing} />
      <StateMessage icon="inbox" text={t('mail.empty')} detail={t('mail.lead')} />
      <FailedState failure={failure} what={t('mail.loadFailed')} onRetry={nothing} />
    </Section>
  );
}
