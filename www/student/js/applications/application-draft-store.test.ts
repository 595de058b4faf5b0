import 'fake-indexeddb/auto'
import { expect, test, vi } from 'vitest'
import {
  clearApplicationDrafts,
  deleteApplicationDraft,
  oneByOne,
  readApplicationDrafts,
  writeApplicationDraft,
} from './application-draft-store'
import { emptyForm } from './application-form'

const proof = (id: string) => ({ id, name: `${id}.pdf`, size: 3, file: new File([id], `${id}.pdf`) })
const form = (owner: string, reason: string, ...ids: string[]) => ({
  ...emptyForm('team', owner),
  reason,
  proofs: ids.map(proof),
})

test('a letter writes no file again, and a removed file goes', async () => {
  const put = vi.spyOn(IDBObjectStore.prototype, 'put')
  await writeApplicationDraft(form('lin:a', '', 'one', 'two'))
  expect(put).toHaveBeenCalledTimes(3)
  await writeApplicationDraft(form('lin:a', 'Twice a week', 'one', 'two'))
  expect(put).toHaveBeenCalledTimes(4)
  await writeApplicationDraft(form('lin:a', 'Twice a week', 'two'))
  const [kept] = await readApplicationDrafts('lin:a')
  expect(kept).toMatchObject({ reason: 'Twice a week', proofs: [{ id: 'two', name: 'two.pdf' }] })
  expect(await kept!.proofs[0]!.file!.text()).toBe('two')
})

test('a form is read with the file that was still being prepared', async () => {
  const slow = form('wu:a', 'written meanwhile')
  oneByOne(async () => {
    await new Promise((resolve) => setTimeout(resolve))
    slow.proofs.push(proof('late'))
    writeApplicationDraft(slow)
  })
  expect(await readApplicationDrafts('wu:a')).toMatchObject([{ proofs: [{ id: 'late' }] }])
})

test('in a browser that keeps nothing a form is there as long as the page lives', async () => {
  vi.stubGlobal('IDBKeyRange', undefined)
  const unkept = form('zhao:a', 'written all the same')
  await expect(writeApplicationDraft(unkept)).rejects.toThrow()
  expect(await readApplicationDrafts('zhao:a')).toEqual([unkept])
  vi.unstubAllGlobals()
})

test('a draft goes with its files, alone or with everything of its owner', async () => {
  for (const owner of ['su:a', 'su:b', 'su:c', 'sun:a']) await writeApplicationDraft(form(owner, '', 'one'))
  const keys = () =>
    new Promise<IDBValidKey[]>((resolve) => {
      const opening = indexedDB.open('kolu-application-drafts')
      opening.onsuccess = () => {
        const request = opening.result.transaction('drafts').objectStore('drafts').getAllKeys()
        request.onsuccess = () => resolve(request.result.filter((key) => String(key).startsWith('su')))
      }
    })
  await deleteApplicationDraft('su:a')
  expect(await keys()).toHaveLength(6)
  await clearApplicationDrafts('su')
  expect(await keys()).toEqual(['sun:a', ['sun:a', 'one']])
})
