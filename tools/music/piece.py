"""Pieces of music: their parts, and the forms that most of them have."""
import dataclasses
import re
import zlib

import numpy as np
from scipy import ndimage, signal

import courses
import drums
import instruments
import loudness
import players
import score
import stage
from instruments import RATE

PIECES = {}  # by name: a function that makes the piece

# How loud the kinds are, in LUFS.
CALM, PLACE, FIGHT, BOSS = -21.0, -19.5, -17.0, -16.5
HIGHEST = 0.7  # before packing, which lets some strokes rise by a quarter

# By how many LU phrases swell, of a tune and of what accompanies it.
SUNG, PLAYED = 4.0, 1.5
VOICES = "tune", "second", "reply"
TAKES = 3  # of each note
AFTER_SEAM = 0.003  # seconds: no stroke falls on the very moment in which a piece goes round
LEADS_ON = 2.0  # LU, by which the others grow in a phrase
FILL_BEGINS, FILL_GROWS, HINT = -2.5, 5.0, -4.0  # LU beside the beat
# By how many LU the middle voices are louder where all is played hard.
FULLER = {"held": 2, "chords": 1.5}


def piece(kind):
    def keep(function):
        def make():
            music = function()
            music.name, music.kind = function.__name__, kind
            return music

        PIECES[function.__name__] = make
        return function

    return keep


class Part:
    """So many bars with chords of their own, mixed by themselves. Levels are in LU, beside the leading voice's 0."""

    def __init__(self, owner, start, bars, chords, level=0.0, swell=0.0, course=None):
        self.owner, self.start, self.bars = owner, start, bars
        self.chords = score.read_chords(chords, bars)
        self.level, self.swell, self.course = level, swell, course
        self.size = round(bars * owner.bar * RATE)
        self.dry = np.zeros((self.size + 3 * RATE, 2), np.float32)
        self.wet = np.zeros_like(self.dry)
        self.led = np.zeros((2, *self.dry.shape), np.float32)  # what of both is sung
        self.higher = 0  # semitones, until its last two bars lead home
        self.sung = 0  # how much of the tune sounds in each moment of a fight
        self.tunes, self.duets, self.lines = [], [], []  # for the checks

    def tune(self, instrument, line, level=0.0, octave=0, space=0.3, side=0.0, slow=1, gait=None):
        """slow is how many times as long all of its bars are. It has the piece's gait, or one of its own."""
        chords = [sum(self.chords[bar : bar + slow], []) for bar in range(0, self.bars, slow)]
        notes = score.read_tune(line, self.bars // slow, chords, self.owner.key, self.owner.beats, octave)
        notes = (score.Gait(gait) if gait else self.owner.gait).walk(notes, self.owner.beats)
        notes = score.resolved(notes, chords, self.owner.key)
        self.tunes.append(notes)
        notes = [dataclasses.replace(note, start=note.start * slow, duration=note.duration * slow) for note in notes]
        self.play(instrument, notes, level - 2 * octave, space, side, "tune")  # low voices are easily covered
        return notes

    def reply(self, instrument, notes, level=0.0, octave=0, space=0.5, side=0.35):
        """Where the course has it, another one goes on with the tune."""
        if self.course and self.course.reply.strip(". "):
            notes = [dataclasses.replace(note, pitches=[pitch + 12 * octave for pitch in note.pitches]) for note in notes]
            self.play(instrument, notes, level, space, side, "reply")

    def second(self, instrument, notes, level=-5.0, octave=0, space=0.3, side=0.3):
        below = score.second_voice(notes, self.owner.key, octave)
        self.duets.append(list(zip(notes, below)))
        self.play(instrument, below, level, space, side, "second")

    def melody(self, instrument, line, level=-6.0, space=0.4, side=0.3, who="held"):
        """Written as a tune, but sung as it stands there, in nobody's gait."""
        notes = score.read_tune(line, self.bars, self.chords, self.owner.key, self.owner.beats)
        self.lines.append(notes)
        self.play(instrument, notes, level, space, side, who)

    def harmony(self, instrument, line, level=-9.0, octave=0, space=0.3, side=0.0, who="held"):
        notes = score.read_harmony(line, self.bars, self.chords, self.owner.beats, octave)
        self.play(instrument, notes, level, space, side, who)

    def bass(self, instrument, line, level=-5.0, octave=0, space=0.05):
        notes = score.read_bass(line, self.bars, self.chords, self.owner.key, self.owner.beats, octave)
        self.play(instrument, notes, level, space, 0.0, "bass")

    def drums(self, line, level=-2.0, fills=True, space=0.14, crash=True, who="drums"):
        """A fill ends each phrase, half-way there is a hint of one, and a cymbal begins the next phrase."""
        notes = score.read_drums(line, self.bars, self.chords, self.owner.beats)
        if fills:
            steps = 12 if len(line.split("|")[0]) == 12 else 4 * self.owner.beats
            for following in range(self.owner.phrase, self.bars + 1, self.owner.phrase):
                fill = self.fill(following, steps)
                notes = [note for note in notes if not fill[0].start <= note.start < following] + fill
                middle = following - self.owner.phrase // 2
                taken = {round(note.start * steps) for note in notes}
                free = {middle * steps - 2, middle * steps - 1} - taken
                notes += [score.Note(place / steps, 1 / steps, "s", growth=HINT) for place in sorted(free)]
        if crash:
            notes += [score.Note(bar, 1, "c") for bar in range(0, self.bars, self.owner.phrase)]
        self.play(self.owner.kit, notes, level, space, None, who=who)

    def tuned(self, note):
        pair = self.chords[int(note.start + 1e-6) % self.bars]
        chord = pair[int((note.start + 1e-6) % 1 * len(pair))]
        return dataclasses.replace(note, pitches=[drums.tuned(drum, chord) for drum in note.pitches], chord=chord)

    def fill(self, following, steps):
        """Leads on to a bar: in the one before, the drums run ahead with the rhythm that the tune has there, from the high ones
        to the low ones, and grow until it begins."""
        tune = self.tunes[0] if self.tunes else []
        begin = steps // (2 if self.owner.beats == 4 else 3)
        rest = steps - begin
        rhythm = {note.start - following % self.bars for note in tune if 0 <= note.start - following % self.bars < 1}
        places = {begin + int(place * rest) for place in rhythm} | {begin, steps - 1}
        while len(places) <= rest // 2:
            places.add(max(set(range(begin, steps)) - places))
        result = []
        for place in sorted(places):
            part = (place - begin) / rest
            start, growth = following - 1 + place / steps, FILL_BEGINS + FILL_GROWS * part
            result.append(score.Note(start, 1 / steps, "suut"[int(4 * part)], growth=growth))
        return result

    def play(self, instrument, notes, level=0.0, space=0.3, side=0.0, who="held"):
        """side is where it stands, from -1 to 1; each drum has its place. By who it is the course says when he plays."""
        owner, swell = self.owner, SUNG if who in VOICES else PLAYED
        notes = self.heard(instrument, notes, who)
        owner.tracks += 1
        chance = np.random.default_rng(zlib.crc32(f"{instrument.__name__} {owner.tracks}".encode()))
        is_drums = isinstance(instrument, drums.Kit)
        track = np.zeros_like(self.dry)
        takes = {}
        notes = sorted(notes, key=lambda note: note.start)
        for note, touch in zip(notes, players.touches(notes, owner.beats, chance, swell, is_drums)):
            begin = note.start * owner.bar + owner.late(note.start) + touch.late
            seconds = round(note.duration * owner.bar * touch.length, 2)
            variant = int(chance.integers(TAKES if is_drums or who in VOICES or note.duration < 0.5 else 2))
            for pitch, later in players.rolled(instrument, note, owner.beats, chance):
                start = round(max(AFTER_SEAM, begin + later) * RATE)
                key = pitch, 0 if is_drums else seconds, variant, touch.is_slurred, touch.slide
                if key not in takes:
                    take = players.take(instrument, pitch if is_drums else score.hz(pitch), seconds, touch, chance)
                    place = drums.SIDES.get(pitch[0], 0.0) if side is None else side
                    takes[key] = [placed(sound, place) for sound in take]
                sound = touch.of(takes[key])[: len(track) - start]
                track[start : start + len(sound)] += sound
        if not notes:
            return
        if self.course and who in VOICES:
            track = stage.with_words(track)
            track = stage.with_front(track) if who == "tune" else track
        if owner.is_hard:
            track = self.hard(track, who)
            level += FULLER.get(who, 0)
        track = stage.with_shine(track, stage.SIZZLE if is_drums else stage.SHINE)
        track *= 10 ** ((level - loudness.lufs(track, RATE)) / 20)
        if self.course:
            track *= 10 ** (self.way(who) / 20)
            if who in ("tune", "reply"):
                self.sung = np.maximum(self.sung, stage.presence(track)[:, None])
            elif who in stage.GIVES_WAY:
                track *= 10 ** (-stage.GIVES_WAY[who] * self.sung / 20)
        self.dry += track
        self.wet += track * space
        if who in VOICES:
            self.led += track, track * space

    def heard(self, instrument, notes, who):
        """What the course leaves of them, and to which chord each stroke of a drum is tuned there."""
        if self.course:
            notes = self.course.played(who, notes, self.bars)
        notes = [self.tuned(note) for note in notes] if isinstance(instrument, drums.Kit) else notes
        return self.raised(notes, courses.UPBEAT if who in VOICES else 0) if self.higher else notes

    def raised(self, notes, upbeat):
        """In another key. What would sound on in the last bars begins anew there."""
        home, result = self.bars - 2, []
        for note in notes:
            if note.start + upbeat > home - 1e-6:
                result.append(note)
                continue
            higher = [p + self.higher if isinstance(p, int) else drums.higher(p, self.higher) for p in note.pitches]
            over = note.start + note.duration - home
            result.append(dataclasses.replace(note, pitches=higher, duration=note.duration - max(0, over)))
            if over > 0.1:
                result.append(dataclasses.replace(note, start=home, duration=over))
        return result

    def hard(self, track, who):
        """So that a phone's loudspeaker has all of the band."""
        if who in stage.GRIT:
            return stage.with_grit(track, *stage.GRIT[who])
        return stage.with_words(track) if who in FULLER else track

    def way(self, who):
        """How loud he is in each moment of the course, in LU. It changes within a beat. Whoever accompanies leads on to the
        next phrase."""
        levels = self.course.levels(who, self.bars, self.size)
        if who not in VOICES:
            levels += LEADS_ON * (np.linspace(0, self.bars / self.owner.phrase, self.size) % 1) ** 2
        levels = ndimage.uniform_filter1d(levels, round(self.owner.bar / self.owner.beats * RATE), mode="nearest")
        return np.pad(levels, (0, len(self.dry) - self.size), "edge")[:, None]

    def mixed(self):
        """Both at the part's own level. No fight's band covers its tune."""
        if self.course:
            self.dry, self.wet = (self.dry, self.wet) + self.led * stage.lift(self.led[0], self.dry - self.led[0])
        gain = 10 ** ((self.level - loudness.lufs(self.dry[: self.size], RATE)) / 20)
        ramp = np.linspace(self.swell, 0, len(self.dry), dtype=np.float32)[:, None]
        gain = gain * 10 ** (ramp / 20)
        return self.dry * gain, self.wet * gain


def placed(sound, side):
    if sound.ndim == 1:
        angle = (side + 1) * np.pi / 4
        return np.stack([sound * np.cos(angle), sound * np.sin(angle)], 1).astype(np.float32)
    return (sound * (1 - side, 1 + side) / np.sqrt(2)).astype(np.float32)


class Piece:
    def __init__(
        self,
        bars,
        tempo,
        key,
        beats=4,
        swing=0.0,
        openings=(),
        ends=(),
        gait="",
        kit=drums.PLAIN,
        phrase=0,
        is_hard=False,
    ):
        self.bars, self.beats, self.swing = bars, beats, swing
        self.tempo = tempo
        self.bar = beats * 60 / tempo
        self.key, self.gait = score.Key(key), score.Gait(gait)
        # Pieces of one tempo can take over from each other anywhere in it.
        self.phrase = phrase or phrase_of(beats)
        self.openings, self.ends = openings, ends
        self.kit, self.is_hard = kit, is_hard
        self.parts = []
        self.tracks = 0
        self.name = self.kind = self.theme = None
        self.size = round(bars * self.bar * RATE)

    def part(self, bars, chords, **more):
        start = sum(part.bars for part in self.parts)
        self.parts.append(Part(self, start, bars, chords, **more))
        return self.parts[-1]

    def late(self, place):
        """The middle of each beat comes later when the piece swings, and takes along what lies around it."""
        within = place * self.beats % 1
        return self.swing * self.bar / self.beats * min(within, 1 - within)

    def finish(self, room=1.2, echo=0.5, is_near=False, timbre=stage.PLAIN):
        """What rings on after the end is heard at the beginning, so that it goes round without a seam."""
        dry, wet = np.zeros((2, self.size + 3 * RATE, 2), np.float32)
        for part in self.parts:
            start = round(part.start * self.bar * RATE)
            for whole, own in zip((dry, wet), part.mixed()):
                end = min(len(whole), start + len(own))
                whole[start:end] += own[: end - start]
            part.dry = part.wet = part.led = None
        self.sound = self.around(dry) + echo * self.around(signal.oaconvolve(wet, walls(room), axes=0))
        self.sound = stage.bring_near(self.sound, timbre) if is_near else stage.left_far(self.sound)
        return self

    def around(self, sound):
        result = np.array(sound[: self.size], np.float32)
        for start in range(self.size, len(sound), self.size):
            rest = sound[start : start + self.size]
            result[: len(rest)] += rest
        return result

    def at_level(self, level):
        """Ready to be packed. Peaks give way for some milliseconds."""
        sound = self.sound - self.sound.mean(0)
        for _ in range(3):
            sound *= 10 ** ((level - loudness.lufs(sound, RATE)) / 20)
            if np.abs(sound).max() <= HIGHEST:
                break
            sound *= self.way_for_peaks(sound)[:, None]
        return sound

    def way_for_peaks(self, sound, block=64, blocks=5):
        starts = np.arange(0, len(sound), block)
        peaks = np.maximum.reduceat(np.abs(sound).max(1), starts)
        gain = np.minimum(1, HIGHEST / (ndimage.maximum_filter1d(peaks, blocks, mode="wrap") + 1e-9))
        gain = ndimage.uniform_filter1d(gain, blocks - 2, mode="wrap")
        return np.interp(np.arange(len(sound)), starts + block / 2, gain, period=len(sound)).astype(np.float32)


def walls(seconds):
    """What a room gives back, different for each ear, duller with time."""
    chance = np.random.default_rng(5)
    t = instruments.times(seconds * 1.2)[:, None]
    early = instruments.passing(chance.normal(size=(len(t), 2)), 250, 7000, 1) * np.exp(-6.9 * t / (seconds * 0.6))
    late = instruments.passing(chance.normal(size=(len(t), 2)), 180, 2600, 1) * np.exp(-6.9 * t / seconds)
    result = (0.5 * early + late) * np.clip(t / 0.018, 0, 1)
    return (result / np.sqrt((result**2).sum(0))).astype(np.float32)


# Forms.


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
    counter: tuple = None  # who sings against both tunes: instrument, his two melodies and his level
    quiet: str = "x...x.l.|x...x.ll"  # the break's drums
    octave: int = 0  # of the one who leads
    second_octave: int = 0
    answer_octave: int = 0
    chords_octave: int = 0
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
    form: str = "AB-^D"  # see PARTS; its goal comes last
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
        more |= {"gait": self.gait, "kit": self.band.kit, "phrase": self.period}
        return Piece(bars, self.tempo, self.key, self.beats, self.swing, **more)

    @property
    def phrase(self):
        return self.period or phrase_of(self.beats)


def phrase_of(beats):
    """In bars; waltzes have twice as many."""
    return 8 if beats == 4 else 16


def form(theme):
    """(what plays it, bars, chords) of each part of a fight."""
    phrase = theme.phrase
    chords = {other: theme.other_chords, rise: theme.rise or dominant_rise(score.Key(theme.key), max(1, phrase // 8))}
    parts = [PARTS[letter] for letter in theme.form]
    return [(play, phrase * PHRASES.get(play, 2), chords.get(play, theme.chords)) for play in parts]


def phrases(theme):
    """The letter of each phrase of a fight."""
    for letter, (_, bars, _) in zip(theme.form, form(theme)):
        yield letter
        yield from "." * (bars // theme.phrase - 1)


def ends(letters):
    """For each phrase the one that takes over from it when all is to play: the first of the end, which must last."""
    if "E" not in letters:
        return ()
    full = letters.index("E")
    return tuple(max(full, phrase) for phrase in range(len(letters)))


def openings(theme, letters):
    """The phrases with which it may begin: whole tunes first."""
    whole = [i for i, letter in enumerate(letters) if letter in theme.opens]
    return (*whole, *(i + 1 for i, letter in enumerate(letters) if letter.lower() in theme.opens))


def fight(theme):
    """Tunes, breaks and rises in the order of the theme's form."""
    parts, letters = form(theme), list(phrases(theme))
    more = {"openings": openings(theme, letters), "ends": ends(letters), "is_hard": theme.is_hard}
    piece = theme.piece(sum(bars for _, bars, _ in parts), **more)
    piece.theme = theme
    for play, bars, chords in parts:
        play(piece, bars, chords, theme)
    return piece.finish(theme.room, is_near=True, timbre=theme.timbre)


def held(theme):
    return "x" + "-" * (2 * theme.beats - 1)


def first(piece, bars, chords, theme):
    band = theme.band
    part = piece.part(bars, chords, course=theme.course)
    notes = part.tune(band.lead, theme.tune, octave=band.octave)
    part.reply(band.answer, notes, octave=band.answer_octave - band.octave)
    part.harmony(band.warmth, held(theme), -10, space=0.5)
    accompany(part, band, 0)


def both(piece, bars, chords, theme, course=None):
    band = theme.band
    part = piece.part(bars, chords, level=0.8 + theme.breath / 4, course=course or theme.course)
    notes = part.tune(band.lead, theme.tune, side=-0.1, octave=band.octave)
    part.second(band.second, notes, octave=band.octave + band.second_octave)
    part.harmony(band.warmth, held(theme), -10, space=0.5)
    accompany(part, band, 1)
    return part


def full(piece, bars, chords, theme):
    """What a boss has for his end, which goes round until he falls: both of his tunes, and all that he has."""
    course = theme.course.at_end()
    with_all(both(piece, bars // 2, chords, theme, course), theme)
    if theme.other_tune:
        with_all(other(piece, bars // 2, theme.other_chords, theme, course, 0.8 + theme.breath / 4, theme.higher), theme)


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
    part.harmony(band.chords[0], entering(band.chords[1], 2 * quarter, bars), -8, band.chords_octave, side=-0.25)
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
    part = piece.part(bars, solo.chords, level=-3.5 - theme.breath)
    part.melody(solo.instrument, solo.melody, 0, 0.7, 0.0, "tune")
    part.harmony(solo.held, held(theme), -10, space=0.7)
    part.bass(band.bass[0], solo.bass, -5)
    if solo.drums:
        part.drums(solo.drums, -7, fills=False, crash=False, space=0.4)


def other(piece, bars, chords, theme, course=None, level=-0.4, higher=0):
    band = theme.band
    part = piece.part(bars, chords, level=level, course=course or theme.course)
    part.higher = higher
    notes = part.tune(band.answer, theme.other_tune, 0, band.answer_octave, 0.45, gait=theme.other_gait)
    part.reply(band.lead, notes, octave=band.octave - band.answer_octave)
    if not band.counter:
        below = "-" * (theme.beats - 1)
        part.harmony(band.lead, f"1{below}3{below}", -7, band.octave + 1, side=0.2, who="aside")  # by whom one knows them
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


# The tune; the tune in two voices, with busier drums; both tunes with all that there is; the other tune; a break; a rise back
# to a tune; a beginning.
PARTS = {"A": first, "D": both, "E": full, "B": other, "-": still, "^": rise, "o": enter}
PHRASES = {still: 1, rise: 1, enter: 1, full: 4}  # all others have two


def accompany(part, band, which):
    """The three lines of each instrument are for A, A' and B."""
    instrument, *lines, level = band.chords
    part.harmony(instrument, lines[which], level, band.chords_octave, side=-0.25, who="chords")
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


def calm(theme, singer, far_singer, warmth=instruments.pad, colour=None):
    """The floor's tunes in their sleep: half as fast, far away, with long silences. The second time round it is the other
    one, by who answers in its fights."""
    phrase = theme.phrase
    piece = theme.piece(8 * phrase)
    band = theme.band
    asleep(piece, theme.chords, theme.tune, theme.gait, singer, far_singer, warmth, colour)
    others = band.answer, singer, warmth, colour, band.answer_octave
    asleep(piece, theme.other_chords, theme.other_tune, theme.other_gait, *others)
    return piece.finish(2.4, 0.8)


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


def dominant_rise(key, times=1):
    """The fourth, the sixth and the fifth with its leading note."""

    def chord(degree, kind):
        letter = (key.letter + degree) % 7
        raised = (key.root + key.steps[degree] - score.STEPS[letter] + 6) % 12 - 6
        return score.LETTERS[letter].upper() + "#" * raised + "b" * -raised + kind

    is_minor = key.mode != "major"
    chords = [chord(3, "m" * is_minor)] * 2 + [chord(5, "m" * (not is_minor))] * 2 + [chord(4, "7")] * 4
    return " ".join(chord for chord in chords for _ in range(times))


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


def own_tune(part):
    """The first four notes of the title on the notes of a chord, as slow as the chords allow, every four bars."""
    beats, names = part.owner.beats, [chords[0].name for chords in part.chords]
    slow, quick = ("0---1---|2---1---|.|.", "0-1-2-1-|.|0-1-2-1-|.") if beats == 4 else ("0-1-2-|1-----|.|.", ".|.|.|.")
    return "|".join(slow if names[bar] == names[bar + 1] else quick for bar in range(0, part.bars, 4))


def song(theme, rounds=(0, 1)):
    """For places: the tune, and then the other one, or the first again in two voices."""
    band = theme.band
    bars = len(theme.chords.split())
    piece = theme.piece(len(rounds) * bars + theme.silence)
    for which in rounds:
        part = piece.part(bars, theme.other_chords if which and theme.other_chords else theme.chords, level=0.5 * which)
        if which and theme.other_tune:
            part.tune(band.answer, theme.other_tune, 0, band.answer_octave, 0.5)
        else:
            notes = part.tune(band.lead, theme.tune, space=0.5)
            if which:
                part.second(band.second, notes, octave=band.second_octave, space=0.5)
        if which or not band.colour:
            part.harmony(band.warmth, held(theme), -9, space=0.6)
        accompany(part, band, which)
    if theme.silence:
        piece.part(theme.silence, theme.chords)
    return piece.finish(theme.room, 0.6, theme.is_near)
