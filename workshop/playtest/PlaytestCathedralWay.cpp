/*
 * Leads the hero to the crest on its pedestal, then with the crest to the door, and through the
 * door once it stands open. Go decides afresh at each call from what lies in the scene and what
 * the hero has. The only thing remembered is m_hadCrest, which tells a crest that was lost from
 * one that was never there.
 */
#include "playtest/PlaytestCathedralWay.h"

#include "actors/HealthHaver.h"
#include "engine/scene/Scene.h"
#include "items/loot/RewardPedestal.h"
#include "items/passive/CathedralCrestItem.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestWay.h"
#include "world/elevators/CrestDoorController.h"

// Once picked up, the pedestal no longer counts, even if its contents are still set.
static bool HasCrest(const RewardPedestal& pedestal) {
    return !pedestal.pickedUp && Is<CathedralCrestItem>(pedestal.contents.Get());
}

static CrestDoorController* FindDoor() { return FindFirst<CrestDoorController>(true); }

// Until nothing can hurt him any more.
bool PlaytestCathedralWay::Spares(const PlaytestSight&, IPlayerInteractable& thing) const {
    const auto* pedestal = dynamic_cast<RewardPedestal*>(&thing);
    return (pedestal && HasCrest(*pedestal)) || dynamic_cast<CrestDoorController*>(&thing);
}

bool PlaytestCathedralWay::IsPressing(const PlaytestSight& sight) const {
    const CrestDoorController* door = FindDoor();
    // An open door presses even without the crest, as Go then only has to walk in.
    return door && (sight.hero->healthHaver()->HasCrest || door->IsOpen());
}

bool PlaytestCathedralWay::Go(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    const bool hasCrest = sight.hero->healthHaver()->HasCrest;
    for (RewardPedestal* pedestal : FindAll<RewardPedestal>(true))
        if (!hasCrest && HasCrest(*pedestal)) return Use(sight, pad, way, *pedestal) || GiveUp("no way to the crest");
    CrestDoorController* door = FindDoor();
    if (!door) return false;
    if (door->IsOpen()) {
        way.Walk(sight, pad, door->specRigidbody()->UnitCenter());
        return true;
    }
    // Without a crest he gives up only if he once stood before a closed door with it; otherwise
    // there is simply nothing to do here.
    if (!hasCrest) return m_hadCrest && GiveUp("the crest was lost");
    m_hadCrest = true;
    return Use(sight, pad, way, *door) || GiveUp("no way to the altar");
}
