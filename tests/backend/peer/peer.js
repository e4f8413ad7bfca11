// peer.js SERVER STORE: signs in, calls, gets a push and an error, idles through the pings, and reconnects.
const assert = require("assert");
const { spawn } = require("child_process");
const { once } = require("events");
const { HubConnectionBuilder, LogLevel } = require("@microsoft/signalr");

const [program, store] = process.argv.slice(2);
let server;
process.on("exit", () => server.kill("SIGKILL"));

async function serve(port) {
    server = spawn(program, ["--store", store, "--port", port], { stdio: ["ignore", "pipe", "inherit"] });
    const [line] = await once(server.stdout, "data");
    return line.toString().match(/http\S+/)[0];
}

async function main() {
    const address = await serve("0");
    const ticket = Buffer.from("s".repeat(32) + "Ada").toString("base64");
    const body = JSON.stringify({ SteamAuthTicket: { Data: ticket } });
    const login = await (await fetch(`${address}/api/auth/login_steam`, { method: "POST", body })).json();
    const hub = new HubConnectionBuilder()
        .withUrl(`${address}/gamehub`, { accessTokenFactory: () => login.Data.JwtToken })
        .withAutomaticReconnect(Array(50).fill(500))
        .withServerTimeout(14000)
        .configureLogging(LogLevel.None)
        .build();
    let drops = 0;
    hub.onreconnecting(() => ++drops);
    await hub.start();

    const pushed = new Promise(resolve => hub.on("OnUserUpdated", resolve));
    assert((await hub.invoke("UploadNumSingleplayerGames", { count: 7 })).success);
    assert.equal((await pushed).numGames, 7);
    await assert.rejects(hub.invoke("DebugThrowException", "now"));

    await new Promise(resolve => setTimeout(resolve, 16000));
    assert.equal(drops, 0);

    const reconnected = new Promise(resolve => hub.onreconnected(resolve));
    server.kill("SIGKILL");
    await once(server, "exit");
    await serve(new URL(address).port);
    await reconnected;
    assert.deepEqual((await hub.invoke("GetFriends")).data, []);
    process.exit(0);
}

setTimeout(() => assert.fail("It takes too long."), 60000);
main();
