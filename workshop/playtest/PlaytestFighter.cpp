/*
 * Turns what is seen of a room into one frame of aiming, firing and walking. Fight takes the
 * nearest enemy, lets Shoot set the aim and the buttons, and then picks one way to move: before a
 * weak point, around the enemy, nearer to him, or off to a fair distance. An enemy who takes
 * nothing but special damage is left to Fence, which sends shots back. IsInVain keeps the enemies'
 * health and its counters from frame to frame, and IsWorthwhile reads them to tell when an open
 * room can be left.
 */
#include "playtest/PlaytestFighter.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/shots/Projectile.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/active/PlayerItem.h"
#include "items/active/SpawnObjectPlayerItem.h"
#include "items/active/TeleporterPrototypeItem.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestPad.h"
#include "playtest/PlaytestWay.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"

// The sum also changes when an enemy joins or leaves the list, so that counts as progress too.
static float HealthOfAll(const PlaytestSight& sight) {
    float health = 0;
    for (const AIActor* enemy : sight.enemies) health += enemy->healthHaver()->GetCurrentHealth();
    return health;
}

// Some stand behind bars, and where the doors are open nobody has to be beaten.
bool PlaytestFighter::IsWorthwhile(const PlaytestSight& sight) const {
    constexpr int kMostRounds = 3;
    // IsInVain stores the last sum and counts the rounds. After three of them an open room is
    // given up, until the sum differs from the stored one.
    return sight.room->IsSealed() || m_roundsInVain < kMostRounds || HealthOfAll(sight) != m_lastHealth;
}

void PlaytestFighter::Fight(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    constexpr float kFar = 12;
    const AIActor* enemy = sight.NearestEnemy();
    if (!enemy) return;
    if (enemy->healthHaver()->OnlyAllowSpecialBossDamage) return Fence(sight, pad, *enemy);
    Vector2 place = sight.WeakPoint(*enemy);
    Shoot(sight, pad, place);
    // When StandBefore has nowhere to send him, the usual moves below take over, so he doesn't
    // stand idle.
    if (!enemy->healthHaver()->IsVulnerable() && StandBefore(sight, pad, way, place))
        return m_reflexes.DodgeOnTheWay(sight, pad);
    // Asking advances the counters, so IsInVain may be called just once in a frame. Frames that
    // returned above don't count.
    if (IsInVain(sight))
        ChangePlace(sight, pad, way, place);
    else if ((Vector2::Distance(place, sight.feet) > kFar || !sight.IsClear(sight.feet, place)) &&
             way.LeadsNear(sight, place))  // some hover over a pit
        way.Walk(sight, pad, place);
    else
        return KeepDistance(sight, pad, *enemy);
    m_reflexes.DodgeOnTheWay(sight, pad);
}

bool PlaytestFighter::FightPartner(const PlaytestSight& sight, PlaytestPad& pad) {
    constexpr float kDistance = 6;
    // False tells the caller that there is no such fight, and then the pad is left untouched.
    if (!GameManager::PVP_ENABLED || !sight.partner) return false;
    const Vector2 place = sight.partner->CenterPosition();
    Shoot(sight, pad, place);
    m_reflexes.Dodge(sight, pad, place, kDistance);
    return true;
}

// --- Shooting ---

// Out of each fight, and back to a boss who has recovered.
static bool LeadsAway(const PlayerItem* item) {
    return item && (Is<TeleporterPrototypeItem>(item) || item->Name().starts_with("EscapeRope"));
}

// Nobody smokes when he is wounded.
static bool IsUnhealthy(const PlayerItem* item, const HealthHaver& hero) {
    constexpr float kHealthy = 2;
    const auto* made = As<SpawnObjectPlayerItem>(item);
    return made && made->IsCigarettes && hero.GetCurrentHealth() < kHealthy;
}

// A blade reaches nobody from afar, and each stroke carries him on, into pits too. He keeps it when he has nothing
// else.
static bool IsTooShort(const PlayerController& hero, const Gun& blade, float distance) {
    constexpr float kReach = 4;
    // At distance 5 a blade gives way to any other gun with ammo. At 4, or when the rest are
    // blades or empty, he strikes with it.
    return blade.IsHeroSword && distance > kReach && std::ranges::any_of(hero.inventory->AllGuns(), [](const Gun* gun) {
               return !gun->IsHeroSword && gun->CurrentAmmo() > 0;
           });
}

void PlaytestFighter::Shoot(const PlaytestSight& sight, PlaytestPad& pad, Vector2 place) {
    // Long enough for guns that charge.
    constexpr int kPull = 150, kPause = 4, kGunTime = 420, kItemTime = 600;
    int frame = PlaytestClock::Now();
    pad.Aim((place - sight.feet).Normalized());
    const Gun* gun = sight.hero->CurrentGun();
    const bool isTooShort = gun && IsTooShort(*sight.hero, *gun, Vector2::Distance(place, sight.feet));
    // Of each 154 frames the first 4 let go, since a trigger held forever would neither release a
    // charge nor pull anew.
    if (frame % (kPull + kPause) >= kPause && !isTooShort) pad.Hold(InputControlType::RightBumper);
    // An empty gun is changed at once, a working one when the frame is a multiple of 420, so that
    // each gets its turn.
    if (!gun || gun->CurrentAmmo() == 0 || frame % kGunTime == 0 || isTooShort) pad.Tap(InputControlType::DPadRight);
    if (gun && gun->ClipShotsRemaining() == 0 && !gun->IsReloading()) pad.Tap(InputControlType::Action3);
    const PlayerItem* item = sight.hero->CurrentItem();
    // Used at frames 600 and 1200, changed at 300 and 900: each item has 300 frames in hand before
    // its use.
    if (frame % kItemTime == 0 && !LeadsAway(item) && !IsUnhealthy(item, *sight.hero->healthHaver()))
        pad.Tap(InputControlType::RightTrigger);
    if (frame % kItemTime == kItemTime / 2) pad.Tap(InputControlType::DPadUp);  // the next one
}

// Who can only be hurt by his own shots gets them back, with a sword.
void PlaytestFighter::Fence(const PlaytestSight& sight, PlaytestPad& pad, const AIActor& enemy) {
    constexpr float kReach = 2.6f, kRally = 7;
    constexpr int kSwing = 8, kGunTime = 20;
    const Gun* gun = sight.hero->CurrentGun();
    if ((!gun || !gun->HeroSwordDoesntBlank) && PlaytestClock::Now() % kGunTime == 0)
        pad.Tap(InputControlType::DPadRight);
    for (const Projectile* shot : StaticReferenceManager::AllProjectiles()) {
        // The first shot in the list that a sword turns back and that no player owns decides the
        // whole frame.
        if (!shot || !shot->IsReflectedBySword || Is<PlayerController>(shot->Owner())) continue;
        const Vector2 way = Vector2(shot->transform()->Position()) - sight.hero->CenterPosition();
        pad.Aim(way.Normalized());
        // From near it would come back before he can strike again.
        const Vector2 away = sight.feet - sight.NearestMiddle(*enemy.specRigidbody());
        if (away.Magnitude() < kRally) pad.Walk(away.Normalized());
        // Four frames down and four up make a new stroke every eight; a button held throughout
        // would be a single press.
        if (way.Magnitude() < kReach && PlaytestClock::Now() % kSwing < kSwing / 2)
            pad.Hold(InputControlType::RightBumper);
        return;
    }
    KeepDistance(sight, pad, enemy);
}

// --- Moving ---

void PlaytestFighter::KeepDistance(const PlaytestSight& sight, PlaytestPad& pad, const AIActor& enemy) {
    constexpr float kDistance = 6;
    const SpeculativeRigidbody& body = *enemy.specRigidbody();
    // A body thicker than 6 sets the distance by its own thickness.
    m_reflexes.Dodge(sight, pad, sight.NearestMiddle(body), std::max(kDistance, PlaytestSight::Thickness(body)));
}

bool PlaytestFighter::IsInVain(const PlaytestSight& sight) {
    constexpr int kPatience = 300, kWalkTime = 240;
    const float health = HealthOfAll(sight);
    const bool isHurt = std::exchange(m_lastHealth, health) != health;
    if (isHurt) m_roundsInVain = 0;
    // Counts up to 540 and then starts again at 0. At 300 a new place is chosen, once, and from
    // there to 540 the answer is true, which gives him time to walk there. Any change in health
    // ends this at once.
    if (isHurt || ++m_framesInVain > kPatience + kWalkTime) m_framesInVain = 0;
    if (m_framesInVain == kPatience) {
        ++m_place;
        ++m_roundsInVain;
    }
    return m_framesInVain >= kPatience;
}

// To one side of the enemy after the other.
void PlaytestFighter::ChangePlace(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, Vector2 enemy) {
    constexpr float kDistance = 3, kTurn = 2.4f;  // about 140 degrees
    // Place 1 lies at 2.4 radians, about (-2.2, 2.0) from the enemy; place 2 at 275 degrees, place
    // 3 at about 52. The uneven turn keeps early places from falling together.
    Vector2 place = enemy + Vector2(Mathf::Cos(m_place * kTurn), Mathf::Sin(m_place * kTurn)) * kDistance;
    if (std::optional<IntVector2> cell = way.NearestCell(place, kDistance))
        way.Walk(sight, pad, cell->ToCenterVector2());
}

// What can be hurt in place of an enemy may lie behind him. False when he stands there already.
bool PlaytestFighter::StandBefore(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, Vector2 weakPoint) {
    constexpr float kDistance = 4.5f, kAside = 2;
    // Looks for a cell 4.5 below the weak point. Without one the answer is false as well.
    const std::optional<IntVector2> cell = way.NearestCell(weakPoint - Vector2(0, kDistance), 3);
    if (!cell || std::abs(weakPoint.x - sight.feet.x) < kAside) return false;
    way.Walk(sight, pad, cell->ToCenterVector2());
    return true;
}
