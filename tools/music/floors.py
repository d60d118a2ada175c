"""The floors. Each has a key and a tempo of its own, a register that leads, a rhythm that carries it and a band that is thick
or thin, dark or bright, so that one knows it within two seconds. All that a floor plays is made of the tunes of its fights."""
from dataclasses import replace

import drums
from courses import ASKS, BREAKS_OFF, CALLS, FADES, HALVES, HURRIES, STOPS, SWELLS
from instruments import (
    accordion,
    bell,
    blade,
    brass,
    cello,
    choir,
    clarinet,
    drop,
    flute,
    glass,
    growl,
    guitar,
    harp,
    harpsichord,
    horn,
    low_strings,
    mandolin,
    marimba,
    monks,
    music_box,
    organ,
    overdrive,
    pizzicato,
    pluck_bass,
    round_bass,
    sax,
    shawm,
    strings,
    trombones,
    trumpet,
    tuba,
    violin,
    whistle,
    xylophone,
)
from piece import CALM, FIGHT, Band, Theme, calm, fight, piece, way_in
from score import backwards
from stage import Timbre

WAY_IN = CALM + 1.5

# The castle: a dance over an old ground. Fiddles and quills, high above a bass that is only plucked.

COURT = Band(
    violin,
    shawm,
    violin,
    (harpsichord, "1.21.23.1.2.3.2.", "1.21.23.1.213.2.", "x---1---2---3---", -3),
    (pluck_bass, "1..1..1-1---3.n.", "1..1..1.1.1.3.4n", "1--1--1---3-n---", "1..1..1...1.1...", -8),
    ("k..h..k.s..hk.h.", "k.hk.hk.s.hks.h.", "k..h..k.s...h...", -5),
    chords_octave=1,
    second_octave=1,
    kit=drums.COURT,
)
CASTLE = Theme(
    "D minor",
    132,
    "Dm A Dm C F C Dm A Dm A7 Dm C F C A Dm",
    "1--23---|2--GE---|1--23---|4--32---|3--45---|4-3-2-G-|3--21-2-|2---G---|"
    "5--43---|2--34---|3--21---|2--1G-1-|7--65---|4--34-5-|5--43-2-|1------.",
    "F C Dm Bb F C Bb C F C Dm Bb Gm Bb C A7",
    "5---7---|7--64---|5---3---|3-2-1---|3---5---|4--57---|6---3-4-|4------.|"
    "5---7---|7--64---|5---a---|a--76---|6---4---|3-4-6---|7---4---|5---7---",
    COURT,
    gait="x--r--r-r------- "
    "x-----r-x------- ..x---r-x-r----- "
    "x--x--x-----r--- ..x-x-----x----- "
    "x--x--x-x------- ..x-x-x---x-----",
    room=0.9,
    timbre=Timbre(3, 2, 0, -2, 3.5, share=0.1),
)


@piece(CALM)
def dungeon_calm():
    """The dance, as the walls remember it."""
    return calm(CASTLE, harp, bell, colour=("drums", "k.......|........", -14))


@piece(WAY_IN)
def dungeon_intro():
    return way_in(CASTLE, "k..h..h.|k..h.hk.")


@piece(FIGHT)
def dungeon_fight_a():
    """A castle's dance, with an edge."""
    return fight(CASTLE)


@piece(FIGHT)
def dungeon_fight_b():
    """Heavier: the bass has learnt to growl."""
    return fight(
        replace(
            CASTLE,
            form="A-B^D",
            chords="Dm Dm Bb Bb F F C C Dm Dm Bb Bb Gm Gm A7 A7",
            tune="1--E123-|2-1-E---|F--CFG1-|G-F-C---|E--G3-2-|1-G-E---|D--G2-1-|G-1-2---|"
            "3-215---|5-4-3-1-|3-1F3---|3-2-1-F-|F--14-3-|1-F-D---|E--G2-4-|3-2-G-E-",
            other_chords="Bb C F F Bb C Dm Dm Gm C F Dm Gm Bb A A7",
            other_tune="1-3-6---|7--64---|5---3---|....3-4-|6--56-a-|7---4---|5-4-5-3-|1------.|"
            "4---6---|7-a-7-4-|5---7---|a---5---|6-5-4---|3-4-6---|5---7---|b---7-5-",
            gait="..x--r---------- "
            "..x-----x--r---- x--r----x------- x-------r---x-.. "
            "x-----x--x------ ..x--x--x------- "
            "x-x-..x-x------- ..xxx-----x----- "
            "x-xxx---x-......",
            band=replace(
                COURT,
                lead=shawm,
                answer=violin,
                bass=(growl, "1.1.4..1.1..1.4.", "1.114..1.1.11.34", "1-----1--1------", "1.1.11..", -10),
                drums=("k.h.k..ks...h...|k.h.k..ks..kh.h.", "k.hhk.hks.hkh.h.", "k.....k..s......", -6),
            ),
        )
    )


@piece(FIGHT)
def dungeon_fight_c():
    """The guard turns out, one boot at a time."""
    return fight(
        replace(
            CASTLE,
            form="AB^D",
            course=BREAKS_OFF,
            chords="Dm Dm Gm Dm Bb F Gm A7 Dm Dm Gm Dm Bb Gm A7 Dm",
            tune="1.1.5-43|3-2-1---|4.4.6-54|5-4-3---|6.6.a-76|7-6-5---|4-5-6-4-|5-4-2---|"
            "1.1.5-43|3-4-5---|4.4.6-54|5-a-3---|a--76---|6--54---|5-4-2-G-|1---....",
            other_chords="F Bb F C Dm Gm C C F Bb F C Dm Bb Gm A7",
            other_tune="....5-6-|a---6---|5--43---|2-3-4---|5---1---|6--54---|4-3-2---|4---....|"
            "....5-6-|a---6---|7--65---|4-5-7---|a--75---|6-5-3---|4-5-6---|5---7---",
            gait="....x.......r... "
            "....x---....x--- x...r-rrx------- "
            "....x...x-x----- x...x-xr--....r. "
            "....x-x-x-x----- "
            "x...x...x-xx---- ....x...x-xxx---",
            band=replace(
                COURT,
                lead=trumpet,
                answer=violin,
                second=trumpet,
                chords=(harpsichord, "x...x...x...x...", "x...x...x.xxx...", "1---2---3---2---", -5),
                drums=("k...s...k.sss...|k...s...k.sss.s.", "k.h.s.h.k.sss.h.", "k...s...k.ss....", -6),
            ),
        )
    )


# The tomb: half as fast as it sounds, with bells for people nobody remembers. Dark wood and men's voices, one great drum.

GRAVE = Band(
    cello,
    horn,
    monks,
    (harp, "123123123123", "123123123213", "1--2--3--2--", -8),
    (low_strings, "1-----1--3--", "1--1--1--3-n", "1----13-----", "1.....1.1...", -6),
    ("k.......s...|k.....k.s...", "k.xh.xs.xkxh", "k.....s.....", -6),
    warmth=monks,
    octave=-1,
    second_octave=-1,
    answer_octave=-1,
    kit=drums.ALTAR,
    colour=(bell, "1.......|....3...", -8),
    quiet="x.x.x.x.|x.x.xxx.",
)
TOMB = Theme(
    "F minor",
    112,
    "Fm Fm Db Db Bbm Bbm C7 C7 Fm Fm Db Ab Bbm Db C7 C7",
    "5-65-3--|1------.|6-76-3--|1------.|4-54-1--|6-----54|2---4---|5------.|"
    "5-65-3--|a------.|a-76-3--|5---3---|4-54-1--|6---a---|7---5---|4-3-2-G-",
    "Ab Eb Fm Db Ab Eb Db Eb Ab Eb Fm Db Bbm Db Eb C7",
    "7---c---|b---7---|a-----5-|6------.|7---c---|d---b---|c--ba---|b------.|"
    "7---c---|b--a7---|a-b-c---|a---6---|4-5-6-a-|c--ba---|b---7---|7---5---",
    GRAVE,
    gait="...x-------- x----------- "
    "...x-----x-- x-------x--- "
    "x----x---x-- ...x--x--x-- "
    "x----xx--x-- ...x-xx--x--",
    room=2.0,
    timbre=Timbre(1.5, 1, 0, 0, 1, 1.3, share=0.1),
)


@piece(CALM)
def tomb_calm():
    """Whispers, and a bell that nobody rings."""
    return calm(TOMB, choir, bell, colour=("drums", "x..x....|....x.x.", -13))


@piece(WAY_IN)
def tomb_intro():
    return way_in(TOMB, "k...x.x.|k..kx.x.")


@piece(FIGHT)
def tomb_fight_a():
    """They turn over in step."""
    return fight(TOMB)


@piece(FIGHT)
def tomb_fight_b():
    """The old lament, walking downstairs."""
    return fight(
        replace(
            TOMB,
            form="A-B^D",
            course=SWELLS,
            chords="Fm Eb Db C7 Fm Eb Db C7 Fm Ab Bbm Fm Db Bbm C7 C7",
            tune="a--a-75-|7--7-54-|6--6-53-|5-4-2---|a--a-75-|7--7-ab-|c--b-a6-|b---5---|"
            "c-b-a---|c-b-7---|d-c-a---|c---a---|a-7-6---|6-5-4---|5---7---|b-a-7-5-",
            other_chords="Db Eb Ab Ab Db Eb Fm Fm Bbm Eb Ab Db Bbm Db C C7",
            other_tune="3-5-6---|7--64---|5---7---|c------.|c-b-a-6-|b---7---|a-7-5---|a------.|"
            "a-b-d---|d-c-b---|c---7---|6-7-a---|a-7-6-4-|3-4-6---|5---7---|b---7---",
            gait="--x-----r------- "
            "--x-------x----- x-----------r-x- "
            "x-----x-----r-x- --x-----x-x----- x-----x-x---r--- "
            "..x-x-----x-x--- x-----x-x---x---",
            band=replace(
                GRAVE,
                lead=horn,
                second=monks,
                answer=cello,
                bass=(low_strings, "1-----1---3---1-", "1-1---1---3-1-n-", "1-----1-----3---", "1...1.1.", -6),
                drums=("k.........s...k.|k.....k...s.....", "k...h.k...s...k.", "k...........s...", -5),
            ),
        )
    )


# The mines: a shuffle, with picks on the second beat and the fourth. Steel strings and boots, close by and dry.

SHIFT = Band(
    mandolin,
    accordion,
    mandolin,
    (guitar, "....x.......x.x.", "....x.x.....x.x.", "x-------x-------", -6),
    (pluck_bass, "1...1...3.1.....", "1...1.1.3.1.4.n.", "1-....3-1-..3-..", "1.1.1.1.", -8),
    ("k...s...k.k.s.h.", "k...s.h.k.k.s.h.|k...s.h.k.k.s.hh", "k...s...k.k.s...", -6),
    warmth=accordion,
    colour=("drums", "..p...p.", -7),
    kit=drums.DECK,
    quiet="..p...p.|..p...pp",
)
MINES = Theme(
    "A dorian",
    120,
    "Am D Am D Am C G Am Am D Am D C G Em Am",
    "1-345---|6-5-4---|1-345-3-|4------.|5--5a-75|5-4-3---|4-3-2---|1---....|"
    "1-345---|6-5-4---|1-345-a-|a-7-6---|5-6-7-5-|4-3-2-4-|5-4-2-G-|1---....",
    "C G Am Em C G D D C G Am Em C D Em Em",
    "G-3-5---|4---2---|3-4-5---|2------.|G-3-5---|7---4---|6--54---|4------.|"
    "7--65---|4-5-7---|a---5---|7--65---|5-4-3---|4-5-6---|7---5---|2-3-5---",
    SHIFT,
    gait="....x-......r-.. "
    "....x-x-r------- x---r-..x-...... "
    "..x-x-----..x... x-x-..r-x------- "
    "..x-x-x---..x-.. x-x---x-..x-.... "
    "..x-x-x-x---x--- x-x---x-..x-x---",
    swing=0.33,
    rise="D D C C G G Em Em",
    room=0.6,
    timbre=Timbre(1, 1, 0, -4, 1.5, 0.6, share=0.1),
)


@piece(CALM)
def mines_calm():
    """Somebody far away goes on digging, and hums."""
    return calm(MINES, guitar, whistle, colour=("drums", "........|..p...p.", -9))


@piece(WAY_IN)
def mines_intro():
    """The shift begins."""
    return way_in(MINES, "k...k...|k..hk.h.")


@piece(FIGHT)
def mines_fight_a():
    """A work song."""
    return fight(replace(MINES, course=CALLS))


@piece(FIGHT)
def mines_fight_b():
    """The carts are loose."""
    return fight(
        replace(
            MINES,
            form="A-B^D",
            chords="Am Am G G D D Am Am C C G G D D Em Em",
            tune="a-7a-5--|5-45-3--|4-34-2--|2-3-4---|4-34-6--|6-56-a--|a-75-3--|1---....|"
            "5-45-7--|7-65-3--|4-34-2--|7---4---|6-56-a--|a-76-4--|5-45-7--|5-4-2-G-",
            other_chords="F C G Am F C G G F C G Am F G Em Em",
            other_tune="1---3---|5--43---|2---4---|5------.|6---a---|7--65---|4-5-7---|4------.|"
            "a-7-6---|5-6-7---|7-6-4---|5---3---|3-4-6---|7---b---|b-a-7---|5---2---",
            gait="x->--r---r--------- "
            "x->------x---r----- --x---x---r----- "
            "x->x-----x--------- --x---x-x------- "
            "x->x-x---x--------- --x-x-x-x------- x-x---x-x-r-r---",
            band=replace(
                SHIFT,
                lead=accordion,
                answer=whistle,
                drums=("k.s.k.k.s.k.k.s.", "k.shk.k.shk.k.sh", "k.s.k...s.k.s...", -5),
            ),
        )
    )


# The catacombs: a waltz between a music box and a choir that has had time to practise. All of it small, high and brittle.

WALTZ = Band(
    music_box,
    choir,
    glass,
    (pizzicato, "..x.x.|..x..x", "..x.x.|..x..x", "1-2-3-", -6),
    (pluck_bass, "1.....|1..3..", "1..3..", "1-----", "1.....", -10),
    ("k..h..|k.h.h.", "k..hs.|k.h.ks", "k.....|..h.h.", -8),
    warmth=choir,
    octave=1,
    answer_octave=1,
    chords_octave=1,
    kit=drums.NURSERY,
    quiet="x...x.|x...xx",
)
CATACOMBS = Theme(
    "C minor",
    168,
    "Cm Cm Ab Ab Fm Fm G7 G7 Cm Cm Eb Eb Fm G7 Cm Cm Ab Ab Eb Eb Fm Fm Cm Cm Ab Ab Fm Fm G7 G7 G7 G7",
    "5-5-4-|3---1-|3---2-|1-----|4-4-3-|4---6-|5---4-|2-----|5-5-4-|3---1-|3---5-|7-----|6---4-|5---2-|1-----|-.....|"
    "a---7-|6-----|7---6-|5-----|6---5-|4---6-|5---3-|1-----|a---7-|6---a-|a---6-|4-----|5-4-2-|4-2-G-|5-----|b---7-",
    "Eb Eb Bb Bb Cm Cm Ab Ab Eb Eb Bb Bb Ab Bb Eb Eb Eb Eb Bb Bb Cm Cm Ab Ab Fm Fm Ab Ab G G G7 G7",
    "3-----|5---7-|7---6-|4-----|5-----|3---5-|6-----|-.....|7-----|5---7-|b---a-|7-----|a---7-|7---4-|5-----|-.....|"
    "3-----|5---7-|7---6-|4-----|5---a-|a-----|a---7-|6-----|4-----|6---a-|a---6-|3-----|5-----|7-----|b---a-|7---5-",
    WALTZ,
    gait="x----- --x--- x----- x---r- "
    "--x--x x----x -x--x- "
    "x-xx-- -xx-x-",
    beats=3,
    room=1.8,
    timbre=Timbre(0, -1, -2, -3, 4.5, 1.4, share=0.1),
)


@piece(CALM)
def catacombs_calm():
    """Something that was wound up long ago."""
    return calm(CATACOMBS, music_box, glass, warmth=choir)


@piece(WAY_IN)
def catacombs_intro():
    """Somebody knocks from below."""
    return way_in(CATACOMBS, "k.k.k.|......|k.k...|......")


@piece(FIGHT)
def catacombs_fight_a():
    """A dance of the dead, in step."""
    return fight(CATACOMBS)


@piece(FIGHT)
def catacombs_fight_b():
    """They have found their drums."""
    return fight(
        replace(
            CATACOMBS,
            form="A-B^D",
            course=STOPS,
            chords="Cm Cm Bb Bb Ab Ab G7 G7 Cm Cm Fm Fm Ab G7 Cm Cm Eb Eb Bb Bb Fm Fm Cm Cm Ab Ab Bb Bb G7 G7 G7 G7",
            tune="1-2-3-|5---3-|4-3-2-|4-----|3-2-1-|3---1-|2-1-G-|2-----|"
            "1-2-3-|5---a-|a-7-6-|4-----|6-5-3-|2---G-|1-----|-.....|"
            "5-5-5-|7---5-|4-4-4-|7---4-|6-6-6-|a---6-|5-5-5-|3-----|"
            "6-5-3-|a---6-|7-6-4-|b---7-|7-----|5-----|4---2-|G-----",
            other_chords="Ab Ab Eb Eb Fm Fm Cm Cm Ab Ab Eb Eb Bb Bb Eb Eb "
            "Ab Ab Eb Eb Fm Fm Cm Cm Ab Ab Fm Fm G G G7 G7",
            other_tune="3-----|6-----|5---4-|3-----|4-----|6-----|5-----|-.....|"
            "6-----|a-----|7---6-|5-----|4---5-|7---4-|5-----|-.....|"
            "a-----|6---a-|7-----|5---7-|6-----|4---6-|5-----|3-----|"
            "3---4-|6-----|a---7-|6-----|5-----|2-----|4-----|G-----",
            gait="x-r-r- -x---- x----- "
            "-x-x-- x-x--- "
            "x--x-x -x-x-x x-x-x-",
            band=replace(
                WALTZ,
                lead=xylophone,
                second=music_box,
                drums=("k..ks.|k.h.sk", "k.sk.s|k.hshs", "k.....|..h.h.", -7),
                chords=(harpsichord, "x..x..|x.x.x.", "x..x.x|x.x.x.", "1-2-3-", -7),
            ),
        )
    )


# The forge: hammers in threes and twos, louder than anybody, and brass that shouts over them.

ANVIL = Band(
    brass,
    trombones,
    trombones,
    (overdrive, "x..x..x.", "x..x..x.", "x.......", -7),
    (growl, "1.11.11.", "1.11.114", "1..1..1.", "1..1..1.", -4),
    ("k..k..s.", "k.hk.hs.|k.hk.hss", "k...s...", -1),
    warmth=low_strings,
    colour=("drums", "m..m..m.", -2),
    second_octave=-1,
    chords_octave=-1,
    kit=drums.PRESS,
    quiet="m.......|m..m....",
)
FORGE = Theme(
    "B phrygian",
    144,
    "Bm Bm C C Bm Bm Am Bm G G Am Am C C Bm Bm",
    "1--2--1-|5--4--3-|2--3--2-|6--5--4-|5--4--3-|1------.|2--3--4-|5------.|"
    "6--5--3-|1--2--3-|4--3--2-|7------.|6--5--4-|2--4--6-|5--4--3-|1---....",
    "G D Em C G D C D G D Em Bm C Am C C",
    "3---6---|7--65---|6---4---|4-5-6---|a---6---|7---5---|6--54---|5------.|"
    "3---6---|7-a-7---|6---a---|a--75---|6---4---|4-3-2---|4---6---|2------.",
    ANVIL,
    gait="x-----r-----r--- ..x-----r------- "
    "x-----x-----r--- --x---r---x----- x-----r-----x--- "
    "x-----x-----x--- --xxr---x-r----- --x---x-x-------",
    rise="Em Em G G Am Am C C",
    timbre=Timbre(4, 2, -2, 2, 4, 0.8, share=0.1),
)


@piece(CALM)
def forge_calm():
    """Fires that are never let out, and one hammer far away."""
    return calm(FORGE, marimba, strings, colour=("drums", "m.......|........|m..m....|........", -10))


@piece(WAY_IN)
def forge_intro():
    """Everybody picks up a tool."""
    return way_in(FORGE, "k..k..k.")


@piece(FIGHT)
def forge_fight_a():
    """The hammers set the pace."""
    return fight(FORGE)


@piece(FIGHT)
def forge_fight_b():
    """Hotter."""
    return fight(
        replace(
            FORGE,
            form="A-B^D",
            course=HALVES,
            chords="Bm Bm Bm C Bm Bm Am C G G Em Em C C Am C",
            tune="5--5--6-|5--3--1-|5--5--6-|4------.|5--5--6-|5--6--7-|7--5--4-|2------.|"
            "3--3--4-|3--2--1-|4--4--5-|6--5--4-|6--6--7-|6--5--4-|4--3--2-|2---4-2-",
            other_chords="Em G D Am Em G D D Em G D Am C Am C C",
            other_tune="4---6---|a--76---|7---5---|4-3-2---|4---6---|a---c---|c--a7---|5------.|"
            "6---4---|3-4-6---|5-6-7---|b---7---|b--a6---|7---4---|6---4---|2------.",
            gait="x-rr--r-rr--r--- --x-rr---------- "
            "x-rr--x--------- --x-rr--x------- "
            "x-rr--r-rr-x-x-- --x-rr--r--x--x- x-rr--x-rr--x---",
            band=replace(
                ANVIL,
                lead=trombones,
                answer=brass,
                drums=("k.ssk.k.ssk.s...", "khsskhkhsskhs.h.", "k.ss..k.....s...", -2),
            ),
        )
    )


# The abyss: the castle's dance, from its end to its beginning. One voice far above, a heart far below, and nothing between.

BELOW = Band(
    blade,
    choir,
    choir,
    (music_box, "3...2...1...2.1.", "3.2.1.2.3...2.1.", "3-------1-------", -9),
    (round_bass, "1-----1-----1---", "1-----1---1-3-1-", "1---------------", "1...1...", -1),
    ("k.k...........h.|k.k.......h.....", "k.k...h.k.k...h.|k.k...h.k.k.hhhh", "k.k.............", -4),
    warmth=choir,
    octave=1,
    answer_octave=1,
    second_octave=-1,
    chords_octave=1,
    kit=drums.GLASS,
)
ABYSS = Theme(
    "F# minor",
    100,
    "F#m C#7 A A F#m F#m E A E C#m E A C#7 F#m C#7 F#m",
    backwards(CASTLE.tune.replace(".", "-")),
    "D A E F#m D A E E Bm F#m D A Bm E C# C#7",
    "3---6---|5---7---|7--64---|5------.|6-7-a---|c---7---|b--a7---|b------.|"
    "d---a---|c--ba---|a---6---|7--65---|4-5-6---|7---b---|7---5---|4---2---",
    BELOW,
    gait="------x---r----- "
    "----x---------x- ------x-----x--- x-----------x--- "
    "----x-x-------x- ------x-----x-x- x---------x-x--- "
    "----x-x---x---x- --x-----x-x---x-",
    room=2.6,
    timbre=Timbre(6, 2, -3, 0, 1, 1.7, share=0.1),
)


@piece(CALM)
def abyss_calm():
    """Everything that was ever put out, and how quiet it is."""
    return calm(ABYSS, music_box, choir, warmth=choir)


@piece(WAY_IN)
def abyss_intro():
    """Something below has heard the visitors."""
    return way_in(ABYSS, "k.....k.|....k.t.")


@piece(FIGHT)
def abyss_fight_a():
    """It falls, and takes everybody along."""
    return fight(ABYSS)


@piece(FIGHT)
def abyss_fight_b():
    """All the lights, going out one after the other."""
    return fight(
        replace(
            ABYSS,
            form="A-B^D",
            course=FADES,
            chords="F#m E D C#7 F#m E Bm C#7 D E F#m A Bm D C#7 C#7",
            tune="a---5---|7--64---|6---3---|5--42---|a---c---|b--a7---|a--76---|5------.|"
            "6---a---|b---7---|c--ba---|c---e---|d--ca---|c---a---|b---7---|5--42---",
            other_chords="A D A E F#m Bm E E A D F#m C# D Bm C# C#7",
            other_tune="5---3---|3-4-6---|5---7---|4------.|5---a---|a--76---|7---4---|2------.|"
            "5---c---|a--76---|5---a---|b---7---|a---6---|4-5-6---|5---2---|4---2---",
            gait="--x-------r----- "
            "x-------x------- --x-------x----- ----x-------x--- ------x-------x- "
            "x---x---x------- --x---x---x----- ----x---x---x--- ------x---x---x-",
            band=replace(
                BELOW,
                lead=choir,
                answer=blade,
                chords=(
                    glass,
                    "x-......x-......|..x-......x-....|....x-......x-..|......x-......x-",
                    "x-..x-..x-......|..x-..x-..x-....|....x-..x-..x-..|......x-..x-..x-",
                    "x-------x-------",
                    -9,
                ),
            ),
        )
    )


# The sewer: somebody blows round the next bend, and drops fall in time. All of it from a pipe.

SEWER = Theme(
    "G minor",
    116,
    "Gm Gm Eb Eb Cm Cm D7 D7 Gm Gm Bb F Cm Eb D7 D7",
    "1-1-3-2-|1------.|6-6-a-7-|6------.|4-4-6-5-|4---1---|2-3-4---|5------.|"
    "1-1-3-2-|3-4-5---|7-6-5---|4---2---|4-5-6---|a-7-6---|5-4-2---|G---....",
    "Bb Eb Bb F Gm Cm F F Bb Eb F Gm Eb Cm D D7",
    "3---5---|6--53---|5-6-7---|4------.|5---a---|a--76---|7---4---|2------.|"
    "3---5---|6---a---|b--a7---|a---5---|6--53---|4---6---|5---2---|4---2---",
    Band(
        sax,
        clarinet,
        clarinet,
        (marimba, "x..x..x.........|..........x..x..", "x..x..x...x..x..", "x-------x-------", -7),
        (tuba, "1-....1--...3-4.", "1-.1..1--1..3.4.", "1--1--1---3-....", "1.....1.", -6),
        ("k.....t.s....k..|k.....t.s..k.tuu", "k.rh.rt.s.rh.kr.|k.rh.rt.s.rktttu", "k..t..t...s.....", -7),
        warmth=clarinet,
        colour=(drop, "...1..3.|.2....1.", -5),
        octave=-1,
        kit=drums.BELLY,
    ),
    gait="x-------r---r-rr ...x------------ "
    "...x-----x--r--- x---------x--r-- "
    "x--x--x---r--r-- ...x--x---x--r-- "
    "x--x--x-x---r-rr ...x--x-x--x----",
    room=1.9,
    timbre=Timbre(0, 0, 0, -2, -2, 0.9, share=0.1),
)


@piece(CALM)
def sewer_calm():
    """The water is always somewhere else."""
    return calm(SEWER, marimba, flute, colour=(drop, "..3....1|.....2..", -6))


@piece(FIGHT)
def sewer_fight():
    """Something large comes round the bend."""
    return fight(SEWER)


@piece(FIGHT)
def sewer_fight_b():
    """What one pipe asks, the next one answers."""
    return fight(
        replace(
            SEWER,
            form="A-B^D",
            course=ASKS,
            chords="Gm F Eb D7 Gm F Eb D7 Cm Gm F Bb Eb Cm D7 D7",
            tune="5-5-3---|4-2-4---|3-3-1---|2------.|5-5-a---|7-4-7---|6-6-3---|4------.|"
            "6-6-4---|5-3-5---|4-5-7---|7--65---|a-7-6---|6-5-4---|5-4-2---|2-4-5---",
            other_chords="Bb F Gm Eb Bb F Cm F Bb F Gm Dm Eb Cm D D7",
            other_tune="7---5---|4---2---|3-4-5---|6------.|7---c---|b---7---|a-7-6---|7------.|"
            "c---7---|b-a-7---|a---5---|7---5---|6-7-a---|6---4---|5---7---|4---2---",
            gait="x-----r--r------ "
            "x-----x---r-r--- ..x---x--------- "
            "x--x----x------- ..x--x--x------- x-x---x---r-----",
            band=replace(
                SEWER.band,
                lead=clarinet,
                answer=sax,
                drums=("k...t...s...t.u.", "k..ht..hs..ht.uu", "k...t...s.......", -6),
            ),
        )
    )


# The rat's lair: somebody walks on tiptoe, and stops whenever one listens.

BURROW = Theme(
    "A minor",
    138,
    "Am Am Dm Am Am Am E7 E7 Am Am Dm Am F Dm E7 Am",
    "1.3.5.^4.|5.3.1...|4.6.a.^7.|a...5...|1.3.5.^4.|5.a.5.3.|2.4.7.4.|5.......|"
    "1.3.5.^4.|5.3.1...|4.6.a.6.|5...3...|6.5.3.1.|4.3.1...|2.1.G.2.|1.......",
    "C G Am F C G F G C G Am Em F Dm E E7",
    "5-5-3---|2-3-4---|5-5-3---|1------.|5-5-7---|7-6-4---|6---a---|7------.|"
    "7-7-5---|4-5-7---|a---5---|7--65---|6---3---|4---1---|2---5---|4---2---",
    Band(
        marimba,
        flute,
        pizzicato,
        (pizzicato, "....x.......x...", "....x.....x.x...", "....x.......x...", -6),
        (pluck_bass, "1.......3.......", "1...1...3...4.n.", "1-....3-........", "1.......", -8),
        ("k.....h.w...h...|k.....h.w...hhh.", "k.h.k...w...h.h.|k.h.k...w..kh.hh", "k.....w.....h...", -7),
        octave=1,
        warmth=clarinet,
        kit=drums.TIPTOE,
        quiet="w.......|....w.w.",
    ),
    gait="....x-----...... x...........r... "
    "....x.......x... ..x.x-....r..... "
    "x...x.....x..... ..x.....x.x..... "
    "x...x.x.....x... ..x.x.......x.x.",
    room=0.5,
    timbre=Timbre(0, 0, 0, 0, 0, 0.2, share=0.1),
    course=STOPS,
)


@piece(CALM)
def burrow_calm():
    """All of it fits into his sleeves."""
    return calm(BURROW, flute, marimba, colour=("drums", "w.......|....w.w.", -12))


@piece(FIGHT)
def burrow_fight():
    """He has been heard."""
    return fight(BURROW)


@piece(FIGHT)
def burrow_fight_b():
    """He runs, and so does all that he has taken."""
    return fight(
        replace(
            BURROW,
            form="A-B^D",
            course=HURRIES,
            chords="Am E7 Am E7 Dm Am F E7 Am E7 Am C Dm Am E7 Am",
            tune="1.1.3.1.|2.2.4.2.|3.3.5.3.|4...2...|4.5.6.5.|5.4.3...|3.2.1.3.|5.......|"
            "a.a.5.a.|7.7.4.2.|5.5.3.1.|3...5...|4.5.6.a.|5.4.3.1.|2.3.4.2.|1.......",
            other_chords="C G Am Em F C Dm G C G F C Dm F E E7",
            other_tune="5---3---|4---2---|3-4-5---|7------.|6---a---|7--65---|6---4---|7------.|"
            "c---7---|b---7---|a-7-6---|5---3---|4-5-6---|6---a---|7---5---|4---2---",
            gait="x...r...r....... "
            "x-....x-........ ....x...x.r.r... "
            "x...x.x-........ ..x...x.x....... "
            "x.x...x.x....... x.xx....x.....r.",
            band=replace(
                BURROW.band,
                lead=xylophone,
                answer=clarinet,
                drums=("k.h.w.h.k.h.w.h.", "k.h.w.hhk.h.w.hh", "k...w...k...w...", -6),
            ),
        )
    )


# The cathedral: an organ that somebody has never stopped playing, with all of its stops, from the pedals to the smallest pipe.

CATHEDRAL = Theme(
    "D minor",
    126,
    "Dm A7 Dm Gm Dm Bb A7 A7 Dm F C Dm Gm Dm A7 Dm",
    "1---5---|4-3-2---|3-4-5---|6--54---|5-4-3---|3-2-1---|2-1-G---|E------.|"
    "1---5---|5-6-7---|7-6-4---|5-4-3---|4-5-6---|5---3---|2-1-G---|1------.",
    "F C Bb F Gm Dm C C F Am Bb F Gm Bb A A7",
    "5---7---|7--64---|6-5-3---|5------.|4-5-6---|a---5---|4-3-2---|4------.|"
    "5---7---|7--65---|6---a---|7---5---|6--54---|3---1---|2---5---|4---2---",
    Band(
        organ,
        choir,
        organ,
        (organ, "1.2.3.231.2.3.2.", "1.2.3.234.3.2.1.", "1---2---3---2---", -4),
        (organ, "1---..1-3---..n-", "1-1-..113-1-..4n", "1-----1-3-----n-", "1---1---", -4),
        ("k.....h.....h.k.|k.....k.....h...", "k.h.hhh.s.h.hhk.|k.h.hhk.s.h.hhhh", "k.....h.......h.", -8),
        warmth=choir,
        chords_octave=1,
        kit=drums.BALL,
    ),
    gait="----x-r-r------- --x------------- "
    "----x---x-r----- --x-----x-r-r--- x-----x-rrr----- "
    "----x-xrx------- --x---x-xr------ x-----x-xrr----- x---x-xr--------",
    room=2.6,
    timbre=Timbre(7, 6, 0, -3.5, 6, 1.6, share=0.1, ratio=0.1),
)


@piece(CALM)
def cathedral_calm():
    """Voices, and an organ two naves away."""
    return calm(CATHEDRAL, choir, organ, warmth=choir)


@piece(FIGHT)
def cathedral_fight():
    """A hymn at a run."""
    return fight(CATHEDRAL)


@piece(FIGHT)
def cathedral_fight_b():
    """The choir has been waiting for its turn."""
    return fight(
        replace(
            CATHEDRAL,
            form="A-B^D",
            breath=1.5,
            course=CALLS,
            chords="Dm Dm Gm Dm Bb F Gm A7 Dm Dm Gm C F Bb A7 A7",
            tune="5---5---|5-4-3---|4---6---|5------.|6---a---|7--65---|6-5-4---|5------.|"
            "a---a---|a-5-5---|6-7-a---|b------.|c---7---|a-7-6---|7---5---|4-3-2---",
            other_chords="F C Dm Am Bb F C C F C Bb F Gm Dm A A7",
            other_tune="5---7---|7---4---|5-4-3---|2------.|3---6---|5--43---|4---2---|7------.|"
            "7---c---|b---7---|a---6---|7------.|6-7-a---|a---5---|7---5---|4---2---",
            gait="--x---------r--- "
            "x-----r-x------- --x-------x----- x---------x-r--- "
            "x-----x-x------- --x---x---x----- x---x-----x-r-r-",
            band=replace(
                CATHEDRAL.band,
                lead=choir,
                answer=organ,
                drums=("k.......h.......", "k...h...k...h.hh", "k...............", -7),
            ),
        )
    )
