/*
 * Brings enemies into the world and looks after their setup, health, names and removal. Spawn
 * places a prefab in a room; WhenCreated then registers the actor, scales its health and
 * subscribes to its events, WhenEnabled takes up interrupted routines, WhenStarted prepares body
 * and sprite, and WhenDestroyed undoes the registrations. AllEnemies is the shared list through
 * which a new health modifier reaches living enemies, so an actor has to be in it from creation to
 * destruction. Tutorial turrets and strolling enemies of the lessons get special treatment along
 * the way.
 */
#include "actors/AIActor.h"

#include "actors/AIActorDummy.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/AIBulletBankEntry.h"
#include "actors/AIShooter.h"
#include "actors/CustomDoers.h"
#include "actors/HealthHaver.h"
#include "actors/StaysInRoom.h"
#include "ai/BehaviorSpeculator.h"
#include "combat/guns/Gun.h"
#include "core/GameObjectExtensions.h"
#include "core/Rules.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceableUtility.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioPlaces.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/Shader.h"
#include "engine/gfx/Texture.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "guikit/qvStringExtensions.h"
#include "items/allies/CompanionController.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/DataCenterComponent.h"
#include "run/EncounterTrackable.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "run/GlobalGuids.h"
#include "run/JournalEntry.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"
#include "text/StringTableManager.h"
#include "view/Pixelator.h"

// Beside an enemy of the lessons: it strolls from cell to cell, and thinks of nothing else.
class LessonStroller : public Component {};
CLASS(LessonStroller, Component);

CLASS(AIActor, GameActor, EnemyGuid, ForcedPositionInDezavazoviv, IsNormalEnemy, IsSignatureEnemy, IsHarmlessEnemy,
      IdentifierForEffects, CompanionSettings, IgnoreForRoomClear, AlwaysShowOffscreenArrow, invisibleUntilAwaken,
      OnEngagedVFX, OnEngagedVFXAnchor, SetsFlagOnActivation, FlagToSetOnActivation, HealthOverrides, MovementSpeed,
      PathableTiles, PreventFallingInPitsEver, LocalTimeScale, LosPoint, CollisionDamage, CollisionDamageTypes,
      CollisionKnockbackStrength, EnemyCollisionKnockbackStrengthOverride, CollisionVFX, NonActorCollisionVFX,
      CollisionSetsPlayerOnFire, DiesOnCollison, HitByEnemyBullets, ReflectsProjectilesWhileInvulnerable, reinforceType,
      OverrideSpawnReticleAudio, OverrideSpawnAppearAudio, CorpseObject, CorpseShadow, TransferShadowToCorpse,
      shadowDeathType, PreventDeathKnockback, OnCorpseVFX, HasOverrideBrindlecrestDeath, OverrideBrindlecrestDeath,
      CanDropCurrency, AdditionalSingleCoinDropChance, CanDropItems, CustomLootTable, CanDropDuplicateItems,
      CustomLootTableMinDrops, CustomLootTableMaxDrops, CustomChestTable, ChanceToDropCustomChest,
      SpawnLootAtRewardChestPos, SetsFlagOnDeath, FlagToSetOnDeath, SetsCharacterSpecificFlagOnDeath,
      CharacterSpecificFlagToSetOnDeath, BlackPhantomProperties, ForceBlackPhantom, PreventBlackPhantom,
      ForceBlackPhantomParticles, OverrideBlackPhantomParticlesCollider, BlackPhantomParticlesCollider,
      shadowHeightOffset, procedurallyOutlined, forceUsesTrimmedBounds, optionalPalette, OverrideBuffEffectPosition,
      EnemySwitchState, UseMovementAudio, StartMovingEvent, StopMovingEvent, animationAudioEvents);
AIActor* OrvikBehaviour::aiActor() const {
    if (!GetCache()) Log::Error("OrvikCache is null");
    return Sibling(&OrvikCache::aiActor);
}
// Fills the same slot of the cache that aiActor reads.
void OrvikBehaviour::SetAiActor(AIActor* component) { SetSibling(&OrvikCache::aiActor, component); }
RECORD(AIActorHealthOverride, HealthPercentage, Stat, Value);
RECORD(AIActorActorCompanionSettings, WarpsToRandomPoint);

// The position is in cells of the floor, but the placing function wants it relative to the room:
// (25, 14) in a room based at (20, 10) becomes (5, 4). So source must not be null. A dummy stands
// for another prefab, which is placed instead of it. The result is null when there is no prefab or
// the placed object has no AIActor.
AIActor* AIActor::Spawn(AIActor* prefabActor, IntVector2 position, RoomHandler* source, bool correctForWalls,
                        AwakenAnimationType awakenAnimType, bool autoEngage) {
    if (!prefabActor) return nullptr;
    const AIActorDummy* dummy = As<AIActorDummy>(prefabActor);
    GameObject* object = DungeonPlaceableUtility::InstantiateDungeonPlaceable(
        dummy ? dummy->realPrefab.Get() : prefabActor->gameObject(), source, position - source->area->basePosition,
        false, awakenAnimType, autoEngage, false, -1, -1);
    AIActor* actor = object ? object->GetComponent<AIActor>() : nullptr;
    if (!actor) return nullptr;
    // The body is initialized before walls are corrected for, since that needs its colliders in
    // place.
    actor->specRigidbody()->Initialize();
    if (correctForWalls) actor->CorrectForWalls();
    return actor;
}

AIActor* AIActor::Spawn(AIActor* prefabActor, Vector2 position, RoomHandler* source, bool correctForWalls,
                        AwakenAnimationType awakenAnimType, bool autoEngage) {
    // Wall correction is held back here, because the actor first stands on a whole cell and is
    // moved to its exact place just below. A correction made earlier would be lost in that move.
    AIActor* actor = Spawn(prefabActor, ToIntVector2(position), source, false, awakenAnimType, autoEngage);
    if (!actor) return nullptr;
    actor->WarpCenterTo(position);
    if (correctForWalls) actor->CorrectForWalls();
    return actor;
}

void AIActor::ClearPerLevelData() { StaticReferenceManager::AllEnemies.clear(); }

// --- Health ---

void AIActor::SetHealthModifier(float value) {
    // Living enemies already carry the old modifier, so they are scaled by the ratio: going from
    // 1.5 to 3 doubles a maximum of 150 to 300. The old value therefore must not be zero.
    float oldValue = std::exchange(s_healthModifier, value);
    for (AIActor* enemy : StaticReferenceManager::AllEnemies)
        if (enemy) enemy->ScaleHealth(value / oldValue);
}

// The factors multiply, and those that don't apply leave the 1 alone. On a level with 1.5, two
// online players in DoubleStory make it 1.5 * 1.4 = 2.1.
float AIActor::BaseLevelHealthModifier() {
    constexpr float kOnlineForTwo = 1.4f;
    GameManager* game = GameManager::Instance();
    float factor = 1;
    if (GameManager::IsLocalCoop()) factor *= game->COOP_ENEMY_HEALTH_MULTIPLIER;
    if (Ref<GameLevelDefinition> level = game->GetLastLoadedLevelDefinition()) factor *= level->enemyHealthMultiplier;
    const DataCenterComponent* center = DataCenterComponent::Instance();
    if (center && center->NetGameMode() == NetGameModeEnum::DoubleStory) factor *= kOnlineForTwo;
    return factor;
}

void AIActor::ScaleHealth(float factor) {
    // Here health counts hits, and a factor would change how many the enemy takes, so it is left
    // as it is.
    if (healthHaver()->healthIsNumberOfHits) return;
    healthHaver()->SetHealthMaximum(healthHaver()->maximumHealth * factor);
}

// --- What it is ---

std::string AIActor::GetActorName() const {
    // The override wins, then the journal's name; an actor with neither gets the default text, so
    // there is a name to show in any case.
    if (!OverrideDisplayName.empty()) return StringTableManager::GetEnemiesString(OverrideDisplayName);
    JournalEntry* entry = encounterTrackable() ? encounterTrackable()->journalData() : nullptr;
    return entry ? entry->GetPrimaryDisplayName() : StringTableManager::GetEnemiesString("#KILLEDBYDEFAULT");
}

bool AIActor::IsEnemy() const { return !CompanionOwner && !IsPet(); }
// The controller is looked up at the very end of WhenStarted. Until then this is false, and
// IsEnemy can be true for a pet without a CompanionOwner.
bool AIActor::IsPet() const { return m_companionController != nullptr; }
bool AIActor::IsMimicEnemy() const {
    // The first answer is kept for good, a false one too, so the encounter's guid has to be set
    // before anybody asks.
    if (!m_cachedIsMimicEnemy)
        m_cachedIsMimicEnemy =
            encounterTrackable() && encounterTrackable()->EncounterGuid() == GlobalEncounterGuids::Mimic;
    return *m_cachedIsMimicEnemy;
}
bool AIActor::InBossDezavazovivTab() const {
    return healthHaver() && healthHaver()->IsBoss() && !healthHaver()->IsSubboss();
}
Gun* AIActor::CurrentGun() const { return aiShooter() ? aiShooter()->CurrentGun() : nullptr; }
Transform* AIActor::GunPivot() const { return aiShooter() ? aiShooter()->gunAttachPoint.Get() : nullptr; }
// Without an animator the sprite itself is asked, so an actor needs at least one of the two.
bool AIActor::SpriteFlipped() const { return aiAnimator() ? aiAnimator()->SpriteFlipped() : sprite()->FlipX(); }

bool AIActor::IsTutorialTurret() const {
    return GameManager::HasInstance() && GameManager::Instance()->InTutorial && Contains(Name(), "turret", true);
}

// --- Life ---

void AIActor::WhenCreated() {
    GameActor::WhenCreated();
    Rules::EnemyMade(*this);
    // Taken after the rules have seen the enemy, so a speed they set becomes the base speed.
    m_baseMovementSpeed = MovementSpeed;
    StaticReferenceManager::AllEnemies.emplace_back(this);
    // Includes the modifier in force now, so that a newcomer matches the enemies SetHealthModifier
    // has already scaled, and its next ratio fits both.
    ScaleHealth(BaseLevelHealthModifier() * s_healthModifier);
    if (IsTutorialTurret()) HasDonePlayerEnterCheck = true;
    if (!GetComponent<Collider>()) gameObject()->AddComponent<SphereCollider>();  // lights look for one
    m_customEngageDoer = GetComponent<CustomEngageDoer>();
    m_customReinforceDoer = GetComponent<CustomReinforceDoer>();
    if (aiShooter()) aiShooter()->Initialize();

    // A health component is required, while animator and body are optional and checked. Both
    // handlers of OnPreDeath run before Die is due.
    healthHaver()->OnPreDeath.Add<&AIActor::PreDeath>(this);
    healthHaver()->OnPreDeath.Add<&AIActor::PreDeathSyncPoint>(this);
    healthHaver()->OnDeath.Add<&AIActor::Die>(this);
    healthHaver()->OnDamaged.Add<&AIActor::Damaged>(this);
    if (spriteAnimator()) spriteAnimator()->AnimationEventTriggered.Add<&AIActor::HandleAnimationEvent>(this);
    if (specRigidbody()) specRigidbody()->OnCollision.Add<&AIActor::OnCollision>(this);
}

void AIActor::WhenEnabled() {
    // His room was out of sight, which has ended the routines.
    const bool wasArriving = IsInReinforcementLayer && HasDonePlayerEnterCheck && invisibleUntilAwaken && IsGone;
    // The fields outlive the routines, so they tell what was under way when the object was
    // disabled, and it can be started again.
    if (wasArriving) StartRoutine(Arrive(0));
    if (m_isFalling) StartRoutine(FallDown());
    if (GetComponent<LessonStroller>()) StartRoutine(Wander());
    HideUntilAwake();
}

void AIActor::WhenStarted() {
    GameActor::WhenStarted();
    if (IsTutorialTurret()) SilenceInnerTurret();
    if (!EnemySwitchState.empty()) Audio::SetSwitch("CHR_Enemy", EnemySwitchState, gameObject());
    SetUpBody();
    SetUpSprite();
    // A single shared bit is enough: whoever may path over pits must fly, whatever other cells are
    // in the mask.
    if ((PathableTiles & CellTypes::PIT) != CellTypes{}) SetIsFlying(true, "innate flight");
    CheckForBlackPhantomness();
    // An empty value counts as true, so outlines are left out only when they were expressly forced
    // off.
    if (m_forcedOutlines.value_or(true)) SetOutlines(true);
    HideUntilAwake();
    // With its own behaviors off, nothing but Wander steers the stroller.
    if (behaviorSpeculator() && GetComponent<LessonStroller>()) behaviorSpeculator()->SetEnabled(false);
    OnPostStartInitialization();
    m_companionController = GetComponent<CompanionController>();
}

void AIActor::SetUpBody() {
    Vector3 position = transform()->Position();
    // Depth is set to -1 and x and y are kept. The spawn position is read back afterwards, so it
    // has this depth too.
    transform()->SetPosition({position.x, position.y, -1});
    m_spawnPosition = transform()->Position();
    // Everything below needs the body; without one m_lastPosition isn't set here either.
    if (!specRigidbody()) return;
    if (PreventFallingInPitsEver) specRigidbody()->MovementRestrictor.Add<&AIActor::StayOffPits>(this);
    if (healthHaver() && healthHaver()->IsBoss()) GetOrAddComponent<StaysInRoom>(gameObject());
    if (HitByEnemyBullets)
        specRigidbody()->AddCollisionLayerOverride(CollisionMask::LayerToMask(CollisionLayer::Projectile));
    m_lastPosition = specRigidbody()->UnitCenter();
    // Stored as an offset from the object: standing at (10, 5) with its center at (10.5, 6) gives
    // (0.5, 1), so sounds come from the body's middle and not from its corner.
    AudioEmitter::Of(*gameObject()).Middle = m_lastPosition - position;
}

// Judges the move by the center of the ground collider after the offset, so an edge may hang over
// a pit. It can only turn validLocation to false, so a refusal by another restrictor stands.
void AIActor::StayOffPits(SpeculativeRigidbody* body, IntVector2, IntVector2 pixelOffset, bool& validLocation) {
    Vector2 center = body->GroundPixelCollider()->UnitCenter() + PhysicsEngine::PixelToUnit(pixelOffset);
    if (validLocation && GameManager::Instance()->Dungeon()->CellSupportsFalling(center)) validLocation = false;
}

void AIActor::WhenDestroyed() {
    if (aiShooter() && CurrentGun()) CurrentGun()->DespawnVFX();
    // The list holds plain pointers, so the entry has to go before the object does.
    std::erase(StaticReferenceManager::AllEnemies, this);
    if (parentRoom) {
        // Unsubscribed even while the level is being left, or the room could still call a
        // destroyed actor.
        parentRoom->Entered.Remove<&AIActor::OnPlayerEntered>(this);
        // The order matters: HasInstance is tested before Instance is used, and IsLoadingLevel
        // before the dungeon is looked at.
        bool isLeaving = GameManager::IsShuttingDown || GameManager::IsReturningToMain ||
                         GameManager::IsReturningToHub || !GameManager::HasInstance() ||
                         GameManager::Instance()->IsLoadingLevel() || !GameManager::Instance()->Dungeon();
        // Leaving a level is no victory over its enemies, so the room is told only when the actor
        // vanishes during play. Bosses are not taken off here.
        if (!isLeaving && !(healthHaver() && healthHaver()->IsBoss())) parentRoom->DeregisterEnemy(this, false);
    }
    GameActor::WhenDestroyed();
}

void AIActor::EachFrameLate() {
    if (sprite()) sprite()->UpdateZDepth();
    UpdateTurboMode();
    if (!HasOverrideColor() || OverrideColorOverridden || !renderer()) return;
    const Material* material = renderer()->SharedMaterial();
    // Reached only while an override color is in force. Another material, or another shader on the
    // same one, doesn't have the color yet, so it is applied again.
    if (material != m_colorOverridenMaterial || (material && material->shader != m_colorOverridenShader))
        OnOverrideColorsChanged();
}

void AIActor::BeforeDrawn() {
    // The offset matters to the reflection pass alone, so other passes leave the material
    // untouched.
    if (!Pixelator::IsRenderingReflectionMap || !renderer() || !sprite()) return;
    // Twice the distance from the origin to the sprite's lower edge, plus the actor's own
    // correction: an edge at 0.25 and a correction of -0.1 give 0.4.
    renderer()->SharedMaterial()->SetFloat("_ReflectionYOffset",
                                           2 * sprite()->GetBounds().Min().y + actorReflectionAdditionalOffset);
}

// --- In the tutorial ---

// Only the outermost ones are heard.
void AIActor::SilenceInnerTurret() {
    if (!parentRoom || !bulletBank()) return;
    // The search starts with this turret and compares strictly, so one level with the outermost
    // counts as outermost too. With turrets at heights 2, 4 and 6 the one at 4 falls silent. Each
    // turret decides just for itself.
    const AIActor* lowest = this;
    const AIActor* highest = this;
    for (const AIActor* enemy : parentRoom->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
        if (!enemy || !Contains(enemy->Name(), "turret", true)) continue;
        if (enemy->transform()->Position().y < lowest->transform()->Position().y) lowest = enemy;
        if (enemy->transform()->Position().y > highest->transform()->Position().y) highest = enemy;
    }
    if (this == lowest || this == highest) return;
    // Taken by reference, so the entries themselves change and not copies of them.
    for (AIBulletBankEntry& bullet : bulletBank()->Bullets) bullet.PlayAudio = false;
}

Routine AIActor::Wander() {
    // The old path and targets go first, so the stroll doesn't begin by following them.
    ClearPath();
    PlayerTarget = nullptr;
    OverrideTarget = nullptr;
    co_await Seconds(1);
    while (true) {
        IntVector2 cell = PathTile() + IntVector2(Random::Range(-2, 2), Random::Range(-2, 2));
        const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
        const CellData* data = floor.GetCellSafe(cell);
        // The cell may lie outside the floor, which gives null, or be no floor to stand on, or the
        // top of a wall.
        if (!data || data->type != CellType::FLOOR || floor.isTopWall(cell.x, cell.y)) {
            // Waiting before the next try keeps an enemy with no free cell nearby from looping
            // forever within one frame.
            co_await NextFrame();
            continue;
        }
        PathfindToPosition(cell.ToCenterVector2());
        while (!PathComplete()) co_await NextFrame();
        // A pause at each goal. The routine has no end of its own; when disabling the object stops
        // it, WhenEnabled starts it afresh.
        co_await Seconds(Random::Range(1.0f, 2.0f));
    }
}
