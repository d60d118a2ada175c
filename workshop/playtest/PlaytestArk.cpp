/*
 * Plays the last scene of a run. Open leads the hero to the chest and opens it, and Shoot holds
 * the buttons once what comes out of it is there. Both return false when it isn't their turn, so
 * that the caller can do something else.
 */
#include "playtest/PlaytestArk.h"

#include "engine/scene/Scene.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestPad.h"
#include "playtest/PlaytestWay.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"
#include "world/pasts/ArkController.h"
#include "world/pasts/ClockhairController.h"
#include "world/pasts/TimeTubeCreditsController.h"

// As if he had been to the smith in earlier runs.
static void LoadGun(PlayerController& hero) {
    GameStatsManager::Instance()->SetFlag(TombrelFlags::BLACKSMITH_BULLET_COMPLETE, true);
    hero.PastAccessible = true;
}

static bool IsEndOfTime() {
    return GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::END_TIMES;
}

bool PlaytestArk::Shoot(const PlaytestSight& sight, PlaytestPad& pad) {
    if (!IsEndOfTime() || (!FindFirst<ClockhairController>() && !TimeTubeCreditsController::IsTimeTubing)) return false;
    // Noted here and not at the tap in Open, since only what has appeared by now shows that the
    // tap worked.
    m_hasOpened = true;
    pad.LeadTo(sight.hero->CenterPosition(), sight.hero->CenterPosition());  // a stick rests
    pad.Hold(InputControlType::Action1);
    pad.Hold(InputControlType::RightBumper);
    return true;
}

bool PlaytestArk::Open(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    constexpr float kBefore = 0.4f, kNear = 0.35f;
    const auto* ark = IsEndOfTime() ? FindFirst<ArkController>() : nullptr;
    if (!ark) return false;
    // He aims for a spot 0.4 below the chest and counts as there within 0.35 of it, so he needn't
    // hit it exactly.
    const Vector2 place = ark->specRigidbody()->UnitBottomCenter() - Vector2(0, kBefore);
    if (Vector2::Distance(sight.feet, place) > kNear) {
        way.Search(sight);
        way.Walk(sight, pad, place);
    } else if (!sight.hero->IsInputOverridden()) {
        LoadGun(*sight.hero);
        pad.Tap(InputControlType::Action1);
    }
    // Also true while his input is overridden: then there is nothing to press, only to wait.
    return true;
}
