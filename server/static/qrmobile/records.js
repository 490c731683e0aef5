/** What the freely written reports of a project say, one under the other: /QRmobile/#/ReportSummary/{project}?token={session} */
const main = document.querySelector('main')
const [, project, token] = /^#\/ReportSummary\/([\w-]+)\?token=([^&]*)/.exec(location.hash) ?? []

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
  const { UserName } = JSON.parse(CreatedUserInfo)
  return element('article', element('h2', Name), element('small', `${UserName} ${CreatedTime.slice(0, 10)}`), ...lines(FormData))
}

async function reports() {
  const query = new URLSearchParams({ where: 'UIType=1', order: 'CreatedTime desc' })
  const answer = await fetch(`/api/Pro/${project}/ProjectMonthly?${query}`, { headers: { Authorization: `Bearer ${token}` } })
  const said = await answer.json()
  return answer.ok ? said.map(article) : [element('p', said.Message)]
}

const shown = project ? await reports() : []
main.replaceChildren(...(shown.length ? shown : [element('p', '暂无数据')]))
