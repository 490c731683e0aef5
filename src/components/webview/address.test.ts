/*
 * Runs `pageInside` over a table of page queries and compares each result with a complete URL, or
 * with `undefined` where opening is refused. The cases share one server address and one token, set
 * before the first and cleared after the last.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { token } from '@/runtime/secrets'
import { baseUrl } from '@/store/keys'
import { type Host, pageInside } from './address'

const server = 'http://site.test'
const page = `${server}/view/Page.html`

// The "=" signs in the token show that it is appended as it is, while other values are encoded.
beforeAll(() => {
  baseUrl.value = server
  token.set('a.b==')
})
afterAll(() => {
  baseUrl.remove()
  token.set('')
})

// Only the first parameter of `Url` passes by itself: the camera keeps `autoplay=1` but loses
// `type=0`, and `accessToken` comes from the query.
test.each<[string, Host, Record<string, string>, string | undefined]>([
  [
    'a model in the app, without the session',
    'model',
    { title: '模型管理', Url: `/hybrid/Model.html?projectID=p&ids=a,b&BaseUrl=http://spy.test&token=old`, elements: 'a_1_2' },
    `${location.origin}/hybrid/Model.html?projectID=p&BaseUrl=http%3A%2F%2Fsite.test&ids=a%2Cb&from=pc#a_1_2`
  ],
  [
    'a model in a page of the server',
    'board',
    { title: '模型管理', Url: `${page}?projectID=p&ids=a&token=old` },
    `${page}?projectID=p&ids=a&from=pc&token%20=%20a.b==`
  ],
  [
    "a drawing, whose name can't replace the server",
    'board',
    { title: '图纸管理', Url: '/view/Page.html?projectID=p&ID=1', CadName: 'x&BaseUrl=http://spy.test', isLogin: 'false' },
    `${page}?projectID=p&BaseUrl=http%3A%2F%2Fsite.test&CadName=x%26BaseUrl%3Dhttp%3A%2F%2Fspy.test&token%20=%20a.b==&isLogin=false`
  ],
  [
    'a page with its route after a hash',
    'board',
    { Name: '自定义二维码', Url: `${server}/QRmobile/#/codepage/7?type=项目`, passid: 'p' },
    `${server}/QRmobile/#/codepage/7?type=%E9%A1%B9%E7%9B%AE&passid=p&token=a.b==`
  ],
  [
    'a live camera on another server',
    'board',
    { Name: '视频播放', Url: 'https://camera.test/live?autoplay=1&type=0', accessToken: 'c' },
    'https://camera.test/live?autoplay=1&accessToken=c'
  ],
  ['any other page on another server', 'board', { Name: '材料跟踪', Url: 'https://camera.test/?ComponentID=1' }, undefined],
  ['an invalid page', 'model', { Url: 'javascript:alert(1)' }, undefined]
])('returns the URL of %s', (_, host, query, address) => {
  // Compares the exact text, so the order of parameters counts too: `BaseUrl` has to precede
  // `CadName`.
  expect(pageInside(query, host)).toBe(address)
})
