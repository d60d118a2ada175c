/*
 * Poisons players who stand on this body inside the fog's radius. Each trigger collision goes to
 * HandleTrigger, which filters out everything but grounded players in the fog, and Poison fills
 * the player's own meter until it costs health.
 */
#include "actors/HealthHaver.h"
#include "bosses/enemies/DimensionFogController.h"
#include "core/OrvikTime.h"
#include "engine/scene/Scene.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "text/StringTableManager.h"
#include "world/goop/GoopDefinition.h"

// The floor of the laboratory, where the fog of the gate lies on it.
class BossFinalMarineLavaController : public OrvikBehaviour {
public:
    Ref<GoopDefinition> goopDefinition;

    void WhenStarted() override {
        specRigidbody()->OnTriggerCollision.Add<&BossFinalMarineLavaController::HandleTrigger>(this);
        m_dimensionFog = FindFirst<DimensionFogController>();
    }

private:
    void HandleTrigger(SpeculativeRigidbody* other, SpeculativeRigidbody*, CollisionData*) {
        auto* player = other ? other->GetComponent<PlayerController>() : nullptr;
        // Frames in which the player is off the ground do not count, so a leap across the floor
        // does no harm while it lasts. Without a fog controller nothing is poisoned.
        if (!player || !m_dimensionFog || !player->spriteAnimator()->QueryGroundedFrame()) return;
        const float distance = Vector2::Distance(player->specRigidbody()->HitboxPixelCollider()->UnitCenter(),
                                                 m_dimensionFog->transform()->Position());
        // Measured from the centre of the hitbox to the fog's position, so a player whose edge
        // alone touches the fog is spared.
        if (distance < m_dimensionFog->ApparentRadius()) Poison(*player);
    }

    static void Poison(PlayerController& player) {
        constexpr float kMeterPerSecond = 1.5f, kDamage = 0.5f;
        // Scaled by the frame time, so one call per frame fills the meter of 1 in about two thirds
        // of a second if the full amount is added.
        player.IncreasePoison(kMeterPerSecond * OrvikTime::DeltaTime());
        if (player.CurrentPoisonMeterValue < 1) return;
        player.healthHaver()->ApplyDamage(kDamage, {}, StringTableManager::GetEnemiesString("#GOOP"),
                                          CoreDamageTypes::Poison, DamageCategory::Environment, true);
        // Emptied after the damage, so the next half point needs a full meter again. Leaving the
        // fog does not empty it here.
        player.CurrentPoisonMeterValue = 0;
    }

    Ref<DimensionFogController> m_dimensionFog;
};
CLASS(BossFinalMarineLavaController, OrvikBehaviour, goopDefinition);
