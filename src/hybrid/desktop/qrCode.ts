/** Creates QR codes for elements. Scanning one on site shows the project's information about the element. */
import { addElementCode } from '@/api/ModelDesk'
import { getComponent } from '@/api/ModelViewer'
import { once } from '@/common/once'
import { pageAddress } from '@/runtime/address'
import { showError, showSuccess } from '@/runtime/dialogs'
import { baseUrl } from '@/store/keys'
import type { Scene } from '../scene/scene'
import type { Client } from './client'

export function createQrCode({ project, selection }: Scene, client: Client) {
  return {
    /** Shows the QR code of the selected element. */
    async Post(): Promise<void> {
      // An empty selection leaves `element` undefined, and a second element lands in `others`, so
      // exactly one element gets past both checks.
      const [element, ...others] = selection.getSelectedId()
      if (!element) return showError('未选择构件')
      if (others.length) return showError('只能选择一个构件')
      const { ModelID, ID } = element
      // The element's `ID` is sent as `glid`. The `glid` that comes back is what the record stores
      // as `ComponentID`, while the address in the code carries the selected `ID`.
      const { glid, name, ...component } = await getComponent({ ProjectID: project, modelID: ModelID, glid: ID })
      const page = `${baseUrl.value}/DOZuziz/view/QRcode/QRcodeComponent/QRCodeViewIndex.html`
      // Showing the code stores no record: `addElementCode` runs only when the client calls
      // `keep`.
      client.showCode({
        name,
        address: pageAddress(page, { ProjectID: project, ComponentID: ID, name, ModelID }),
        keep: once(async () => {
          const { floor, family, category } = component as Record<string, unknown>
          // `RelationComponent` is the JSON text of an array, even though it holds a single
          // element here.
          const RelationComponent = JSON.stringify([element])
          await addElementCode(
            { ComponentID: glid, ModelID, Name: name, Floor: floor, Family: family, Category: category, RelationComponent },
            { ProjectID: project }
          )
          showSuccess('二维码生成成功')
        })
      })
    }
  }
}
