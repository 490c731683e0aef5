import './vant.css'
import './roles'

export { default } from 'vant'
