"""A bad line to a relay, through which playtests can be sent."""
import heapq
import itertools
import random
import select
import socket
import threading
import time

LOSS = 0.03
DELAY = 0.05  # seconds from a player to the relay or back, so that 200 ms pass until the other one's answer
PAUSE, BETWEEN_PAUSES = 5, 60  # seconds


class BadLine(threading.Thread):
    """Passes on what comes to its port: late, with losses, and now and then with a pause in which nothing gets through.
    Programs that run faster have a faster line."""

    def __init__(self, relay_port, speed, seed):
        super().__init__(daemon=True)
        self.relay = ("127.0.0.1", relay_port)
        self.speed = speed
        self.random = random.Random(seed)
        self.door = socket.socket(socket.AF_INET, socket.SOCK_DGRAM)
        self.door.bind(("127.0.0.1", 0))
        self.port = self.door.getsockname()[1]
        self.players = {}  # the socket towards the relay for each player's address
        self.waiting = []
        self.number = itertools.count()
        self.has_ended = False

    def socket_of(self, address):
        if address not in self.players:
            self.players[address] = socket.socket(socket.AF_INET, socket.SOCK_DGRAM)
        return self.players[address]

    def is_lost(self, now):
        return now * self.speed % BETWEEN_PAUSES > BETWEEN_PAUSES - PAUSE or self.random.random() < LOSS

    def receive(self, begin):
        addresses = {line: address for address, line in self.players.items()}
        for line in select.select([self.door, *addresses], [], [], 0.002)[0]:
            try:
                message, sender = line.recvfrom(65536)
            except ConnectionError:
                continue
            now = time.monotonic()
            way = (self.socket_of(sender), self.relay) if line is self.door else (self.door, addresses[line])
            if not self.is_lost(now - begin):
                heapq.heappush(self.waiting, (now + DELAY / self.speed, next(self.number), way, message))

    def run(self):
        begin = time.monotonic()
        while not self.has_ended:
            self.receive(begin)
            while self.waiting and self.waiting[0][0] <= time.monotonic():
                _, _, (line, address), message = heapq.heappop(self.waiting)
                line.sendto(message, address)

    def end(self):
        self.has_ended = True
        self.join()
