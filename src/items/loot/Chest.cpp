/*
 * Brings chests onto a floor and lets players use them. A chest is either dropped by Spawn, which
 * plays its landing, or placed with the level by ConfigureOnPlacement; both lead to Initialize,
 * which joins the physics and then settles the kind of chest. A dropped one is registered for
 * interaction only once it has landed. Interact deals with the lock first and opens afterwards.
 * The list of chests and the counts for the floor are shared, so each chest has to enter and leave
 * them properly.
 */
#include "items/loot/Chest.h"

#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Random.h"
#include "engine/scene/WorldStatic.h"
#include "input/InputFunctionInteractKeyType.h"
#include "items/ItemState.h"
#include "items/loot/ChestFuseController.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/RewardContainer.h"
#include "items/loot/RewardManager.h"
#include "net/GameNetPortal.h"
#include "net/RelayService.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/RunStatic.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/MinorBreakable.h"
#include "world/debris/DebrisObject.h"

CLASS(Chest, DungeonPlaceableBehaviour, ChestIdentifier, forceContentIds, lootTable, breakertronLootTable, ShadowSprite,
      spawnAnimName, openAnimName, breakAnimName, overrideJunkId, VFX_PreSpawn, VFX_GroundHit, groundHitDelay,
      spawnTransform, spawnCurve, LockAnimator, LockOpenAnim, LockBreakAnim, LockNoKeyAnim, SubAnimators, IsLocked,
      IsSealed, AlwaysBroadcastsOpenEvent, IsRainbowChest, IsMirrorChest, isBeeBeeChest, ForceGlitchChest, MimicGuid,
      mimicOffset, preMimicIdleAnim, preMimicIdleAnimDelay, overrideMimicChance, MinimapIconPrefab, PreventFuse);
STATE(Chest, IsLockBroken, m_wasUnlocked, contents);
WORLD_STATIC(Chest::m_IsCoopMode);
RUN_STATIC(Chest::HasDroppedRedudizaruzIvuNoteThisSession);
RUN_STATIC(Chest::DoneRedudizaruzIvuMimicThisSession);

// --- Making ---

Chest* Chest::Spawn(Chest* chestPrefab, IntVector2 basePosition) {
    return Spawn(chestPrefab, basePosition, GameManager::Instance()->Dungeon()->GetRoomFromPosition(basePosition));
}

Chest* Chest::Spawn(Chest* chestPrefab, IntVector2 basePosition, RoomHandler* room, bool ForceNoMimic) {
    return Spawn(chestPrefab, basePosition.ToVector3(), room, ForceNoMimic);
}

Chest* Chest::Spawn(Chest* chestPrefab, Vector3 basePosition, RoomHandler* room, bool ForceNoMimic,
                    bool wasThereBefore) {
    if (!chestPrefab) return nullptr;
    auto* chest = GameObject::Instantiate(chestPrefab->gameObject(), basePosition)->GetComponent<Chest>();
    // Has to happen before HandleSpawnBehavior, as have the two lines below, since the kind of
    // chest is decided from there.
    if (ForceNoMimic) chest->MimicGuid.clear();
    chest->m_room = room;
    chest->m_wasThereBefore = wasThereBefore;
    chest->HandleSpawnBehavior();
    return chest;
}

bool Chest::IsGrand() const {
    return breakAnimName.find("redgold") != std::string::npos || breakAnimName.find("black") != std::string::npos;
}

void Chest::WhenCreated() {
    // Set before any room can be entered, so no fuse is lit on such a chest.
    if (IsTruthChest()) PreventFuse = true;
    StaticReferenceManager::AllChests.emplace_back(this);
    if (sprite()) ShowOutline(BaseOutlineColor());
    if (spriteAnimator()) spriteAnimator()->AnimationEventTriggered.Add<&Chest::HandleCoopChestAnimationEvent>(this);
    MajorBreakable* breakable = majorBreakable();
    if (!breakable) return;
    breakable->OnDamaged.Add<&Chest::OnDamaged>(this);
    // A chest that takes off nearly all damage would otherwise not report its hits, and OnDamaged
    // would not hear of them. A flag that is already set stays.
    breakable->ReportZeroDamage |= breakable->DamageReduction > 1000;
    breakable->InvulnerableToEnemyBullets = breakable->IsEachOnesOwn = true;
}

// Takes up again what may have stopped while the object was disabled. The flag keeps a second
// breathing routine from running beside the first.
void Chest::WhenEnabled() {
    if (m_isMimic && !m_isMimicBreathing) StartRoutine(MimicIdleAnimCR());
    if (m_extantFuse) BurnOn();
}

void Chest::WhenDestroyed() {
    if (majorBreakable()) majorBreakable()->OnDamaged.Remove<&Chest::OnDamaged>(this);
    // The list holds the chest by address, so it must be out of it before the object is gone.
    std::erase(StaticReferenceManager::AllChests, this);
    Audio::Post("Stop_SND_OBJ", gameObject());
    DungeonPlaceableBehaviour::WhenDestroyed();
}

void Chest::HandleSpawnBehavior() { StartRoutine(SpawnBehavior()); }

Routine Chest::SpawnBehavior() {
    MajorBreakable* breakable = majorBreakable();
    // Nothing may break it before it has landed; the end of the routine lifts this.
    if (breakable) breakable->TemporarilyInvulnerable = true;
    Initialize();
    // Taken after Initialize, which may change the look, and before the co-op look replaces it.
    m_cachedSpriteForCoop = sprite()->spriteId();
    m_temporarilyUnopenable = true;
    if (m_IsCoopMode) BecomeCoopChest();
    if (VFX_PreSpawn) {
        if (LockAnimator) LockAnimator->renderer()->SetEnabled(false);
        co_await RewardContainer::PlayPreSpawn(this, VFX_PreSpawn);
        // Asks for the lock again, since it may have been opened during the effect.
        if (LockAnimator && IsLocked) LockAnimator->renderer()->SetEnabled(true);
    }
    co_await RewardContainer::PlayLanding(this,
                                          m_overrideSpawnAnimName.empty() ? spawnAnimName : m_overrideSpawnAnimName,
                                          groundHitDelay, VFX_GroundHit, [this] { HandleGroundHit(); });
    sprite()->UpdateZDepth();
    // Only now can players reach it, so no one opens a chest that is still in the air.
    if (m_room) m_room->RegisterInteractable(this);
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(specRigidbody());
    m_temporarilyUnopenable = false;
    if (breakable) breakable->TemporarilyInvulnerable = false;
    // Looked up a second time, because the mode may have changed during the waits above.
    if (m_IsCoopMode) {
        if (LockAnimator) LockAnimator->renderer()->SetEnabled(false);
        spriteAnimator()->Play("coop_chest_knock");
    }
    PossiblyCreateZevora(true);
}

void Chest::HandleGroundHit() {
    SpeculativeRigidbody* body = specRigidbody();
    body->SetEnabled(true);
    // Clutter under the chest breaks away from it: with the chest centred at (3, 2) and a pot at
    // (5, 2), the direction is (2, 0).
    for (SpeculativeRigidbody* other : PhysicsEngine::Instance()->GetOverlappingRigidbodies(body))
        if (MinorBreakable* clutter = other->minorBreakable()) clutter->Break(other->UnitCenter() - body->UnitCenter());
}

void Chest::ConfigureOnPlacement(RoomHandler* room) {
    m_room = room;
    // Guards the subscription and the map icon, so that placing the chest twice doesn't double
    // them.
    if (!m_configured) room->Entered.Add<&Chest::RoomEntered>(this);
    Initialize();
    if (!m_configured) RegisterChestOnMinimap(room);
    m_configured = true;
    PossiblyCreateZevora(false);
}

// Online, the copy of the partner comes only after the floor.
static bool IsPartnerExpected() {
    return GameManager::Instance()->SecondaryPlayer() ||
           (GameNetPortal::IsMultiplayerMode() && RelayService::Instnace()->GetCurrentRoomPlayerCount() >= 2);
}

void Chest::Initialize() {
    // The mode is shared by all chests and may be left over from a run with a partner. It must be
    // put right before DecideVariant, which makes no mimics while it is on.
    if (m_IsCoopMode && !IsPartnerExpected()) m_IsCoopMode = false;
    SpeculativeRigidbody* body = specRigidbody();
    body->Initialize();
    body->OnPreRigidbodyCollision.Add<&Chest::OnPreRigidbodyCollision>(this);
    body->OnRigidbodyCollision.Add<&Chest::OnRigidbodyCollision>(this);
    body->OnEnterTrigger.Add<&Chest::OnTriggerCollision>(this);
    body->PreventPiercing = true;
    if (majorBreakable()) majorBreakable()->OnBreak.Add<&Chest::OnBroken>(this);
    body->FlagCellsOccupied();
    // Comes last, because a mirror chest turns the body off again that was set up above.
    DecideVariant();
}

// Settles on one kind at most, in this order: mirror, rainbow, glitch, mimic. What is set on the
// chest itself counts even if it was there before; the chances for rainbow and glitch are for new
// ones.
void Chest::DecideVariant() {
    // About 1 in 3000.
    constexpr float kRainbowChance = 0.000333f;
    constexpr float kWoodenChestsToBreak = 5;
    bool isPlain = !m_wasThereBefore && ChestIdentifier != SpecialChestIdentifier::RAT && !lootTable.CompletesSynergy;
    bool isRainbow = Random::Value() < kRainbowChance && isPlain;
    // A second chance for wooden chests, once 5 of them have been broken. Together with the first
    // it makes about 2 in 3000. This rainbow is marked as secret.
    if (isPlain && !isRainbow && spawnAnimName.starts_with("wood_") &&
        GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::WOODEN_CHESTS_BROKEN) >= kWoodenChestsToBreak &&
        Random::Value() < kRainbowChance) {
        ChestIdentifier = SpecialChestIdentifier::SECRET_RAINBOW;
        isRainbow = true;
    }
    if (IsMirrorChest) {
        renderer()->SetEnabled(false);
        if (LockAnimator) LockAnimator->renderer()->SetEnabled(false);
        if (ShadowSprite) ShadowSprite->renderer()->SetEnabled(false);
        specRigidbody()->SetEnabled(false);
    } else if (IsRainbowChest || isRainbow) {
        BecomeRainbowChest();
    } else if (ForceGlitchChest || (!m_wasThereBefore && IsGlitchDue())) {
        BecomeGlitchChest();
    } else if (!m_IsCoopMode) {
        // While a player is dead no chest turns into a mimic here, as each is needed to give that
        // one back.
        MaybeBecomeMimic();
    }
}

// Takes the old type off the count before adding the new one. From WEAPON to ITEM, weapons lose 1
// and items gain 1; the same type again changes nothing, and UNSPECIFIED isn't counted.
void Chest::SetChestType(GeneralChestType value) {
    auto count = [](GeneralChestType type, int change) {
        if (type == GeneralChestType::WEAPON) StaticReferenceManager::WeaponChestsSpawnedOnFloor += change;
        if (type == GeneralChestType::ITEM) StaticReferenceManager::ItemChestsSpawnedOnFloor += change;
    };
    count(m_chestType, -1);
    m_chestType = value;
    count(m_chestType, 1);
}

// --- In its room ---

void Chest::RegisterChestOnMinimap(RoomHandler* room) {
    m_mapIcon.Show(
        MinimapIconPrefab ? MinimapIconPrefab.Get() : OrvikResources::Load("Global Prefabs/Minimap_Treasure_Icon"),
        room);
}

void Chest::DeregisterChestOnMinimap() { m_mapIcon.Hide(); }

void Chest::LeaveRoom() {
    if (m_room && m_room->IsRegistered(this)) m_room->DeregisterInteractable(this);
}

void Chest::GiveMagnificenceBack() {
    // The amount is set to zero as it is read, so a second call takes nothing more off the floor.
    // With 3 of the floor's 10 from this chest, 7 remain.
    float magnificence = std::exchange(GeneratedMagnificence, 0.0f);
    if (magnificence > 0) GameManager::Instance()->Dungeon()->GeneratedMagnificence -= magnificence;
}

void Chest::EachFrame() {
    UpdateZevora();
    // Draws the outline only when its base colour changes. Doing so in each frame would wipe out
    // the white one of a player in range.
    if (!m_temporarilyUnopenable && sprite() && BaseOutlineColor() != m_cachedOutlineColor) {
        m_cachedOutlineColor = BaseOutlineColor();
        ShowOutline(m_cachedOutlineColor);
    }
}

// --- Interaction ---

Color Chest::BaseOutlineColor() const {
    // Red gives a mimic away to all as soon as one player can detect hidden enemies. Players are
    // not asked while the floor is being generated.
    bool isSeenThrough = m_isMimic && !Dungeon::IsGenerating &&
                         std::ranges::any_of(GameManager::Instance()->AllPlayers(), [](const PlayerController* player) {
                             return player && player->CanDetectHiddenEnemies();
                         });
    return isSeenThrough ? Color::Red() : Color::Black();
}

static bool HasKey(const PlayerController* player) {
    return player->carriedConsumables.DuzEvudirs() >= 1 || player->carriedConsumables.InfiniteKeys();
}

void Chest::OnEnteredRange(PlayerController* interactor) {
    // Without a key a locked chest isn't highlighted, though Interact can still be called on it.
    if (IsDestroyed() || IsSealed || (IsLocked && !HasKey(interactor))) return;
    ShowOutline(Color::White());
    sprite()->UpdateZDepth();
}

void Chest::OnExitRange(PlayerController*) {
    if (IsDestroyed()) return;
    // Back to the base colour and not simply to black, so that a mimic that was seen through stays
    // red.
    ShowOutline(BaseOutlineColor());
    sprite()->UpdateZDepth();
}

void Chest::Interact(PlayerController* interactor) {
    if (IsSealed || IsLockBroken) return;
    if (IsLocked) {
        // Has a way of its own and must be caught before PayForLock, which would ask for an
        // ordinary payment.
        if (ChestIdentifier == SpecialChestIdentifier::RAT) return OpenWithRatKey(interactor);
        // If the lock isn't paid for, the chest stays locked and nothing else happens.
        if (!PayForLock(interactor)) return;
        Unlock();
    }
    // Reached at once by a chest without a lock, and in the same interaction after unlocking, so
    // one press is enough for both.
    if (!pickedUp) Open(interactor);
}

InputFunctionInteractKeyType Chest::GetInteractKeyType() {
    return isBeeBeeChest ? InputFunctionInteractKeyType::Do : InputFunctionInteractKeyType::OpenLock;
}
