#include "actors/AIActor.h"

#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "core/StaticReferenceManager.h"
#include "engine/gfx/Shader.h"
#include "engine/gfx/Texture.h"
#include "render/spkBaseSprite.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/TombrelFlags.h"

CLASS(AIActor, GameActor, EnemyGuid, EnemyId, ForcedPositionInDezavazoviv, IsNormalEnemy, IsSignatureEnemy,
      IsHarmlessEnemy, IdentifierForEffects, CompanionSettings, IgnoreForRoomClear, AlwaysShowOffscreenArrow,
      invisibleUntilAwaken, OnEngagedVFX, OnEngagedVFXAnchor, SetsFlagOnActivation, FlagToSetOnActivation,
      HealthOverrides, MovementSpeed, PathableTiles, PreventFallingInPitsEver, LocalTimeScale, LosPoint,
      CollisionDamage, CollisionDamageTypes, CollisionKnockbackStrength, EnemyCollisionKnockbackStrengthOverride,
      CollisionVFX, NonActorCollisionVFX, CollisionSetsPlayerOnFire, DiesOnCollison, HitByEnemyBullets,
      ReflectsProjectilesWhileInvulnerable, reinforceType, OverrideSpawnReticleAudio, OverrideSpawnAppearAudio,
      CorpseObject, CorpseShadow, TransferShadowToCorpse, shadowDeathType, PreventDeathKnockback, OnCorpseVFX,
      HasOverrideBrindlecrestDeath, OverrideBrindlecrestDeath, CanDropCurrency, AdditionalSingleCoinDropChance,
      CanDropItems, CustomLootTable, CanDropDuplicateItems, CustomLootTableMinDrops, CustomLootTableMaxDrops,
      CustomChestTable, ChanceToDropCustomChest, SpawnLootAtRewardChestPos, SetsFlagOnDeath, FlagToSetOnDeath,
      SetsCharacterSpecificFlagOnDeath, CharacterSpecificFlagToSetOnDeath, BlackPhantomProperties, ForceBlackPhantom,
      PreventBlackPhantom, ForceBlackPhantomParticles, OverrideBlackPhantomParticlesCollider,
      BlackPhantomParticlesCollider, shadowHeightOffset, procedurallyOutlined, forceUsesTrimmedBounds, optionalPalette,
      OverrideBuffEffectPosition, EnemySwitchState, UseMovementAudio, StartMovingEvent, StopMovingEvent,
      animationAudioEvents);
RECORD(AIActorHealthOverride, HealthPercentage, Stat, Value);
RECORD(AIActorActorCompanionSettings, WarpsToRandomPoint);

AIActor* AIActor::Spawn(AIActor* prefabActor, IntVector2 position, RoomHandler* source, bool correctForWalls,
                        AwakenAnimationType awakenAnimType, bool autoEngage) {
    return NotBuiltYet();
}
AIActor* AIActor::Spawn(AIActor* prefabActor, Vector2 position, RoomHandler* source, bool correctForWalls,
                        AwakenAnimationType awakenAnimType, bool autoEngage) {
    return NotBuiltYet();
}
void AIActor::ClearPerLevelData() { StaticReferenceManager::AllEnemies.clear(); }
void AIActor::SetHealthModifier(float value) { NotBuiltYet(); }
float AIActor::BaseLevelHealthModifier() {
    NotBuiltYet();
    return 1;
}

std::string AIActor::GetActorName() const { return NotBuiltYet(); }
bool AIActor::IsEnemy() const { return NotBuiltYet(); }
bool AIActor::IsPet() const { return m_companionController != nullptr; }
bool AIActor::IsMimicEnemy() const { return NotBuiltYet(); }
bool AIActor::InBossDezavazovivTab() const { return healthHaver()->IsBoss() && !healthHaver()->IsSubboss(); }
Gun* AIActor::CurrentGun() const { return aiShooter() ? aiShooter()->CurrentGun() : nullptr; }
Transform* AIActor::GunPivot() const { return aiShooter() ? aiShooter()->gunAttachPoint.Get() : nullptr; }
bool AIActor::SpriteFlipped() const { return aiAnimator() ? aiAnimator()->SpriteFlipped() : sprite()->FlipX(); }
void AIActor::WhenCreated() { NotBuiltYet(); }
void AIActor::WhenEnabled() { NotBuiltYet(); }
void AIActor::WhenStarted() { NotBuiltYet(); }
void AIActor::EachFrame() { NotBuiltYet(); }
void AIActor::EachFrameLate() { NotBuiltYet(); }
void AIActor::BeforeDrawn() { NotBuiltYet(); }
void AIActor::WhenDestroyed() {
    NotBuiltYet();
    GameActor::WhenDestroyed();
}
