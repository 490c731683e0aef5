export { default } from '../ContractNew/ContractPayApply.vue'
