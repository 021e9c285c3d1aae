/*
 * Draws a decorative sky behind the greeting, hidden from screen readers. The condition chooses
 * the shapes and the phase changes them: a sun becomes a moon at night, and rain adds drops to the
 * clouds.
 */
import { BrandMark } from '../../kit/BrandMark';
import type { Phase } from './dayTime';
import styles from './Scene.module.css';

interface SceneProps {
  readonly condition: 'sun' | 'cloud' | 'rain' | 'none';
  readonly phase: Phase;
}

interface Drop {
  readonly x: number;
  readonly y: number;
}
/**
 * The right-hand drops start lower because the right rain cloud hangs lower, at 92 against 76.
 */
const drops: readonly Drop[] = [44, 72, 100, 150, 178, 206].map((x) => ({ x, y: x > 120 ? 100 : 84 }));

/**
 * Only the start point is absolute, so x and y move the whole shape. The arcs end level with it,
 * 98 units to the right: x 30 spans 30 to 128, above the drops at 44, 72 and 100.
 */
const Cloud = ({ x, y }: Drop) => <path d={`M${x} ${y}a26 26 0 0 1 4-51a44 44 0 0 1 84-9a30 30 0 0 1 10 60z`} />;

/** Weather and time of day in flat shapes, behind the greeting; the panel beside it says the same in words. */
export function Scene({ condition, phase }: SceneProps) {
  // Rain lifts the clouds, from 92 to 76 and from 110 to 92, to make room for the drops.
  const rain = condition === 'rain';
  // The morning sun is larger and centred at 118 of 124 units, as if it were just rising.
  const low = phase === 'morning';
  return (
    <div className={styles.scene} data-phase={phase} aria-hidden>
      <BrandMark className={styles.mark} size={240} />
      <svg className={styles.sky} width="260" height="124" viewBox="0 0 260 124">
        {condition === 'sun' && phase !== 'night' && <circle cx="140" cy={low ? 118 : 64} r={low ? 72 : 44} />}
        {condition === 'sun' && phase === 'night' && <path d="M140 16a46 46 0 1 0 42 66a40 40 0 0 1-42-66z" />}
        {(condition === 'cloud' || rain) && (
          <>
            <Cloud x={30} y={rain ? 76 : 92} />
            <Cloud x={136} y={rain ? 92 : 110} />
          </>
        )}
        {rain &&
          drops.map(({ x, y }) => (
            <rect key={x} x={x} y={y} width="4" height="18" rx="2" transform={`rotate(18 ${x} 90)`} />
          ))}
      </svg>
    </div>
  );
}
