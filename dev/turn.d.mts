export declare function waitForTurn(port: number, message: string): Promise<() => void>;
