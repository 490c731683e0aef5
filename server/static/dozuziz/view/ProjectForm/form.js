/** A form as it was filled in. */
import { element, query, show } from '../records.js'

const kept = new Set(['TABLE', 'TR', 'TH', 'TD', 'P', 'H1', 'H2', 'H3', 'UL', 'OL', 'LI', 'B', 'STRONG'])

/** Markup comes from users: its text is shown in the same tables and paragraphs, and nothing else of it. */
function plain(node) {
  if (node.nodeType === Node.TEXT_NODE) return [node.data]
  const content = [...node.childNodes].flatMap(plain)
  if (!kept.has(node.nodeName)) return /^(SCRIPT|STYLE)$/.test(node.nodeName) ? [] : content
  const copy = element(node.nodeName, ...content)
  if (node.colSpan > 1) copy.colSpan = node.colSpan
  return [copy]
}

await show(`/api/Pro/${query.get('ProjectID')}/ProjectForm/${query.get('ID')}`, ({ Name, FormData }) => [
  element('h2', Name),
  ...plain(new DOMParser().parseFromString(FormData ?? '', 'text/html').body)
])
