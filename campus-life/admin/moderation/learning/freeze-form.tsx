// stays Chinese: as the tools
import { useEffect, useRef, useState } from 'react'
import type { DatasetMember, DatasetSplit, LearningSample } from '../../../../contracts/moderation'
import { ErrorLine, Field, isFocusLost, runCommand, Select } from '../../../core'
import { StaffPages, type usePages } from '../../staff-list'

/**
 * A chosen sample as the form holds it. The title is for display and is stripped before sending;
 * sampleRevision is the one seen when the sample was picked, and later page reads don't update it.
 */
interface Member extends DatasetMember {
  sampleRevision: number
  title: string
}

/**
 * Enforced by the checkboxes, not by pick: at 200 members the unpicked boxes are disabled, while
 * picked ones stay usable so that the choice can shrink.
 */
const most = 200
/**
 * The keys are the values sent, and their order is that of the options in the form. DatasetView
 * uses the same labels.
 */
export const splits: Record<DatasetSplit, string> = { train: '训练', validation: '验证', test: '冻结测试' }
/**
 * An empty title gets the placeholder too, not just a missing modelInput.
 */
const titleOf = ({ modelInput }: LearningSample) => modelInput?.title || '无标题'

/** Chooses verified samples and keeps those of one story together. */
export function FreezeForm({
  samples: { data, error, isReading },
  pages,
  busy,
  act,
}: {
  samples: {
    data: { items: LearningSample[]; hasMore: boolean } | null
    error: string
    isReading: boolean
  }
  pages: ReturnType<typeof usePages>
  busy: boolean
  /**
   * The caller owns busy and the error text, and runs the command given to it.
   */
  act(command: () => Promise<unknown>): Promise<void>
}) {
  // Stays undefined while there is no data, which the early return below tests; an empty array
  // means a page without verified samples. Filtering comes after paging, so a page can look short
  // or empty although further pages have samples.
  const samples = data?.items.filter(({ status }) => status === 'verified')
  // Holds whole records rather than ids, so picks from other pages survive turning the page.
  const [members, setMembers] = useState<Member[]>([])
  const [name, setName] = useState('')
  const [policyVersion, setPolicyVersion] = useState('')
  /** The choice that somebody has looked through: any change of it has to be looked through again. */
  const [checked, setChecked] = useState<Member[] | null>(null)
  // Compares the array itself, not its contents. Picking, removing and editing each set a new
  // array, which unticks the box without any reset code; changing a group and then changing it
  // back leaves it unticked too. Code that altered members in place would break this.
  const isChecked = members.length > 0 && checked === members

  // Once a list is frozen, the next one begins with its samples.
  const choices = useRef<HTMLFieldSetElement>(null)
  const isFrozen = useRef(false)
  // Has no dependency list because it waits for the render in which busy has ended: inputs in a
  // disabled fieldset can't take focus. The flag lets it act once per frozen list, and focus is
  // moved only if it was lost.
  useEffect(() => {
    if (busy || !isFrozen.current) return
    isFrozen.current = false
    if (isFocusLost()) choices.current!.querySelector('input')?.focus()
  })

  // Removes an earlier entry before adding, so a sample is never listed twice. Each pick starts in
  // its own group and in train: sample s1 gets g_s1, and related samples share a group only once
  // somebody types the same one for them. Unpicking discards those edits.
  function pick(sample: LearningSample, isPicked: boolean) {
    const { sampleId, sampleRevision } = sample
    const rest = members.filter((member) => member.sampleId !== sampleId)
    const member = { sampleId, sampleRevision, title: titleOf(sample), group: `g_${sampleId}` }
    setMembers(isPicked ? [...rest, { ...member, split: 'train' }] : rest)
  }
  const change = (id: string, next: Partial<Member>) =>
    setMembers(members.map((member) => (member.sampleId === id ? { ...member, ...next } : member)))
  const freeze = () =>
    act(async () => {
      const chosen = members.map(({ title: _, ...member }) => member)
      // The literal true is backed by the submit handler, which calls freeze only when isChecked
      // holds. Another caller would have to make the same test.
      const input = { name, policyVersion, groupingConfirmed: true, members: chosen }
      await runCommand('learning.dataset.freeze', input)
      // Comes after the command, so a failure keeps the choice and leaves the focus alone. The
      // name and policy version are kept for the next list.
      isFrozen.current = true
      setMembers([])
    })

  // Has to stay below the hooks, since React needs them called in the same order on each render.
  if (!samples) return <ErrorLine text={error} />

  return (
    <form
      className="ui-stack mod-freeze"
      onSubmit={(event) => {
        event.preventDefault()
        if (isChecked) void freeze()
      }}
    >
      <div className="mod-record-filter">
        <Field
          label="数据集名称"
          required
          maxLength={120}
          disabled={busy}
          value={name}
          onChange={({ target }) => setName(target.value)}
        />
        <Field
          label="规则版本参考"
          required
          maxLength={100}
          disabled={busy}
          value={policyVersion}
          onChange={({ target }) => setPolicyVersion(target.value)}
        />
      </div>
      <StaffPages
        pages={pages}
        next={data?.hasMore}
        isReading={isReading}
        ways={['上一页样本', '下一页样本']}
        here={`样本第 ${pages.number} 页`}
        label="样本分页"
        busy={busy}
      >
        <fieldset ref={choices} className="mod-choices" disabled={busy}>
          <legend>选择已核验样本（本页仅显示当前有效项）</legend>
          {samples.length === 0 && <p className="ui-small ui-soft">本页没有已核验的样本。</p>}
          {samples.map((sample) => {
            // Matched by id because a page read again brings new sample objects, while members
            // keeps its own records.
            const isPicked = members.some(({ sampleId }) => sampleId === sample.sampleId)
            return (
              <label key={sample.sampleId} className="mod-check">
                <input
                  type="checkbox"
                  className="ui-check"
                  checked={isPicked}
                  disabled={!isPicked && members.length >= most}
                  onChange={({ target }) => pick(sample, target.checked)}
                />
                <span>
                  <b>{titleOf(sample)}</b>
                  <small>{sample.modelInput?.body}</small>
                </span>
              </label>
            )
          })}
        </fieldset>
      </StaffPages>
      <p className="ui-small ui-soft">
        {`已选 ${members.length} 条。近似改写、同系列和同事件使用相同分组标识，并放入同一分区。`}
      </p>
      {members.map(({ sampleId, title, group, split }) => (
        <div key={sampleId} className="mod-member">
          <b>{title}</b>
          <Field
            label="分组标识"
            required
            pattern="[A-Za-z0-9_\-]+"
            title="只用字母、数字、“-”和“_”" // the browser says it to whoever writes something else
            maxLength={100}
            disabled={busy}
            value={group}
            onChange={({ target }) => change(sampleId, { group: target.value })}
          />
          <Select
            label="分区"
            value={split}
            disabled={busy}
            onChange={({ target }) => change(sampleId, { split: target.value as DatasetSplit })}
          >
            {Object.entries(splits).map(([value, label]) => (
              <option key={value} value={value}>
                {label}
              </option>
            ))}
          </Select>
          <button
            type="button"
            className="ui-btn is-small is-plain"
            disabled={busy}
            onClick={() => setMembers(members.filter((member) => member.sampleId !== sampleId))}
          >
            移出本批
          </button>
        </div>
      ))}
      <label className="mod-check">
        <input
          type="checkbox"
          className="ui-check"
          checked={isChecked}
          disabled={busy || members.length === 0}
          onChange={({ target }) => setChecked(target.checked ? members : null)}
        />
        <span>已人工核对系列、事件和近似改写的分组隔离</span>
      </label>
      <button type="submit" className="ui-btn is-primary" disabled={busy || !isChecked}>
        冻结内部复核清单
      </button>
    </form>
  )
}
