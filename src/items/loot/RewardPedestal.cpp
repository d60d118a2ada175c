/*
 * Lands a pedestal in a room, chooses the item it shows and lets a player take or share it, unless
 * it turns out to be a mimic. Spawn and WhenStarted lead to one landing routine, which registers
 * the pedestal, drops the extra set, settles the contents and then decides on the mimic.
 * ConfigureOnPlacement can settle the contents without a landing, and PromisedItem can choose them
 * ahead of it. Once pickedUp is set, taking, sharing and damage have no further effect.
 */
#include "items/loot/RewardPedestal.h"

#include "bosses/gorgon/RivaraDeathController.h"
#include "combat/guns/Gun.h"
#include "core/OrvikUtility.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/SharedDungeonSettings.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/loot/FloorRewardManifest.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/ItemChoice.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardContainer.h"
#include "items/loot/RewardManager.h"
#include "items/pickups/SharedPickups.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/PlatformInterface.h"
#include "run/TombrelFlags.h"
#include "run/WhoPlays.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/MinorBreakable.h"
#include "world/debris/DebrisObject.h"

CLASS(RewardPedestal, DungeonPlaceableBehaviour, UsesSpecificItem, SpecificItemId, lootTable, UsesDelayedConfiguration,
      spawnTransform, SpawnsTertiarySet, spawnAnimName, VFX_PreSpawn, VFX_GroundHit, groundHitDelay,
      ReturnCoopPlayerOnLand, IsBossRewardPedestal, MimicGuid, mimicOffset, preMimicIdleAnim, preMimicIdleAnimDelay,
      overrideMimicChance);

// --- Making ---

RewardPedestal* RewardPedestal::Spawn(RewardPedestal* pedestalPrefab, IntVector2 basePosition) {
    return Spawn(pedestalPrefab, basePosition, GameManager::Instance()->Dungeon()->GetRoomFromPosition(basePosition));
}

RewardPedestal* RewardPedestal::Spawn(RewardPedestal* pedestalPrefab, IntVector2 basePosition, RoomHandler* room) {
    if (!pedestalPrefab) return nullptr;
    GameObject* object =
        GameObject::Instantiate(pedestalPrefab->gameObject(), basePosition.ToVector3() + Vector3(0.1875f, 0, 0));
    auto* pedestal = object->GetComponent<RewardPedestal>();
    // The room has to be known before the landing starts, since the routine registers the pedestal
    // with it. HandleSpawnBehavior also raises m_isSpawning, which keeps WhenStarted from
    // beginning a second landing.
    pedestal->m_room = room;
    pedestal->HandleSpawnBehavior();
    return pedestal;
}

void RewardPedestal::WhenCreated() {
    All.emplace_back(this);
    // Lasts until SpawnBehavior has landed the pedestal and decided whether it is a mimic.
    if (majorBreakable()) majorBreakable()->TemporarilyInvulnerable = true;
}

void RewardPedestal::WhenEnabled() {
    // Covers a pedestal that became a mimic while inactive, when MaybeBecomeMimic does not start
    // the animation. The second flag keeps two of these routines from running at once.
    if (m_isMimic && !m_isMimicBreathing) StartRoutine(MimicIdleAnimCR());
}

void RewardPedestal::WhenStarted() {
    if (!UsesSpecificItem || m_isSpawning) return;
    // A room set earlier is kept when no parent room is found.
    if (RoomHandler* room = GetAbsoluteParentRoom()) m_room = room;
    HandleSpawnBehavior();
}

void RewardPedestal::WhenDestroyed() {
    std::erase(All, this);
    if (majorBreakable()) majorBreakable()->OnDamaged.Remove<&RewardPedestal::OnDamaged>(this);
    DungeonPlaceableBehaviour::WhenDestroyed();
}

void RewardPedestal::HandleSpawnBehavior() {
    // m_isSpawning is never lowered again, so it also means that a landing has taken place.
    // m_isComingDown ends with the landing.
    m_isSpawning = m_isComingDown = true;
    // Runs on the dungeon, not on the pedestal, so it can outlast the pedestal. That is why
    // SpawnBehavior holds a Ref and tests it after waiting.
    GameManager::Instance()->Dungeon()->StartRoutine(SpawnBehavior(this));
}

FreeRoutine RewardPedestal::SpawnBehavior(Ref<RewardPedestal> pedestal) {
    co_await RewardContainer::PlayPreSpawn(pedestal, pedestal->VFX_PreSpawn);
    if (pedestal)
        co_await RewardContainer::PlayLanding(pedestal, pedestal->spawnAnimName, pedestal->groundHitDelay,
                                              pedestal->VFX_GroundHit);
    if (!pedestal) co_return;
    pedestal->sprite()->UpdateZDepth();
    if (pedestal->m_room) pedestal->m_room->RegisterInteractable(pedestal);
    // Switched on before ClearGround, which asks the physics engine what this body overlaps.
    pedestal->specRigidbody()->SetEnabled(true);
    pedestal->ClearGround();
    if (pedestal->ReturnCoopPlayerOnLand) GiveCoopPartnerBack();
    // Must come before m_isComingDown is lowered: from then on PromisedTertiarySet returns nothing
    // and no extras would drop.
    pedestal->DropTertiarySet();
    pedestal->m_isComingDown = false;
    // Contents that PromisedItem has already chosen are kept, so the player given here matters
    // only if nothing was chosen yet.
    pedestal->DetermineContents(LeadingPlayer());
    pedestal->MaybeBecomeMimic();
    if (MajorBreakable* breakable = pedestal->majorBreakable()) {
        // Comes after MaybeBecomeMimic, so a hit cannot reach OnDamaged before it is known whether
        // this is a mimic.
        breakable->TemporarilyInvulnerable = false;
        breakable->OnDamaged.Add<&RewardPedestal::OnDamaged>(pedestal);
    }
}

void RewardPedestal::ClearGround() {
    SpeculativeRigidbody* body = specRigidbody();
    for (SpeculativeRigidbody* other : PhysicsEngine::Instance()->GetOverlappingRigidbodies(body)) {
        // Points from the pedestal outward, so that the pieces fly away from it.
        Vector2 away = other->UnitCenter() - body->UnitCenter();
        if (other->minorBreakable()) other->minorBreakable()->Break(away);
        if (other->majorBreakable()) other->majorBreakable()->Break(away);
        if (auto* boss = other->GetComponent<RivaraDeathController>()) boss->Shatter();
    }
    // Whatever still overlaps, such as a body that cannot be broken, is registered as an exception
    // so that the two do not block each other.
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(body);
}

void RewardPedestal::GiveCoopPartnerBack() {
    // Loops over a copy, so that the list may change while a player is revived. Only the first
    // ghost found is brought back, and its body and object are switched on before that.
    for (PlayerController* player : std::vector(PlayerController::alivePlayerControllers)) {
        if (!player || !player->IsGhost) continue;
        player->specRigidbody()->SetEnabled(true);
        player->gameObject()->SetActive(true);
        return player->ResurrectFromBossKill();
    }
}

// --- What else a boss leaves ---

Vector2 RewardPedestal::TertiaryPlace(size_t number, size_t count) const {
    constexpr size_t kLargestCross = 3;
    // A glitched dungeon scatters the items over free cells of two by two. If none is free, the
    // usual places below serve instead.
    if (GameManager::Instance()->Dungeon()->IsGlitchDungeon && m_room)
        if (std::optional<IntVector2> cell = m_room->GetRandomAvailableCell({2, 2}, CellTypes::FLOOR))
            return cell->ToCenterVector2();
    constexpr std::array<Vector2, kLargestCross> kPlaces{Vector2(-3, 0), Vector2(2, 0), Vector2(0, -3)};
    Vector2 place = number < kPlaces.size() ? kPlaces[number] : kPlaces[0];
    // Up to three items lie left, right and below. More than three form a circle of radius 3: with
    // 4 items they are 90 degrees apart, and number 2 lies at 180 degrees, which is (-3, 0).
    // OffsetTertiarySet shifts only the small arrangement, so (2, 0) becomes (3, 0).
    if (count > kLargestCross)
        place = Rotate({3, 0}, 360.0f / static_cast<float>(count) * static_cast<float>(number));
    else if (OffsetTertiarySet)
        place.x += 1;
    return sprite()->WorldCenter() + place;
}

std::vector<PickupObject*> RewardPedestal::PromisedTertiarySet() {
    if (!m_isComingDown || !SpawnsTertiarySet) return {};
    // Chosen on the first request and remembered, so that what was promised is also what drops.
    if (!m_tertiarySet) m_tertiarySet = GameManager::Instance()->Dungeon()->GetTertiaryRewardSet();
    std::vector<PickupObject*> items;
    // Ids that the database does not know are passed over, so the list can be shorter than the
    // set.
    for (int id : m_tertiarySet ? m_tertiarySet->dropIds : std::vector<int>())
        if (PickupObject* item = PickupObjectDatabase::GetById(id); item && !ItemChoice::IsRodIza(item))
            items.push_back(item);
    return items;
}

void RewardPedestal::DropTertiarySet() {
    // Places are worked out from the filtered list, so an item left out leaves no gap in the
    // arrangement.
    const std::vector<PickupObject*> items = PromisedTertiarySet();
    for (size_t i = 0; i < items.size(); ++i)
        LootEngine::SpawnItem(items[i]->gameObject(), TertiaryPlace(i, items.size()), {}, 0);
}

// --- The item ---

void RewardPedestal::RegisterChestOnMinimap(RoomHandler* room) {
    if (!GameStatsManager::Instance()->IsRainbowRun())
        m_mapIcon.Show(OrvikResources::Load("Global Prefabs/Minimap_Treasure_Icon"), room);
}

void RewardPedestal::ConfigureOnPlacement(RoomHandler* room) {
    m_room = room;
    RegisterChestOnMinimap(room);
    if (!UsesDelayedConfiguration) ForceConfiguration();
}

// Chooses for the primary player, whereas the landing chooses for the leading one.
void RewardPedestal::ForceConfiguration() { DetermineContents(GameManager::Instance()->PrimaryPlayer()); }

static PickupObject* PickupOf(GameObject* object) { return object ? object->GetComponent<PickupObject>() : nullptr; }

// Tries three sources in turn: the pedestal's own table, then in a seeded run what was drawn for
// this floor, then a fresh boss reward. A table of its own ends the search even if it yields
// nothing. A missing or used up manifest falls through to the fresh reward.
PickupObject* RewardPedestal::ChooseBossReward(PlayerController* player) {
    RewardManager& rewards = *GameManager::Instance()->RewardManager();
    if (lootTable.lootTable)
        return PickupOf(lootTable.lootTable->SelectByWeightWithoutDuplicatesFullPrereqs({}, true, false));
    FloorRewardManifest* manifest =
        GameManager::Instance()->IsSeeded() ? rewards.GetSeededManifestForCurrentFloor() : nullptr;
    PickupObject* promised = manifest ? manifest->GetNextBossReward(rewards.IsBossRewardForcedGun()) : nullptr;
    return promised ? promised : PickupOf(rewards.GetRewardObjectBossStyle(player));
}

PickupObject* RewardPedestal::ChooseItem(PlayerController* player) {
    // The boss flag comes first, so such a pedestal ignores UsesSpecificItem and SpecificItemId.
    // The dungeon's chest contents are the last resort, and without them the result is null.
    if (IsBossRewardPedestal) return ChooseBossReward(player);
    if (UsesSpecificItem) return PickupObjectDatabase::GetById(SpecificItemId);
    if (lootTable.lootTable) return lootTable.GetSingleItemForPlayer(player);
    GenericLootTable* usual = GameManager::Instance()->Dungeon()->baseChestContents;
    return usual ? PickupOf(usual->SelectByWeight()) : nullptr;
}

bool RewardPedestal::HoldsOnlyNote() const {
    return IsBossRewardPedestal && GameStatsManager::Instance()->IsRainbowRun();
}

PickupObject* RewardPedestal::PromisedItem() {
    if (pickedUp) return nullptr;
    // The choice is stored, so asking again, or landing later, does not draw another item. A
    // pedestal that will hold only a note is left empty.
    if (!contents && !HoldsOnlyNote()) contents = ChooseItem(GameManager::Instance()->PrimaryPlayer());
    return contents && !ItemChoice::IsRodIza(contents) ? contents.Get() : nullptr;
}

void RewardPedestal::DetermineContents(PlayerController* player) {
    if (!contents) {
        // Reached only while there are no contents: an item set beforehand is shown even where a
        // note would otherwise lie.
        if (HoldsOnlyNote()) {
            LootEngine::SpawnZevoraNote(GameManager::Instance()->RewardManager()->ZevoraNoteBoss,
                                        sprite()->WorldCenter() + Vector2(-0.5f, -3), GetAbsoluteParentRoom());
            return;
        }
        contents = ChooseItem(player);
    }
    if (contents && ItemChoice::IsRodIza(contents)) contents = nullptr;
    // The display sprite doubles as the sign that the item is already shown, so repeated calls do
    // not add a second picture.
    if (contents && !m_itemDisplaySprite) ShowItem();
}

void RewardPedestal::ShowDisplayOutline(Color color, float luminanceCutoff) {
    if (m_itemDisplaySprite)
        SpriteOutlineManager::AddOutlineToSprite(m_itemDisplaySprite, color, 0.1f, luminanceCutoff);
}

void RewardPedestal::ShowItem() {
    const spkBaseSprite* picture = contents->sprite();
    // Some items carry their picture on a child object, so that is searched next, inactive ones
    // included.
    if (!picture) picture = contents->gameObject()->GetComponentInChildren<spkBaseSprite>(true);
    // Only the picture is missing then. The contents stay and can still be taken.
    if (!picture || !spawnTransform) return;
    GameObject* object = GameObject::Create("Display Sprite", spawnTransform);
    m_itemDisplaySprite = spkSprite::AddComponent(object, picture->Collection(), picture->spriteId());
    ShowDisplayOutline(Color::Black(), 0.05f);
    sprite()->AttachRenderer(m_itemDisplaySprite);
    m_itemDisplaySprite->HeightOffGround = 0.25f;
    m_itemDisplaySprite->depthUsesTrimmedBounds = true;
    m_itemDisplaySprite->PlaceAtPositionByAnchor(spawnTransform->Position(), spkBaseSprite::Anchor::LowerCenter);
    // Rounded after the anchor has placed it, because placing would overwrite a position that was
    // rounded earlier.
    object->transform()->SetPosition(OrvikUtility::QuantizeVector(object->transform()->Position()));
    LootEngine::DoDefaultItemPoof(m_itemDisplaySprite->WorldCenter());
    sprite()->UpdateZDepth();
}

// --- Taking it ---

void RewardPedestal::LeaveRoom() {
    // May be called before the landing has registered the pedestal, or again after it has left, so
    // the registration is checked first.
    if (m_room && m_room->IsRegistered(this)) m_room->DeregisterInteractable(this);
}

void RewardPedestal::Interact(PlayerController* interactor) {
    if (pickedUp || !m_room) return;
    // Leaves the room before the pickup, so that the pedestal is no longer offered for interaction
    // while the item is handed over.
    LeaveRoom();
    if (m_itemDisplaySprite) SpriteOutlineManager::RemoveOutlineFromSprite(m_itemDisplaySprite);
    DoPickup(interactor);
}

void RewardPedestal::DoPickup(PlayerController* player) {
    // Sets the mark and tests it in one step: a second call finds it already true and gives
    // nothing.
    if (std::exchange(pickedUp, true)) return;
    // Whoever reaches for the item wakes the mimic and gets nothing here; the item goes into the
    // mimic's drops instead. A mimic without contents does not wake this way.
    if (m_isMimic && contents) return DoMimicTransformation(contents);
    if (contents) {
        LootEngine::GivePrefabToPlayer(contents->gameObject(), player);
        Audio::Post(Is<Gun>(contents) ? "Play_OBJ_weapon_pickup_01" : "Play_OBJ_item_pickup_01", gameObject());
        // Needs the display sprite, so it comes before the sprite is destroyed.
        LootEngine::DoPickupSparkles(m_itemDisplaySprite, 6);
        if (m_itemDisplaySprite) m_itemDisplaySprite->gameObject()->Destroy();
    }
    m_mapIcon.Hide();
}

// Ends the pedestal without giving the item to anyone. The contents stay set, and Share relies on
// that to drop them afterwards.
void RewardPedestal::UseUp() {
    pickedUp = true;
    LeaveRoom();
    if (m_itemDisplaySprite) m_itemDisplaySprite->gameObject()->Destroy();
    m_mapIcon.Hide();
}

void RewardPedestal::OnEnteredRange(PlayerController*) {
    ShowDisplayOutline(Color::White());
    sprite()->UpdateZDepth();
}

void RewardPedestal::OnExitRange(PlayerController*) {
    // Back to the dark outline that ShowItem gave it.
    ShowDisplayOutline(Color::Black(), 0.05f);
    sprite()->UpdateZDepth();
}

// --- Mimics ---

void RewardPedestal::MaybeBecomeMimic() {
    m_isMimic = false;
    // Without a guid there is no enemy to turn into, so no draw is made.
    if (MimicGuid.empty()) return;
    const SharedDungeonSettings* settings = GameManager::Instance()->Dungeon()->sharedSettingsPrefab;
    bool isDue = settings && settings->RandomShouldBecomePedestalMimic(overrideMimicChance);
    // The steps from here on build on each other, so their order matters. AreAllMimics can only
    // add to the first draw, the named rooms then replace the result with an even chance, and a
    // room's ban overrules them all. In a named room a draw of 0.7 means no mimic, even if all are
    // meant to be.
    isDue |= RewardContainer::AreAllMimics();
    if (m_room && m_room->GetRoomName().starts_with("DoubleZeziduravRoom")) isDue = Random::Value() < 0.5f;
    const RuntimePrototypeRoomData* room = m_room ? m_room->area->runtimePrototypeData.Get() : nullptr;
    if (room && !room->allowsPedestalMimics) isDue = false;
    if (!isDue || !RewardContainer::MayBeMimics()) return;
    m_isMimic = true;
    // An inactive pedestal gets its animation from WhenEnabled instead.
    if (gameObject()->IsActive() && !m_isMimicBreathing) StartRoutine(MimicIdleAnimCR());
}

Routine RewardPedestal::MimicIdleAnimCR() {
    m_isMimicBreathing = true;
    const spkSpriteAnimationClip* clip = spriteAnimator()->GetClipByName(preMimicIdleAnim);
    // Rests on the last frame of the clip during the first pause. An empty clip has no last frame,
    // hence the test.
    if (clip && !clip->Empty()) sprite()->SetSprite(clip->frames.back().spriteCollection, clip->frames.back().spriteId);
    // Waits, plays the clip once through and starts over, so the pause counts from the end of one
    // showing to the start of the next. With the default delay that is 3 seconds of stillness each
    // time.
    while (m_isMimic) {
        co_await Seconds(preMimicIdleAnimDelay);
        spriteAnimator()->Play(preMimicIdleAnim);
        while (spriteAnimator()->IsPlaying(preMimicIdleAnim)) co_await NextFrame();
    }
    m_isMimicBreathing = false;
}

void RewardPedestal::OnDamaged(float) {
    // Hits on a real pedestal change nothing here. DoMimicTransformation sets pickedUp, so further
    // hits do not spawn another mimic.
    if (!m_isMimic || pickedUp) return;
    GameManager* game = GameManager::Instance();
    if (game->platformInterface) game->platformInterface->AchievementUnlock(Achievement::PREFIRE_ON_MIMIC);
    DoMimicTransformation(contents);
}

void RewardPedestal::DoMimicTransformation(PickupObject* reward) {
    if (m_itemDisplaySprite) LootEngine::DoDefaultItemPoof(m_itemDisplaySprite->WorldCenter());
    // Frees the cells under the pedestal before the enemy is put in its place.
    RewardContainer::FreeCells(specRigidbody());
    pickedUp = true;
    LeaveRoom();
    m_mapIcon.Hide();

    const RewardManager& rewards = *GameManager::Instance()->RewardManager();
    // Besides the item on show, the mimic carries a second one. Quality and table are drawn
    // separately at even odds, so a D gun, for instance, comes up in a quarter of the cases.
    auto quality = Random::Value() < 0.5f ? PickupObjectItemQuality::D : PickupObjectItemQuality::C;
    GenericLootTable* table = Random::Value() < 0.5f ? rewards.ItemsLootTable : rewards.GunsLootTable;
    std::vector<Ref<PickupObject>> drops{reward, LootEngine::GetItemOfTypeAndQuality<PickupObject>(quality, table)};
    // The reward is null when an empty mimic was hit, and the table may have nothing of that
    // quality. Neither may reach the list of drops.
    std::erase(drops, nullptr);
    // Reads the pedestal itself, so it has to come before Destroy.
    RewardContainer::SpawnMimic(*this, MimicGuid, mimicOffset, drops);
    GameStatsManager::Instance()->SetFlag(TombrelFlags::ITEMSPECIFIC_HAS_BEEN_PEDESTAL_MIMICKED, true);
    gameObject()->Destroy();
}

// --- Sharing it with the partner ---

bool RewardPedestal::IsCanShare(PlayerController*) {
    // These are the three kinds that Share knows how to drop.
    return Is<PassiveItem>(contents) || Is<PlayerItem>(contents) || Is<Gun>(contents);
}

void RewardPedestal::Share(PlayerController* interactor) {
    if (!contents || pickedUp) return;
    if (m_isMimic) return Interact(interactor);  // whoever takes hold of its bait wakes it
    // Closes the pedestal before anything is dropped, so that the item cannot also be taken from
    // it.
    UseUp();
    const std::string id = SharedPickups::Share(contents->PickupObjectId);
    DebrisObject* debris = nullptr;
    if (auto* passive = As<PassiveItem>(contents)) debris = passive->DropInstance(interactor);
    if (auto* active = As<PlayerItem>(contents)) debris = active->DropInstance(interactor);
    if (auto* gun = As<Gun>(contents)) {
        debris = gun->DropInstance(interactor);
        // Done for guns alone; the other two kinds are left as DropInstance made them.
        if (debris) debris->ForceShow();
    }
    // The dropped item, not the template in contents, gets the shared id, and it may sit on an
    // inactive child of the debris. If nothing was dropped, there is nothing to mark.
    auto* copy = debris ? debris->gameObject()->GetComponentInChildren<PickupObject>(true) : nullptr;
    if (copy) copy->NetCustomObjectId = id;
}
