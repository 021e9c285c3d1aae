import type { IconName } from '../../kit/icons';
import { NoticeDialog } from '../../kit/NoticeDialog';
import { NoticeItem } from '../../kit/NoticeItem';
import { useTexts } from '../../kit/texts/texts';
import type { Tint } from '../../kit/look/tints';

type Step = 'signIn' | 'news' | 'portable' | 'schedule';

interface WelcomeDialogProps {
  readonly open: boolean;
  /** False in the portable app. */
  readonly backgroundChecks: boolean;
  readonly onClose: () => void;
}

/** Greets a new person. */
export function WelcomeDialog({ open, backgroundChecks, onClose }: WelcomeDialogProps) {
  const t = useTexts();
  const steps: readonly (readonly [Step, IconName, Tint])[] = [
    ['signIn', 'lock', 'indigo'],
    backgroundChecks ? ['news', 'bell', 'amber'] : ['portable', 'zap', 'amber'],
    ['schedule', 'calendar', 'green'],
  ];
  return (
    <NoticeDialog
      open={open}
      className="welcome"
      mark="graduationCap"
      title={t('welcome.title')}
      lead={t('welcome.lead')}
      describedByLead
      doneLabel={t('welcome.start')}
      onClose={onClose}
    >
      <ul>
        {steps.map(([step, icon, tint], index) => (
          <NoticeItem
            key={step}
            index={index}
            icon={icon}
            tint={tint}
            title={t(`welcome.steps.${step}.title`)}
            text={t(`welcome.steps.${step}.text`)}
          />
        ))}
      </ul>
    </NoticeDialog>
  );
}
