"""A bad line to a relay, through which playtests can be sent."""
import asyncio
import random
import threading
import time

LOSS = 0.03
DELAY = 0.05  # seconds from a player to the relay or back, so that 200 ms pass until the other one's answer
PAUSE, BETWEEN_PAUSES = 5, 60  # seconds


class BadLine:
    """Passes on what comes to its port: late, with losses, and now and then with a pause in which nothing gets through.
    Programs that run faster have a faster line."""

    def __init__(self, relay_port, speed, seed):
        self.relay = ("127.0.0.1", relay_port)
        self.speed = speed
        self.random = random.Random(seed)
        self.begin = time.monotonic()
        self.relay_sides = {}  # of each player's address
        self.port = None

    def pass_on(self, transport, message, address=None):
        now = (time.monotonic() - self.begin) * self.speed
        if now % BETWEEN_PAUSES < BETWEEN_PAUSES - PAUSE and self.random.random() >= LOSS:
            asyncio.get_running_loop().call_later(DELAY / self.speed, transport.sendto, message, address)

    async def open(self):
        loop = asyncio.get_running_loop()
        self.door, _ = await loop.create_datagram_endpoint(lambda: PlayerSide(self), ("127.0.0.1", 0))
        self.port = self.door.get_extra_info("sockname")[1]
        # Accounts are asked about on the same port, by TCP, which mends losses itself.
        self.service = await asyncio.start_server(self.serve, "127.0.0.1", self.port)

    async def serve(self, reader, writer):
        relay_reader, relay_writer = await asyncio.open_connection(*self.relay)
        await asyncio.gather(self.copy(reader, relay_writer), self.copy(relay_reader, writer))

    async def copy(self, reader, writer):
        try:
            while data := await reader.read(65536):
                await asyncio.sleep(DELAY / self.speed)
                writer.write(data)
        except ConnectionError:
            pass
        writer.close()


class PlayerSide(asyncio.DatagramProtocol):
    def __init__(self, line):
        self.line = line

    def datagram_received(self, message, address):
        asyncio.ensure_future(self.pass_on(message, address))

    async def pass_on(self, message, address):
        if address not in self.line.relay_sides:
            self.line.relay_sides[address] = None
            self.line.relay_sides[address], _ = await asyncio.get_running_loop().create_datagram_endpoint(
                lambda: RelaySide(self.line, address), remote_addr=self.line.relay)
        if transport := self.line.relay_sides[address]:
            self.line.pass_on(transport, message)


class RelaySide(asyncio.DatagramProtocol):
    def __init__(self, line, player):
        self.line = line
        self.player = player

    def datagram_received(self, message, address):
        self.line.pass_on(self.line.door, message, self.player)


def start(relay_port, speed, seed):
    """The line's port. It ends with this program."""
    loop = asyncio.new_event_loop()
    threading.Thread(target=loop.run_forever, daemon=True).start()
    line = BadLine(relay_port, speed, seed)
    asyncio.run_coroutine_threadsafe(line.open(), loop).result()
    return line.port
