/*
 * Picks the nearest breakable thing in clear view and fires at it until it breaks or has taken
 * enough shots. The target and its frame count last from one call of Wreck to the next, and what
 * withstood the shots is remembered, so that he doesn't stay with it for ever.
 */
#include "playtest/PlaytestWrecker.h"

#include "dungeon/rooms/RoomHandler.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestPad.h"
#include "run/StaticReferenceManager.h"
#include "world/breakables/KickableObject.h"
#include "world/breakables/MinorBreakable.h"

// Barrels are for kicking.
static bool CanBeShot(const MinorBreakable* thing) {
    return thing && thing->gameObject()->IsActive() && !thing->IsBroken() && !thing->OnlyBrokenByCode &&
           !thing->GetComponent<KickableObject>();
}

MinorBreakable* PlaytestWrecker::FindNearest(const PlaytestSight& sight) const {
    constexpr float kReach = 9;
    MinorBreakable* nearest = nullptr;
    float least = kReach;
    for (MinorBreakable* thing : StaticReferenceManager::AllMinorBreakables) {
        if (!CanBeShot(thing) || std::ranges::count(m_spared, Ref<MinorBreakable>(thing)) > 0) continue;
        const float distance = Vector2::Distance(thing->CenterPoint(), sight.feet);
        // The cheap test of distance comes first, and least shrinks with each find.
        if (distance >= least || !sight.IsClear(sight.feet, thing->CenterPoint())) continue;
        least = distance;
        nearest = thing;
    }
    return nearest;
}

bool PlaytestWrecker::Wreck(const PlaytestSight& sight, PlaytestPad& pad) {
    constexpr int kPause = 10, kPull = 12, kShots = 4;
    if (!sight.room || sight.room->IsShop) return false;  // whose keeper takes it badly
    if (!CanBeShot(m_target)) {
        // Taps once after each target, since the count is zero again afterwards.
        if (std::exchange(m_frames, 0) > 0) pad.Tap(InputControlType::DPadRight);
        if (PlaytestClock::Now() % kPause == 0) m_target = FindNearest(sight);
        if (!CanBeShot(m_target)) return false;
    }
    pad.Aim((m_target->CenterPoint() - sight.hero->CenterPosition()).Normalized());
    // The button is let go in frames 0, 12, 24 and 36, so each pull is a new press of 11 frames.
    // The 49th frame gives the thing up.
    if (m_frames++ % kPull > 0) pad.Hold(InputControlType::RightBumper);
    if (m_frames > kPull * kShots) m_spared.push_back(std::exchange(m_target, nullptr));
    return true;
}
