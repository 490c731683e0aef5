/**
 * What the records of a project say, one under the other, by what stands behind "#":
 *
 *   /ReportSummary/{project}?token={session}                    the freely written reports
 *   /codepage/{ID}?type=项目&passid={project}&token={session}    a page that the project has composed for a QR code
 */
const main = document.querySelector('main')
const [, page, id, search] = /^#\/(\w+)\/([\w-]+)\?(.*)/.exec(location.hash) ?? []
const query = new URLSearchParams(search)

const pages = {
  ReportSummary: () => records(id, 'ProjectMonthly', { where: 'UIType=1', order: 'CreatedTime desc' }),
  codepage: () => records(query.get('passid'), 'ProjectCustomizePhonePage', { where: `ID=GUID("${id}")` })
}

const element = (tag, ...content) => {
  const made = document.createElement(tag)
  made.append(...content)
  return made
}

/** Markup comes from users: only its text is shown. */
function lines(markup) {
  const parsed = new DOMParser().parseFromString(markup, 'text/html')
  return [...parsed.querySelectorAll('h1, h2, h3, p, li, tr')].map(part =>
    element('p', [...(part.cells ?? [part])].map(({ textContent }) => textContent).join(' · '))
  )
}

function article({ Name, CreatedTime, CreatedUserInfo, FormData }) {
  const { UserName } = JSON.parse(CreatedUserInfo || '{}')
  const byline = [UserName, CreatedTime?.slice(0, 10)].filter(Boolean).join(' ')
  return element('article', element('h2', Name ?? ''), element('small', byline), ...lines(FormData ?? ''))
}

async function records(project, kind, asked) {
  const headers = { Authorization: `Bearer ${query.get('token')}` }
  const answer = await fetch(`/api/Pro/${project}/${kind}?${new URLSearchParams(asked)}`, { headers })
  const said = await answer.json()
  return answer.ok ? said.map(article) : [element('p', said.Message)]
}

const shown = (await pages[page]?.()) ?? []
main.replaceChildren(...(shown.length ? shown : [element('p', '暂无数据')]))
