import type { Page } from 'playwright-core';

/** From now on the browser aborts every transaction that writes, or no longer. */
export const setFull = (page: Page, isFull: boolean) =>
  page.evaluate((full) => {
    const { put } = IDBObjectStore.prototype;
    IDBObjectStore.prototype.put = full
      ? function (this: IDBObjectStore, ...record) {
          const request = put.apply(this, record);
          this.transaction.abort();
          return request;
        }
      : Reflect.get(window, 'put');
    Reflect.set(window, 'put', put);
  }, isFull);
