/*
 * Builds small Word documents out of strings. The helpers return fragments of markup that a caller
 * joins into a body, wordParts wraps that body in the XML parts of the package, and wordOf has
 * zipOf turn the parts into bytes. Pictures are tied together by their position alone: body,
 * relationships and media names all count from 0. Strings go into the markup as they stand, so
 * characters such as & and < must arrive escaped.
 */
import { zipOf, type ZipFile } from './zip';

const office = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships';
const xml = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';
const plainType = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml';

/**
 * The properties are ready-made markup for w:rPr. Preserving space keeps blanks at the edges of
 * the words, so neighbouring runs do not grow together.
 */
export const text = (words: string, properties = ''): string =>
  `<w:r><w:rPr>${properties}</w:rPr><w:t xml:space="preserve">${words}</w:t></w:r>`;
/**
 * The style is a styleId, thus the name without its blank: heading1, not heading 1.
 */
export const paragraph = (content: string, style?: string): string =>
  `<w:p>${style ? `<w:pPr><w:pStyle w:val="${style}"/></w:pPr>` : ''}${content}</w:p>`;
export const table = (rows: readonly (readonly string[])[]): string =>
  `<w:tbl>${rows
    .map((row) => `<w:tr>${row.map((cell) => `<w:tc>${paragraph(text(cell))}</w:tc>`).join('')}</w:tr>`)
    .join('')}</w:tbl>`;
export const inserted = (content: string): string => `<w:ins w:id="1" w:author="A">${content}</w:ins>`;
/**
 * Takes plain words where inserted takes finished runs, because deleted text stands in w:delText
 * instead of w:t.
 */
export const deleted = (words: string): string =>
  `<w:del w:id="2" w:author="A"><w:r><w:delText>${words}</w:delText></w:r></w:del>`;
/** The document's picture of that number, counted from 0. */
export const picture = (index: number, alt: string): string =>
  `<w:r><w:drawing><wp:inline><wp:docPr id="${index + 1}" name="" descr="${alt}"/><a:graphic><a:graphicData><pic:pic><pic:blipFill><a:blip r:embed="img${index}"/></pic:blipFill></pic:pic></a:graphicData></a:graphic></wp:inline></w:drawing></w:r>`;

interface WordOptions {
  /**
   * The order counts: a second picture with the extension png becomes word/media/1.png under the
   * relationship img1, which is what picture(1, alt) embeds.
   */
  readonly pictures?: readonly { readonly extension: string; readonly data: Uint8Array }[];
  readonly mainType?: string;
  /**
   * Appended last and not merged: a name that is used above already gives a second entry of that
   * name.
   */
  readonly extra?: readonly ZipFile[];
}

/** The files of a Word document whose body is made of the parts above. */
export function wordParts(
  body: string,
  { pictures = [], mainType = plainType, extra = [] }: WordOptions = {},
): ZipFile[] {
  // The id loses its blank while w:name keeps it, so 'heading 1' gets the id heading1. Taking out
  // the first blank is enough for these names.
  const styles = ['heading 1', 'heading 2', 'Title']
    .map(
      (name) => `<w:style w:type="paragraph" w:styleId="${name.replace(' ', '')}"><w:name w:val="${name}"/></w:style>`,
    )
    .join('');
  return [
    {
      name: '[Content_Types].xml',
      data: `${xml}<Types xmlns="http://schemas.openxmlformats.org/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Default Extension="xml" ContentType="application/xml"/><Default Extension="png" ContentType="image/png"/><Default Extension="emf" ContentType="image/x-emf"/><Override PartName="/word/document.xml" ContentType="${mainType}"/></Types>`,
    },
    {
      name: '_rels/.rels',
      data: `${xml}<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships"><Relationship Id="rId1" Type="${office}/officeDocument" Target="word/document.xml"/></Relationships>`,
    },
    {
      name: 'word/document.xml',
      data: `${xml}<w:document xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main" xmlns:r="${office}" xmlns:wp="http://schemas.openxmlformats.org/drawingml/2006/wordprocessingDrawing" xmlns:a="http://schemas.openxmlformats.org/drawingml/2006/main" xmlns:pic="http://schemas.openxmlformats.org/drawingml/2006/picture"><w:body>${body}</w:body></w:document>`,
    },
    {
      name: 'word/styles.xml',
      data: `${xml}<w:styles xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main">${styles}</w:styles>`,
    },
    {
      name: 'word/_rels/document.xml.rels',
      data: `${xml}<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships"><Relationship Id="styles" Type="${office}/styles" Target="styles.xml"/>${pictures
        .map(
          ({ extension }, index) =>
            `<Relationship Id="img${index}" Type="${office}/image" Target="media/${index}.${extension}"/>`,
        )
        .join('')}</Relationships>`,
    },
    ...pictures.map(({ extension, data }, index) => ({ name: `word/media/${index}.${extension}`, data })),
    ...extra,
  ];
}

export const wordOf = (body: string, options?: WordOptions): Buffer => zipOf(wordParts(body, options));
