/** The list of side stations in plain Vue and Vant, for comparison. */
import 'vant/lib/index.css'
import '../../src/look/tokens.css'
import '../../src/look/patterns.css'
import Vant from 'vant'
import { createApp } from 'vue'
import Bare from './Bare.vue'

createApp(Bare).use(Vant).mount('#app')
