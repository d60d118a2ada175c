"""What became of mortal heroes: how many came to each floor, how bosses fared, and which rooms hurt. Floors are balanced
by this table."""
import collections
import re

ARRIVAL = re.compile(r"(\d+) s on (\S+) in (.*) at ")
HIT = re.compile(r"\d+ s hurt by .* on (\S+) in (.*) at .*, \S+ left")
MEETING = re.compile(r"\d+ s meets (.*)")
VICTORY = re.compile(r"\d+ s has beaten (.*) in (\d+) s")
MOST_ROOMS = 15


class Boss:
    def __init__(self):
        self.met = self.ended = self.hits = 0
        self.seconds = []


class Room:
    def __init__(self):
        self.entered = self.hits = self.ended = 0


class Fates:
    def __init__(self):
        self.floors = collections.Counter()
        self.bosses = collections.defaultdict(Boss)
        self.rooms = collections.defaultdict(Room)

    def add(self, lines):
        """The log of one run."""
        seen, boss, place = set(), None, None
        for note in (line.removeprefix("Playtest: ") for line in lines if line.startswith("Playtest: ")):
            if arrival := ARRIVAL.match(note):
                place = arrival[2], arrival[3]
                self.floors[place[0]] += place[0] not in seen
                self.rooms[place].entered += place not in seen
                seen |= {place[0], place}
            elif hit := HIT.match(note):
                self.rooms[hit[1], hit[2]].hits += 1
                if boss:
                    boss.hits += 1
            elif meeting := MEETING.match(note):
                boss = self.bosses[place[0], meeting[1]]
                boss.met += 1
            elif victory := VICTORY.match(note):
                self.bosses[place[0], victory[1]].seconds.append(int(victory[2]))
                boss = None
            elif note.startswith("ended: ") and ": died " in note and place:
                self.rooms[place].ended += 1
                if boss:
                    boss.ended += 1

    def table(self):
        rows = ["Floors reached: " + ", ".join(f"{floor} {count}" for floor, count in self.floors.items()),
                f"{'Boss':44} met ended  hits  seconds"]
        for (floor, name), boss in sorted(self.bosses.items()):
            seconds = f"{min(boss.seconds)} to {max(boss.seconds)}" if boss.seconds else ""
            rows.append(f"{floor + ' ' + name:44} {boss.met:3} {boss.ended:5} {boss.hits / max(boss.met, 1):5.1f}  {seconds}")
        rows.append(f"{'Room':44} entered ended  hits")
        worst = sorted(self.rooms.items(), key=lambda item: -item[1].hits / max(item[1].entered, 1))
        rows += [f"{floor + ' ' + name:44} {room.entered:7} {room.ended:5} {room.hits / max(room.entered, 1):5.1f}"
                 for (floor, name), room in worst[:MOST_ROOMS]]
        return "\n".join(rows)
