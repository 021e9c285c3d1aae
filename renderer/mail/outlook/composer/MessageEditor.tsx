import {
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useState,
  type ClipboardEvent,
  type DragEvent,
  type RefObject,
} from 'react';
import { classWords } from '../../../kit/classWords';
import { useTexts } from '../../../kit/texts/texts';
import { useToast } from '../../../kit/useToast';
import mailStyles from '../MailHtml.module.css';
import { safeMailLink } from '../safeEditorHtml';
import * as editing from './editing';
import { FormatBar, type FormatCommand } from './FormatBar';
import { LinkDialog } from './LinkDialog';
import styles from './OutlookComposer.module.css';

interface MessageEditorProps {
  readonly editor: RefObject<HTMLDivElement | null>;
  /** The id of what is said with its name. */
  readonly describedBy: string;
  /** The text as it was given; what is written here comes back through `onText`. */
  readonly html: string;
  /** Rises when there is another text to show. */
  readonly given: number;
  readonly readOnly: boolean;
  /** Whether one writes here first; asked when the editor comes up. */
  readonly autoFocus: boolean;
  /** Where somebody wrote when the editor was last there. */
  readonly place: editing.Place;
  readonly onEdit: () => void;
  /** Gets what reads the text; answers the function that ends it. */
  readonly onText: (read: () => string) => () => void;
  readonly onFiles: (files: readonly File[]) => void;
}

const formatNames = Object.keys(editing.formats) as editing.Format[];

/** Writes text with a little form: what a mail may hold here, and nothing more. */
export function MessageEditor(props: MessageEditorProps) {
  const { editor, describedBy, html, given, readOnly, autoFocus, place, onEdit, onText, onFiles } = props;
  const t = useTexts();
  const toasts = useToast();
  const [on, setOn] = useState<ReadonlySet<editing.Format>>(new Set());
  const [linking, setLinking] = useState(false);

  const show = useEffectEvent((element: HTMLElement) => {
    element.innerHTML = editing.shown(html);
  });
  useEffect(() => {
    if (editor.current) show(editor.current);
  }, [editor, given]);
  const offer = useEffectEvent((element: HTMLElement) => {
    const end = onText(() => editing.written(element));
    return () => {
      place.leave(element);
      end();
    };
  });
  useLayoutEffect(() => (editor.current ? offer(editor.current) : undefined), [editor]);
  const begin = useEffectEvent(() => {
    if (!editor.current) return;
    place.comeBack(editor.current);
    if (autoFocus) editor.current.focus({ preventScroll: true });
  });
  useEffect(() => begin(), []);

  useEffect(() => {
    const follow = () => {
      if (editor.current && place.note(editor.current)) setOn(new Set(formatNames.filter(editing.isOn)));
    };
    document.addEventListener('selectionchange', follow);
    return () => document.removeEventListener('selectionchange', follow);
  }, [editor, place]);

  const withEditor = (change: (element: HTMLElement) => void) => {
    const element = editor.current;
    if (!element || readOnly) return;
    place.restore(element);
    change(element);
    setOn(new Set(formatNames.filter(editing.isOn)));
    onEdit();
  };
  const run = (command: FormatCommand) => {
    switch (command.kind) {
      case 'link':
        setLinking(true);
        break;
      case 'clear':
        withEditor(editing.clearFormat);
        break;
      case 'colour':
        withEditor(() => editing.colour(command.value));
        break;
      case 'format':
        withEditor(() => editing.toggle(command.format));
    }
  };
  const addLink = (address: string | null) => {
    setLinking(false);
    const link = safeMailLink(address);
    // The closing dialog gives the focus back first.
    requestAnimationFrame(() => {
      if (link !== undefined) withEditor(() => editing.link(link));
      else if (editor.current) place.restore(editor.current);
    });
  };

  const paste = (event: ClipboardEvent) => {
    event.preventDefault();
    if (readOnly) return;
    const { files } = event.clipboardData;
    const html = event.clipboardData.getData('text/html');
    const text = event.clipboardData.getData('text/plain');
    const content = html ? editing.pasted(html) : '';
    // Programs add a picture of the text that they hand over: it stands for nothing else.
    if (/<img\b/i.test(html) || (!html && !text && files.length > 0)) toasts.info(t('outlook.onlyText'));
    if (content) editing.insertHtml(content);
    else if (text && !html) editing.insertText(text);
    else return;
    onEdit();
  };
  const hasFiles = ({ dataTransfer }: DragEvent): boolean => dataTransfer.types.includes('Files');
  const drop = (event: DragEvent) => {
    if (!hasFiles(event)) {
      // A text brings the focus along, and has a place of its own.
      place.forget();
      return;
    }
    event.preventDefault();
    if (!readOnly) onFiles([...event.dataTransfer.files]);
  };

  return (
    <>
      <div
        ref={editor}
        className={classWords(mailStyles.written, styles.text)}
        role="textbox"
        aria-multiline
        aria-label={t('outlook.body')}
        aria-describedby={describedBy}
        aria-readonly={readOnly}
        contentEditable={!readOnly}
        // What is locked can still be selected and copied.
        tabIndex={0}
        lang="de"
        spellCheck
        // What was marked before would be written over.
        onMouseDown={({ currentTarget }) => {
          if (document.activeElement !== currentTarget) place.forget();
        }}
        onFocus={({ currentTarget }) => {
          // The dialog gives the focus back as it closes, and its link belongs to what is marked.
          if (linking) place.restore(currentTarget);
          else place.resume(currentTarget);
        }}
        // The browser tells too late where somebody wrote last, and nothing when they press where the caret stands.
        onBlur={({ currentTarget }) => place.pause(currentTarget)}
        onInput={onEdit}
        onPaste={paste}
        onDragOver={(event) => {
          if (hasFiles(event)) event.preventDefault();
        }}
        onDrop={drop}
      />
      {/* It stands above the text; the keyboard comes from the subject to the text first. */}
      <FormatBar on={on} disabled={readOnly} onCommand={run} />
      <LinkDialog open={linking} onDone={addLink} />
    </>
  );
}
