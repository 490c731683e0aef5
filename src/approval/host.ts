import { baseUrl } from '@/store/keys'

/** Returns the first part of the server's host name: "app" for "https://app.example.com:8080". Approval requests send it as `Host`. */
export const hostLabel = (): string => baseUrl.value.split('://').at(-1)?.split('.')[0] ?? ''
