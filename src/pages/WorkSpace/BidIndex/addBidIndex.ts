export { default } from '../BidPlan/addBidPlan'
