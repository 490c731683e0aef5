/** Opens a package by its URL, or from a local folder, whose files are uploaded to the test server first. */
const view = (model: string): void => {
  location.href = `./?${new URLSearchParams({ model })}`
}
const form = (id: string, submit: () => unknown): void =>
  document.getElementById(id)?.addEventListener('submit', event => {
    event.preventDefault()
    submit()
  })

form('address', () => view((document.getElementById('model') as HTMLInputElement).value))
form('files', async () => {
  const files = [...((document.getElementById('folder') as HTMLInputElement).files ?? [])]
  const urlOf = ({ webkitRelativePath }: File) => `/models/${webkitRelativePath.split('/').map(encodeURIComponent).join('/')}`
  await Promise.all(files.map(file => fetch(urlOf(file), { method: 'PUT', body: file })))
  const name = encodeURIComponent(files[0]?.webkitRelativePath.split('/')[0] ?? '')
  view(`/models/${name}/${name}.json`)
})
