// stays Chinese: staff know the console by these words
import { type FormEvent, useState } from 'react'
import type { ConsoleHelpArticle } from '../../../contracts/console'
import { HELP_CATEGORIES, type HelpArticle } from '../../../contracts/help'
import {
  Drawer,
  ErrorLine,
  Field,
  Modal,
  Select,
  StaffTabs,
  TextArea,
  useLeaveGuard,
  useUnfinished,
} from '../../core'
import { type useConsoleResource, useOwnSaveError } from './use-console-resource'
import { WriteButton } from './write-button'

/**
 * The literal ids from as const give the tab state its type, so an unknown tab won't compile.
 */
const tabs = [
  { id: 'edit', label: '编辑' },
  { id: 'preview', label: '预览' },
] as const

/**
 * The presence of an id tells a stored article from a new one. Only a new one with status
 * 'published' is labelled as being published; a stored one reads '保存修改' whatever its status.
 */
function saveLabel(article: HelpArticle | ConsoleHelpArticle) {
  if ('id' in article) return '保存修改'
  return article.status === 'published' ? '保存并发布' : '保存文章'
}

/** Writes a guide in both languages. What a colleague saved meanwhile is never written over, and nothing gets lost unasked. */
export function ArticleEditor({
  article: opened,
  resource,
  onClose,
}: {
  /**
   * A HelpArticle without an id is a new one; a stored article brings its id and version.
   */
  article: HelpArticle | ConsoleHelpArticle
  resource: ReturnType<typeof useConsoleResource<'help'>>
  onClose(): void
}) {
  // The key holds the id, so stored articles are kept apart from each other, while new ones share
  // the key without an id.
  const [article, setArticle] = useUnfinished(`help ${'id' in opened ? opened.id : ''}`, opened)
  const [tab, setTab] = useState<(typeof tabs)[number]['id']>('edit')
  const [isLeaving, setLeaving] = useState(false)
  const { saving, write } = resource
  const saveError = useOwnSaveError(resource)
  // Compares objects, not words. Each change makes a new object, so typing a letter and deleting
  // it again still counts as a change and leads to the question.
  const isKept = article === opened
  // Leaving by another way follows the same rule as close below: free while nothing was changed,
  // otherwise the question appears.
  useLeaveGuard(
    () => isKept,
    () => setLeaving(true),
  )
  // Three cases: during a write nothing happens, an unchanged article closes at once, and a
  // changed one raises the question. The discard button in that question calls onClose directly,
  // as going through here would only ask again.
  const close = () => saving || (isKept ? onClose() : setLeaving(true))
  // Lays the changed words over the article, so id and version survive every edit and are still
  // there for saving.
  const change = (words: Partial<HelpArticle>) => setArticle({ ...article, ...words })

  async function submit(event: FormEvent) {
    event.preventDefault()
    // The English texts and keywords may be undefined; the defaults make sure that strings are
    // sent.
    const { titleEn = '', bodyEn = '', keywords = '' } = article
    // The version the edit is based on. Opened at version 4, the article is sent with
    // expectedVersion 4, so a colleague's save in between shows as a mismatch. A new article has
    // no version and sends 0.
    const expectedVersion = 'version' in article ? article.version : 0
    const input = { ...article, titleEn, bodyEn, keywords, expectedVersion }
    // Goes to onClose and not to close, which would ask about discarding what has just been saved.
    // After a failed write the editor stays open with its text.
    if (await write('console.help.save', input)) onClose()
  }

  // The preview hides the form instead of removing it, because the save button in the foot reaches
  // it by its id and the browser still checks the required fields. Saving from the preview without
  // a title therefore switches back to the edit tab, where the empty field can be seen. The
  // preview reads the same state as the fields, so it shows unsaved words.
  return (
    <Drawer
      wide
      title={'id' in article ? '编辑帮助文章' : '新增帮助文章'}
      onClose={close}
      foot={
        <>
          <ErrorLine text={saveError} />
          <div className="admin-foot">
            <button type="button" className="ui-btn" disabled={saving} onClick={close}>
              取消
            </button>
            <WriteButton form="help-article" busy={saving} waiting="保存中…">
              {saveLabel(article)}
            </WriteButton>
          </div>
        </>
      }
    >
      <StaffTabs label="文章视图" value={tab} items={tabs} onChange={setTab} />
      {tab === 'preview' && (
        <article className="admin-preview">
          <h3 className="ui-title">{article.title || '文章标题'}</h3>
          <p className="admin-prose">{article.body || '填写正文后可预览'}</p>
          {article.titleEn && (
            <h3 className="ui-title" lang="en">
              {article.titleEn}
            </h3>
          )}
          {article.bodyEn && (
            <p className="admin-prose" lang="en">
              {article.bodyEn}
            </p>
          )}
        </article>
      )}
      <form
        className="admin-form"
        id="help-article"
        hidden={tab === 'preview'}
        onInvalid={() => setTab('edit')} // the browser can't say what is missing in a hidden form
        onSubmit={submit}
      >
        <Field
          label="中文标题"
          required
          maxLength={150}
          value={article.title}
          onChange={({ target }) => change({ title: target.value })}
        />
        <div className="admin-two">
          <Select
            label="分类"
            value={article.category}
            onChange={({ target }) => change({ category: target.value as HelpArticle['category'] })}
          >
            {HELP_CATEGORIES.map((category) => (
              <option key={category}>{category}</option>
            ))}
          </Select>
          <Select
            label="状态"
            value={article.status}
            onChange={({ target }) => change({ status: target.value as HelpArticle['status'] })}
          >
            <option value="draft">草稿</option>
            <option value="published">已发布</option>
            <option value="archived">已归档</option>
          </Select>
        </div>
        <TextArea
          label="中文正文"
          required
          rows={10}
          maxLength={20_000}
          value={article.body}
          onChange={({ target }) => change({ body: target.value })}
        />
        <details className="admin-more">
          <summary>英文内容与关键词</summary>
          <div className="admin-form">
            <Field
              label="英文标题"
              maxLength={150}
              value={article.titleEn}
              onChange={({ target }) => change({ titleEn: target.value })}
            />
            <TextArea
              label="英文正文"
              rows={6}
              maxLength={20_000}
              value={article.bodyEn}
              onChange={({ target }) => change({ bodyEn: target.value })}
            />
            <Field
              label="关键词"
              maxLength={500}
              value={article.keywords}
              onChange={({ target }) => change({ keywords: target.value })}
            />
          </div>
        </details>
      </form>
      {isLeaving && (
        <Modal title="放弃没有保存的内容？" onClose={() => setLeaving(false)}>
          <div className="ui-sheet-foot">
            <button type="button" className="ui-btn is-primary" onClick={() => setLeaving(false)}>
              继续编辑
            </button>
            <button type="button" className="ui-btn is-danger" onClick={onClose}>
              放弃
            </button>
          </div>
        </Modal>
      )}
    </Drawer>
  )
}
