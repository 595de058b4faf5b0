/*
 * Shows how to begin, then questions whose answers fold out. A single state value holds the index
 * of the open answer, so opening one closes the other, and the icon, `aria-expanded` and `hidden`
 * all follow from it.
 */
import { useState } from 'react'
import { English, Glyph } from './pieces'

/**
 * The question text is the React key, so no two entries may share it.
 */
const questions = [
  {
    question: '怎样开始使用？',
    answer: '打开网页版，用自己的账号登录就可以了。手机、平板和电脑都在浏览器里使用。',
  },
  {
    question: '怎样放到手机主屏幕？',
    answer:
      '在 iPhone 和 iPad 上，从浏览器的分享菜单里选择添加到主屏幕；在 Android 上，从浏览器菜单里选择添加到主屏幕或安装。不同设备和浏览器的选项会有些不一样。',
  },
  {
    question: '这里看到的是真实界面吗？',
    answer: '是的，都截取自网页版。活动、队伍和个人内容每天都在变，请以登录后看到的为准。',
  },
]

export function Practical() {
  // Undefined equals no index, so the answers start folded. With answer 1 open, its own button
  // sets undefined again, while the button of entry 2 sets 2.
  const [open, setOpen] = useState<number>()
  return (
    <section className="practical" aria-label="开始使用与常见问题">
      <div className="practical-title">
        <English>GOOD TO KNOW</English>
        <h2>怎么开始</h2>
        <p>
          在浏览器里打开就能用，
          <br />
          也可以放到手机主屏幕上。
        </p>
      </div>
      <div className="faq">
        {questions.map(({ question, answer }, index) => (
          <div key={question}>
            <h3>
              <button
                type="button"
                aria-expanded={index === open}
                aria-controls={`answer-${index}`}
                onClick={() => setOpen(index === open ? undefined : index)}
              >
                {question}
                <Glyph shape={index === open ? 'minus' : 'plus'} />
              </button>
            </h3>
            <p id={`answer-${index}`} hidden={index !== open}>
              {answer}
            </p>
          </div>
        ))}
      </div>
    </section>
  )
}
