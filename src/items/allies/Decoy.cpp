/*
 * Stands in its room as a target: a routine started by WhenStarted pulls the enemies towards it
 * once a second, until m_revealed is set and it lets them go. OnBreak is the one way to its end,
 * reached from the breakable's event, from the timer in the routine and from BecomeAttacker, and
 * it lets Reveal run once. The collision handler sees shots before they land and may freeze the
 * shooter or turn the decoy into a copy of it. Synergies are looked up on the spawning player when
 * they matter, so a later gain or loss counts.
 */
#include "actors/AIActor.h"
#include "actors/Befriending.h"
#include "actors/GameActorFreezeEffect.h"
#include "actors/HealthHaver.h"
#include "combat/shots/ExplosionData.h"
#include "combat/shots/Projectile.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/active/SpawnObjectItem.h"
#include "items/shops/BaseShopController.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "world/breakables/MajorBreakable.h"
#include "world/explosions/Exploder.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"

// A dummy at which the enemies of its room aim until it breaks. Shopkeepers watch it too, and not their wares.
class Decoy : public SpawnObjectItem {
public:
    std::string revealAnimationName;
    Ref<GameObject> revealVFX;
    bool ExplodesOnDeath = false;
    float DeathExplosionTimer = -1;  // whole seconds after the first one; below 0 it stands for good
    Ref<ExplosionData> DeathExplosion;
    bool AllowStealing = true;
    bool HasGoopSynergy = false;  // leaves goop
    CustomSynergyType GoopSynergy{};
    Ref<GoopDefinition> GoopSynergyGoop;
    float GoopSynergyRadius = 0;
    std::string GoopSynergySprite;
    bool HasFreezeAttackersSynergy = false;
    CustomSynergyType FreezeAttackersSynergy{};
    Ref<GameActorFreezeEffect> FreezeSynergyEffect;
    std::string FreezeAttackersSprite;
    bool HasDecoyOctopusSynergy = false;  // becomes a friendly one of those who hit it
    Ref<GameActorEffect> PermanentCharmEffect;

    void WhenStarted() override { StartRoutine(HandleDecoy()); }

private:
    Routine HandleDecoy();
    RoomHandler* Room() const { return GetAbsoluteRoom(transform()->Position()); }
    bool HasSynergy(bool flag, CustomSynergyType synergy) const {
        return flag && SpawningPlayer && SpawningPlayer->HasActiveBonusSynergy(synergy);
    }
    bool HasGoop() const { return HasSynergy(HasGoopSynergy, GoopSynergy); }
    bool Freezes() const { return HasSynergy(HasFreezeAttackersSynergy, FreezeAttackersSynergy); }
    void ChooseSprite();
    static void ToggleStealing(const RoomHandler* room, bool isPossible);
    void AttractEnemies(const RoomHandler* room);
    void ClearOverrides(const RoomHandler* room);
    static AIActor* AttackerOf(const Projectile* projectile);
    bool BecomeAttacker(const AIActor* attacker);
    void HandlePreRigidbodyCollision(SpeculativeRigidbody* myRigidbody, PixelCollider* myPixelCollider,
                                     SpeculativeRigidbody* otherRigidbody, PixelCollider* otherPixelCollider);
    void OnBreak();
    void Reveal();

    bool m_revealed = false;
};
CLASS(Decoy, SpawnObjectItem, revealAnimationName, revealVFX, ExplodesOnDeath, DeathExplosionTimer, DeathExplosion,
      AllowStealing, HasGoopSynergy, GoopSynergy, GoopSynergyGoop, GoopSynergyRadius, GoopSynergySprite,
      HasFreezeAttackersSynergy, FreezeAttackersSynergy, FreezeSynergyEffect, FreezeAttackersSprite,
      HasDecoyOctopusSynergy, PermanentCharmEffect);

Routine Decoy::HandleDecoy() {
    // Held for the whole life of the routine, so that ClearOverrides goes through the same room
    // that AttractEnemies did.
    RoomHandler* room = Room();
    for (const PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player) specRigidbody()->RegisterSpecificCollisionException(player->specRigidbody());
    ToggleStealing(room, true);
    specRigidbody()->OnPreRigidbodyCollision.Add<&Decoy::HandlePreRigidbodyCollision>(this);
    majorBreakable()->OnBreak.Add<&Decoy::OnBreak>(this);
    ChooseSprite();

    while (!m_revealed) {
        // Repeated each second, so that enemies which join the fight later are drawn too.
        AttractEnemies(room);
        co_await Seconds(1);
        // The wait comes before the countdown: 0 breaks it after one second, 3 runs down through
        // 2, 1 and 0 and breaks it after four.
        if (DeathExplosionTimer >= 0 && --DeathExplosionTimer < 0) OnBreak();
    }
    ClearOverrides(room);
}

void Decoy::ChooseSprite() {
    // With both synergies active the freezing sprite is set last and wins.
    if (!GoopSynergySprite.empty() && HasGoop()) sprite()->SetSprite(GoopSynergySprite);
    if (!FreezeAttackersSprite.empty() && Freezes()) sprite()->SetSprite(FreezeAttackersSprite);
}

void Decoy::ToggleStealing(const RoomHandler* room, bool isPossible) {
    // Goes through a copy of the list, so that a shop which comes or goes meanwhile can't upset
    // the loop.
    for (BaseShopController* shop : std::vector(StaticReferenceManager::AllShops))
        if (shop && shop->GetAbsoluteParentRoom() == room) shop->SetCapableOfBeingStolenFrom(isPossible, "Decoy");
}

void Decoy::AttractEnemies(const RoomHandler* room) {
    if (!room) return;
    for (AIActor* enemy : room->ActiveEnemies())
        if (enemy && !enemy->OverrideTarget) enemy->OverrideTarget = specRigidbody();
}

void Decoy::ClearOverrides(const RoomHandler* room) {
    if (!room) return;
    // Just the overrides that point at this body are taken back, as others may belong to another
    // decoy.
    for (AIActor* enemy : room->ActiveEnemies())
        if (enemy && enemy->OverrideTarget == specRigidbody()) enemy->OverrideTarget = nullptr;
}

// The projectile must not be null. If its owner is no AIActor, the actor of the body that shot it
// is tried; null if there is neither.
AIActor* Decoy::AttackerOf(const Projectile* projectile) {
    if (auto* owner = As<AIActor>(projectile->Owner())) return owner;
    return projectile->Shooter() ? projectile->Shooter()->aiActor() : nullptr;
}

void Decoy::HandlePreRigidbodyCollision(SpeculativeRigidbody*, PixelCollider*, SpeculativeRigidbody* otherRigidbody,
                                        PixelCollider*) {
    // Once broken it may stay for its last animation, during which bodies pass through it.
    if (m_revealed) {
        PhysicsEngine::SkipCollision = true;
        return;
    }
    Projectile* projectile = otherRigidbody->projectile();
    AIActor* attacker = projectile ? AttackerOf(projectile) : nullptr;
    if (!attacker) return;
    if (Freezes()) attacker->ApplyEffect(FreezeSynergyEffect);
    if (HasSynergy(HasDecoyOctopusSynergy, CustomSynergyType::DECOY_OCTOPUS) && BecomeAttacker(attacker)) {
        projectile->DieInAir();
        PhysicsEngine::SkipCollision = true;
    }
}

// False means that nothing has changed and the shot goes on to hit as usual. Every test therefore
// comes before OnBreak, from which there is no way back.
bool Decoy::BecomeAttacker(const AIActor* attacker) {
    const HealthHaver* health = attacker->healthHaver();
    if (!attacker->IsNormalEnemy || !health || attacker->EnemyGuid.empty() || !Befriending::IsPossible(*attacker))
        return false;
    OnBreak();
    // The copy stands on the whole cell below the position, (12.7, 5.2) giving (12, 5).
    AIActor* copy = AIActor::Spawn(EnemyDatabase::GetOrLoadByGuid(attacker->EnemyGuid),
                                   ToIntVector2(transform()->Position(), VectorConversions::Floor), Room(), true);
    // Even without a copy the answer is true, for the decoy is broken by now.
    if (copy) Befriending::Do(*copy, PermanentCharmEffect);
    return true;
}

void Decoy::OnBreak() {
    if (!m_revealed) Reveal();
    ToggleStealing(Room(), false);
    if (HasGoop())
        DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(GoopSynergyGoop)
            ->TimedAddGoopCircle(specRigidbody()->UnitCenter(), GoopSynergyRadius, 1);
}

void Decoy::Reveal() {
    // Set first, so that an explosion which breaks the decoy again finds it revealed and can't
    // start a second one.
    m_revealed = true;
    if (revealVFX) revealVFX->SetActive(true);
    if (ExplodesOnDeath) {
        // Positive damage to players becomes 0, so 2 turns into 0 and -1 stays. The change is made
        // in the referenced data itself and not in a copy.
        DeathExplosion->damageToPlayer = std::min(DeathExplosion->damageToPlayer, 0.0f);
        Exploder::Explode(specRigidbody()->UnitCenter(), DeathExplosion, {});
        gameObject()->Destroy();
    } else {
        spriteAnimator()->PlayAndDestroyObject(revealAnimationName);
    }
}
