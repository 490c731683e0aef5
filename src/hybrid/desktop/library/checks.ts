/** Validation of texts. Each function shows an error message. Empty texts are valid, since forms check required fields themselves. */
import { isCardID, refObject } from '@/common/patterns'
import { ZM } from './messages'

/** Letters and digits, separated by single signs. An empty text is valid. */
export const emailText = /^([a-z\d]+([._-]+[a-z\d]+)*@([a-z\d][a-z\d-]*[a-z\d]\.)+[a-z\d]+)?$/

const check =
  (isRight: (text: string) => boolean, complaint: string) =>
  (text: string): boolean => {
    const passes = !text || isRight(text)
    if (!passes) ZM.danger(complaint)
    return passes
  }

/** Whether a text is empty or a phone number. Tells the user if it isn't. */
export const checkPhone = check(text => refObject.phone.test(text), '电话号码有误，请重填')
/** Whether a text is empty or an e-mail address. Tells the user if it isn't. */
export const checkEmail = check(text => emailText.test(text), '邮箱有误，请重填!')
/** Whether a text is empty or the number of an identity card. Tells the user if it isn't. */
export const checkIDCard = check(isCardID, '身份证格式有误，请重填!')
