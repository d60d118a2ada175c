"""The forms that most pieces have: what a band is, and which parts a fight, a song or a calm piece is made of."""
import dataclasses
import re

import courses
import drums
import instruments
import score
import stage
from piece import Piece, phrase_of


@dataclasses.dataclass
class Band:
    """Who plays what. Each line of the accompaniment stands for the parts A, A' and B."""

    lead: callable
    answer: callable  # leads the second tune
    second: callable  # sings along with the first one
    chords: tuple  # instrument, its three lines and its level
    bass: tuple
    drums: tuple  # three lines and the level
    warmth: callable = instruments.strings  # holds the chords in the fuller parts
    colour: tuple = None  # an instrument that only this piece has: what plays it ("drums", "harmony"), line, level
    above: callable = None  # doubles the tune an octave higher wherever all play, for loudspeakers that have no depth
    counter: tuple = None  # who sings against both tunes: instrument, his two melodies and his level
    quiet: str = "x...x.l.|x...x.ll"  # the break's drums
    octave: int = 0  # of the one who leads
    second_octave: int = 0
    answer_octave: int = 0
    chords_octave: int = 0
    bass_octave: int = 0
    has_fills: bool = True
    kit: drums.Kit = drums.PLAIN


@dataclasses.dataclass
class Solo:
    """A break that only this piece has: somebody alone, over chords and a bass of his own."""

    instrument: callable
    chords: str
    melody: str
    bass: str
    drums: str = ""  # if anybody still beats
    held: callable = instruments.strings
    against: tuple = None  # whoever joins him: instrument, melody and level
    key: str = None  # if it is another one


@dataclasses.dataclass
class Round:
    """Three lines of a tune that fit over the same quarter of a part. Whoever has sung one goes on to the next, and another
    one begins with the first."""

    chords: str
    lines: tuple
    bass: str
    singers: tuple = None  # instrument and octave of each, if others than lead, answer and second voice


@dataclasses.dataclass
class Theme:
    """What a piece of two minutes is made of."""

    key: str
    tempo: int
    chords: str
    tune: str
    other_chords: str  # in fights the second tune stands in the relative major
    other_tune: str
    band: Band
    gait: str = ""  # see score.Gait
    other_gait: str = ""  # of the second tune
    beats: int = 4
    swing: float = 0.0
    solo: Solo = None  # in place of the common break
    rise: str = None  # chords that lead back
    higher: int = 0  # semitones, by which the second tune of its end is
    form: str = "AB-^D"  # see PARTS; behind A, B, D and M may stand by how many semitones they are higher
    journey: tuple = (5, -2, 3, 0)  # semitones, through which its tune's head travels, see travel
    round: Round = None
    room: float = 1.1
    is_near: bool = False  # as all fights are, see stage.py
    is_hard: bool = False  # how the band accompanies its fights, see Part.hard
    timbre: stage.Timbre = stage.PLAIN
    course: courses.Course = courses.STRIKES  # of all its tunes
    breath: float = 0  # by how many LU quiet parts are quieter still
    opens: str = "ABDE"  # the parts of its form with which it may begin; small letters for their second halves
    period: int = 0  # bars of its phrases, if others than most have
    silence: int = 0  # bars after its end, for one that may be played only once

    def piece(self, bars, **more):
        more |= {"gait": self.gait, "kit": self.band.kit, "bass_octave": self.band.bass_octave, "phrase": self.period}
        return Piece(bars, self.tempo, self.key, self.beats, self.swing, **more)

    @property
    def phrase(self):
        return self.period or phrase_of(self.beats)


def form(theme):
    """(what plays it, bars, chords, by how much its bars are higher) of each part of a fight."""
    chords = dict.fromkeys((other, full_other), theme.other_chords)
    chords[rise] = theme.rise or dominant_rise(score.Key(theme.key), theme.phrase)
    for letter, higher in re.findall(r"(\D)(\d*)", theme.form):
        play = PARTS[letter]
        bars = theme.phrase * length(play, theme)
        yield play, bars, chords.get(play, theme.chords), raised(int(higher or 0), bars)


def length(play, theme):
    """In phrases. A solo has its own."""
    solo = theme.solo if play is still else None
    return max(1, len(solo.chords.split()) // theme.phrase) if solo else PHRASES.get(play, 2)


def raised(semitones, bars):
    """For a part that comes home in its last two bars."""
    return [semitones] * (bars - 2) + [0, 0]


def phrases(theme):
    """The letter of each phrase of a fight."""
    for letter, (_, bars, *_) in zip(re.sub(r"\d", "", theme.form), form(theme)):
        yield letter
        yield from "." * (bars // theme.phrase - 1)


def ends(letters):
    """For each phrase the one that takes over from it when all is to play: the first of the end, which must last."""
    full = next((phrase for phrase, letter in enumerate(letters) if letter in "EFG"), None)
    return () if full is None else tuple(max(full, phrase) for phrase in range(len(letters)))


def openings(theme, letters):
    """The phrases with which it may begin: bar 1 of the tune, by which one gets to know a boss; then others, whole tunes first."""
    tune = next(letters.index(letter) for letter in "ATDF" if letter in letters)
    whole = [i for i, letter in enumerate(letters) if letter in theme.opens]
    halves = [i + 1 for i, letter in enumerate(letters) if letter.lower() in theme.opens]
    return tuple(dict.fromkeys((tune, *whole, *halves)))


def fight(theme):
    """Tunes, breaks and rises in the order of the theme's form."""
    parts, letters = list(form(theme)), list(phrases(theme))
    more = {"openings": openings(theme, letters), "ends": ends(letters), "is_hard": theme.is_hard}
    piece = theme.piece(sum(bars for _, bars, *_ in parts), **more)
    piece.theme = theme
    for play, bars, chords, higher in parts:
        play(piece, bars, chords, theme, **{"higher": higher} if any(higher) else {})
    return piece.finish(theme.room, is_near=True, timbre=theme.timbre)


def held(theme):
    return "x" + "-" * (2 * theme.beats - 1)


def first(piece, bars, chords, theme, **more):
    band = theme.band
    part = piece.part(bars, chords, **{"course": theme.course} | more)
    notes = part.tune(band.lead, theme.tune, octave=band.octave)
    part.reply(band.answer, notes, octave=band.answer_octave - band.octave)
    double(part, band, notes)
    part.harmony(band.warmth, held(theme), -10, space=0.5)
    accompany(part, band, 0)


def both(piece, bars, chords, theme, **more):
    band = theme.band
    part = piece.part(bars, chords, **{"level": 0.8 + theme.breath / 4, "course": theme.course} | more)
    notes = part.tune(band.lead, theme.tune, side=-0.1, octave=band.octave)
    part.second(band.second, notes, octave=band.octave + band.second_octave)
    double(part, band, notes)
    part.harmony(band.warmth, held(theme), -10, space=0.5)
    accompany(part, band, 1)
    return part


def full(piece, bars, chords, theme):
    """What a boss has for his end, which goes round until he falls: both of his tunes, and all that he has."""
    full_first(piece, bars // 2, chords, theme)
    if theme.other_tune:
        full_other(piece, bars // 2, theme.other_chords, theme)


def full_first(piece, bars, chords, theme):
    with_all(both(piece, bars, chords, theme, course=theme.course.at_end()), theme)


def full_other(piece, bars, chords, theme):
    more = {"course": theme.course.at_end(), "level": 0.8 + theme.breath / 4, "higher": raised(theme.higher, bars)}
    with_all(other(piece, bars, chords, theme, **more), theme)


def with_all(part, theme):
    """His largest drum in a hurry, and the game's own tune where his rests."""
    band = theme.band
    roots = [[chord.on_root() for chord in chords] for chords in part.chords]
    notes = score.read_bass(own_tune(part), part.bars, roots, part.owner.key, theme.beats, 2)
    part.play(band.answer, notes, -9, 0.5, 0.35, who="aside")
    part.harmony(band.warmth, held(theme), -12, 1, space=0.6)
    part.drums(re.sub("[0-9nx]", "b", band.bass[1]), -9, fills=False, crash=False)


def enter(piece, bars, chords, theme):
    """One after the other: the beat, the bass, the chords, and the tune from further and further near."""
    band, quarter = theme.band, bars // 4
    part = piece.part(bars, chords, level=-0.6, swell=-6 - theme.breath)
    heads = [bar if i >= 2 * quarter else "." for i, bar in enumerate(theme.tune.split("|")[:bars])]
    part.tune(band.answer, "|".join(heads), -1, band.answer_octave, 0.8)
    part.harmony(band.warmth, entering(held(theme), quarter, bars), -7, space=0.7)
    part.harmony(band.chords[0], entering(band.chords[1], 2 * quarter, bars), -8, band.chords_octave, side=-0.4)
    part.bass(band.bass[0], entering(band.bass[3], quarter, bars), -4)
    part.drums(band.drums[2], -5, fills=False, crash=False, space=0.3)
    part.drums(entering(band.drums[0], 2 * quarter, bars), -4, crash=False)


def entering(line, bar, bars):
    """Silent until then."""
    written = line.split("|")
    return "|".join("." if i < bar else written[i % len(written)] for i in range(bars))


def still(piece, bars, chords, theme):
    """What is left are beginnings of the tune, and the bass, which walks on below their silences; or somebody has a solo."""
    if theme.solo:
        return alone(piece, bars, theme)
    band, quarter = theme.band, bars // 4
    part = piece.part(bars, chords, level=-5 - theme.breath)
    heads = [bar if i // quarter % 2 == 0 else "." for i, bar in enumerate(theme.tune.split("|")[:bars])]
    part.tune(band.answer, "|".join(heads), 0, band.answer_octave, 0.8)
    part.harmony(band.warmth, held(theme), -5, space=0.7)
    part.bass(band.bass[0], band.bass[3], -4)
    part.drums(band.quiet, -6, fills=False, crash=False, space=0.4)
    if band.colour:
        add_colour(part, (*band.colour[:-1], band.colour[-1] - 2))


def alone(piece, bars, theme):
    band, solo = theme.band, theme.solo
    part = piece.part(bars, solo.chords, level=-3.5 - theme.breath, key=solo.key)
    part.melody(solo.instrument, solo.melody, 0, 0.7, 0.0, "tune")
    if solo.against:
        instrument, melody, level = solo.against
        part.melody(instrument, melody, level, 0.7, 0.35, "second")
    part.harmony(solo.held, held(theme), -10, space=0.7)
    part.bass(band.bass[0], solo.bass, -5)
    if solo.drums:
        part.drums(solo.drums, -7, fills=False, crash=False, space=0.4)


def other(piece, bars, chords, theme, **more):
    band = theme.band
    part = piece.part(bars, chords, **{"level": -0.4, "course": theme.course} | more)
    notes = part.tune(band.answer, theme.other_tune, 0, band.answer_octave, 0.45, gait=theme.other_gait)
    part.reply(band.lead, notes, octave=band.octave - band.answer_octave)
    double(part, band, notes)
    if not band.counter:  # so that one still hears by whom one knows them
        below = "-" * (theme.beats - 1)
        part.harmony(band.lead, f"1{below}3{below}", -7, band.octave + 1, side=0.2, who="aside")
    part.harmony(band.warmth, held(theme), -10, space=0.5)
    accompany(part, band, 2)
    return part


def rise(piece, bars, chords, theme):
    """The tune's rhythm climbs, over a bass that stays and a beat that fills up: first its low drums, then all, then a roll."""
    band, beats, quarter = theme.band, theme.beats, bars // 4
    part = piece.part(bars, chords, level=-0.6, swell=-7 - theme.breath)
    part.play(band.lead, climb(part, theme.tune.split("|")[0], band.octave), who="tune")
    part.harmony(band.chords[0], band.chords[2], -7, band.chords_octave)
    part.harmony(band.warmth, held(theme), -10)
    part.bass(band.bass[0], "1" * beats * 2, -5)
    beat = band.drums[0].split("|")[0]
    pulse = re.sub("[^kb]", ".", beat)
    roll = "".join("s" if mark == "." and i % 2 == 0 else mark for i, mark in enumerate(beat))
    part.drums("|".join([pulse] * 2 * quarter + [beat] * quarter + [roll] * (bars - 3 * quarter)), -3, crash=False)


def travel(piece, bars, chords, theme):
    """The tune's head goes through other keys, by one voice and another one, until what follows it in the tune leads home."""
    quarter = bars // 4
    order = [*range(quarter)] * 3 + [*range(quarter, bars - 2 * quarter)]
    higher = [way for way in theme.journey for _ in range(quarter)] + [0] * (bars - 4 * quarter)
    first(piece, bars, chords, theme, order=order, higher=higher, course=courses.TRAVELS)


def trade(piece, bars, chords, theme):
    """Two of them fight with the tune: what one has sung the other throws back, two bars of it, and soon every single one."""
    order, turns = [], ""
    while len(order) < bars:
        size = max(1, bars // (8 if len(order) < bars // 2 else 16))
        begin = max(order, default=-1) + 1
        order += [*range(begin, begin + size)] * 2
        turns += "9" * size + "." * size
    tune, reply = turns[:bars], turns.translate({ord("9"): ".", ord("."): "9"})[:bars]
    first(piece, bars, chords, theme, order=order[:bars], course=courses.Course("8" * bars, tune=tune, reply=reply))


def broaden(piece, bars, chords, theme):
    """In half the beat, half of the tune, twice as long and in two voices."""
    band = theme.band
    halves = [bar.split(",") for bar in chords.split()]
    chords = " ".join(f"{own[0]} {own[-1]}" for own in halves[: bars // 2])
    part = piece.part(bars, chords, level=-1 - theme.breath / 2, course=courses.BROADENS)
    notes = part.tune(band.lead, theme.tune, octave=band.octave, slow=2, space=0.6)
    part.second(band.second, notes, octave=band.octave + band.second_octave)
    part.harmony(band.warmth, held(theme), -8, space=0.6)
    accompany(part, dataclasses.replace(band, counter=None), 2)


def turn_over(piece, bars, chords, theme, **more):
    """The tune in the other mode, bright where it was dark, by the one who answers."""
    key = score.Key(theme.key)
    name = f"{theme.key.split()[0]} {'minor' if key.mode == 'major' else 'major'}"
    chords = score.in_other_mode(chords, key, score.Key(name))
    first(piece, bars, chords, led_by_answer(theme), **{"key": name, "level": -0.8} | more)


def sing_alone(piece, bars, chords, theme):
    """Who answers sings half of the tune with nobody beside him; then there are only drums, until all fall in."""
    first(piece, bars, chords, led_by_answer(theme), course=courses.ALONE, level=-0.5 - theme.breath / 2)


def led_by_answer(theme):
    band = theme.band
    octaves = {"octave": band.answer_octave, "answer_octave": band.octave}
    return dataclasses.replace(theme, band=dataclasses.replace(band, lead=band.answer, answer=band.lead, **octaves))


def go_round(piece, bars, chords, theme):
    """Three voices follow each other over a ground."""
    band, ground, quarter = theme.band, theme.round, bars // 4
    part = piece.part(bars, ground.chords, level=-1)
    silence = "|".join("." * quarter)
    octaves = band.octave, band.answer_octave, band.octave + band.second_octave
    singers = ground.singers or zip((band.lead, band.answer, band.second), octaves)
    for late, (singer, octave) in enumerate(singers):
        lines = [silence] * late + [*ground.lines, ground.lines[0]][: 4 - late]
        part.melody(singer, "|".join(lines), -late, 0.4, (0, 0.4, -0.4)[late], "tune", octave)
    part.harmony(band.warmth, held(theme), -10, space=0.5)
    part.bass(band.bass[0], ground.bass, -4)
    part.drums(band.drums[0], -4)


def drum(piece, bars, chords, theme, **more):
    """All call with a bar of the tune, as one voice, and the drums beat how it goes on."""
    band = theme.band
    part = piece.part(bars, chords, level=-0.5, course=courses.DRUMS, **more)
    notes = part.tune(band.lead, theme.tune, octave=band.octave)
    for instrument, octave in (band.answer, -1), (band.bass[0], -2):
        part.play(instrument, score.in_octave(notes, octave), -3, who="second")
    pitches = sorted({note.pitches[0] for note in notes})
    strokes = [(note, "tuus"[4 * pitches.index(note.pitches[0]) // len(pitches)]) for note in notes]
    part.play(band.kit, [score.Note(note.start, 0.1, letter) for note, letter in strokes], -1, 0.2, None, "drums")
    part.drums(re.sub("[^kbh]", ".", band.drums[1]), -5)


PARTS = {
    "A": first,  # the tune
    "B": other,  # the other tune
    "D": both,  # the tune in two voices, with busier drums
    "E": full,  # an end, with all that there is: both tunes, or one of them
    "F": full_first,
    "G": full_other,
    "-": still,  # a break
    "^": rise,  # back to a tune
    "o": enter,  # a beginning
    "J": travel,
    "T": trade,
    "H": broaden,
    "M": turn_over,
    "L": sing_alone,
    "R": go_round,
    "P": drum,
}
PHRASES = {still: 1, rise: 1, enter: 1, drum: 1, full: 4}  # all others have two


def double(part, band, notes):
    if band.above:
        part.play(band.above, score.in_octave(notes, 1), -5, who="above")


def accompany(part, band, which):
    """The three lines of each instrument are for A, A' and B."""
    instrument, *lines, level = band.chords
    part.harmony(instrument, lines[which], level, band.chords_octave, side=-0.4, who="chords")
    instrument, *lines, level = band.bass
    part.bass(instrument, lines[which], level)
    if band.drums:
        *lines, level = band.drums
        part.drums(lines[which], level, fills=band.has_fills, crash=band.has_fills)
    if band.counter:
        instrument, *melodies, level = band.counter
        part.melody(instrument, melodies[which // 2], level)
    if band.colour:
        add_colour(part, band.colour)


def calm(theme, singer, far_singer, warmth=instruments.pad, colour=None, octave=0, timbre=stage.PLAIN):
    """The floor's tunes in their sleep: half as fast, far away, with long silences. The second time round it is the other
    one, by who answers in its fights."""
    phrase = theme.phrase
    piece = theme.piece(8 * phrase)
    band = theme.band
    asleep(piece, theme.chords, theme.tune, theme.gait, singer, far_singer, warmth, colour, octave)
    others = band.answer, singer, warmth, colour, band.answer_octave
    asleep(piece, theme.other_chords, theme.other_tune, theme.other_gait, *others)
    return piece.finish(2.4, 0.8, timbre=timbre)


def asleep(piece, chords, tune, gait, singer, far_singer, warmth, colour, octave=0):
    phrase, beats = piece.phrase, piece.beats
    halves = [bar.split(",") for bar in chords.split()]
    part = piece.part(4 * phrase, " ".join(f"{own[0]} {own[-1]}" for own in halves))
    quarter = phrase // 4
    tune = tune.split("|")
    near = [bar if i % phrase < 3 * quarter and i // quarter % 4 != 2 else "." for i, bar in enumerate(tune)]
    far = [bar if i // quarter % 4 == 2 else "." for i, bar in enumerate(tune)]
    part.tune(singer, "|".join(near), -1, octave, space=1.0, slow=2, gait=gait)
    part.tune(far_singer, "|".join(far), -3, space=1.6, side=0.4, slow=2, gait=gait)
    part.harmony(warmth, "x" + "-" * (beats - 1), -2, space=0.7)
    part.bass(instruments.round_bass, "1" + "-" * (beats - 1) + "|" + "." * beats, -5)
    if colour:
        add_colour(part, colour)


def way_in(theme, pulse):
    """A heartbeat that promises more: the fight's band, tuning its instruments."""
    phrase = theme.phrase
    band = theme.band
    piece = theme.piece(2 * phrase)
    part = piece.part(2 * phrase, theme.chords)
    heads = [bar if i % phrase < phrase // 4 else "." for i, bar in enumerate(theme.tune.split("|"))]
    part.tune(band.answer, "|".join(heads), -1, band.answer_octave, 0.9)
    part.harmony(band.warmth, "x" + "-" * (theme.beats - 1), -5, space=0.6)
    part.bass(band.bass[0], band.bass[3], -2)
    part.drums(pulse, -4, fills=False, crash=False, space=0.3)
    if band.colour:
        add_colour(part, band.colour)
    return piece.finish(1.7, 0.6)


def add_colour(part, colour):
    instrument, line, level = colour
    if instrument == "drums":
        part.drums(line, level, fills=False, crash=False, space=0.35, who="colour")
    else:
        part.harmony(instrument, line, level, 1, space=0.5, side=0.4, who="colour")


def dominant_rise(key, bars):
    """The fourth, the sixth and the fifth with its leading note."""

    def chord(degree, kind):
        letter = (key.letter + degree) % 7
        return score.name_of(letter, key.note(letter)) + kind

    is_minor, quarter = key.mode != "major", bars // 4
    ways = [chord(3, "m" * is_minor)] * quarter + [chord(5, "m" * (not is_minor))] * quarter
    return " ".join(ways + [chord(4, "7")] * (bars - 2 * quarter))


def climb(part, rhythm, octave):
    """The first bar's rhythm again and again, each time from a higher note of the chord."""
    key, beats = part.owner.key, part.owner.beats
    rhythm = "".join("1" if mark not in "-." else mark for mark in rhythm if mark not in " ^_|")
    notes = score.read_tune(rhythm, part.bars, part.chords, key, beats)
    bar = -1
    for note in notes:
        if int(note.start) != bar:
            bar = int(note.start)
            degree = bar * 7 // part.bars - 3
            while key.pitch(degree, note.chord) % 12 not in note.chord.notes:
                degree += 1
        else:
            degree += 1
            is_long = note.is_strong or note.duration > 0.2
            while is_long and key.pitch(degree, note.chord) % 12 not in note.chord.notes:
                degree += 1
        note.degree, note.pitches = degree, [key.pitch(degree, note.chord) + 12 * octave]
    return part.owner.gait.walk(notes, beats)


# By beats: its first four notes where a chord lasts, and where it doesn't.
OWN_TUNE = {4: ("0---1---|2---1---|.|.", "0-1-2-1-|.|0-1-2-1-|."), 3: ("0-1-2-|1-----|.|.", ".|.|.|.")}


def own_tune(part):
    """The first four notes of the title on the notes of a chord, as slow as the chords allow, every four bars."""
    beats, names = part.owner.beats, [chords[0].name for chords in part.chords]
    slow, quick = OWN_TUNE.get(beats, ("0---|1---|2---|1---",) * 2)
    return "|".join(slow if names[bar] == names[bar + 1] else quick for bar in range(0, part.bars, 4))
