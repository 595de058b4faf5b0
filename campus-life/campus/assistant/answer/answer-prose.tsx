/*
 * Turns an answer's text into React elements in two steps: parseAnswerBlocks cuts it into blocks,
 * then parseInline cuts each block's text into pieces, except code, which is shown as it is.
 * Memoised components at both steps skip what hasn't changed, which matters while the text grows.
 * Sources travel down with the text, because a citation becomes a button only if its number
 * matches one of them. A press on it goes up through the ShowSource context to whoever provides
 * it.
 */
import { createContext, memo, useContext, useRef, useState } from 'react'
import { Link } from 'react-router'
import type { AnswerSource } from '../../../../contracts/assistant'
import { OutwardLink, structuralShare, translate, translateTemplate, useUiLanguage } from '../../../core'
import { type AnswerBlock, parseAnswerBlocks } from './blocks'
import { parseInline, safeAnswerLink } from './inline'
import { numberOf } from './numbers'
import '../assistant.css'

/** Shows where a sentence comes from. */
export const ShowSource = createContext<(number: number) => void>(() => {})

interface Cited {
  sources: AnswerSource[]
}

/** An answer as reading text. While it grows, only the piece that changed is drawn again. */
export function AnswerProse({ body, sources }: Cited & { body: string }) {
  // Each parse makes new objects, so memo on Block would never skip any. Comparing with the blocks
  // of the last render lets equal ones keep their identity.
  const last = useRef<AnswerBlock[]>([])
  const blocks = structuralShare(last.current, parseAnswerBlocks(body)) as AnswerBlock[]
  last.current = blocks
  // Pieces are only ever added at the end, so their places name them.
  return blocks.map((block, index) => <Block key={index} block={block} sources={sources} />)
}

/**
 * The skip also needs the same sources array; a fresh one on each render would redraw every block.
 */
const Block = memo(({ block, sources }: Cited & { block: AnswerBlock }) => {
  const inline = (text: string) => <AnswerInline text={text} sources={sources} />
  switch (block.type) {
    case 'heading':
      return block.level === 1 ? <h3>{inline(block.text)}</h3> : <h4>{inline(block.text)}</h4>
    case 'code':
      return <AnswerCodeBlock language={block.language} text={block.text} />
    case 'quote':
      return <blockquote>{inline(block.text)}</blockquote>
    case 'paragraph':
      return <p>{inline(block.text)}</p>
    case 'list': {
      const items = block.items.map((item, index) => <li key={index}>{inline(item)}</li>)
      return block.ordered ? <ol>{items}</ol> : <ul>{items}</ul>
    }
    case 'table':
      return <AnswerTable rows={block.rows} sources={sources} />
  }
})

/**
 * The head sets the width of the body: under two head cells, the row ['1'] is filled up to '1' and
 * '', while ['1', '2', '3'] loses its '3'.
 */
function AnswerTable({ rows: [head = [], ...rows], sources }: Cited & { rows: string[][] }) {
  useUiLanguage()
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it sideways
    <div className="ai-table" role="region" aria-label={translate('回答中的表格')} tabIndex={0}>
      <table>
        <thead>
          <tr>
            {head.map((cell, index) => (
              <th key={index} scope="col">
                <AnswerInline text={cell} sources={sources} />
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map((row, index) => (
            <tr key={index}>
              {head.map((_, column) => (
                <td key={column}>
                  <AnswerInline text={row[column] ?? ''} sources={sources} />
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  )
}

const AnswerInline = memo(({ text, sources }: Cited & { text: string }) =>
  parseInline(text).map((piece, index) => {
    switch (piece.type) {
      case 'bold':
        return <strong key={index}>{piece.text}</strong>
      case 'code':
        return <code key={index}>{piece.text}</code>
      case 'link':
        return <AnswerLink key={index} label={piece.text} target={safeAnswerLink(piece.target)} />
      case 'citation': {
        // Matches by number, not by place: with references 3 and 5, [5] finds the second source. A
        // number without a source stays as the text '[5]'.
        const source = sources.find((one, place) => numberOf(one, place) === piece.number)
        return source ? <Citation key={index} number={piece.number} title={source.title} /> : piece.text
      }
      default:
        return piece.text
    }
  }),
)

function AnswerLink({ label, target }: { label: string; target: string | undefined }) {
  // The link didn't pass safeAnswerLink, so the words stay but lead nowhere.
  if (!target) return label
  // A target that passed starts with '/' only if it is a page under /v2; the others are full https
  // addresses.
  return target.startsWith('/') ? (
    <Link to={target}>{label}</Link>
  ) : (
    <OutwardLink to={target}>{label}</OutwardLink>
  )
}

function Citation({ number, title }: { number: number; title: string }) {
  useUiLanguage()
  const show = useContext(ShowSource)
  const label = translateTemplate`查看来源 ${number}：${title}`
  return (
    <button type="button" className="ai-cite" aria-label={label} onClick={() => show(number)}>
      {number}
    </button>
  )
}

function AnswerCodeBlock({ text, language }: { text: string; language: string }) {
  useUiLanguage()
  // Kept untranslated and translated when drawn, so it follows a change of language.
  const [label, setLabel] = useState('复制代码')
  const copy = () =>
    navigator.clipboard.writeText(text).then(
      () => setLabel('已复制'),
      () => setLabel('复制失败，请选择文字复制'),
    )
  return (
    <div className="ai-code">
      <header>
        <span>{language || 'text'}</span>
        <button type="button" onClick={() => void copy()}>
          {translate(label)}
        </button>
      </header>
      <pre>
        <code>{text}</code>
      </pre>
    </div>
  )
}
