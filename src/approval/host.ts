import { baseUrl } from '@/store/keys'

/** The first part of the server's name, "app" of "https://app.example.com:8080": each write to the workflow carries it as `Host`. */
export const hostLabel = (): string => baseUrl.value.split('://').at(-1)?.split('.')[0] ?? ''
