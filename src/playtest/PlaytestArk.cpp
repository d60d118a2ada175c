/*
 * Plays the ending at the ark, one step per call. It walks the hero to a spot before the ark,
 * readies him and presses the action button, then holds another button once the clockhair or the
 * time tube appears. False means that there is nothing to do here.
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
#include "ui/ClockhairController.h"
#include "ui/TimeTubeCreditsController.h"
#include "world/ArkController.h"

// As if he had been to the smith in earlier runs.
static void LoadGun(PlayerController& hero) {
    GameStatsManager::Instance()->SetFlag(TombrelFlags::BLACKSMITH_BULLET_COMPLETE, true);
    hero.PastAccessible = true;
}

bool PlaytestArk::Play(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    constexpr float kBefore = 0.6f, kNear = 0.9f;
    if (GameManager::Instance()->CurrentLevelOverrideState() != GameManager::LevelOverrideState::END_TIMES) return false;
    const auto* ark = FindFirst<ArkController>();
    if (!ark) return false;
    // Comes before the walking, so that the hero isn't steered back to the ark once the scene
    // runs.
    if (FindFirst<ClockhairController>() || TimeTubeCreditsController::IsTimeTubing) {
        m_hasOpened = true;
        pad.Hold(InputControlType::RightBumper);
        return true;
    }
    const Vector2 place = ark->specRigidbody()->UnitBottomCenter() - Vector2(0, kBefore);
    if (Vector2::Distance(sight.feet, place) > kNear) {
        way.Search(sight);
        way.Walk(sight, pad, place);
    } else if (!sight.hero->IsInputOverridden()) {
        // Must precede the tap. It may run on several frames, which is harmless as it only sets
        // two flags to true.
        LoadGun(*sight.hero);
        pad.Tap(InputControlType::Action1);
    }
    return true;
}
