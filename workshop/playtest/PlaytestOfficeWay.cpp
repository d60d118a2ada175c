/*
 * Leads the hero to the shop's pit and has him drop things into it until the cell at its middle
 * supports falling, and then has him jump. Go judges the state anew in each frame: an open pit
 * comes first, then a seal that lies about, then the walk and the dropping. Between frames it
 * keeps only whether he ever had a seal and when he last needed the map.
 */
#include "playtest/PlaytestOfficeWay.h"

#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/scene/Scene.h"
#include "items/BasicStatPickup.h"
#include "items/shops/SellCellController.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestPad.h"
#include "playtest/PlaytestWay.h"
#include "run/GameManager.h"
#include "run/RunFloor.h"

static bool HasSeal(const PlayerController& hero) {
    return std::ranges::any_of(hero.passiveItems, [](const PassiveItem* item) {
        const auto* pickup = dynamic_cast<const BasicStatPickup*>(item);
        return pickup && pickup->IsMasteryToken;
    });
}

// One frame of slack, so it holds whether it is asked before or after DropSomething: set in frame
// 500, it is true in 500 and 501.
bool PlaytestOfficeWay::IsReadingMap() const { return PlaytestClock::Now() - m_mapFrame <= 1; }

bool PlaytestOfficeWay::Go(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    constexpr Vector2 kMiddle(2, 1), kBeside(-0.5f, 0);  // where he drops things they fall a little to the right
    constexpr float kReach = 0.15f;
    const auto* pit = FindFirst<SellCellController>(true);
    if (!pit || !RunFloor::Current().Has(FloorTrait::BottomlessShop)) return false;
    // Remembered, because once he has dropped the seal HasSeal is false, and the way must still go
    // on.
    m_hadSeal |= HasSeal(*sight.hero);
    if (!m_hadSeal) return GiveUp("no boss was beaten unhurt");
    const Vector2 middle = Vector2(pit->transform()->Position()) + kMiddle;
    if (GameManager::Instance()->Dungeon()->CellSupportsFalling(middle)) return JumpInto(sight, pad, way, middle);
    for (BasicStatPickup* thing : FindAll<BasicStatPickup>())  // it has missed the pit
        if (thing->IsMasteryToken && !thing->Owner() && !thing->IsBeingSold && Use(sight, pad, way, *thing))
            return true;
    way.SetIsGentle(true);
    if (way.Walk(sight, pad, middle + kBeside, kReach)) DropSomething(sight, pad);
    return true;
}

// Passive items by the row below the map, each in its turn until the seal is gone, and then guns.
void PlaytestOfficeWay::DropSomething(const PlaytestSight& sight, PlaytestPad& pad) {
    constexpr int kPause = 240, kRelease = 5, kFirstStep = 30, kStep = 12, kDrop = 200, kGunTime = 60;
    const int frame = PlaytestClock::Now() % kPause;
    pad.Aim({0, -1});
    if (!HasSeal(*sight.hero)) {
        if (frame < kGunTime) pad.Hold(InputControlType::DPadDown);
        if (frame == kDrop) pad.Tap(InputControlType::DPadRight);  // his first gun he keeps
        return;
    }
    m_mapFrame = PlaytestClock::Now();
    if (frame < kRelease) return;
    pad.Hold(InputControlType::LeftTrigger);
    // The turn moves on every 240 frames: with three items, frames 480 to 719 give item 2. The
    // size can't be 0 here, as HasSeal has just found a seal among these items.
    const int item = PlaytestClock::Now() / kPause % static_cast<int>(sight.hero->passiveItems.size());
    const int step = (frame - kFirstStep) / kStep;
    // Item 2 takes three taps, in frames 30, 42 and 54 of the turn. Without the first check frame
    // 18 would tap too, as -12 % 12 is 0.
    if (frame >= kFirstStep && step <= item && (frame - kFirstStep) % kStep == 0) pad.Tap(InputControlType::DPadRight);
    if (frame == kDrop) pad.Tap(InputControlType::Action4);
}
