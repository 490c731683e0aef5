const escaped = (text: string): string => text.replaceAll(/[&<>"']/g, sign => `&#${sign.charCodeAt(0)};`)

/** Returns the document of a notice, with its issues inserted at the placeholder. */
export function withIssues(html: string, issues: readonly { Title?: string | null }[] = []): string {
  const list = issues.map(({ Title }, i) => `<p>${i + 1}、${escaped(Title ?? '')}</p>`).join('')
  return html.replaceAll('{安全任务}', () => list)
}
