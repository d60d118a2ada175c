/*
 * Changes reloading, ammunition and the damage of a patient shot while the matching words hold.
 * The rules answer by altering the value that the event passes by reference, so several of them
 * can act on one shot.
 */
#include "actors/StatModifier.h"
#include "combat/guns/Gun.h"
#include "modes/week/WeekRule.h"
#include "player/PlayerStats.h"

namespace {
struct LockedClips : WeekRule<Word::弹匣锁扣> {
    // Keeps an earlier refusal, and adds its own as long as the gun has ammo.
    static void Refuse(const Gun& gun, bool& may) { may &= gun.ammo == 0; }
};
HEARS(LockedClips, Refuse, Rules::MayReload);

struct SlowReloads : WeekRule<Word::长时换弹> {
    // A parameter of 0.5 turns 2 seconds into 3; a missing one changes nothing.
    static void Slow(float& seconds) { seconds *= 1 + Parameter(0); }
};
HEARS(SlowReloads, Slow, Rules::ReloadTime);

struct DoubleAmmoCost : WeekRule<Word::双倍消耗> {
    static void Double(int& rounds) { rounds *= 2; }
};
HEARS(DoubleAmmoCost, Double, Rules::AmmoForShot);

struct EndlessBullets : WeekRule<Word::无限子弹> {
    static void Grant(bool& isEndless) { isEndless = true; }
};
HEARS(EndlessBullets, Grant, Rules::EndlessAmmo);

struct EndlessClips : WeekRule<Word::无需换弹> {
    static void Enlarge(int& shots) { shots = std::numeric_limits<int>::max(); }
};
HEARS(EndlessClips, Enlarge, Rules::ShotsInClip);

// He gets one gun that hits break, and keeps it in hand. WeekFloor hands it out.
struct OnlyGun : WeekRule<Word::玻璃大炮, Word::打气球> {
    static void Grant(bool& isIt) { isIt = true; }
};
HEARS(OnlyGun, Grant, Rules::EndlessAmmo);
HEARS(OnlyGun, Grant, Rules::BrokenGunIsKept);

// Who hasn't fired for long deals more damage with the next shot.
struct Patience : WeekRule<Word::忍者无敌> {
    static void Reward(float secondsIdle, Ref<StatModifier>& bonus) {
        const std::vector<float> parameters = Parameters();
        // Needs both the waiting time and the factor. Waiting exactly as long as the limit isn't
        // enough yet.
        if (parameters.size() < 2 || secondsIdle <= parameters[0]) return;
        bonus = StatModifier::Create(PlayerStatsStatType::Damage, StatModifier::ModifyMethod::MULTIPLICATIVE,
                                     parameters[1]);
        bonus->isMeatBunBuff = true;
    }
};
HEARS(Patience, Reward, Rules::PlayerAims);
}  // namespace
