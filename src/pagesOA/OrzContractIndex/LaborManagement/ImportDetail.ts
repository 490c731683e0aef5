export { default } from '../../WorkSpace/Performance/ImportDetail'
