"""What is heard between the fights: title, hub, shops, and the ends of runs.

One tune belongs to the whole game, see TITLE_TUNE."""
from dataclasses import replace

import drums
from bosses import BOXING
from forms import Band, Theme, accompany, fight, held, raised, way_in
from instruments import (
    accordion,
    bass,
    bassoon,
    bell,
    brass,
    cello,
    chip,
    choir,
    clarinet,
    flute,
    glass,
    guitar,
    harmonium,
    harp,
    horn,
    lead,
    low_strings,
    mandolin,
    marimba,
    monks,
    music_box,
    organ,
    overdrive,
    pad,
    piano,
    pizzicato,
    pluck_bass,
    round_bass,
    sax,
    stab,
    strings,
    violin,
    whistle,
)
from piece import CALM, FIGHT, PLACE, WAY_IN, Piece, piece
from score import Key, backwards, in_other_mode


def song(theme, form="AD"):
    """What most places play: A is the tune, B another one by somebody else, and D the tune again in two voices, with all that
    there is."""
    band, bars = theme.band, {letter: len(theme.chords.split()) for letter in "AD"}
    bars["B"] = len(theme.other_chords.split())
    music = theme.piece(sum(bars[letter] for letter in form) + theme.silence)
    for letter in form:
        chords = theme.other_chords if letter == "B" else theme.chords
        higher = raised(theme.higher if letter == "D" else 0, bars[letter])
        part = music.part(bars[letter], chords, level={"A": -1.5, "B": -1, "D": 1}[letter], higher=higher)
        if letter == "B":
            part.tune(band.answer, theme.other_tune, 0, band.answer_octave, 0.5)
        else:
            notes = part.tune(band.lead, theme.tune, 0, band.octave, 0.5)
        if letter == "D":
            part.second(band.second, notes, octave=band.octave + band.second_octave, space=0.5)
        if band.warmth:
            part.harmony(band.warmth, held(theme), -9, space=0.6)
        accompany(part, replace(band, counter=None) if letter == "A" else band, "ADB".index(letter))
    if theme.silence:
        music.part(theme.silence, theme.chords)
    return music.finish(theme.room, 0.6, theme.is_near)


# The game's own. Title, hub and farewell sing it, whoever has won does so in major, and the death screen note by note. Bosses
# that are half beaten quote its first four notes.
TITLE_TUNE = "5-a-c-a-|d--ca---|b-7-5---|c---b---|5-a-c-a-|e--dc---|d-c-b-7-|a------."


@piece(PLACE)
def title():
    """The door of the dungeon, seen from outside: a bell in the dark, somebody who sings about it, and all who went in."""
    music = Piece(36, 84, "D minor", kit=drums.COURT)
    for play in (at_the_door, on_the_road, looking_back, all_who_went_in, on_the_way_home):
        play(music)
    return music.finish(2.2, 0.6, is_near=True)


def at_the_door(music):
    part = music.part(4, "Dm Gm/D Am/D F/D,A7/D", level=-5.5)
    part.tune(bell, TITLE_TUNE, octave=-1, space=0.9)
    part.harmony(choir, "x-------", -5, space=0.8)
    part.bass(low_strings, "1-------", -9)


def on_the_road(music):
    part = music.part(8, "Dm Gm/Bb Am7 F,C Bbmaj7 F/A Em7b5,A7 Dm", level=-3.5)
    part.tune(cello, TITLE_TUNE, octave=-2, space=0.5)
    part.melody(bell, "5-a-c-a-|....6-4-|....5-2-|........|5-a-c-a-|....5-3-|........|....5-3-", -8, 0.9, 0.4)
    part.harmony(guitar, "12343234|12343214|12343234|12341234|12343234|12343214|1-3-1-3-|1234321-", -6, 1, side=-0.25)
    part.harmony(strings, "........|........|........|x---x---|x-------|x-------|x---x---|x-------", -11, space=0.6)
    part.bass(round_bass, "1-------|1-----3-|1-----3-|1---1-n-|1-------|1-----3-|1---1---|1---3-1-", -6)


def looking_back(music):
    """Down the whole scale, while the tune leaps up and falls back."""
    part = music.part(8, "F C/E Dm Am/C Bb F/A Gm7 Asus,A7", level=-2.5, key="F major")
    part.tune(violin, "5---c--b|b-a-7---|6---c--b|a-7-5---|4---d--c|c-b-a---|b-a-6---|7---b---", space=0.5)
    part.melody(flute, "........|....57be|f---....|....57ce|f---....|....ecba|6---....|........", -7, 0.7, 0.35)
    part.harmony(guitar, "1-3-4-3-|1-3-4-3-|1-3-4-3-|1-3-4---", -6, side=-0.25)
    part.harmony(strings, "x-------|x-------|x-------|x-------|x-------|x-------|x-------|x---x---", -8, space=0.6)
    part.bass(round_bass, "1-------", -6)
    part.drums("........|........|........|........|k.......|k.......|k...k...|k.k.kkkk", -9, False, 0.4, False)


def all_who_went_in(music):
    part = music.part(8, "Dm Gm/Bb Am7 F,C Bbmaj7 F/A Em7b5,A7 Bb", level=1.5)
    notes = part.tune(violin, TITLE_TUNE, octave=-1, space=0.5)
    part.second(horn, notes, -4, -1)
    part.melody(cello, "A---C---|F---DEFG|2---G---|E-F-G-D-|C---F---|G---GFED|F---E---|A---1234", -5, octave=-1)
    part.harmony(guitar, "x-343-34|x-343-34|x-343-34|x-34x-34", -7, side=-0.25)
    part.harmony(choir, "x-------|x-------|x-------|x---x---|x-------|x-------|x---x---|x-------", -7, space=0.7)
    part.bass(low_strings, "1---1--3|1---1--3|1---1--3|1---1-n-|1---1--3|1---1--3|1---1---|1---3---", -5)
    part.drums("k...s..h|k..ks.hh|k...s..h|k..kssss|k...s..h|k..ks.hh|k.k.s.k.|k...kkkk", -6, False, 0.3)


def on_the_way_home(music):
    """One and the other remember it, and part."""
    part = music.part(8, "Gm7 C F Bbmaj7 Em7b5 A7 Dm Dm", level=-2.5, swell=3)
    part.melody(violin, "d--ca---|........|c--b7---|........|b--a6---|........|a-------|--......", 0, 0.6, 0.0, "tune", -1)
    part.melody(bell, "........|..b-7-4-|........|..a-6-3-|........|..7-5-2-|........|........", -2, 0.9, 0.3)
    part.harmony(guitar, "12343234|1234----|12343234|1234----|12343234|1234----|1-2-3-4-|x-------", -6, side=-0.25)
    part.harmony(strings, "x-------", -9, space=0.6)
    part.bass(round_bass, "1-------", -6)


@piece(PLACE)
def hub():
    """A fire, a guitar, and time to think, until one knows what of: the game's own tune, as slow as breath."""
    # By turns with its own tune and with two who talk, since nobody stays for long.
    music = Piece(48, 96, "G major", kit=drums.TABLE, phrase=2, openings=(15, 6))
    for play in (by_the_fire, one_talks, two_talk, at_night, nobody_talks, it_comes_back, as_before):
        play(music)
    return music.finish(1.5, 0.6, is_near=True)


def by_the_fire(music):
    part = music.part(4, "G Cmaj7/G G D7sus,D7", level=-5)
    part.harmony(guitar, "1-234-32|1-2343--|1-234-32|1-3-1-34", 0, side=-0.1)
    part.drums("......x.|....x...", -16, False, crash=False)


TALK = "..35a---|6-5-3---|..237---|5-3-2---|..35a---|b-a-c---|"


def one_talks(music):
    part = music.part(8, "G Em7 Bm7 D G/B Em7 A7/C# D7", level=-3)
    part.tune(guitar, TALK + "b-a-6-4-|5-4-2---", space=0.5)
    part.melody(flute, "........|....b-a-|7-......|....a-7-|5-......|........|........|....6-7-", -5, 0.7, 0.35)
    part.harmony(guitar, "1-3-2-3-|1-3-2-3-|1-3-2-3-|1-3-6543", -8, side=-0.3)
    part.bass(round_bass, "1-----3-|1-----3-|1-----3-|1---3-n-", -6)
    part.drums("..x...xx|..x...x.", -14, False, crash=False)


def two_talk(music):
    part = music.part(8, "G/B Em7 Bm7 D Em7 Cmaj7 Am7,D7 G", level=-1.5)
    notes = part.tune(flute, TALK + "b-a-4-2-|3-2-1---", space=0.5)
    part.second(clarinet, notes, -4)
    part.harmony(guitar, "12343243|1-343-43|12343243|1-343432", -5, side=-0.25)
    part.harmony(strings, "x-------|x-------|x-------|x-------|x-------|x-------|x---x---|x-------", -10, space=0.6)
    part.bass(round_bass, "1---3-n-|1---3-n-|1---3-n-|1-2-3-n-|1---3-n-|1---3-n-|1---1---|1-3-1-n-", -6)
    part.drums("k.x...xx|k.x..xx.", -12, False, crash=False)


def at_night(music):
    """What one would rather not think of: half a tone down with each bar."""
    part = music.part(8, "Em B/D# Em7/D A7/C# D7/C G/B F#m7b5 B7", level=-2.5)
    part.tune(cello, "6--7a---|7-----3-|5--6a---|6------.|2--45---|5-2-3---|2-4-6---|7------.", octave=-1, space=0.5)
    part.melody(flute, "........|..5-7-..|........|..2-4-6-|........|....5-a-|........|..3-5-7-", -5, 0.8, 0.35)
    part.harmony(guitar, "1-3-4-3-|1-3-4-32", -5, side=-0.25)
    part.harmony(strings, "x-------", -9, space=0.6)
    part.bass(round_bass, "1-------", -6)


def nobody_talks(music):
    part = music.part(2, "C/G G7", level=-7, key="C major")
    part.harmony(strings, "x-------", 0, space=0.8)
    part.drums("......x.|....x...", -16, False, crash=False)


def it_comes_back(music):
    """A violin remembers, and a cello answers wherever it holds a note."""
    chords = "C C/E F F/A G Em7 C G/B Am7 Am7/G C/G A7/C# Dm7 G7 C D7"
    part = music.part(16, chords, level=0.5, key="C major")
    part.tune(violin, TITLE_TUNE, octave=-1, space=0.6, slow=2)
    answer = "........|........|F-------|..F-G-1-|2-------|..2-1-G-|..E-G-1-|2-1-G-E-|"
    answer += "F-------|E-------|3---1---|..F-1-3-|4---2---|4---2---|3-2-1-G-|F-1-2-4-"
    part.melody(cello, answer, -4, octave=-1)
    fingers = "1-3---3-|1-3---3-|1-3-4-3-|1-3-4-3-|1-343-43|12343243|1-343-43|12343243|"
    fingers += "x-343-43|12343243|x-343-43|12345432|1-343-43|12343243|1-3-4-3-|1-3-----"
    part.harmony(guitar, fingers, -6, side=-0.25)
    part.harmony(strings, "x-------", -7, space=0.6)
    part.bass(round_bass, "1-----3-", -5)
    part.drums("........|" * 4 + "k.x...xx|k.x..xx.|" * 5 + "..x...x.|......x.", -12, False, crash=False)


def as_before(music):
    part = music.part(2, "Em7 D7sus,D7", level=-4)
    part.harmony(guitar, "12343243|1-3-1---", 0, side=-0.1)
    part.harmony(strings, "x-------|x---x---", -8, space=0.6)


@piece(PLACE)
def hub_elevator():
    """What one hears between floors: the same on each, but a tone higher, and then down again."""
    music = Piece(24, 108, "F major")
    for singer, octave, floor, following in (flute, 0, 0, 2), (clarinet, 0, 2, 4), (sax, -1, 4, 0):
        part = music.part(8, "Fmaj7 F#dim7 Gm7 C7 Am7 D7 Gm7 C7", higher=[floor] * 7 + [following])
        part.tune(singer, "5--7c-b-|7-5---..|6--ad-c-|b-7---..|b--75-7-|a-c---..|d-cba-6-|7-5---..", 0, octave, 0.5)
        part.melody(bell, "a-......|....5-7-|........|....5-7-|........|....6-a-|........|......5-", -7, 0.8, 0.4)
        part.harmony(guitar, ".x.x..x.|.x.x..xx", -7, side=-0.25)
        part.harmony(organ, "x-------", -10, space=0.6)
        part.bass(round_bass, "1-.13-.3|1-.13-.n", -4)
        part.drums("k.wx.xw.kx.w.xx.", -8, False, crash=False)
    return music.finish(0.9, 0.6)


# It fits over itself when somebody sings it backwards.
SPELL = "5---3---|6---4---|a-6-3---|7------.|4-7-b---|a---3---|4---2---|1------."


@piece(PLACE)
def hub_magic():
    """For the one who trades in curses: what a bell has sung, glass takes back from its end to its beginning, and then both
    do so at once."""
    music = Piece(24, 92, "E phrygian")
    forwards, back = (bell, SPELL, -1), (glass, backwards(SPELL), 0)
    for singers, chords in (((forwards,), "12343432"), ((back,), "1-3-2-4-"), ((forwards, back), "12343432")):
        part = music.part(8, "Em F C/E Dm Dm C/E F Em", level=2 * len(singers) - 4)
        for singer, line, octave in singers:
            part.melody(singer, line, 0, 0.7, 0.5 * octave + 0.2, "tune", octave)
        part.harmony(harp, chords, -5, side=-0.25)
        part.harmony(choir, "x-------", -8, space=0.8)
        part.bass(round_bass, "1-------", -6)
    return music.finish(2.4, 0.6)


@piece(PLACE)
def dungeon_shop():
    """A shuffle behind the counter. In the middle somebody haggles: the price comes down, the offer goes up, and they agree."""
    asides = "........|....DEGE|........|....1-F-|........|........|........|..C-E-G-|"
    asides += "........|....D-F-|........|........|........|........|....E-C-|E-G-...."
    offers = "........|..B-D-B-|........|..B-D-F-|........|..C-E-G-|........|..E-G-1-|"
    offers += "........|..F-1-3-|........|..F-1-3-|2-2-4---|2-G-E---|1-E-1---|........"
    return song(
        Theme(
            "F major",
            132,
            "Gm7 C7 Fmaj7 Dm7 Gm7 C7 Fmaj7 F7 Bbmaj7 Bdim Am7 D7 Gm7 C7 Fmaj7 C7,F",
            "6-ab-d-c|b-7-5--.|3-57-c-b|a-6-3--.|6-ab-d-f|e-d-b-7-|a--c-e-c|7---....|"
            "6-a-c-d-|d-^b-a-6-|5-7-b-c-|a-c-e-f-|d--b-6-a|7--b-d-b|c--a-5-3|..57a---",
            "Dm7 G7 Dm7 G7 Cm7 F7 Cm7 F7 Bbmaj7 Bbmaj7 Am7 D7 Gm7 C7 F C7",
            "f-fec-a-|........|f-e-c-a-|........|e-edb-7-|........|e-d-b-7-|........|"
            "d---c---|........|c---b---|........|b-b-d---|b-7-5---|a-5-a---|........",
            Band(
                piano,
                accordion,
                marimba,
                (guitar, "..x...x.", "..x..xx.", "..x.....|..x...x.", -9),
                (
                    pluck_bass,
                    "1-2-3-4-|" * 15 + "1-3-1---",
                    "1-2-3-n-|" * 15 + "1-3-1-n-",
                    "1---3---|1-2-3-n-",
                    -4,
                ),
                ("k.xw..kw|x.xwx.xw", "k.xwx.kw|xxxwx.xw", "k.x...x.|k.xw..xw", -8),
                warmth=organ,
                counter=(bassoon, asides, offers, -4),
                has_fills=False,
            ),
            swing=0.33,
            is_near=True,
            room=0.8,
        ),
        "ABD",
    )


@piece(CALM)
def dungeon_secret():
    """A music box that somebody left running. It has lost some teeth by the second time, and glass knows what stood there."""
    chords = "Bbmaj7 Bbmaj7 C C Am7 Am7 Dm7 Dm7 Bbmaj7 Bbmaj7 C C Ab Ab Gm7 A7"
    gaps = "........|........|....D-G-|2---G---|........|....B-E-|G-E-....|E-1-3-1-|"
    gaps += "........|....F-1-|........|D-G-2-G-|........|....E-G-|....F-1-|....2-G-"
    return song(
        Theme(
            "D minor",
            132,
            chords,
            "3.5.a.7.|5---....|2.4.7.a.|b---....|7.5.2.4.|2---....|3.2.5.7.|----....|"
            "a.7.5.3.|1---....|4.7.b.d.|7---....|b.7.5.2.|G---....|1.4.6.5.|7-5-....",
            chords.replace("Bbmaj7 Bbmaj7", "Dm Dm/F", 1),
            "3.5.a...|5---....|2.4.....|........|7.5.2.4.|........|3...5...|........|"
            "a.7.....|1---....|4...b...|........|b.7.5...|G---....|1.4.....|7-5-....",
            Band(
                music_box,
                music_box,
                glass,
                (harp, "x-------", "1-2-3-4-", "1---2---|3---4---", -9),
                (round_bass, "1-------", "1-------", "1-------", -6),
                None,
                warmth=pad,
                counter=(glass, "", gaps, -1),
            ),
            room=2.6,
        ),
        "AB",
    )


@piece(PLACE)
def dungeon_arcade():
    """The first level, a chase, and the second level, which is the first one, but higher."""
    return song(
        Theme(
            "C major",
            132,
            "C Am F G C A7/C# Dm G F G E7/G# Am F G C G",
            "3-53a-75|6-3-1--.|4-64a-64|5-2-G--.|3-53a-bc|a-6-3--.|246bd642|5-7-b--.|"
            "a--64-6-|7--52-5-|5--3G-3-|6---a---|6a646a64|7b757b75|a-5-3-5-|7--.5--.",
            "Am Am F F Dm Dm E7 E7 Am F Dm G7 C Am Dm7 G7",
            "a-6-c-a-|b-a-7-6-|a-6-d-a-|d-c-a-6-|b-6-d-b-|d-c-b-6-|c-7-5-7-|c------.|"
            "6abc6abc|dcba4---|46ab46ab|57bd5---|e-c-a-5-|c-a-6-a-|d-b-6-4-|5-7-b---",
            Band(
                chip,
                chip,
                chip,
                (chip, "12312312", "12312312", "1-3-2-3-", -10),
                (chip, "14141434", "14141434", "11441144", -8),
                ("khshkksh", "khshkksh", "khkhkhss", -4),
                warmth=None,
            ),
            higher=2,
            is_near=True,
            room=0.3,
        ),
        "ABD",
    )


# The game's own tune, in major at last. The first time it stops on the third: there is more to come.
OPEN_TUNE = TITLE_TUNE.replace("b-7-|a------.", "b-d-|c------.")
VICTORY = Theme(
    "D major",
    120,
    "D G/B A/C# D,A Bm7 D/A Em7,A7 D Gmaj7 D/F# Em7 A D/F# B7/D# Em7,A7 D",
    f"{OPEN_TUNE}|6-a-d---|c--ba---|b-c-d---|b---7---|{'|'.join(TITLE_TUNE.split('|')[4:])}",
    "",
    "",
    Band(
        brass,
        brass,
        violin,
        (guitar, "12343234", "12343234", "", -8),
        (bass, "1--13-4-", "1-113-4n", "", -5),
        ("k.xxs.xk|k.kxs.xx", "k.hhs.hk|k.khs.hh", "", -4),
        counter=(
            horn,
            "........|....DEFD|....EFGE|C---E---|........|....CDEC|B---E---|..A-C-E-|"
            "D---F---|E---C---|D---B---|E---GFEB|........|....F-A-|B---E---|A------.",
            "",
            -5,
        ),
        octave=-1,
    ),
    is_near=True,
    room=1.4,
    silence=1,
)


@piece(PLACE)
def victory():
    """Trumpets."""
    return song(VICTORY)


def other_victory(key, tempo, chords, *band, kit, **more):
    """Once round, in two voices: by those who are left of the boss's band."""
    lead, answer, second, *accompaniment, warmth = band
    band = Band(lead, answer, second, *accompaniment, warmth=warmth, kit=kit, octave=more.pop("octave", 0))
    return song(replace(VICTORY, key=f"{key} major", tempo=tempo, chords=chords, band=band, **more), "D")


@piece(PLACE)
def victory_dance():
    """For those who would have danced, or at least drunk to it."""
    return other_victory(
        "G",
        138,
        "G C/E D/F# G,D Em7 G/D Am7,D7 G C G/B Am7 D G/B E7/G# Am7,D7 G",
        accordion,
        accordion,
        violin,
        (mandolin, "", "..x...x.", "", -8),
        (pluck_bass, "", "1...3...", "", -4),
        ("", "k.h.s.h.|k.h.s.ss", "", -5),
        harmonium,
        kit=drums.DECK,
        swing=0.33,
        room=0.9,
    )


@piece(PLACE)
def victory_bells():
    """For what was large, old or holy."""
    return other_victory(
        "C",
        104,
        "C F/C G/B C,G Am7 C/G Dm7,G7 C F C/E Dm7 G C/G C/Bb Fm/Ab,G7 C",
        organ,
        organ,
        choir,
        (bell, "", "1...3...|2.......", "", -8),
        (low_strings, "", "1-------", "", -5),
        ("", "b.......|b.....bb", "", -5),
        choir,
        kit=drums.ALTAR,
        room=2.6,
        octave=-1,
    )


@piece(PLACE)
def victory_toys():
    """For whoever was small, sly or up too late."""
    return other_victory(
        "F",
        126,
        "F Bb/D C/E F,C Dm7 F/C Gm7,C7 F Bb F/A Gm7 C Dm7 D7/F# Gm7,C7 F",
        music_box,
        music_box,
        glass,
        (pizzicato, "", "..x...x.", "", -7),
        (pluck_bass, "", "1...3...", "", -4),
        ("", "k.x.s.x.|k.x.s.xx", "", -6),
        flute,
        kit=drums.NURSERY,
        room=1.2,
    )


@piece(PLACE)
def victory_works():
    """For machines: the shift is over."""
    return other_victory(
        "E",
        132,
        "E A/E B/E E,B C#m7 E/B F#m7,B7 E A E/G# F#m7 B E/G# C#7/E# F#m7,B7 E",
        lead,
        lead,
        overdrive,
        (stab, "", "x..x..x.", "", -8),
        (bass, "", "1.111.34", "", -4),
        ("", "k.hhs.hk|kkhhs.hh", "", -4),
        pad,
        kit=drums.PRESS,
        room=0.9,
        octave=-1,
    )


@piece(PLACE)
def fallen():
    """The game's own tune, one note at a time, while one reads how far one has come. It ends in major: one more try."""
    music = Piece(16, 66, "D minor")
    part = music.part(16, "Dm Dm/C Gm/Bb Bb Am7 F/A F C Dm/F Bbmaj7 F/A Dm Gm7 A7 Dm D")
    part.tune(harp, TITLE_TUNE, octave=-1, space=1.4, slow=2)
    answer = "........|........|........|..D-E-F-|E-------|........|........|..1-G-E-|"
    answer += "........|........|........|..A-C-E-|D-------|E---G---|1-------|..1-C-A-"
    part.melody(cello, answer, -5, 0.9, octave=-1)
    part.harmony(pad, "x-------", -5, space=0.9)
    part.bass(round_bass, "1-------|........", -6)
    part.harmony(glass, "........|..1.2.3.", -11, 1, 1.2, 0.4)
    return music.finish(3.0, 0.8)


@piece(CALM)
def farewell():
    """Endings, good and bad. Between what one says at a door stands the tune with which all began."""
    return song(
        Theme(
            "F major",
            76,
            "Dm7 C/E Dm7/F Bbmaj7 F/A C Gm7 C",
            "c--b|7-5-|a--7|6---|e--c|b-7-|d-cb|5---",
            "F Bb/D C/E F,C Dm7 F/C Gm7,C7 F",
            TITLE_TUNE,
            Band(
                flute,
                violin,
                flute,
                (guitar, "12343234", "1-343-34", "1-3-4-3-", -5),
                (round_bass, "1---", "1-3-", "1---", -6),
                None,
                warmth=strings,
                counter=(
                    cello,
                    "C---E---|E-------|1---F---|F-E-D-C-|1---E---|E---G---|F---D---|E---EG2-",
                    "C---E---|F---D---|G---E---|1---G---|F---CDEF|E---1-E-|F---E---|C-----..",
                    -4,
                ),
            ),
            room=2.2,
        ),
        "ABD",
    )


@piece(PLACE)
def space():
    """Far from home, among machines. They are switched off for a moment, and somebody whistles what he remembers."""
    return song(
        Theme(
            "A minor",
            112,
            "Am Am7/G Fmaj7 F C C/B G Em7",
            "5-----a-|7-5---..|6-----c-|a-6---..|7-----5-|3-5-7---|b---a-7-|5-----..",
            "Fmaj7/A Am Dm7/A E7/G# Fmaj7 F Dm7 E7",
            "5---a---|c---a---|d---c---|b-----..|5-a-c-a-|c-----..|d-c-b-a-|7-----..",
            Band(
                lead,
                whistle,
                whistle,
                (stab, "1323143213231432", "1323143213231432", "1.......3.......", -9),
                (bass, "1141141141141144", "1141141141141144", "1-------", -5),
                ("k.hhs.hk|k.khs.hh", "k.hhs.hk|k.khs.hh", "h...h...|h...h.h.", -5),
                warmth=pad,
                has_fills=False,
            ),
            room=2.0,
        ),
        "ABD",
    )


# The heroes' pasts.


@piece(CALM)
def watch_calm():
    """A clock, which nobody winds, and something behind the wall that keeps time with it. Later it's the other way round."""
    chords = "Em Em Em/G Em/G C C C/E C/E Am Am Am/C Am/C B7 B7 B7/D# B7/D#"
    return song(
        Theme(
            "E minor",
            92,
            chords,
            "1---|..E.|C---|....|1---|..3.|F---|....|D---|..1.|F---|....|G---|..2.|E---|....",
            "Cmaj7 Cmaj7 Em Em Am7 Am7 C C Am Am F#m7b5 F#m7b5 B7 B7 B7 B7",
            "1---|....|3-1-|1---|F---|....|1---|3---|D---|....|F-1-|D---|2---|....|E-G-|2---",
            Band(
                bell,
                monks,
                choir,
                (pad, "x-------", "x-------", "x-------", -4),
                (round_bass, "1---....|......1-", "1---....|......1-", "1-----1-|........", -5),
                ("w...w...|w...w..k", "w...w...|w...w..k", "..w...w.|k.w..kw.", -9),
                warmth=pad,
                counter=(
                    bell,
                    "",
                    "........|..1...E.|........|........|........|..3...1.|........|........|"
                    "........|..1...F.|........|........|........|..2...G.|........|........",
                    -4,
                ),
                answer_octave=-1,
                has_fills=False,
            ),
            room=2.6,
        ),
        "AB",
    )


@piece(PLACE)
def club_dance():
    """Four on the floor, and a band that is paid by the bottle."""
    return song(
        Theme(
            "F major",
            124,
            "Gm7 C7 F D7 Gm7 C7 F F Bb Bb F D7 Gm7 C7 F F7",
            "..6ab-a-|7-5-....|..35a-c-|a-6-....|..6ad-cb|7-b-d---|c-a-5-6-|5---....|"
            "d--cb-a-|6-a-..6-|a--53-5-|a-c-e---|d-b-6-b-|7-b-d-e-|c---a---|..a-5-c-",
            "Bb Bb F F Bb Bb F D7 Gm7 C7 Am7 D7 Gm7 C7 F D7",
            "d-ba6-a-|b-a-6---|c-a-5-3-|5---....|d-ba6-a-|b-c-d---|c-d-c-a-|a---....|"
            "b-d-b-6-|b-a-7-5-|c-e-c-7-|c-b-a-6-|d-c-b-a-|7-b-d---|c---a---|........",
            Band(
                brass,
                accordion,
                accordion,
                (organ, ".x.x..x.", ".x.x..x.", "..x...x.", -9),
                (pluck_bass, "12343432", "1234343n", "1-2-3-2-", -4),
                ("khshkhso", "khshkhso", "k.shk.sh", -5),
                warmth=organ,
                counter=(
                    brass,
                    "........|....E.G.|........|....F.1.|........|........|........|....3.5.|"
                    "........|........|........|........|........|........|....3.5.|........",
                    "........|........|........|....5.a.|........|........|........|....6.a.|"
                    "........|........|........|........|........|........|........|..a.c.6.",
                    -3,
                ),
                has_fills=False,
            ),
            swing=0.5,
            is_near=True,
            room=1.2,
        ),
        "ABD",
    )


@piece(FIGHT)
def club_fight():
    """The band has left, but for the drummer, who is under the stage, and a guitar that somebody fell into."""
    return fight(
        Theme(
            "F major",
            124,
            "Gm7 C7 F D7 Gm7 C7 F F Bb Bb F D7 Gm7 C7 F F",
            "..6.6.5-|5--.....|..a.a.6-|6--.....|..6.6.7-|7-6-5---|c-a-5-6-|5---....|"
            "d.d.b-a-|6---....|a.a.5-3-|6---a---|b.b.a-6-|7-6-5---|5-6-c---|a---....",
            "",
            "",
            Band(
                guitar,
                guitar,
                guitar,
                (stab, "x..x..x.", "x..x.xx.", "", -9),
                (bass, "1.1.3.4.|1.1.4321", "1.1.3.4.|1.1.4321", "", -4),
                ("kkshkkss|khskkkso", "khshkkss|khskkhso", "", -2),
                warmth=organ,
            ),
            gait="x--r--..r....... ....x---..r-r--- "
            "x-------..x---r- ....x---x-r----- "
            "..x...x--x--.... x--x....x-r-.... ....x-x-x------- "
            "x-x..x-..x-r.... ..x-x-..x--x----",
            swing=0.5,
            form="APD",
        )
    )


@piece(CALM)
def hall_calm():
    """A lullaby for those who were never tired, and what they dream of it."""
    music = Piece(32, 88, "F major")
    tune = "5-3-1-3-|5---....|3-1-F-1-|3---....|4-1-F-1-|4---....|5-2-G-2-|2---....|"
    tune += "a-5-3-5-|a---5---|6-3-1-3-|6---....|4-6-b-6-|4---....|5-7-b-7-|5---...."
    chords = "F F Dm Dm Bb/D Bb/D C/E C/E F F Dm D7/F# Gm/Bb Gm/Bb C7 C7"
    awake = music.part(16, chords, level=1)
    awake.tune(music_box, tune, space=0.5)
    awake.harmony(harp, "x-------", -8, side=-0.25)
    awake.harmony(pad, "x-------", -9, space=0.6)
    awake.bass(round_bass, "1-----..|........", -6)
    awake.drums("x.....x.|....x...", -13, False, crash=False)
    asleep = music.part(16, in_other_mode(chords, Key("F major"), Key("F minor")), level=-1.5, key="F minor")
    notes = asleep.tune(glass, tune, space=0.9)
    asleep.second(music_box, notes, -8, 1, 0.9)
    asleep.harmony(pad, "x-------", -5, space=0.9)
    asleep.harmony(harp, "........|1---2---", -8, side=-0.25)
    asleep.bass(round_bass, "1-----1-|........", -5)
    return music.finish(2.6, 0.6, is_near=True)


@piece(WAY_IN)
def boxing_intro():
    """Before each round of the match against the rat."""
    return way_in(BOXING, "k..wk.w.|k..wkwww")
