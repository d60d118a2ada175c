/*
 * Runs an egg that can be eaten, hatched by fire or shot open. Lying on the floor, it counts its
 * time in fire in EachFrame and listens for bodies that touch it; HatchToVivodi and the shot both
 * pass through Open, which rules out a second opening. While it is held, each new floor raises
 * m_numberElapsedFloors, which decides the stirring clip and what a shot brings out.
 */
#include "items/active/TombrelEggItem.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/core/Value.h"
#include "engine/math/Random.h"
#include "items/ItemState.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

CLASS(TombrelEggItem, PlayerItem, HealVFX, GudetamaGuid, BabyVivodiPlaceable, TimeInFireToHatch, DoShards, Shards);
STATE(TombrelEggItem, m_numberElapsedFloors);

namespace {
constexpr const char* kHatch = "tombrel_egg_hatch";

// The goop managers are found by grid cell, so the point is scaled to the grid first. A cell
// without goop has no entry and does not burn; otherwise the manager judges the exact point.
bool IsPointOnFire(Vector2 point) {
    IntVector2 cell = ToIntVector2(point / DeadlyDeadlyGoopManager::GOOP_GRID_SIZE);
    const Ref<DeadlyDeadlyGoopManager>* goop = DeadlyDeadlyGoopManager::allGoopPositionMap.Find(cell);
    return goop && (*goop)->IsPositionOnFire(point);
}
}  // namespace

void TombrelEggItem::WhenStarted() {
    PlayerItem::WhenStarted();
    specRigidbody()->OnTriggerCollision.Add<&TombrelEggItem::HandleTriggerCollision>(this);
}

void TombrelEggItem::EachFrame() {
    PlayerItem::EachFrame();
    if (!m_pickedUp && !m_isBroken) {
        // The time must be unbroken: one frame outside the fire sets it back to 0.
        m_elapsedInFire = IsPointOnFire(specRigidbody()->UnitCenter()) ? m_elapsedInFire + OrvikTime::DeltaTime() : 0;
        if (m_elapsedInFire > TimeInFireToHatch) HatchToVivodi();
    }
    Stir();
}

void TombrelEggItem::Stir() {
    // The hatching clip must not be replaced, because the egg's destruction hangs on it.
    if (m_numberElapsedFloors < 2 || spriteAnimator()->IsPlaying(kHatch)) return;
    // Floors 2 and 3 use the calmer clip, 4 and more the other. A clip already playing is left
    // alone, or it would start anew each frame.
    const char* clip = m_numberElapsedFloors > 3 ? "tombrel_egg_stir_3" : "tombrel_egg_stir_2";
    if (!spriteAnimator()->IsPlaying(clip)) spriteAnimator()->Play(clip);
}

// --- Eaten ---

bool TombrelEggItem::CanBeUsed(PlayerController* user) {
    // Refused at full health, so the egg is not wasted.
    return user->healthHaver()->GetCurrentHealthPercentage() < 1 && PlayerItem::CanBeUsed(user);
}

void TombrelEggItem::DoEffect(PlayerController* user) {
    PlayerItem::DoEffect(user);
    user->healthHaver()->FullHeal();
    if (HealVFX) user->PlayEffectOnActor(HealVFX, {});
    Audio::Post("Play_OBJ_med_kit_01", gameObject());
}

// --- Opened ---

void TombrelEggItem::Open() {
    // Set before anything else, as both EachFrame and HandleTriggerCollision test it.
    m_isBroken = true;
    m_pickedUp = true;  // nobody takes it any more
    spriteAnimator()->PlayAndDestroyObject(kHatch);
    StartRoutine(HandleDelayedShards());
}

void TombrelEggItem::HatchToVivodi() {
    Open();
    Vector3 place = transform()->Position();
    RoomHandler* room = GetAbsoluteRoom(place);
    // The placeable wants a cell relative to the room. A place of (105.4, 62.6) in a room based at
    // (100, 50) rounds to (105, 63) and gives (4, 12).
    IntVector2 cell = ToIntVector2(place, VectorConversions::Round) - room->area->basePosition - IntVector2::One();
    if (GameObject* baby = BabyVivodiPlaceable ? BabyVivodiPlaceable->InstantiateObject(room, cell) : nullptr) {
        // The cell is only approximate, so the baby is moved to the egg's exact place. Its depth
        // and its body were set up for the old position and have to be renewed.
        baby->transform()->SetPosition(place + Vector3(-0.25f, -0.5f, 0));
        if (auto* picture = baby->GetComponentInChildren<spkBaseSprite>()) picture->UpdateZDepth();
        if (auto* body = baby->GetComponentInChildren<SpeculativeRigidbody>()) body->Reinitialize();
    }
    // Puts out the fire around the newborn.
    DeadlyDeadlyGoopManager::DelayedClearGoopsInRadius(Vector2(place) + Vector2(0.25f, 0.5f), 3);
}

void TombrelEggItem::HandleTriggerCollision(SpeculativeRigidbody* other, SpeculativeRigidbody*, CollisionData*) {
    if (m_isBroken || !IsEnabled() || m_pickedUp) return;
    // A body that stands in fire hatches the egg at once, without the wait that EachFrame asks
    // for.
    if (IsPointOnFire(other->UnitCenter())) {
        CanBeSold = false;
        return HatchToVivodi();
    }
    const Projectile* shot = other->projectile();
    // Only shots owned by a player break it; those of enemies pass without effect.
    if (!shot || !As<PlayerController>(shot->Owner())) return;
    Open();
    // A fresh egg holds an enemy; one carried to at least one new floor holds an item.
    if (m_numberElapsedFloors == 0) return ReleaseEnemy();
    CanBeSold = false;
    CreateRewardItem();
}

void TombrelEggItem::ReleaseEnemy() {
    Vector3 place = transform()->Position();
    AIActor* original = EnemyDatabase::GetOrLoadByGuid(GudetamaGuid);
    AIActor* enemy =
        original ? AIActor::Spawn(original, ToIntVector2(place, VectorConversions::Round), GetAbsoluteRoom(place))
                 : nullptr;
    if (!enemy) return;
    // Keeps the shots that broke the egg from hitting the enemy at once.
    enemy->healthHaver()->TriggerInvulnerabilityPeriod(0.5f);
    enemy->PreventAutoKillOnBossDeath = true;
}

void TombrelEggItem::CreateRewardItem() const {
    static constexpr ItemQuality kByFloors[] = {ItemQuality::D, ItemQuality::C, ItemQuality::B, ItemQuality::A,
                                                ItemQuality::S};
    const RewardManager* rewards = GameManager::Instance()->RewardManager();
    GenericLootTable* table = Random::Value() < 0.5f ? rewards->ItemsLootTable : rewards->GunsLootTable;
    // More floors mean better quality: 1 gives C, 2 gives B, 3 gives A, and from 4 on the index
    // stays at S.
    auto* item =
        LootEngine::GetItemOfTypeAndQuality<PickupObject>(kByFloors[std::min(m_numberElapsedFloors, 4)], table);
    if (item) LootEngine::SpawnItem(item->gameObject(), transform()->Position(), Vector2::Up(), 0.1f);
}

Routine TombrelEggItem::HandleDelayedShards() {
    co_await Seconds(0.8f);
    if (DoShards) Shards.HandleShardSpawns(sprite()->WorldCenter(), Vector2::Up() * 3);
}

// --- Carried from floor to floor ---

void TombrelEggItem::Pickup(PlayerController* player) {
    PlayerItem::Pickup(player);
    // Only floors that begin while the egg is held count, so this is undone in OnPreDrop.
    player->OnNewFloorLoaded.Add<&TombrelEggItem::HandleLevelLoaded>(this);
}

void TombrelEggItem::OnPreDrop(PlayerController* user) {
    PlayerItem::OnPreDrop(user);
    user->OnNewFloorLoaded.Remove<&TombrelEggItem::HandleLevelLoaded>(this);
}

void TombrelEggItem::WhenDestroyed() {
    PlayerItem::WhenDestroyed();
    // A held egg can be destroyed without being dropped; the player must not keep a handler to it.
    if (LastOwner) LastOwner->OnNewFloorLoaded.Remove<&TombrelEggItem::HandleLevelLoaded>(this);
}

void TombrelEggItem::HandleLevelLoaded(PlayerController*) {
    // The flag is set and tested in one step, so further events are ignored while a count is under
    // way.
    if (!std::exchange(m_coroutineActive, true)) StartRoutine(DelayedProcessing());
}

Routine TombrelEggItem::DelayedProcessing() {
    while (Dungeon::IsGenerating) co_await NextFrame();
    ++m_numberElapsedFloors;
    // Holds the flag for another second, so that a repeated event for the same floor is not
    // counted twice.
    co_await Seconds(1);
    m_coroutineActive = false;
}
