/** Creates the tasks of an approval, which are also its history. */
import { files } from '@/entities/codecs'
import type { Person } from '@/entities/user'
import { stepTypes, taskStates } from '@/entities/workflow'
import type { Fields } from '../area'
import { now } from '../clock'
import type { User } from '../people'
import { newID } from '../rows'
import type { Step, Task } from './model'

/**
 * The other creators here spread this blank task and overwrite what differs, so a new task field
 * needs its default only in this place. Each call draws a new TaskID, so a step that is opened
 * twice has two separate tasks. AnnexFile, SignPictures and UseStamp hold lists as JSON text,
 * hence '[]' for empty.
 */
export const taskOf = ({ StepID, StepName, StepType }: Pick<Step, 'StepID' | 'StepName' | 'StepType'>, Members: Person[]): Task => ({
  TaskID: newID(),
  StepID,
  TaskName: StepName,
  StepType,
  TaskStatus: taskStates.waiting,
  Members,
  Remark: '',
  EndUserID: '',
  EndUserName: '',
  EndTime: null,
  AnnexFile: '[]',
  SignPictures: '[]',
  UseStamp: '[]'
})

/** Returns the fields of a decided task. The signature is the user's own, whatever the request contains. */
export const decided = (user: User, TaskStatus: number, { Opinion, AnnexFile }: Fields = {}): Partial<Task> => ({
  TaskStatus,
  Remark: String(Opinion ?? ''),
  EndUserID: user.ID,
  EndUserName: user.UserName,
  EndTime: now(),
  AnnexFile: JSON.stringify(files.read(AnnexFile)),
  SignPictures: user.SignPictures ?? '[]'
})

/**
 * A copy asks for no decision, so its task is passed and ended from the moment it is created.
 */
export const copyTask = (Members: Person[], StepID: string, StepName = '抄送'): Task => ({
  ...taskOf({ StepID, StepName, StepType: stepTypes.copy }, Members),
  TaskStatus: taskStates.passed,
  EndTime: now()
})

/**
 * `how` is spread last and has to bring the outcome; without it, the task would stay waiting with
 * nobody to decide it.
 */
export const end = (how: Partial<Task>): Task => ({ ...taskOf({ StepID: 'end', StepName: '结束', StepType: stepTypes.end }, []), ...how })
