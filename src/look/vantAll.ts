import './vant.css'

export { default } from 'vant'
