#!/usr/bin/env python3
"""tools/sounds/levels.py [--set]: how loud the game's events are, and whether that is as it should be.

An event is as loud as the loudest 400 ms (LUFS) of its sounds, right before one's ears, with the volumes that a new
player has. Prints all that differ from their aims and all shots that come late, and fails; --set changes their volumes
in the event files instead."""
import collections
import concurrent.futures
import math
import pathlib
import re
import subprocess
import sys
import tempfile
import time

import loudness

SOUNDS = pathlib.Path(__file__).parents[2] / "content" / "SFX.bnk"
INSTALLED = 20 * math.log10(0.8**2)  # what the volume options take off
LATEST = 0.03  # seconds until a shot is heard
LONGEST = 600  # seconds for all of them

# The first that fits an event's name counts, or its name and one of its values: its loudness, and by how much it may differ.
AIMS = [
    # Enemies' guns aren't his.
    (r"Play_WPN_gun_shot_01 (Quill|Mill|Spyglass|\"\*\")", -25, 1.5),
    (r"Play_WPN_gun_reload_01 \"\*\"", -32, 1.5),
    (r'Play_WPN_grenade_blast_01 "\*"', -20, 1.5),
    (r"Play_WPN_grenade_blast_01 Small", -17, 1),
    (r"Play_WPN_grenade_blast_01 Large", -13.8, 1),
    # What the hero does, and what happens to him.
    # The guns in his hand: all alike here, since src/combat/guns/ShotSound.cpp makes of it what each one weighs.
    (r"Play_WPN_gun_(shot|finale)_\d+", -21, 1),
    (r"Play_WPN_(?!king)\w+_shot_01", -21, 1),
    (r"Play_WPN_gun_weight_01", -19, 1),
    (r"Play_WPN_gun_charge_01", -25, 1),
    (r"Play_WPN_gun_charge_\d+", -20.5, 0.8),
    (r"Play_WPN_gun_charging_loop_01", -27, 1),
    (r"Play_WPN_gun_fizzle_01", -29, 1),
    (r"Play_WPN_rgun_(bullet|word)_01", -34, 1.5),  # with each letter that it prints
    (r"Play_WPN_zuvizuvori_loop_01", -20, 1),
    (r"Play_CHR_general_hurt_01", -13, 1),
    (r"Play_CHR_dodge_roll_01", -27, 1),
    (r"Play_CHR_footstep_01", -38, 2),  # two a second, for hours
    (r"Play_CHR_landing_01", -19, 1),
    (r"Play_CHR_(pit_slip|body_fall)_01", -23, 1),
    (r"Play_CHR_pit_bottom_01", -27, 1),
    (r"Play_WPN_gun_reload_01", -26, 1.5),
    (r"Play_WPN_gun_change_01", -31, 1.5),
    (r"Play_OBJ_item_(use|change|drop|refuse)_01|Play_CHR_pet_01", -29, 1.5),
    (r"Play_CHR_slide_01", -26, 1.5),
    (r"Play_OBJ_table_flip_01", -18.5, 1),
    (r"Play_CHR_burn_loop_01", -32, 2),
    (r"Play_CHR_(ignite|poisoned|cursed|drained|petrified)_01", -24, 1.5),
    (r"Play_UI_heart_low_(first_)?01", -17, 1),
    (r"Play_UI_heart_low_02", -22, 1),
    # His enemies. Bosses stand out among his own shots, which yield to theirs.
    (r"Play_ENM_shot_01", -21, 1),
    (
        r"Play_WPN_king_shot_01|Play_BOSS_(snake_ember|pillbox_tablet|tank_turret|unlit_spit|zarod_gun|Vivodi_Uzi)_01",
        -22,
        1,
    ),
    (r"Play_BOSS_nightlight_(ray|eye)_01|Play_ANM_Gull_(Shoot|Gatling|Loop)_01", -22, 1),
    (r"Play_ENM_hurt", -30, 1.5),
    (r"Play_ENM_struck_01", -19, 0.8),
    (r"Play_ENM_death", -14.8, 1),
    (r"Play_ENM_spawn_appear_01", -21, 1.5),
    (r"Play_ENM_spawn_reticle_01", -16, 1),
    (r"Play_WPN_king_blast_01", -20, 1),
    (r"Play_TRP_bullet_shot_01", -30, 2),
    # What clears the air.
    (r"Play_WPN_grenade_blast_01", -15, 1),
    (r"Play_OBJ_silenceblank_use_01", -16, 1),
    # What he gets.
    (r"Play_OBJ_(heart_heal|med_kit|orange_love|item_pickup|passive_get|weapon_pickup|item_purchase)_01", -22, 1.5),
    (r"Play_OBJ_(power_up|powerstar_use|prize_won|dead_again)_01", -21, 2),
    (r"Play_OBJ_(chest_unlock|chest_open|lock_break)_01", -24, 1.5),
    # Menus.
    (r"Play_UI_menu_(select|slide)_01", -30, 1),
    (r"Play_UI_menu_(confirm|cancel|back|box)_01", -27, 1.5),
    # Those who talk are a little below the music.
    (r"Play_CHR_\w+_voice_01", -29, 1.5),
    (r"Play_VO_\w+", -27, 2),
    (r"Play_AMB_\w+_loop_01", -36, 2),
    (r"Play_ENV_rain_loop_01", -35, 1),
    # What goes on beside the fight, for as long as it likes.
    (r"Play_ENV_(oilfire|acidsizzle)_loop_01", -31, 1),
    (r"Play_ENV_trap_active (Saw|Moving)", -33, 1.5),
    (r"Play_OBJ_(fuse|chestglitch|minecart|paydaydrill)_loop_01|Play_OBJ_jetpack_start_01", -29, 1.5),
    (r"Play_BOSS_(RatMech_Ambience|tank_idle|helicopter_loop|doormimic_turn)_01", -29, 1.5),
    (r"Play_WPN_(cerebralbore_loop|shot)_01|Play_ENM_(ray_loop|spray_loop|statue_ring)_01", -26, 1.5),
    # What ends a fight, or begins one. Nothing is louder than a boss's last blast, to which his bursts lead up.
    (r"Play_BOSS_last_blast_01", -9, 0.4),
    (r"Play_ENV_clock_shot_01", -13.5, 1),
    (r"Play_ENV_clock_(flight|spin)_01", -24, 1.5),
    (r"Play_ENV_tunnel_break_01", -17, 1),
    (r"Play_BOSS_burst_01", -22.5, 0.6),
    (r"Play_BOSS_Punchout_Punch_Hit_01", -16, 1),
    (r"Play_BOSS_Punchout_Swing_01", -22, 1),
    (r"Play_BOSS_Punchout_Crowd_loop_01", -29, 1),
    (r"Play_BOSS_Punchout_Crowd_01", -21, 1),
    (r"Play_BOSS_(VazErezeout_Flash|dizeC_turn)_01", -17, 1),
    (r"Play_BOSS_dizeC_(zap|whirl)_01", -22.5, 1),
    (r"Play_BOSS_tell_Rush_01", -15, 1),  # what one must dodge soonest
    (r"Play_BOSS_tell_\w+_01", -17, 1),
    (r"Play_BOSS_roar_01", -12, 1),
    (r"Play_(ANM_king_(slam|fall)|ANM_Gull_Descend|BOSS_(cyborg_drop|skull_pound)|ENM_statue_stomp|OBJ_boulder_crash)_01", -18, 1),
    (r"Play_(OBJ_nuke_blast|ENV_final_shot|UI_boss_intro)_01", -16, 1.5),
    (r"Play_BOSS_(general_death|queenship_explode|helicopter_death|dizeB_explode)_01", -16, 1.5),
    # What is only there.
    (r"Play_WPN_casing_land_01", -51, 5),
    (r"Play_OBJ_clock_t[io]ck_01", -47, 5),
    # What he is made of is heard at each blow, Play_ENM_struck_01; this is only the bullet.
    (r"Play_WPN_duelingpistol_impact_01", -38, 1),
    (r"Play_WPN_(bullet|metalbullet|woodbeam)_impact_01", -34, 4),
    # Large shots of enemies, and all else: heard, but never above the hero and his wounds.
    (r"Play_ENM_cannonarmor_blast_01|Play_BOSS_(tank_scatter|tank_cannon|tank_rocket|caretaker_shotgun)_01", -21, 1.5),
    (r"Play_(?!MUS_)\w+", -24, 6),
]

EVENT = re.compile(r"^  - \{Name: (\w+),.*?Sounds: \[([\w, ]+)\].*\}$")


def aim_of(line):
    name, values = EVENT.match(line)[1], re.search(r"Values: \[([^]]*)", line)
    names = [name] + [f"{name} {value}" for value in values[1].split(", ")] if values else [name]
    fits = (aim for aim in AIMS if any(re.fullmatch(aim[0], each, re.IGNORECASE) for each in names))
    return next(((aim, room) for _, aim, room in fits), None)


def field(line, name, default):
    found = re.search(rf"\b{name}: (-?[\d.]+)", re.split("Mix: |Room: ", line)[0])
    return float(found[1]) if found else default


def delay_of(channel, rate):
    """Seconds until a recording is nearly as strong as it will be."""
    size = rate // 200
    powers = [sum(value * value for value in channel[at : at + size]) for at in range(0, len(channel), size)]
    return next(i for i, power in enumerate(powers) if power > max(powers) / 10) * size / rate


def judge(recording, pitches):
    """How late a recording comes, and how loud it is when it is played so many semitones higher or lower."""
    [channel, *_], rate = loudness.read(recording)
    return delay_of(channel, rate), {pitch: loudness.loudest([channel], round(rate * 2 ** (pitch / 12))) for pitch in pitches}


def sounds_of(line):
    return EVENT.match(line)[2].split(", ")


def judge_all(lines):
    """What is known of each sound of these events."""
    pitches = collections.defaultdict(set)
    for line in lines:
        for sound in sounds_of(line):
            pitches[sound].add(field(line, "Pitch", 0))
    end = time.monotonic() + LONGEST
    with tempfile.TemporaryDirectory() as folder, concurrent.futures.ProcessPoolExecutor() as pool:
        # One program unpacks them all: to start one for each takes far longer than to measure it.
        for sound in pitches:
            (pathlib.Path(folder) / f"{sound}.ogg").symlink_to(SOUNDS / "Sounds" / f"{sound}.ogg")
        try:
            subprocess.run(["oggdec", "-Q", *(f"{sound}.ogg" for sound in pitches)], cwd=folder, check=True, timeout=LONGEST)
            recordings = [f"{folder}/{sound}.wav" for sound in pitches]
            found = pool.map(judge, recordings, pitches.values(), chunksize=16, timeout=end - time.monotonic())
            return dict(zip(pitches, found))
        except (subprocess.TimeoutExpired, concurrent.futures.TimeoutError):
            pool.shutdown(wait=False, cancel_futures=True)
            sys.exit(f"{len(pitches)} sounds couldn't be measured within {LONGEST} s")


def measure(line, known):
    """The loudness of an event, whose recordings differ a little, and how late it comes."""
    sounds = [known[sound] for sound in sounds_of(line)]
    energy = sum(10 ** (levels[field(line, "Pitch", 0)] / 10) for _, levels in sounds) / len(sounds)
    level = 10 * math.log10(energy) + 20 * math.log10(field(line, "Volume", 1)) + INSTALLED
    level += 10 * math.log10(1 + field(line, "Width", 0) ** 2)  # which is heard beside the middle
    return level, max(delay for delay, _ in sounds)


def events():
    """Each file with its lines that have an aim."""
    for path in sorted((SOUNDS / "Events").glob("*.yaml")):
        lines = path.read_text().splitlines()
        yield path, lines, [i for i, line in enumerate(lines) if EVENT.match(line) and aim_of(line)]


def with_volume(line, volume):
    head, mix, change = re.match(r"(.*?)(, (?:Mix|Room): |$)(.*)", line).groups()
    head = re.sub(r", Volume: [\d.]+", "", head)
    if abs(volume - 1) > 0.03:
        head = re.sub(r"(Sounds: \[[^]]*\])", rf"\1, Volume: {volume:.2g}", head)
    return head + mix + change


def check(sets_volumes=False):
    """The number of events that are too loud or too quiet."""
    wrong, files = 0, list(events())
    known = judge_all([lines[i] for _, lines, wanted in files for i in wanted])
    for path, lines, wanted in files:
        for i in wanted:
            level, delay = measure(lines[i], known)
            name, switch = EVENT.match(lines[i])[1], re.search(r"Values: \[([^]]*)", lines[i])
            aim, room = aim_of(lines[i])
            if re.match(r"Play_WPN_\w+_shot_", name) and "Loop: true" not in lines[i] and delay > LATEST:
                wrong += 1
                print(f"{delay:6.3f} s late: {name} {switch[1] if switch else ''}")
            if sets_volumes and abs(level - aim) > room:
                change = aim + math.copysign(room / 2, level - aim) - level
                lines[i] = with_volume(lines[i], field(lines[i], "Volume", 1) * 10 ** (change / 20))
            elif abs(level - aim) > room:
                wrong += 1
                print(f"{level:6.1f} instead of {aim} LUFS: {name} {switch[1] if switch else ''}")
        if sets_volumes:
            path.write_text("\n".join(lines) + "\n")
    return wrong


if __name__ == "__main__":
    sys.exit(check("--set" in sys.argv[1:]) != 0)
