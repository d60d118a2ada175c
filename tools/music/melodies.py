"""Measures how tunes are sung: whether long notes are their chord's, whether a motif comes back, where the highest note
stands, how many chords are more than plain triads, and whether a theme's second tune walks otherwise than its first."""
import collections
import dataclasses
import itertools

import score

MOST_BESIDE = 0.07  # of a tune's bars
FEWEST_RETURNS = 0.4  # of those with more than one note
LEAST_COLOUR = 0.45  # of all bars
MOST_ALIKE = 0.4  # of the bars of a theme's two tunes

PLACES = 48  # in a bar


@dataclasses.dataclass
class Melody:
    bars: list  # the notes of each bar in which somebody sings
    chords: list
    size: int  # in bars, with silent ones

    @property
    def rhythms(self):
        return collections.Counter(tuple(round(note.start * PLACES) % PLACES for note in own) for own in self.bars)

    @property
    def beside(self):
        """The share of bars in which a long note isn't the chord's."""
        return sum(any(map(score.is_beside, own)) for own in self.bars) / len(self.bars)

    @property
    def returns(self):
        """The share of bars that take the way of an earlier one, from whatever note, or its rhythm."""
        seen, count = set(), 0
        moving = [own for own in self.bars if len(own) > 1]
        for own in moving:
            way = "way", *(b.degree - a.degree for a, b in itertools.pairwise(own))
            rhythm = "rhythm", *(round((note.start - own[0].start) * PLACES) for note in own)
            count += way in seen or rhythm in seen
            seen |= {way, rhythm}
        return count / len(moving)

    @property
    def highest(self):
        """How far through the tune its highest note is sung, for the last time."""
        return max((note.pitches[0], note.start / self.size) for own in self.bars for note in own)[1]

    @property
    def colour(self):
        """The share of bars with more than one triad on its root."""
        return sum(len(own) > 1 or own[0].is_coloured for own in self.chords) / self.size


def melodies_of(piece):
    """Each tune once, without the parts that have only its beginnings."""
    found, whole = {}, max((part.bars for part in piece.parts if part.tunes), default=0)
    for part in (part for part in piece.parts if part.bars == whole):
        for notes in part.tunes:
            bars = collections.defaultdict(list)
            for note in notes:
                bars[round(note.start * PLACES) // PLACES].append(note)
            if len(bars) > part.bars * 2 / 3:
                written = tuple((round(note.start * PLACES), note.degree) for note in notes)
                found.setdefault(written, Melody(list(bars.values()), part.chords, part.bars))
    return list(found.values())


def likeness(rhythms, others):
    """The share of bars that one could take for the other's."""
    return sum(min(count / rhythms.total(), others[bar] / others.total()) for bar, count in rhythms.items())


def report(pieces):
    """Prints a line for each tune, and gives what goes beyond the limits."""
    faults, colours = [], []
    print(f"{'tune':20}{'beside':>8}{'returns':>9}{'highest':>9}{'colour':>8}")
    for piece in pieces:
        melodies = melodies_of(piece)
        for tune in melodies:
            print(f"{piece.name:20}{tune.beside:8.0%}{tune.returns:9.0%}{tune.highest:9.0%}{tune.colour:8.0%}")
            if tune.beside > MOST_BESIDE:
                faults.append(f"{piece.name} dwells beside its chords in {tune.beside:.0%} of a tune's bars")
            if tune.returns < FEWEST_RETURNS:
                faults.append(f"{piece.name} hardly ever comes back to what it has sung")
            colours.append(tune.colour)
        for one, other in itertools.combinations(melodies, 2):
            if likeness(one.rhythms, other.rhythms) > MOST_ALIKE:
                faults.append(f"both tunes of {piece.name} walk alike")
    colour = sum(colours) / len(colours)
    print(f"{colour:.0%} of the bars have more than a plain triad")
    if colour < LEAST_COLOUR:
        faults.append(f"only {colour:.0%} of the bars have more than a plain triad")
    return faults
