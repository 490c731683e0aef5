const escaped = (text: string): string => text.replaceAll(/[&<>"']/g, sign => `&#${sign.charCodeAt(0)};`)

/** The document of a notice with its issues in the place that it keeps for them. */
export function withIssues(html: string, issues: readonly { Title?: string | null }[] = []): string {
  const list = issues.map(({ Title }, i) => `<p>${i + 1}、${escaped(Title ?? '')}</p>`).join('')
  return html.replaceAll('{安全任务}', () => list)
}
