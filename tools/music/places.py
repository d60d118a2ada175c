"""What is heard between the fights: title, hub, shops, and the ends of runs.

One tune belongs to the whole game: the first four notes of the title, "5aca". The hub plays it slowly, a victory in
major, the death screen note by note, and bosses when they are half beaten."""
from dataclasses import replace

import drums
from forms import Band, Theme, song
from instruments import (
    accordion,
    bass,
    bell,
    brass,
    chip,
    choir,
    clarinet,
    flute,
    glass,
    guitar,
    harmonium,
    harp,
    lead,
    low_strings,
    mandolin,
    marimba,
    music_box,
    organ,
    overdrive,
    pad,
    pizzicato,
    pluck_bass,
    round_bass,
    stab,
    strings,
    violin,
    whistle,
)
from piece import CALM, FIGHT, PLACE, Piece, piece


@piece(PLACE)
def title():
    """The door of the dungeon, seen from outside."""
    chords = "Dm Bbmaj7 F/A C Dm/F Bb Gm7 Asus,A Dm/F Bb Gm/Bb A7"
    return song(
        Theme(
            "D minor",
            84,
            chords,
            "5---a---|c---a---|7---5---|4-------|5---a---|c---6---|"
            "4---6---|5-------|a-7-5-3-|1-3-6---|4-6-a---|7---b---",
            chords,
            "5---a---|c---a---|c--bc---|b---7---|5---a---|c---a---|"
            "d--ca---|b------.|a-b-c---|a---6---|6-5-4---|5---7---",
            Band(
                bell,
                violin,
                bell,
                (guitar, "12343214", "12343214", "", -7),
                (round_bass, "1------3", "1---1--3", "", -5),
                ("k.....t.|k.....tu", "k...s.t.|k...s.tu", "", -7),
                warmth=choir,
                has_fills=False,
            ),
            is_near=True,
            room=2.2,
        )
    )


@piece(PLACE)
def hub():
    """A fire, a guitar, and time to think. In its second half the game's own tune, as slow as breath."""
    return song(
        Theme(
            "G major",
            96,
            "G Em7 Cmaj7 D G/B Em7 Am7 D7sus,D7 Em Em/D Cmaj7 G/B Am7 Am7/G D/F# D7",
            "....|..35|6--5|2---|3-5a|6---|4-6-|5---|a--7|6-3-|4-6a|5-3-|4--5|6-4-|5---|7-2-",
            "G Cmaj7 Em Cmaj7 Em7 G/B Am7 D G Cmaj7 Em7 Am7 G/B Am7 D D7",
            "5---|a---|c---|a--7|6---|5---|4-6-|5--.|5---|a---|c---|d--c|c---|b-a-|7---|2--.",
            Band(
                flute,
                violin,
                flute,
                (guitar, "12343243", "12343243", "", -5),
                (round_bass, "1-----3-", "1-----3-", "", -6),
                ("..x...xx", "k.x...xx", "", -12),
                warmth=strings,
                has_fills=False,
                answer_octave=-1,
            ),
            is_near=True,
            room=1.5,
        )
    )


@piece(PLACE)
def hub_elevator():
    """What one hears between floors."""
    return song(
        Theme(
            "F major",
            108,
            "Fmaj7 Fmaj7 Gm7 C7 Am7 D7 Gm7 C7",
            "5--7c-b-|7-5---..|6--ad-c-|b-7---..|b--75-7-|a-c---..|d-cba-6-|7-b---..",
            "",
            "",
            Band(
                flute,
                flute,
                whistle,
                (guitar, ".x.x..x.", ".x.x..x.", "", -8),
                (round_bass, "1-.13-.3", "1-.13-.3", "", -4),
                ("k.wx.xw.kx.w.xx.", "k.wx.xw.kx.w.xx.", "", -8),
                warmth=organ,
                has_fills=False,
            ),
            room=0.9,
        )
    )


@piece(PLACE)
def hub_magic():
    """Harp and voices for the one who trades in curses."""
    return song(
        Theme(
            "E minor",
            92,
            "Em F Em Dm Em F G F",
            "5---|6-4-|3---|2-4-|5---|2-4-|7---|6---",
            "",
            "",
            Band(
                bell,
                bell,
                glass,
                (harp, "12343432", "12343432", "", -4),
                (round_bass, "1-------", "1-------", "", -6),
                None,
                warmth=choir,
            ),
            room=2.4,
        )
    )


@piece(PLACE)
def dungeon_shop():
    """A shuffle behind the counter."""
    return song(
        Theme(
            "F major",
            132,
            "Gm7 C7 Fmaj7 Dm7 Gm7 C7 Fmaj7 F7 Bbmaj7 Bdim Am7 D7 Gm7 C7 Fmaj7 C7",
            "6-ab-d-c|b-7-5--.|3-57-c-b|a-6-3--.|6-ab-d-f|e-d-b-7-|a--c-e-c|7---....|"
            "6-a-c-d-|d-^b-a-6-|5-7-b-c-|a-c-e-f-|d--b-6-a|7--b-d-b|c--a-5-3|..2-5-7-",
            "",
            "",
            Band(
                marimba,
                marimba,
                accordion,
                (guitar, "..x...x.", "..x..xx.", "", -8),
                (pluck_bass, "1-2-3-4-", "1-2-3-n-", "", -4),
                ("k.xw..kw|x.xwx.xw", "k.xwx.kw|xxxwx.xw", "", -8),
                warmth=organ,
                has_fills=False,
            ),
            swing=0.33,
            is_near=True,
            room=0.8,
        )
    )


@piece(CALM)
def dungeon_secret():
    """A music box that somebody left running."""
    return song(
        Theme(
            "D minor",
            132,
            "Bbmaj7 Bbmaj7 C C Am7 Am7 Dm7 Dm7 Bbmaj7 Bbmaj7 C C Ab Ab Gm7 A7",
            "3.5.a.7.|5---....|2.4.7.a.|b---....|7.5.2.4.|2---....|3.2.5.a.|----....|"
            "a.7.5.3.|1---....|4.7.b.d.|7---....|b.7.5.2.|G---....|1.4.6.5.|7-b-....",
            "",
            "",
            Band(
                music_box,
                music_box,
                glass,
                (harp, "x-------", "1-2-3-4-", "", -9),
                (round_bass, "1-------", "1-------", "", -6),
                None,
                warmth=pad,
            ),
            room=2.6,
        )
    )


@piece(PLACE)
def dungeon_arcade():
    return song(
        Theme(
            "C major",
            132,
            "C Am F G C Am Dm G F G Em Am F G C G",
            "3-53a-75|6-3-1--.|4-64a-64|5-2-G--.|3-53a-bc|a-6-3--.|246bd642|5-7-b--.|"
            "a--64-6-|7--52-5-|5--3G-3-|6---a---|6a646a64|7b757b75|a-5-3-5-|7--.5--.",
            "",
            "",
            Band(
                chip,
                chip,
                chip,
                (chip, "12312312", "12312312", "", -10),
                (chip, "14141434", "14141434", "", -8),
                ("khshkksh", "khshkksh", "", -4),
                warmth=chip,
                colour=("drums", "........", -20),
            ),
            is_near=True,
            room=0.3,
        )
    )


# The game's own tune, in major at last.
VICTORY = Theme(
    "D major",
    120,
    "D G/B A/C# D D/F# Bm7 Em7 A7 Gmaj7 D/F# Em7 A D/F# G A7 D",
    "5-a-c-a-|d--ca---|b-7-5---|c---a---|5-a-c-a-|c--ba---|b-a-6---|7---5---|"
    "6-a-d---|c--ba---|b-c-d---|b---7---|5-a-c-a-|d-c-a---|b-7-b---|a------.",
    "",
    "",
    Band(
        brass,
        brass,
        violin,
        (guitar, "12343234", "12343234", "", -8),
        (bass, "1--13-4-", "1-113-4n", "", -5),
        ("k.xxs.xk|k.kxs.xx", "k.hhs.hk|k.khs.hh", "", -4),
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
    return song(replace(VICTORY, key=f"{key} major", tempo=tempo, chords=chords, band=band, **more), rounds=(1,))


@piece(PLACE)
def victory_dance():
    """For those who would have danced, or at least drunk to it."""
    return other_victory(
        "G",
        138,
        "G C/E D/F# G G/B E7/G# Am7 D7 C G/B Am7 D G/D C D7 G",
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
        "C F/C G/B C C/E Am7 Dm7 G7 F C/E Dm7 G C/G Fm/Ab G7 C",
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
        "F Bb/D C/E F F/A Dm Gm7 C7 Bb F/A Gm7 C F/C Bbm/Db C7 F",
        music_box,
        music_box,
        clarinet,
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
        "E A/E B/E E E/G# C#m7 F#m7 B7 A E/G# F#m7 B E/B A B7 E",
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
    """The game's own tune, one note at a time, while one reads how far one has come."""
    music = Piece(16, 66, "D minor")
    part = music.part(16, "Dm Dm/C Bbmaj7 Bb F/A F Gm7 Gm Dm/F Dm Bb Bb/D Gm/Bb Gm A7 Dm")
    part.tune(harp, "5---|.|a---|.|c---|.|a---|.|5---|.|a---|.|d--c|a---|7---|a---", space=1.4)
    part.harmony(pad, "x-------|-------.", -4, space=0.9)
    part.bass(round_bass, "1-------|........", -6)
    part.harmony(glass, "........|..1.2.3.", -11, 1, 1.2, 0.4)
    return music.finish(3.0, 0.8)


@piece(CALM)
def farewell():
    """Endings, good and bad."""
    return song(
        Theme(
            "F major",
            76,
            "F C/E Dm7 Bbmaj7 F/A C Gm7 C",
            "c--b|7-5-|a--7|6---|e--c|b-7-|d-cb|7---",
            "F/A C/E Dm7 Bb Gm7 F/A Gm7 C7",
            "5-a-|b---|c-a-|6---|6-b-|c-a-|b-a-|7---",
            Band(
                flute,
                violin,
                flute,
                (guitar, "12343234", "12343234", "", -4),
                (round_bass, "1---", "1---", "", -6),
                None,
                warmth=strings,
            ),
            room=2.2,
        )
    )


@piece(PLACE)
def space():
    """Far from home, among machines."""
    return song(
        Theme(
            "A minor",
            112,
            "Am Am7 F F C C G Em",
            "5-----a-|7-5---..|6-----c-|a-6---..|7-----5-|3-5-7---|b---a-7-|5---2---",
            "",
            "",
            Band(
                lead,
                lead,
                whistle,
                (stab, "1323143213231432", "1323143213231432", "", -9),
                (bass, "1141141141141144", "1141141141141144", "", -5),
                ("k.hhs.hk|k.khs.hh", "k.hhs.hk|k.khs.hh", "", -5),
                warmth=pad,
                has_fills=False,
            ),
            room=2.0,
        )
    )


# The heroes' pasts.


@piece(CALM)
def watch_calm():
    """A clock, which nobody winds, and something behind the wall that keeps time with it."""
    return song(
        Theme(
            "E minor",
            92,
            "Em Em Em Em C C C C Am Am Am Am B7 B7 B7 B7",
            "1---|..E.|C---|....|1---|..3.|F---|....|D---|..1.|F---|....|G---|..2.|E---|....",
            "",
            "",
            Band(
                bell,
                bell,
                choir,
                (pad, "x-------", "x-------", "", -4),
                (round_bass, "1---....|......1-", "1---....|......1-", "", -5),
                ("w...w...|w...w..k", "w...w...|w...w..k", "", -9),
                warmth=pad,
                has_fills=False,
            ),
            room=2.6,
        )
    )


@piece(PLACE)
def club_dance():
    """Four on the floor, and a band that is paid by the bottle."""
    return song(
        Theme(
            "F major",
            124,
            "Gm7 C7 F D7 Gm7 C7 F F Bb Bb F D7 Gm7 C7 F D7",
            "..6ab-a-|7-5-....|..35a-c-|a-6-....|..6ad-cb|7-b-d---|c-a-5-6-|a---....|"
            "d--cb-a-|6-a-..6-|a--53-5-|a-c-e---|d-b-6-b-|7-b-d-e-|c---a---|..a-c-6-",
            "",
            "",
            Band(
                brass,
                brass,
                accordion,
                (organ, ".x.x..x.", ".x.x..x.", "", -9),
                (pluck_bass, "12343432", "1234343n", "", -4),
                ("khshkhso", "khshkhso", "", -5),
                warmth=organ,
                has_fills=False,
            ),
            swing=0.5,
            is_near=True,
            room=1.2,
        )
    )


@piece(FIGHT)
def club_fight():
    """The band has left, but for the drummer, who is under the stage, and a guitar that somebody fell into."""
    return song(
        Theme(
            "F major",
            124,
            "Gm7 C7 F D7 Gm7 C7 F F Bb Bb F D7 Gm7 C7 F D7",
            "..6.6.5-|5--.....|..a.a.6-|6--.....|..6.6.7-|7-6-5---|c-a-5-6-|a---....|"
            "d.d.b-a-|6---....|a.a.5-3-|6---a---|b.b.a-6-|7-6-5---|5-6-a---|6---....",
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
        )
    )


@piece(CALM)
def hall_calm():
    """A lullaby for those who were never tired."""
    return song(
        Theme(
            "F major",
            88,
            "F F Dm Dm Bb Bb C C F F Dm Dm Gm Gm C7 C7",
            "5-3-1-3-|5---....|3-1-F-1-|3---....|4-1-F-1-|4---....|5-2-G-2-|5---....|"
            "a-5-3-5-|a---5---|6-3-1-3-|6---....|4-6-b-6-|4---....|5-7-b-7-|5---....",
            "",
            "",
            Band(
                music_box,
                music_box,
                glass,
                (harp, "x-------", "1---2---", "", -8),
                (round_bass, "1-----..|........", "1-----..|........", "", -6),
                ("x.....x.|....x...", "x.....x.|....x...", "", -13),
                warmth=pad,
                has_fills=False,
            ),
            is_near=True,
            room=2.6,
        )
    )
