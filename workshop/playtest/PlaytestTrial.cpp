/*
 * Tries out one gun, active item or passive item by pressing pad buttons on a timetable. Begin
 * sets the thing and clears the counters. GoOn then runs once a frame, walks and aims, and hands
 * over to Fire, Use or Wear by the type of the thing. m_frame drives their timetables and stands
 * still while a gun or item isn't in hand, whereas m_allFrames goes on and ends a trial that got
 * stuck. m_isUsed tells whether the gun or item has done anything.
 */
#include "playtest/PlaytestTrial.h"

#include "actors/AIActor.h"
#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/loot/Chest.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestPad.h"
#include "render/spkBaseSprite.h"
#include "run/StaticReferenceManager.h"

void PlaytestTrial::Begin(PlayerController& hero, PickupObject& thing, bool mayPartWithIt) {
    // Removed first, so that a hero who tries many things in a row has this handler once and not
    // once for each Begin.
    hero.OnUsedPlayerItem.Remove<&PlaytestTrial::HandleUsed>(this);
    hero.OnUsedPlayerItem.Add<&PlaytestTrial::HandleUsed>(this);
    m_thing = &thing;
    m_mayPartWithIt = mayPartWithIt;
    m_frame = m_allFrames = 0;
    m_isUsed = false;
}

static const Chest* ChestIn(const RoomHandler* room) {
    for (const Chest* chest : StaticReferenceManager::AllChests)
        if (chest && chest->GetAbsoluteParentRoom() == room) return chest;
    return nullptr;
}

bool PlaytestTrial::GoOn(const PlaytestSight& sight, PlaytestPad& pad) {
    constexpr float kTurn = 0.05f;  // he walks in circles
    constexpr int kLongest = 1500;
    // At 0.05 radians a frame a full circle takes about 126 frames.
    const float angle = static_cast<float>(PlaytestClock::Now()) * kTurn;
    pad.Walk({Mathf::Cos(angle), Mathf::Sin(angle)});
    if (const AIActor* enemy = sight.NearestEnemy())
        pad.Aim((enemy->specRigidbody()->UnitCenter() - sight.feet).Normalized());
    // Matters just for an active item that hasn't worked yet; after its first use he goes back to
    // his circles.
    const Chest* chest = m_isUsed || !Is<PlayerItem>(m_thing.Get()) ? nullptr : ChestIn(sight.room);
    if (chest) pad.Walk((chest->sprite()->WorldCenter() - sight.feet).Normalized());  // which he may need
    // A thing that has ceased to exist ends the trial at once. Otherwise the limit holds even if
    // he never gets it into his hand.
    bool isDone = !m_thing || ++m_allFrames > kLongest;
    if (auto* gun = As<Gun>(m_thing.Get()))
        isDone |= Fire(pad, *sight.hero, *gun);
    else if (auto* item = As<PlayerItem>(m_thing.Get()))
        isDone |= Use(sight, pad, *item);
    else if (auto* worn = As<PassiveItem>(m_thing.Get()))
        isDone |= Wear(pad, *sight.hero, *worn);
    return isDone;
}

// Held for as long as it may take to charge, tapped and reloaded; alone it is also emptied and thrown, or dropped.
bool PlaytestTrial::Fire(PlaytestPad& pad, const PlayerController& hero, Gun& gun) {
    // Frames with the gun in hand: fire is held up to 170 and tapped up to 230, where he reloads.
    // At 330 the trial ends for a gun he keeps; another loses its ammunition but for two shots, is
    // fired until 630 and then given away with DPadDown until 680.
    constexpr int kHeld = 170, kTapped = 230, kReloaded = 330, kEmptied = 630, kDropped = 680;
    constexpr int kLastShots = 2, kPull = 100, kPause = 10;
    if (gun.CurrentOwner() != &hero) return true;                           // it was thrown
    if (hero.CurrentGun() != &gun && hero.CurrentSecondaryGun() != &gun) {  // some come as a pair
        pad.Tap(InputControlType::DPadRight);
        return false;
    }
    ++m_frame;
    // Three signs of a shot, since one alone may be missing: a gun with infinite ammunition, for
    // example, may never fall below its maximum.
    m_isUsed |= gun.IsFiring() || gun.LastProjectile || gun.CurrentAmmo() < gun.AdjustedMaxAmmo();
    // In the emptying part the trigger is let go for the first frames of each hundred, such as 400
    // to 410, so that guns which need a new pull fire again.
    if (m_frame < kHeld)
        pad.Hold(InputControlType::RightBumper);
    else if (m_frame < kTapped)
        pad.Tap(InputControlType::RightBumper);
    else if (m_frame == kTapped)
        pad.Tap(InputControlType::Action3);
    else if (m_frame == kReloaded && !m_mayPartWithIt)
        return true;
    else if (m_frame == kReloaded && !gun.InfiniteAmmo())
        gun.LoseAmmo(std::max(0, gun.CurrentAmmo() - kLastShots));
    else if (m_frame > kReloaded && m_frame < kEmptied && m_frame % kPull > kPause)
        pad.Hold(InputControlType::RightBumper);
    else if (m_frame >= kEmptied)
        pad.Hold(InputControlType::DPadDown);
    return m_frame > kDropped;
}

static bool IsUnderFire(const PlayerController& hero) {
    constexpr float kNear = 2;
    return std::ranges::any_of(StaticReferenceManager::AllProjectiles(), [&](const Projectile* shot) {
        return shot && shot->Owner() != &hero &&
               Vector2::Distance(shot->transform()->Position(), hero.CenterPosition()) < kNear;
    });
}

// Again and again until something comes of it, and once more, since some have to be ended; then it is dropped.
bool PlaytestTrial::Use(const PlaytestSight& sight, PlaytestPad& pad, PlayerItem& item) {
    constexpr int kPause = 11, kRollingTime = 120, kOtherGun = 80, kAgain = 150, kUsed = 300, kDropped = 350;
    constexpr int kPatience = 900;
    PlayerController& hero = *sight.hero;
    const bool mayFire = !sight.room || !sight.room->IsShop;  // whose keeper takes it badly
    // Dropped or used up: he no longer carries it, so there is nothing left to try.
    if (std::ranges::none_of(hero.activeItems, [&](const PlayerItem* held) { return held == &item; })) return true;
    if (hero.CurrentItem() != &item) {
        pad.Tap(InputControlType::DPadUp);
        return false;
    }
    // Until HandleUsed sets m_isUsed, m_frame stays at 0 and the steps below go by m_allFrames. He
    // rolls in every other stretch of 120 frames, such as 120 to 239, and there only when a shot
    // is near or after 900 frames.
    if (!m_isUsed) {  // some help only who holds another gun, or has just rolled through a bullet
        if (m_allFrames % kOtherGun == 0) pad.Tap(InputControlType::DPadRight);
        if (m_allFrames % kPause == 0) pad.Tap(InputControlType::RightTrigger);
        const bool isBeamDue = m_allFrames > kPatience;  // in place of the bullet that never came close enough
        if (m_allFrames / kRollingTime % 2 == 1 && (isBeamDue || IsUnderFire(hero))) pad.Tap(InputControlType::Action2);
        if (isBeamDue && hero.CurrentRollState() == PlayerControllerRizovOrivState::InAir)
            hero.HandleDodgedBeam(nullptr);
        return false;
    }
    // Counts from the first use: another gun at 80, the second use at 150, dropping from 300 to
    // 350.
    ++m_frame;
    if (m_frame == kOtherGun) pad.Tap(InputControlType::DPadRight);
    if (m_frame == kAgain) {
        // Without this an item that recharges would refuse the second use.
        item.ClearCooldowns();
        pad.Tap(InputControlType::RightTrigger);
    }
    if (m_frame < kUsed && mayFire)
        pad.Hold(InputControlType::RightBumper);
    else if (m_frame >= kUsed && m_mayPartWithIt)
        pad.Hold(InputControlType::DPadUp);
    return m_frame > kDropped;
}

// Other items he uses don't count, and a use once noted stays noted until the next Begin.
void PlaytestTrial::HandleUsed(PlayerController*, PlayerItem* item) { m_isUsed |= m_thing == item; }

// Much of it changes shots and rolls.
bool PlaytestTrial::Wear(PlaytestPad& pad, PlayerController& hero, PassiveItem& item) {
    constexpr int kRoll = 60, kWorn = 150, kDropped = 160;
    if (++m_frame < kWorn) pad.Hold(InputControlType::RightBumper);
    if (m_frame == kRoll) pad.Tap(InputControlType::Action2);
    // Dropped through the hero himself and not with a button, after 150 frames of firing with one
    // roll at 60.
    if (m_frame == kWorn && m_mayPartWithIt && item.CanActuallyBeDropped(&hero)) hero.DropPassiveItem(&item);
    return m_frame > kDropped;
}
