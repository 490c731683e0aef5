/** Safety briefings of teams, and the days on which they took place. */
import { teamEducation } from '@/entities/teamEducation'
import { area, type RequestContext } from '../../area'
import { table } from '../../rows'

/** The teams of each day, each only once. */
function statistics({ list }: RequestContext) {
  const teams = new Map<string, Set<string>>()
  for (const { TrainDate, Team } of list().map(teamEducation.read)) {
    if (TrainDate) teams.set(TrainDate, (teams.get(TrainDate) ?? new Set()).add(Team))
  }
  return {
    AllDays: [...teams.keys()],
    Data: [...teams].flatMap(([day, names]) => [...names].map(Team => ({ Team, EduDate: [day] })))
  }
}

export default area(table(teamEducation.name), {
  fields: teamEducation.fields,
  actions: { 'GET Statistics': statistics }
})
