/*
 * Offers operators two ways to bring material in, importing a school mail and adding knowledge.
 * Both buttons just open a console form; the action named there does the work once the form is
 * sent.
 */
import { choices } from '../forms/console-form'
import { useConsole } from '../frame/console'
import { Button } from '../rows/buttons'
import { Toolbar } from '../rows/rows'
import { knowledgeFields } from './knowledge-fields'

/** What operators bring in. */
export function StaffTools() {
  const { openConsoleForm } = useConsole()
  // The cover and the revision mark may be left out. The mark is for a mail that corrects an
  // earlier one, whose card in `Intake` then does not offer the correction form.
  const bringMail = () =>
    openConsoleForm('导入学校邮件', 'mail.import', [
      { key: 'messageId', label: '邮件唯一标识' },
      { key: 'subject', label: '邮件主题' },
      { key: 'sender', label: '来源发件方' },
      { key: 'body', label: '邮件正文（沿用显式活动字段识别）', type: 'textarea' },
      { key: 'cover', label: '活动相关附件封面', type: 'image', optional: true },
      { key: 'revision', label: '这是更正邮件，先核对并关联原活动', type: 'checkbox', optional: true },
    ])
  // No id is passed, unlike in the edit form of `KnowledgeRow`, which uses the same action.
  const addKnowledge = () =>
    openConsoleForm('维护知识', 'knowledge.save', [
      ...knowledgeFields('关键词（逗号分隔）'),
      { key: 'status', label: '状态', type: 'select', options: choices(['draft', 'published']) },
    ])
  return (
    <Toolbar>
      <Button primary onPress={bringMail}>
        邮件转活动
      </Button>
      <Button onPress={addKnowledge}>新增知识</Button>
    </Toolbar>
  )
}
