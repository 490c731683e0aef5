export { default } from '../ContractPlan/ContractPlan'
