/** For pages that open over a model. The page that shows them sends their requests. */
const session = new Promise(done => {
  addEventListener('message', ({ origin, data }) => {
    if (origin === location.origin && data.session) done(data.session)
  })
})
parent.postMessage('session', location.origin)

export const query = new URLSearchParams(location.search)

export function element(tag, ...content) {
  const made = document.createElement(tag)
  made.append(...content)
  return made
}

/** Shows what comes of an answer of the server, or why there is none. */
export async function show(path, build) {
  const { token } = await session
  const answer = await fetch(path, { headers: { Authorization: `Bearer ${token}` } })
  const said = await answer.json()
  document.querySelector('main').replaceChildren(...(answer.ok ? build(said) : [element('p', said.Message)]))
}
