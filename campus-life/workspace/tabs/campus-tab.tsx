/*
 * Shows the campus's clubs, which can be followed, and the reader's earlier questions with their
 * answers. Applying for a club, asking a question and complaining about an answer go through
 * console forms. An answer is drawn in two parts: the prose without citations, then its sources as
 * plain lines with addresses made legible.
 */
import { Suspense } from 'react'
import { AnswerProse } from '../../campus'
import { entitiesOf } from '../../core'
import { reason } from '../forms/console-form'
import { useConsole } from '../frame/console'
import { Button, Toggle } from '../rows/buttons'
import { EntityRows, Head, Row, Section, Toolbar } from '../rows/rows'

/** The sources stand below the answer, so its numbers lead nowhere. */
const noCitations: [] = []

/**
 * Makes percent-encoded addresses legible: `%E4%B8%AD` becomes 中. `decodeURI` throws on a broken
 * sequence, such as the lone percent sign in `100%`, and the text is then shown as it came, so one
 * bad source cannot take down the page. Characters with a role in an address, such as an encoded
 * slash, stay encoded.
 */
function readable(address: string) {
  try {
    return decodeURI(address)
  } catch {
    return address
  }
}

export function CampusTab() {
  const { workspace, openConsoleForm } = useConsole()
  const apply = () =>
    openConsoleForm('申请社团入驻', 'organization.apply', [
      { key: 'name', label: '社团名称' },
      { key: 'description', label: '介绍', type: 'textarea' },
      { key: 'category', label: '类别' },
      { key: 'contact', label: '官方联系方式' },
    ])
  // The question goes out through the form; answers are read from the workspace and listed below.
  const ask = () =>
    openConsoleForm('向校园知识提问', 'knowledge.ask', [{ key: 'question', label: '问题', type: 'textarea' }])

  // Sources are drawn after a check that they are an array, so an answer without them shows its
  // prose alone. They are keyed by position because the same title and address may occur twice.
  // Feedback passes the answer's id as `answerId`, since the feedback is a record of its own. The
  // prose has its own Suspense boundary, so the question and the sources show while it loads.
  return (
    <>
      <Toolbar>
        <Button primary onPress={apply}>
          申请社团入驻
        </Button>
        <Button onPress={ask}>校园问答</Button>
      </Toolbar>
      <EntityRows of={entitiesOf(workspace, 'organization')}>
        {(organization) => (
          <Row
            key={organization.id}
            acts={
              <Toggle id={organization.id} kind="follow">
                关注
              </Toggle>
            }
          >
            <Head of={organization} />
            <p>{organization.data.description}</p>
            {organization.data.contact && <small>{organization.data.contact}</small>}
          </Row>
        )}
      </EntityRows>
      <Section title="我的问答">
        <EntityRows of={entitiesOf(workspace, 'answer')}>
          {({ id, data: { question, body, sources } }) => (
            <Row
              key={id}
              acts={
                <Button
                  onPress={() =>
                    openConsoleForm('反馈回答问题', 'feedback.create', [reason], { answerId: id })
                  }
                >
                  反馈
                </Button>
              }
            >
              <h3>{question}</h3>
              <div className="ai-answer">
                <Suspense fallback={null}>
                  <AnswerProse body={body} sources={noCitations} />
                </Suspense>
              </div>
              {Array.isArray(sources) &&
                sources.map(({ title, source }, index) => (
                  <small key={index}>
                    {title} · {readable(source)}
                  </small>
                ))}
            </Row>
          )}
        </EntityRows>
      </Section>
    </>
  )
}
