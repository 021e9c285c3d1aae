import { useEffect, useState, type ReactNode } from 'react';
import type { PlanJoinProgress, PlanJoinResult } from '../../bridge/classPlans';
import { ActionButton } from '../kit/ActionButton';
import { Icon } from '../kit/Icon';
import { IconButton } from '../kit/IconButton';
import type { IconName } from '../kit/icons';
import { useShortTopBar } from '../kit/page/useNarrow';
import { errorText } from '../kit/texts/errorText';
import { useTexts } from '../kit/texts/texts';
import { useToast } from '../kit/useToast';
import { ClassPlanDialog } from './ClassPlanDialog';
import { planJoinSaid } from './planJoinSaid';

/** What the window offers to do on simpleclub's page for the trainee's class. */
interface ClassPlans {
  readonly button: ReactNode;
  /** What runs now, in a few words. */
  readonly status: string | null;
  readonly dialog: ReactNode;
}

/** Adds the learning plans of the class to simpleclub: choosing them, how far it is, and what came of it. */
export function useClassPlans(offered: boolean, active: boolean): ClassPlans {
  const t = useTexts();
  const toasts = useToast();
  const [wanted, setWanted] = useState(false);
  const [joining, setJoining] = useState(false);
  const [progress, setProgress] = useState<PlanJoinProgress | null>(null);
  useEffect(() => window.api.onPlanJoinProgress(setProgress), []);

  const tell = (result: PlanJoinResult) => {
    const { tone, key, joined, already, open } = planJoinSaid(result);
    const detail = [
      // Where a run breaks off, what was added before stays.
      ...(joined > 0 && key !== 'joined' ? [t('classPlans.said.joined', { count: joined })] : []),
      ...(joined > 0 && already > 0 ? [t('classPlans.already', { count: already })] : []),
      ...(open > 0 && key !== 'signedOut' ? [t('classPlans.open', { count: open })] : []),
    ].join(' · ');
    toasts[tone](t(`classPlans.said.${key}`, { count: joined }), { detail: detail || undefined });
  };
  const join = async (ids: readonly string[]) => {
    if (joining || !offered || !active) return;
    setJoining(true);
    const answer = await window.api.joinClassPlans(ids);
    setJoining(false);
    setProgress(null);
    if (answer.ok) tell(answer.data);
    // Whoever has signed out meanwhile no longer waits for it.
    else if (answer.code !== 'session-changed') toasts.error(t('classPlans.failed'), { detail: errorText(answer) });
  };

  const dialog = (
    <ClassPlanDialog
      open={wanted && offered && active && !joining}
      onClose={() => setWanted(false)}
      onChoose={(ids) => void join(ids)}
    />
  );
  if (!offered) return { button: null, status: null, dialog };
  if (!joining) {
    const button = (
      <BarAction icon="plus" text={t('classPlans.join')} hint={t('classPlans.hint')} onClick={() => setWanted(true)} />
    );
    return { button, status: null, dialog };
  }
  // In the place of the other, it keeps the focus.
  const stop = (
    <BarAction
      icon="stop"
      text={t('classPlans.stop')}
      hint={t('classPlans.waitNote')}
      onClick={() => void window.api.stopClassPlans()}
    />
  );
  const status = progress
    ? t('classPlans.progress', { ...progress, index: progress.index + 1 })
    : t('classPlans.starting');
  return { button: stop, status, dialog };
}

interface BarActionProps {
  readonly icon: IconName;
  readonly text: string;
  readonly hint: string;
  readonly onClick: () => void;
}

/** In a short bar its words would take the room of the area's name. */
function BarAction({ icon, text, hint, onClick }: BarActionProps) {
  const short = useShortTopBar();
  if (short) return <IconButton icon={icon} label={text} title={hint} onClick={onClick} />;
  return (
    <ActionButton type="button" className="btn-sm" title={hint} onClick={onClick}>
      <Icon name={icon} />
      {text}
    </ActionButton>
  );
}
