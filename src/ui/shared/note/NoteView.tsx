/*
 * Turns a note's HTML into React Native elements. parseNote gives a tree of elements and texts;
 * draw walks it, gathers inline text into runs and hands block elements to drawBlock, which calls
 * draw again for their content. A Look travels down with the walk and carries the text style and
 * link action that the enclosing elements have built up. Pictures are the one part with state, as
 * their size is known only after loading.
 */
import { createElement, Fragment, memo, type ReactNode, useState } from 'react';
import { Image, StyleSheet, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { useOpenLink } from '@/ui/kit/openLink';
import { faces, useTheme } from '@/ui/kit/theme';
import { type NoteElement, type NoteNode, parseNote } from './noteTree';

const { semiBold: bold, italic, fixedWidth } = faces;
const underlined = { textDecorationLine: 'underline' } as const;
const struck = { textDecorationLine: 'line-through' } as const;
/**
 * The line height grows with the font: heading(20) gives a line height of 27.
 */
const heading = (fontSize: number) => ({ ...bold, fontSize, lineHeight: fontSize * 1.35 });

const textStyles: Readonly<Record<string, TextStyle>> = {
  ...{ b: bold, strong: bold, th: bold, i: italic, em: italic, u: underlined, ins: underlined },
  ...{ s: struck, strike: struck, del: struck, code: fixedWidth, pre: fixedWidth },
  ...{ h1: heading(24), h2: heading(20), h3: heading(17), h4: bold, h5: bold, h6: bold },
  mark: { backgroundColor: 'yellow' },
  a: { ...underlined, color: '#0066cc' },
};

const LINE_COLOR = '#BCCCDC';
/**
 * The minimum height keeps an empty paragraph visible as a blank line.
 */
const paragraph = { minHeight: 19, marginBottom: 4 };
const cell = { flex: 1, padding: 4, borderWidth: StyleSheet.hairlineWidth, borderColor: LINE_COLOR };

/** Every element that takes lines of its own. */
const blockStyles: Readonly<Record<string, ViewStyle>> = {
  ...Object.fromEntries(
    ['p', 'pre', 'table', 'h1', 'h2', 'h3', 'h4', 'h5', 'h6'].map((tag) => [tag, paragraph]),
  ),
  ...Object.fromEntries(['div', 'ul', 'ol', 'li', 'img', 'thead', 'tbody', 'tfoot'].map((tag) => [tag, {}])),
  blockquote: { paddingLeft: 12, borderLeftWidth: 3, borderColor: LINE_COLOR },
  hr: { height: 1, marginVertical: 8, backgroundColor: LINE_COLOR },
  tr: { flexDirection: 'row' },
  td: cell,
  th: cell,
};

/** What an element hands down to the text inside it. */
interface Look {
  readonly style: TextStyle;
  readonly openLink?: () => void;
}

/**
 * Builds the look for an element's content from the look around it. The outer object is copied,
 * not changed, so siblings are not affected.
 */
function getLook({ tag, attributes: { style = '', href } }: NoteElement, outer: Look, open: Open): Look {
  // The colour must follow the start or a semicolon, or the end of "background-color" would match.
  // "background-color:red;color:blue" gives blue here and red on the next line.
  const color = /(?:^|;)\s*color:([^;]+)/.exec(style)?.[1]?.trim();
  const backgroundColor = /background-color:([^;]+)/.exec(style)?.[1]?.trim();
  // Later spreads win: inherited style, then the tag's own, then inline colours. An "a" without
  // href gets no link style, and its text keeps the link action of the element around it, if there
  // is one.
  return {
    style: {
      ...outer.style,
      ...((tag !== 'a' || href) && textStyles[tag]),
      ...(color && { color }),
      ...(backgroundColor && { backgroundColor }),
    },
    openLink: href ? () => open(href) : outer.openLink,
  };
}

type Open = (url: string) => unknown;

/** The parts of a note never change their places, so they need no keys. */
const inOrder = (parts: readonly ReactNode[]) => createElement(Fragment, null, ...parts);

/** Texts that follow each other join into one run of lines; a block ends the run, however deep it lies. */
function draw(nodes: readonly NoteNode[], outer: Look, open: Open): ReactNode {
  // Finished blocks in reading order. run holds the inline pieces that have not yet been closed
  // into a block.
  const blocks: ReactNode[] = [];
  let run: ReactNode[] = [];
  // Wraps the gathered pieces in one Text so that they flow as one paragraph. An empty run adds
  // nothing, so two blocks in a row get no blank line between them.
  function endRun() {
    if (run.length > 0) blocks.push(<Text style={outer.style}>{inOrder(run)}</Text>);
    run = [];
  }
  function addText(text: string, { style, openLink }: Look) {
    // A lone blank at the start of a run is mostly the white space between two block tags; drawn,
    // it would make an empty line.
    if (run.length === 0 && text === ' ') return;
    run.push(
      <Text style={style} role={openLink && 'link'} onPress={openLink}>
        {text}
      </Text>,
    );
  }
  // Inline elements leave no node of their own. They change the look and feed their children into
  // the same run, which is how a nested block can end it: 'a<b>b<p>c</p></b>d' becomes a run of a
  // and b, the paragraph c, then a run of d.
  function add(node: NoteNode, look: Look) {
    if (typeof node === 'string') return addText(node, look);
    if (node.tag === 'br') return addText('\n', look);
    const own = getLook(node, look, open);
    // Tags such as div and li have an empty style object, which is still truthy and so counts as a
    // block.
    if (blockStyles[node.tag]) {
      endRun();
      blocks.push(drawBlock(node, own, open));
    } else for (const child of node.children) add(child, own);
  }
  for (const node of nodes) add(node, outer);
  endRun();
  return inOrder(blocks);
}

/**
 * Pictures and lists have their own layout; other blocks are a styled View around their drawn
 * children. The look goes along, so text in a block inside a link stays pressable.
 */
function drawBlock({ tag, attributes, children }: NoteElement, look: Look, open: Open): ReactNode {
  if (tag === 'img') return <Picture uri={attributes.src ?? ''} label={attributes.alt} />;
  if (tag !== 'ul' && tag !== 'ol') return <View style={blockStyles[tag]}>{draw(children, look, open)}</View>;
  // A start of "3" numbers the items 3., 4. and so on. A missing or unreadable start becomes NaN
  // and then 1.
  let number = Number(attributes.start) || 1;
  const items = children.map((child) => {
    // White space between items arrives as a single blank and would otherwise take a row.
    if (child === ' ') return null;
    const isItem = typeof child !== 'string' && child.tag === 'li';
    // Just li elements get a marker and use up a number; other content is indented like an item
    // without one.
    const marker = isItem && (tag === 'ol' ? `${number++}.` : '•');
    return createElement(
      View,
      { style: styles.item },
      <Text style={[look.style, styles.marker]}>{marker}</Text>,
      <View style={styles.itemBody}>{draw([child], look, open)}</View>,
    );
  });
  return inOrder(items);
}

function Picture({ uri, label }: { readonly uri: string; readonly label: string | undefined }) {
  // Starts as a one-point square, so that the image is mounted and can load. A loaded picture of
  // 800 by 400 then gets width 800 and ratio 2, and maxWidth shrinks it to the space there is.
  const [size, setSize] = useState({ width: 1, aspectRatio: 1 });
  // Comes after useState, as hooks may not be skipped. Addresses that are neither http(s) nor an
  // image data address draw nothing.
  if (!/^(?:https?:\/\/|data:image\/)/i.test(uri)) return null;
  const measure = () =>
    Image.getSize(
      uri,
      (width, height) => height > 0 && setSize({ width, aspectRatio: width / height }),
      // It stays a dot, like one that never loads.
      () => {},
    );
  return <Image source={{ uri }} aria-label={label} onLoad={measure} style={[styles.picture, size]} />;
}

/** A note's HTML, read-only. It is drawn with the app's own elements, so nothing in it can run. */
export const NoteView = memo(function NoteView({ html }: { readonly html: string }) {
  const { palette, typography } = useTheme();
  const open = useOpenLink();
  // The starting look has no openLink, so text outside links does not react to presses.
  const style = { ...typography.normal14px, color: palette.neutralShare1.main };
  return <View>{draw(parseNote(html), { style }, open)}</View>;
});

const styles = StyleSheet.create({
  item: { flexDirection: 'row' },
  marker: { minWidth: 20, paddingRight: 4 },
  itemBody: { flex: 1 },
  picture: { maxWidth: '100%', marginVertical: 4 },
});
