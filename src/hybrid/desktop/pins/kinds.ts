/** The types of records that the desktop pins to the model, with the details that are only shown there. */
import type { AnyRecord } from '@/api/endpoint'
import { getCodeTags, getFlowParticipants, getFlows, getPinnedRecord } from '@/api/ModelDesk'
import { getPinned } from '@/api/ModelViewer'
import { parseList } from '@/entities/json'
import { contractSum } from '@/entities/tender'
import { where } from '@/utils/where'
import { captionOf, created, creator } from '../../panels/lines'
import { contractList, type PinKind, pinKinds } from '../../panels/pinKinds'
import type { SelectedElement } from '../../scene/elements'
import { bidDetails, changeDetails, codeDetails, contractDetails, drawingDetails, formDetails, issueDetails } from './details'
import type { DeskKind } from './panel'

/**
 * The list is fixed when `deskKinds` is built; the project and the ID follow when a record is
 * opened.
 */
const detailsOf = (list: string) => (ProjectID: string, ID: string) => getPinnedRecord({ ProjectID, list, ID })

/** Loads an issue with its history. */
async function issue(ProjectID: string, ID: string): Promise<AnyRecord> {
  // Neither request needs the other's result, so they run together. If one rejects, the whole
  // issue does.
  const [record, flows] = await Promise.all([getPinnedRecord({ ProjectID, list: 'ProjectQS', ID }), getFlows({ ProjectID, ID })])
  const [flow] = flows ?? []
  // Participants are loaded for the first flow only, and need its ID, so this request has to wait
  // for the flows. `ID` comes after the spread, so the requested one wins over that of the record.
  return { ...record, ID, flows, participants: flow ? await getFlowParticipants({ ProjectID, ID: flow.ID }) : [] }
}

async function bid(ProjectID: string, ID: string): Promise<AnyRecord> {
  const record = await getPinnedRecord({ ProjectID, list: 'ProjectBidStart', ID })
  // Without a record, the sum is taken of an empty object, and the result still has its `ID`.
  return { ...record, ID, ContractsInfoSum: contractSum(record ?? {}) }
}

/** Converts the elements of changes, whose fields have other names than in all other records. */
export const changedElements = (value: unknown): SelectedElement[] =>
  parseList<SelectedElement & { ComponentID?: string; CurrentPos?: string }>(value).map(({ ComponentID, CurrentPos, ...element }) => ({
    ...element,
    ID: ComponentID ?? element.ID,
    currentPos: CurrentPos ?? element.currentPos
  }))

const named: ReturnType<PinKind['lines']> = {
  title: captionOf,
  facts: [creator, created]
}

/**
 * Stands for no filter. `load` compares the chosen tag with this same constant, so the lists of
 * types must offer exactly this value.
 */
const anyTag = '全部'

/**
 * In entries that spread one of `pinKinds`, the spread comes first, so the properties after it
 * replace the shared ones. `satisfies` checks the entries but keeps their exact keys, so that
 * `deskKinds.Darwing` is a known property.
 */
export const deskKinds = {
  QS: { ...pinKinds.质量安全问题, details: issue, blocks: issueDetails },
  Contract: {
    ...pinKinds.合同,
    // Contracts are spread over lists by type, so the list is chosen on each call instead of once.
    details: (project, ID, type) => detailsOf(contractList(type))(project, ID),
    blocks: contractDetails
  },
  Bid: { ...pinKinds.招标规划, details: bid, blocks: bidDetails },
  Darwing: {
    types: [],
    load: (ProjectID, query) => getPinned({ ProjectID, list: 'ProjectDarwingStart', order: 'CreatedTime desc', ...query }),
    details: detailsOf('ProjectDarwingStart'),
    blocks: drawingDetails,
    lines: () => named
  },
  /** Changes are linked to the elements as they are after the change. */
  ProjectChange: {
    types: [],
    linked: where`AfterModel!=${null}`,
    // The converted elements replace any `RelationComponent` of the record. An element with
    // `ComponentID` "7" and `ID` "3" gets the ID "7"; without a `ComponentID` it keeps "3".
    load: async (ProjectID, query) =>
      (await getPinned({ ProjectID, list: 'ProjectAlteration', order: 'CreatedTime desc', ...query })).map(record => ({
        ...record,
        RelationComponent: changedElements(record.AfterModel)
      })),
    details: detailsOf('ProjectChange'),
    blocks: changeDetails,
    lines: () => named
  },
  ProjectForm: { ...pinKinds.签证单, details: detailsOf('ProjectForm'), blocks: formDetails },
  QrCode: {
    ...pinKinds.自建二维码,
    types: [anyTag],
    // If the server returns no tags, the choice without a filter remains.
    loadTypes: async ProjectID => [anyTag, ...((await getCodeTags({ ProjectID })) ?? [])],
    // For the tag "A" the query gets `tag: 'A'`. For `anyTag` the condition is `false`, whose
    // spread adds nothing, so no tag is sent.
    load: (ProjectID, query, tag) =>
      getPinned({ ProjectID, list: 'QRCodeCustom', isRelation: 1, order: 'CreatedTime desc', ...(tag !== anyTag && { tag }), ...query }),
    details: detailsOf('QRCodeCustom'),
    blocks: codeDetails
  }
} satisfies Record<string, DeskKind>

/** The module that the user needs for each panel. Panels that aren't listed are available to all users. */
export const modules: Record<string, string> = {
  TuDingBtn: 'PROJECT_GENEINFO',
  QSTuDing: 'PROJECT_QSINDEX',
  QS: 'PROJECT_QSINDEX',
  Contract: 'PROJECT_CONTACT',
  Bid: 'PROJECT_BID_PLAN',
  QrCode: 'PROJECT_QRCODESELF',
  CollisionProblem: 'PROJECT_COLLISIONCHECK'
}
