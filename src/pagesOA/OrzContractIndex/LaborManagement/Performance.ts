export { labour as default } from '../../parts/performance'
