/** The types of measurements in the order of the engine, with the labels, units and colours of their results. */
export const measured = {
  距离测量: [
    ['两点距离为', '米', 'magenta'],
    ['两点X轴距离为', '米', 'red'],
    ['两点Y轴距离为', '米', 'lime'],
    ['两点Z轴距离为', '米', 'blue']
  ],
  角度测量: [['角度为', '度']],
  构件面积测量: [['面积为', '平方米']],
  体积测量: [['体积为', '立方米']]
} satisfies Record<string, [label: string, unit: string, colour?: string][]>

export type Measure = keyof typeof measured
