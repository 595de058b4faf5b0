/*
 * Lists the campus offices, narrowed by a category chip and by typed words. `CampusDirectory`
 * holds both choices and passes them to `searchServiceOffices` on each render, so the result is
 * never stored and cannot fall behind them. Each office found becomes an `OfficeCard`; if there is
 * none, a status line says so.
 */
import { useState } from 'react'
import { CAMPUS_SERVICE_OFFICES, type ServiceOffice } from '../../../contracts/service-offices'
import { Icon, icons, OutwardLink, translate, useUiLanguage } from '../../core'
import { WordSearch } from '../word-search'
import { searchServiceOffices } from './search-offices'
import '../campus.css'
import './offices.css'

/**
 * Keyed by office id. A new office in the table needs an entry here too: with string keys the
 * compiler does not notice a missing one, and the card asserts that it exists.
 */
const officeIcons: Record<string, string> = {
  sao: icons.users,
  ar: icons.cap,
  itsc: icons.wifi,
  emo: icons.tool,
  lrc: icons.book,
  fo: icons.bill,
  mheo: icons.cross,
}

/**
 * One chip for each office's category, after the one for all. The names serve as React keys, so no
 * two offices may share a category.
 */
const categories = ['全部', ...CAMPUS_SERVICE_OFFICES.map(({ category }) => category)]

/** Where to get things done on campus, narrowed by kind and by words. */
export function CampusDirectory() {
  useUiLanguage()
  const [words, setWords] = useState('')
  // Holds the Chinese name as it stands in the table, and only the chip's label is translated,
  // because the search compares it with the office's own category. The first value must match the
  // word that the search takes for "no category".
  const [category, setCategory] = useState('全部')
  // Both conditions apply together: switching the chip keeps the typed words, and clearing the
  // words keeps the chip.
  const found = searchServiceOffices(words, category)

  return (
    <section className="campus-page" aria-label={translate('办事部门与联系方式')}>
      <WordSearch
        label={translate('搜索事项、部门或电话')}
        clearLabel={translate('清除搜索')}
        words={words}
        onWords={setWords}
      />
      <nav className="ui-chips office-kinds" aria-label={translate('办事分类')}>
        {categories.map((name) => (
          <button
            key={name}
            type="button"
            className="ui-chip"
            aria-pressed={name === category}
            onClick={() => setCategory(name)}
          >
            {translate(name)}
          </button>
        ))}
      </nav>
      {found.length > 0 ? (
        <div className="office-list">
          {found.map((office) => (
            <OfficeCard key={office.id} office={office} />
          ))}
        </div>
      ) : (
        <p className="ui-empty" role="status">
          {translate('没有匹配的办事部门，请试试其他事项或部门名称。')}
        </p>
      )}
    </section>
  )
}

function OfficeCard({ office }: { office: ServiceOffice }) {
  // Name and tasks are printed untranslated, while the labels follow the language. Only the
  // location has a fallback for an empty value.
  const { id, name, tasks, phone, location, email, source } = office
  return (
    <article className="office">
      <header>
        <Icon of={officeIcons[id]!} />
        <div>
          <h2>{name}</h2>
          <p className="bits">
            {tasks.map((task) => (
              <span key={task}>{task}</span>
            ))}
          </p>
        </div>
      </header>
      <dl>
        <div>
          <dt>{translate('电话')}</dt>
          <dd>
            <a href={`tel:${phone}`}>{phone}</a>
          </dd>
        </div>
        <div>
          <dt>{translate('地点')}</dt>
          <dd>{location || translate('办公地点请先电话确认')}</dd>
        </div>
        <div>
          <dt>{translate('邮箱')}</dt>
          <dd>
            <a href={`mailto:${email}`}>{email}</a>
          </dd>
        </div>
      </dl>
      <OutwardLink className="ui-way" to={source}>
        {translate('官方联系信息')}
        <Icon of={icons.external} />
      </OutwardLink>
    </article>
  )
}
