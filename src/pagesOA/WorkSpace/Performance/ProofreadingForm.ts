export { default } from '../ProjectPreparation/Establishment/FormFiles'
