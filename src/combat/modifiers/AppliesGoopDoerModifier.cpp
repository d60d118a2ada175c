/*
 * Makes enemies that its projectile hits leave a pool of goop at their death. The hit event drives
 * it: an enemy that survives its first hit gets a goop doer that waits for its death, and one
 * killed by that hit gets the pool at once. A synergy can be required, and is then looked up at
 * each hit.
 */
#include "actors/AIActor.h"
#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "engine/core/Dictionary.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"
#include "world/goop/GoopDoer.h"

// Whom the projectile hits leaves goop where it dies.
class AppliesGoopDoerModifier : public Component {
public:
    Ref<GoopDefinition> goopDefinitionToUse;
    float goopRadius = 3;
    bool IsSynergyContingent = false;
    CustomSynergyType SynergyToCheck{};

    void WhenStarted() override {
        if (auto* projectile = GetComponent<Projectile>())
            projectile->OnHitEnemy.Add<&AppliesGoopDoerModifier::HandleHitEnemy>(this);
    }

private:
    // A projectile without a gun, or a gun whose owner is no player, counts as having no synergy.
    static bool HasSynergy(const Projectile* p1, CustomSynergyType synergy) {
        const Gun* gun = p1 ? p1->PossibleSourceGun.Get() : nullptr;
        const auto* player = gun ? As<PlayerController>(gun->CurrentOwner()) : nullptr;
        return player && player->HasActiveBonusSynergy(synergy);
    }

    void HandleHitEnemy(Projectile* p1, SpeculativeRigidbody* srb1, bool killedEnemy) {
        constexpr float kSeconds = 1;
        if (IsSynergyContingent && !HasSynergy(p1, SynergyToCheck)) return;
        AIActor* enemy = srb1 ? srb1->aiActor() : nullptr;
        // Add fails for an enemy already in the set, so a shot that hits twice doesn't add a
        // second doer. The synergy test stands before it, so a hit without the synergy doesn't use
        // the enemy up.
        if (!enemy || !m_processedActors.Add(enemy)) return;
        if (killedEnemy) {
            DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(goopDefinitionToUse)
                ->TimedAddGoopCircle(srb1->UnitCenter(), goopRadius, kSeconds);
            return;
        }
        auto* doer = enemy->gameObject()->AddComponent<GoopDoer>();
        doer->goopDefinition = goopDefinitionToUse;
        // Limits the doer to triggers, with the death as one, instead of a trail behind the living
        // enemy.
        doer->updateTiming = GoopDoer::UpdateTiming::TriggerOnly;
        doer->updateOnPreDeath = doer->isTimed = true;
        doer->defaultGoopRadius = goopRadius;
    }

    HashSet<Ref<AIActor>> m_processedActors;
};
CLASS(AppliesGoopDoerModifier, Component, goopDefinitionToUse, goopRadius, IsSynergyContingent, SynergyToCheck);
