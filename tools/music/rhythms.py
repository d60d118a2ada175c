"""Measures how tunes walk: how many rhythms they have, how many bars begin on the beat, and how alike two themes are."""
import collections
import dataclasses

import melodies

MOST_ON_BEAT = 0.7  # of all bars
MOST_COMMON = 0.25  # of all bars, in the four rhythms that are heard most
MOST_ALIKE = 0.4  # of two themes' bars
FEWEST_RHYTHMS = 5  # of a theme


@dataclasses.dataclass
class Gait:
    name: str
    bars: collections.Counter  # by the places of their notes, see melodies.py

    def share(self, fits):
        return sum(count for bar, count in self.bars.items() if fits(bar)) / self.bars.total()

    @property
    def on_beat(self):
        return self.share(lambda bar: bar[0] == 0)

    def likeness(self, other):
        return melodies.likeness(self.bars, other.bars)


def gait_of(piece):
    return Gait(piece.name, sum((tune.rhythms for tune in melodies.melodies_of(piece)), collections.Counter()))


def report(gaits):
    """Prints a line for each theme, and gives what goes beyond the limits."""
    faults = []
    print(f"{'theme':20}{'rhythms':>8}{'on the beat':>13}{'most alike':>12}")
    for gait in gaits:
        nearest = max((other for other in gaits if other is not gait), key=gait.likeness)
        alike = gait.likeness(nearest)
        print(f"{gait.name:20}{len(gait.bars):8}{gait.on_beat:13.0%}{alike:12.0%}  {nearest.name}")
        if len(gait.bars) < FEWEST_RHYTHMS:
            faults.append(f"{gait.name} has only {len(gait.bars)} rhythms")
        if alike > MOST_ALIKE:
            faults.append(f"{gait.name} walks like {nearest.name}")
    everything = Gait("all", sum((gait.bars for gait in gaits), collections.Counter()))
    common = sum(count for _, count in everything.bars.most_common(4)) / everything.bars.total()
    between = sum(n * sum(place % 12 > 0 for place in bar) for bar, n in everything.bars.items())
    notes = sum(n * len(bar) for bar, n in everything.bars.items())
    print(
        f"{everything.bars.total()} bars have {len(everything.bars)} rhythms, of which four make up {common:.0%}; "
        f"{everything.on_beat:.0%} begin on the beat, and {between / notes:.0%} of the notes lie between beats"
    )
    if everything.on_beat > MOST_ON_BEAT:
        faults.append(f"{everything.on_beat:.0%} of the bars begin on the beat")
    if common > MOST_COMMON:
        faults.append(f"four rhythms make up {common:.0%} of the bars")
    return faults
