/** Helpers for pages that open over a model. The page that embeds them sends its session. */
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

/** Fetches data and renders it with `build`. If the server rejects the request, its message is shown instead. */
export async function show(path, build) {
  const { token } = await session
  const response = await fetch(path, { headers: { Authorization: `Bearer ${token}` } })
  const data = await response.json()
  document.querySelector('main').replaceChildren(...(response.ok ? build(data) : [element('p', data.Message)]))
}
