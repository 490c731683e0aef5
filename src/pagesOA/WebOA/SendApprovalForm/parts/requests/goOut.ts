/*
 * Describes the request to go out during work. The areas on offer come from the organisation's
 * settings, and the duration from the server. On submission, `record` turns the chosen areas and
 * companions into the JSON texts that are stored.
 */
import { computed } from 'vue'
import { GetSummaryApplyDuration, GettavoGoOut } from '@/api/ApprovalFormList'
import { getOrzSetting } from '@/api/commons'
import { useLoad } from '@/components/load'
import { parseList } from '@/entities/json'
import type { Person } from '@/entities/user'
import { where } from '@/utils/where'
import { useDuration } from './counting'
import { applicant, durationFields, moment, note } from './fields'
import type { Request } from './request'

export const goOut: Request = {
  applyType: 1,
  name: '外出申请',
  icon: 'out',
  use(values, organisation) {
    // Handed over as `needs`, so the form waits for it. The directives on the next line aren't, so
    // their help text may appear later.
    const settings = useLoad(() => getOrzSetting({ projectID: organisation, where: where`IsHide=false` }))
    const { value: directives } = useLoad(() => GettavoGoOut())
    // Computed, so the list of areas fills in when the settings arrive.
    const areas = computed(() => parseList<string>(settings.value.value?.find(({ Key }) => Key === 'OrzOutArea')?.Value))
    // A function, so that `record` parses the selection as it is on submission.
    const chosen = () => parseList<string>(values.Area)

    return {
      needs: settings,
      settle: useDuration(
        values,
        () => ({ isIncludeVacation: false }),
        times => GetSummaryApplyDuration({ OrganizeInfoID: organisation, ...times })
      ),
      fields: computed(() => [
        ...applicant('申请人', '岗位'),
        moment('BeginTime', '开始时间'),
        moment('EndTime', '结束时间'),
        ...durationFields,
        {
          code: 'RecordMembers',
          label: '外出同行人',
          required: false,
          placeholder: '请选择',
          title: '选择人员',
          el: 'OrzMemberList',
          type: 'checkbox',
          apiType: 'OrzSysUser',
          Organization_ID: organisation
        },
        { code: 'Area', label: '外出区域', el: 'check_group', list: areas.value.map(name => ({ name })) },
        note('Address', '外出地点'),
        note('Reason', '外出事由')
      ]),
      help: computed(() => (directives.value?.[0] ? { lines: [directives.value[0]] } : undefined)),
      // Companions are reduced to ID and name and stored under another key, as in
      // `[{"UserID":"7","UserName":"A"}]`. The undefined `RecordMembers` replaces the form's list
      // of full person records.
      record: () => ({
        Area: JSON.stringify(chosen()),
        RecordMembers: undefined,
        OrzOAApplyRecordMembers: JSON.stringify(
          parseList<Person>(values.RecordMembers).map(({ UserID, UserName }) => ({ UserID, UserName }))
        ),
        OrzLeaveApplyRecordMembers: []
      })
    }
  }
}
