import './cube.css'
import { extend } from './commands'
import type { Engine, EngineOptions } from './engine'
import type { Rig } from './rig'

declare module './commands' {
  interface Commands {
    /** Places the cube, in pixels from the top right. What is missing or 0 takes its default. */
    SetCubeWindow(top?: number, right?: number, size?: number): void
    /** Colours one face, 1 to 6, and takes the colour from the others. */
    SetCubeActorColor(face: number, red: number, green: number, blue: number): void
    ReSetCubeActorColor(): void
  }
  interface State {
    readonly KV_cubeParent: Shown
    /** Its second child is the home button. */
    readonly KV_cubeScene: { children: Shown[] }
  }
}

interface Shown {
  visible: boolean
}

/** The faces by number, from 1, with the turn that brings each to its place. */
const faces = [
  { side: 'front', text: '前', turn: 'rotateY(0)' },
  { side: 'back', text: '后', turn: 'rotateY(180deg)' },
  { side: 'left', text: '左', turn: 'rotateY(-90deg)' },
  { side: 'right', text: '右', turn: 'rotateY(90deg)' },
  { side: 'top', text: '上', turn: 'rotateX(90deg)' },
  { side: 'bottom', text: '下', turn: 'rotateX(-90deg)' }
]

/** A cube in the corner that turns with the view. Its faces set the views from the sides, the button beside it the home view. */
export function installCube(engine: Engine, options: EngineOptions): void {
  const { container, commands, state, rig, frame, timeline, onDispose } = engine

  const corner = document.createElement('div')
  corner.id = 'cubeId'
  corner.className = 'view-cube'
  const cube = document.createElement('div')
  cube.className = 'cube'
  const home = button('', '主视图', () => commands.ResetViewPort())
  home.className = 'home'
  const sides = faces.map(({ side, text, turn }, n) => {
    const face = button(text, `${text}视图`, () => commands.SetViewPort(side))
    face.style.transform = `${turn} translateZ(calc(var(--edge) / 2))`
    face.addEventListener('pointerenter', () => commands.SetCubeActorColor(n + 1, 255, 255, 255))
    face.addEventListener('pointerleave', () => commands.ReSetCubeActorColor())
    return face
  })
  cube.append(...sides)
  corner.append(cube, home)
  // Without a place on the page its commands still do no harm.
  if (options.cube !== false) container.append(corner)
  onDispose(() => corner.remove())

  function button(text: string, label: string, press: () => void): HTMLButtonElement {
    const element = document.createElement('button')
    element.type = 'button'
    element.textContent = text
    element.ariaLabel = label
    element.addEventListener('click', () => {
      // A flight that is still under way would take the view back.
      timeline.clear('fit')
      press()
    })
    return element
  }

  frame.onDrawn(() => {
    const { yaw, pitch } = direction(rig)
    cube.style.transform = `rotateX(${pitch}rad) rotateY(${-yaw}rad)`
  })

  extend(state, { KV_cubeParent: shown(cube), KV_cubeScene: { children: [shown(cube), shown(home)] } })
  extend(commands, {
    SetCubeWindow(top, right, size) {
      Object.assign(corner.style, { top: `${top || 0}px`, right: `${right || 0}px` })
      corner.style.setProperty('--size', `${size || 140}px`)
    },
    SetCubeActorColor(number, ...colour) {
      sides.forEach((face, n) => {
        face.style.backgroundColor = n + 1 === number ? `rgb(${colour})` : ''
      })
    },
    ReSetCubeActorColor: () => commands.SetCubeActorColor(0, 0, 0, 0)
  })
  commands.SetCubeWindow(0, 0, matchMedia('(pointer: coarse)').matches ? 120 : 140)
}

/** Where the active camera looks. */
function direction({ mode, pivot, tilt, look, walk }: Rig): { yaw: number; pitch: number } {
  if (mode === 0) return { yaw: pivot.rotation.z, pitch: tilt.rotation.x }
  return mode === 1 ? look : walk
}

const shown = (element: HTMLElement): Shown => ({
  get visible() {
    return element.style.display !== 'none'
  },
  set visible(visible) {
    element.style.display = visible ? '' : 'none'
  }
})
