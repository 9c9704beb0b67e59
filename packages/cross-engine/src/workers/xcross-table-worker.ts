/*
 * Connects the table service to the worker's own messages and scope.
 */
import { serveXCrossTable } from './xcross-table-service.ts';

const handle = serveXCrossTable(self);
self.onmessage = (event) => handle(event.data);
