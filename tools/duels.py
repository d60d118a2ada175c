"""How bosses fight: how long they rest, how they announce their attacks, and how much there is to dodge."""
import collections
import re
import statistics

DUEL = re.compile(r"duel with (.*): (\d+) attacks in (\d+) frames, longest rest (\d+) after (.*) until (\d+), (\d+) bullets, (\d+) times (.*)")
SIGNS = re.compile(r"duel, (.*) announced (.*)")
FRAMES_PER_SECOND = 60


class Boss:
    def __init__(self):
        self.attacks = self.frames = self.repeats = 0
        self.rests = []  # the longest of each fight, and after which attack it came
        self.repeated = ""
        self.bullets = []
        self.signs = collections.defaultdict(list)  # frames in which each attack is seen and heard before it hurts


class Duels:
    def __init__(self):
        self.bosses = collections.defaultdict(Boss)

    def add(self, notes):
        """Of one run."""
        boss = None
        for note in notes:
            if duel := DUEL.match(note):
                boss = self.bosses[duel[1]]
                boss.attacks += int(duel[2])
                boss.frames += int(duel[3])
                boss.rests.append((int(duel[4]), duel[5]))
                boss.bullets.append(int(duel[7]))
                if int(duel[8]) > boss.repeats:
                    boss.repeats, boss.repeated = int(duel[8]), duel[9]
            elif signs := SIGNS.match(note):
                boss.signs[signs[1]] += [tuple(map(int, sign.split("/"))) if sign != "-" else None
                                         for sign in signs[2].split()]

    def rows(self):
        rows = [f"{'Boss':28} attacks a minute  longest rest  bullets in sight  in a row"]
        for name, boss in self.bosses.items():
            rest, before = max(boss.rests)
            rows.append(f"{name:28} {boss.attacks * 60 * FRAMES_PER_SECOND / max(boss.frames, 1):16.0f} "
                        f"{rest / FRAMES_PER_SECOND:11.1f} s {statistics.median(boss.bullets):17.0f}  "
                        f"{boss.repeats} {boss.repeated}; "
                        f"rests after {before}")
            for attack, signs in boss.signs.items():
                known = [sign for sign in signs if sign]
                seen, heard = (statistics.median(sign[i] for sign in known) if known else 0 for i in range(2))
                rows.append(f"    {attack:36} {len(signs):3} times, " +
                            (f"seen {seen:3.0f} frames before it hurts, heard {heard:3.0f}" if known else
                             "hurts nobody by itself"))
        return rows
