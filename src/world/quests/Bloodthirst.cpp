/*
 * Runs an aura around the player, driven by his body's movement event and not by a frame method of
 * its own. Each time, the enemies of his room are passed to AuraAction, which decides once for
 * each whether it can be hurt, then hurts and bleeds those within the radius. Kills made by this
 * damage are counted, and enough of them heal him and raise the number needed next.
 */
#include "world/quests/Bloodthirst.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/ResourceCache.h"
#include "world/effects/GlobalSparksDoer.h"
#include "world/effects/RedMatterParticleController.h"

CLASS(Bloodthirst, Component);

static const BloodthirstSettings& Settings() { return GameManager::Instance()->BloodthirstOptions; }

void Bloodthirst::WhenCreated() {
    m_player = GetComponent<PlayerController>();
    kills.required = Settings().NumKillsForHealRequiredBase;
    m_player->specRigidbody()->OnPostRigidbodyMovement.Add<&Bloodthirst::HandlePostRigidbodyMovement>(this);
}

void Bloodthirst::WhenDestroyed() {
    // The body may be gone before this component, so both are tested before the handler is taken
    // off.
    if (m_player && m_player->specRigidbody())
        m_player->specRigidbody()->OnPostRigidbodyMovement.Remove<&Bloodthirst::HandlePostRigidbodyMovement>(this);
}

void Bloodthirst::HandlePostRigidbodyMovement(SpeculativeRigidbody*, Vector2, IntVector2) {
    constexpr float kSight = 100;
    // A delta time of 0 would bring no damage, but enemies would still bleed.
    if (!m_player || m_player->IsGhost || m_player->IsStealthed() || Dungeon::IsGenerating ||
        OrvikTime::DeltaTime() == 0)
        return;
    // Sight reaches much farther than the damage, so an enemy is marked, and its outline changed,
    // before it comes near enough to be hurt.
    if (const RoomHandler* room = m_player->CurrentRoom())
        room->ApplyActionToNearbyEnemies(m_player->CenterPosition(), kSight, [this](AIActor* enemy, float distance) {
            if (enemy && enemy->healthHaver()) AuraAction(*enemy, distance);
        });
    RedMatterParticleController* redMatter = GlobalSparksDoer::GetRedMatterController();
    if (!redMatter) return;
    if (redMatter->target) redMatter->target->SetPosition(m_player->CenterPosition());
    redMatter->ProcessParticles();
}

void Bloodthirst::AuraAction(AIActor& enemy, float distance) {
    if (!enemy.HasBeenBloodthirstProcessed) Mark(enemy);
    if (distance >= Settings().Radius || !enemy.CanBeBloodthirsted || enemy.IsGone) return;
    // Only a change from alive to dead counts, so a body that is still there isn't counted again.
    const bool wasAlive = enemy.healthHaver()->IsAlive();
    // Spread over time: at 30 a second, a frame of 0.02 seconds takes 0.6.
    enemy.healthHaver()->ApplyDamage(Settings().DamagePerSecond * OrvikTime::DeltaTime(), {}, "Bloodthirst");
    if (wasAlive && enemy.healthHaver()->IsDead()) CountKill();
    Bleed(enemy);
}

void Bloodthirst::Mark(AIActor& enemy) {
    // Kept on the enemy, so the dice are thrown once and not in each frame.
    enemy.HasBeenBloodthirstProcessed = true;
    enemy.CanBeBloodthirsted = Random::Value() < Settings().PercentAffected;
    if (enemy.CanBeBloodthirsted) enemy.ClearOverrideOutlineColor();  // then its own is red
}

void Bloodthirst::Bleed(const AIActor& enemy) {
    const PixelCollider* body = enemy.specRigidbody() ? enemy.specRigidbody()->HitboxPixelCollider() : nullptr;
    if (!body) return;
    GlobalSparksDoer::DoRadialParticleBurst(3, ToVector3ZUp(body->UnitBottomLeft()), ToVector3ZUp(body->UnitTopRight()),
                                            90, 4, 0, {}, {}, {}, GlobalSparksDoer::SparksType::RED_MATTER);
}

void Bloodthirst::CountKill() {
    if (++kills.count < kills.required) return;
    // The count starts anew even if the player is at full health. Such a round heals nothing, but
    // leaves the required number as it was.
    kills.count = 0;
    HealthHaver* health = m_player->healthHaver();
    if (health->GetCurrentHealthPercentage() >= 1) return;
    health->ApplyHealing(0.5f);
    // Rises with each healing up to the cap: by default 5, 10, 15 and so on to 50.
    kills.required = std::min(Settings().NumKillsRequiredCap, kills.required + Settings().NumKillsAddedPerHealthGained);
    m_player->PlayEffectOnActor(ResourceCache::Acquire("Global VFX/VFX_Healing_Sparkles_001"), {});
    Audio::Post("Play_OBJ_med_kit_01", m_player->gameObject());
}
