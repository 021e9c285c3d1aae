import { Icon } from './Icon';
import './RowAction.css';
import { Spinner } from './Spinner';

interface RowActionProps {
  readonly label: string;
  readonly busy?: boolean | undefined;
}

/** Says at a row's end what a press does; it shows with the pointer or the keyboard on the row. */
export const RowAction = ({ label, busy = false }: RowActionProps) => (
  <span className="row-action">
    {busy && <Spinner />}
    {label}
    {!busy && <Icon name="arrow" size={13} />}
  </span>
);
