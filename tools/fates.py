"""What runs say of the game's balance: how strong guns are, how bosses fare, and who dies on which floor of what."""
import collections
import re
import statistics

import duels

ARRIVAL = re.compile(r"(\d+) s on (\S+) in (.*) at ")
HIT = re.compile(r"\d+ s hurt by (.*) on (\S+) in (.*) at .*, (\S+) left")
MEETING = re.compile(r"\d+ s meets (.*)")
VICTORY = re.compile(r"\d+ s has beaten (.*) in (\d+) s, with (\d+) damage")
MET = re.compile(r"enemies met on \S+: (\d+) (.*)")
FALLEN = re.compile(r"enemies fell on (\S+) after (.*) s")
DEATH = re.compile(r"ended: .*: died by (.*) on \S+ in ")
TRIAL = re.compile(r"tries (\S+) of quality (\S+)")
MOST_ROOMS = 15
FEWEST_ENEMIES = 30  # of a kind, for its line to tell anything
LAST_HEALTH = 0.5
FIRST_GUN = "Shardcaster"


class Boss:
    def __init__(self):
        self.met = self.ended = self.hits = self.close = 0
        self.seconds = []


class Room:
    def __init__(self):
        self.entered = self.hits = self.ended = 0


class Floor:
    def __init__(self):
        self.reached = self.ended = self.by_boss = self.hits = 0
        self.fall_times = []  # from the first hit
        self.killers = collections.Counter()


class Gun:
    """Alone in hand."""

    def __init__(self):
        self.damage = self.seconds = 0
        self.fall_times = []

    def power(self):
        """Damage that reaches a boss in a second."""
        return self.damage / self.seconds if self.seconds else 0


def ratio(number, count):
    return number / count if count else 0


def middle(numbers):
    return statistics.median(numbers) if numbers else 0


class Fates:
    def __init__(self):
        self.floors = collections.defaultdict(Floor)
        self.bosses = collections.defaultdict(Boss)
        self.rooms = collections.defaultdict(Room)
        self.guns = collections.defaultdict(Gun)
        self.enemies = collections.Counter()
        self.hits = collections.Counter()  # by who has fired
        self.duels = duels.Duels()

    def add(self, lines):
        """The log of one run."""
        notes = [line.removeprefix("Playtest: ") for line in lines if line.startswith("Playtest: ")]
        if trial := next(filter(None, map(TRIAL.match, notes)), None):
            self.add_trial(self.guns[trial[2], trial[1]], notes)
        else:
            self.add_run(notes)
            self.duels.add(notes)

    @staticmethod
    def add_trial(gun, notes):
        for note in notes:
            if victory := VICTORY.match(note):
                gun.seconds += int(victory[2])
                gun.damage += int(victory[3])
            elif fallen := FALLEN.match(note):
                gun.fall_times += map(float, fallen[2].split())

    def add_run(self, notes):
        seen, boss, place, is_close = set(), None, None, False
        for note in notes:
            if arrival := ARRIVAL.match(note):
                place = arrival[2], arrival[3]
                self.floors[place[0]].reached += place[0] not in seen
                self.rooms[place].entered += place not in seen
                seen |= {place[0], place}
            elif hit := HIT.match(note):
                self.hits[hit[1]] += 1
                self.floors[hit[2]].hits += 1
                self.rooms[hit[2], hit[3]].hits += 1
                if boss:
                    boss.hits += 1
                    boss.close += not is_close and float(hit[4]) <= LAST_HEALTH
                    is_close |= float(hit[4]) <= LAST_HEALTH
            elif meeting := MEETING.match(note):
                boss, is_close = self.bosses[place[0], meeting[1]], False
                boss.met += 1
            elif victory := VICTORY.match(note):
                self.bosses[place[0], victory[1]].seconds.append(int(victory[2]))
                boss = None
            elif met := MET.match(note):
                self.enemies[met[2]] += int(met[1])
            elif fallen := FALLEN.match(note):
                self.floors[fallen[1]].fall_times += map(float, fallen[2].split())
            elif (death := DEATH.match(note)) and place:
                floor = self.floors[place[0]]
                floor.ended += 1
                floor.by_boss += boss is not None
                floor.killers[death[1]] += 1
                self.rooms[place].ended += 1
                if boss:
                    boss.ended += 1

    def table(self):
        rows = self.gun_rows() if self.guns else []
        if self.floors:
            rows += self.boss_rows() + self.duels.rows() + self.floor_rows() + self.room_rows() + self.enemy_rows()
        return "\n".join(rows)

    def gun_rows(self):
        """Marks those that lie further than a third from the median of their quality, or below the first gun."""
        first = max((gun.power() for (_, name), gun in self.guns.items() if name == FIRST_GUN), default=0)
        found = {key: gun for key, gun in self.guns.items() if key[1] != FIRST_GUN}
        rows = [f"The first gun: damage a second {first:.1f}"]
        for quality in sorted({quality for quality, _ in found}, key="DCBAS".find):
            guns = sorted(((name, gun) for (of, name), gun in found.items() if of == quality),
                          key=lambda item: -item[1].power())
            powers = [gun.power() for _, gun in guns if gun.seconds]
            median = middle(powers)
            quarters = statistics.quantiles(powers, n=4) if len(powers) > 1 else [median] * 3
            rows.append(f"Quality {quality}: {len(guns)} guns, damage a second {median:.1f}, "
                        f"the middle half {quarters[0]:.1f} to {quarters[2]:.1f}")
            for name, gun in guns:
                power = gun.power()
                mark = ("never beat a boss" if not gun.seconds else "weaker than the first gun" if power < first else
                        "strong" if power > median * 4 / 3 else "weak" if power < median * 2 / 3 else "")
                rows.append(f"  {name:20} {power:6.1f}  an enemy falls after {middle(gun.fall_times):4.1f} s  {mark}")
        return rows

    def boss_rows(self):
        rows = [f"{'Boss':44} met ended  hits  last half heart  seconds"]
        for (floor, name), boss in sorted(self.bosses.items()):
            seconds = (f"{statistics.median(boss.seconds):.0f}, {min(boss.seconds)} to {max(boss.seconds)}"
                       if boss.seconds else "")
            rows.append(f"{floor + ' ' + name:44} {boss.met:3} {boss.ended:5} {ratio(boss.hits, boss.met):5.1f} "
                        f"{boss.close:16}  {seconds}")
        return rows

    def floor_rows(self):
        rows = [f"{'Floor':16} reached  die  by the boss  hits  an enemy falls after  killed by"]
        for name, floor in self.floors.items():
            killers = ", ".join(f"{killer} {count}" for killer, count in floor.killers.most_common(5))
            rows.append(f"{name:16} {floor.reached:7} {ratio(floor.ended, floor.reached):4.0%} {floor.by_boss:12} "
                        f"{ratio(floor.hits, floor.reached):5.1f} {middle(floor.fall_times):18.1f} s  {killers}")
        return rows

    def room_rows(self):
        rows = [f"{'Room':44} entered ended  hits"]
        worst = sorted(self.rooms.items(), key=lambda item: -ratio(item[1].hits, item[1].entered))
        return rows + [f"{floor + ' ' + name:44} {room.entered:7} {room.ended:5} {ratio(room.hits, room.entered):5.1f}"
                       for (floor, name), room in worst[:MOST_ROOMS]]

    def enemy_rows(self):
        """From who hits most to who hits least."""
        known = [(ratio(self.hits[name], count), name) for name, count in self.enemies.items() if count >= FEWEST_ENEMIES]
        return [f"{'Enemy':44}     met        hits by each"] + [
            f"{name:44} {self.enemies[name]:7} {hits:17.2f}" for hits, name in sorted(known, reverse=True)]
