import { useEffect, useState, type ComponentType } from 'react';

/**
 * A component whose code loads when it is first drawn. It appears as soon as it is there, while React's own `lazy` holds
 * back what comes within 300 ms.
 */
export function onDemand<Props extends object>(load: () => Promise<ComponentType<Props>>): ComponentType<Props> {
  return function OnDemand(props: Props) {
    const [Part, setPart] = useState<ComponentType<Props> | null>(null);
    useEffect(() => {
      load().then(
        (part) => setPart(() => part),
        (reason: unknown) =>
          setPart(() => {
            // Thrown while drawing, where the boundary around it is told.
            throw reason;
          }),
      );
    }, []);
    return Part && <Part {...props} />;
  };
}
