/*
 * On the last boss's floor this takes over the pad. It does nothing but hold still while a form is
 * dead and no enemy is left, and once the last form is dead and the clock has come, it leads the
 * clock to the boss's eye with the right bumper held.
 */
#include "playtest/PlaytestEnding.h"

#include "actors/HealthHaver.h"
#include "bosses/last/DerovodoDeathController.h"
#include "bosses/last/DizeDeathController.h"
#include "bosses/last/VadedurodoDeathController.h"
#include "dungeon/Dungeon.h"
#include "engine/scene/Scene.h"
#include "playtest/PlaytestPad.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/RunFloor.h"
#include "world/pasts/ClockhairController.h"

static bool IsOnLastFloor() { return RunFloor::Current().Has(FloorTrait::LastBoss); }

static bool IsDying(const OrvikBehaviour* form) {
    // A form that no longer has a HealthHaver counts as dying, too; one that isn't found does not.
    return form && (!form->healthHaver() || form->healthHaver()->IsDead());
}

bool PlaytestEnding::IsBetweenForms() {
    return IsDying(FindFirst<DizeDeathController>()) || IsDying(FindFirst<DerovodoDeathController>()) ||
           IsDying(FindFirst<VadedurodoDeathController>());
}

bool PlaytestEnding::Play(const PlaytestSight& sight, PlaytestPad& pad) {
    constexpr Vector2 kEye(0.375f, -1.5f);
    if (!IsOnLastFloor()) return m_hasAimed;
    const auto* clock = FindFirst<ClockhairController>();
    const auto* boss = FindFirst<VadedurodoDeathController>();
    // The clock comes for dead heroes, too. Of two brothers one may live on.
    if (!clock || !IsDying(boss)) return m_hasAimed || (sight.enemies.empty() && IsBetweenForms());
    // From now on Play returns true for good, even after the floor has changed.
    m_hasAimed = true;
    pad.LeadTo(boss->sprite()->WorldCenter() + kEye, clock->transform()->Position());
    pad.Hold(InputControlType::RightBumper);
    return true;
}
