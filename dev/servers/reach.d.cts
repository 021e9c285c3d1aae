/** Leads this process's own https connections for *.test to the local servers; the answer undoes it. */
export declare function reachServers(servers: { readonly port: number; readonly certificate: string }): () => void;
