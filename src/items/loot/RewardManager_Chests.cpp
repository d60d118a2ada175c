// The chests in which rewards come.
#include "actors/AIActor.h"
#include "core/OrvikRandom.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceableUtility.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Random.h"
#include "items/FlagItems.h"
#include "items/loot/Chest.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/ItemChoice.h"
#include "items/loot/RewardManager.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/FloorArrival.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/RunFloor.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"

using ItemQuality = PickupObjectItemQuality;

static bool HasClover() { return PassiveItem::IsFlagSetAtAll(ClassInfoOf<SevenLeafCloverItem>); }

// --- Kinds ---

Chest* RewardManager::GetTargetChestPrefab(ItemQuality targetQuality) const {
    switch (targetQuality) {
        case ItemQuality::D: return D_Chest;
        case ItemQuality::C: return C_Chest;
        case ItemQuality::B: return B_Chest;
        case ItemQuality::A: return A_Chest;
        case ItemQuality::S: return S_Chest;
        // Qualities without a chest of their own give null, which callers have to expect.
        default: return nullptr;
    }
}

bool RewardManager::CompareChest(const Chest* c1, const Chest* c2) {
    auto chances = [](const LootData& loot) {
        return std::array{loot.D_Chance, loot.C_Chance, loot.B_Chance, loot.A_Chance, loot.S_Chance};
    };
    // The floats are compared exactly, so a chest matches only while its chances are still those
    // of the prefab. A null on either side is no match, even if both are null.
    return c1 && c2 && chances(c1->lootTable) == chances(c2->lootTable);
}

ItemQuality RewardManager::GetQualityFromChest(const Chest* c) const {
    // The first match from D upwards wins. If two prefabs had the same chances, the lower quality
    // would be returned.
    for (ItemQuality quality : {ItemQuality::D, ItemQuality::C, ItemQuality::B, ItemQuality::A, ItemQuality::S})
        if (CompareChest(c, GetTargetChestPrefab(quality))) return quality;
    return ItemQuality::EXCLUDED;
}

// --- While the floor is played ---

void RewardManager::SetLoot(Chest* chest, bool isGun) const {
    GenericLootTable* table = isGun ? GunsLootTable : ItemsLootTable;
    LootData& loot = chest->lootTable;
    loot.lootTable = table;
    // A chest that drops several items may have a table for each of them. Only the first is
    // replaced, so that the choice of gun or item also holds there; the others keep what they were
    // given.
    if (loot.canDropMultipleItems && !loot.overrideItemLootTables.empty()) loot.overrideItemLootTables[0] = table;
}

Chest* RewardManager::SpawnInternal(IntVector2 position, float gunVersusItemPercentChance, ItemQuality targetQuality,
                                    Chest* overrideChestPrefab) const {
    // An override prefab makes targetQuality irrelevant.
    Chest* prefab = overrideChestPrefab ? overrideChestPrefab : GetTargetChestPrefab(targetQuality);
    // At a chance of 0.3, a draw of 0.29 gives guns and 0.3 gives items. The draw is made even if
    // no chest comes of it.
    bool isGun = Random::Value() < gunVersusItemPercentChance;
    Chest* chest = Chest::Spawn(prefab, position);
    if (chest) SetLoot(chest, isGun);
    return chest;
}

Chest* RewardManager::SpawnRoomClearChestAt(IntVector2 position) {
    const ::FloorRewardData& floorData = *CurrentRewardData();
    ItemQuality quality = floorData.GetRandomRoomTargetQuality();
    int friends = 0;
    // With the synergy a D or C is drawn once more, and the second result stands even if it is no
    // better: D may become C, or D again. The count in friends isn't used, only whether anyone has
    // the synergy.
    if ((quality == ItemQuality::D || quality == ItemQuality::C) &&
        PlayerController::AnyoneHasActiveBonusSynergy(CustomSynergyType::DOUBLE_CHEST_FRIENDS, friends))
        quality = floorData.GetRandomRoomTargetQuality();
    // By default this is one chest in ten thousand. The quality drawn above then no longer
    // matters, but the chest still gets its gun or item table.
    bool isRainbow = Random::Value() < RoomClearRainbowChance;
    return SpawnInternal(position, floorData.GunVersusItemPercentChance, quality, isRainbow ? Rainbow_Chest : nullptr);
}

Chest* RewardManager::SpawnRewardChestAt(IntVector2 position, float overrideGunVsItemChance,
                                         ItemQuality excludedQuality) {
    const ::FloorRewardData& floorData = *CurrentRewardData();
    ItemQuality quality = floorData.GetRandomTargetQuality();
    // The clover overrules the floor's draw: half A, half S.
    if (HasClover()) quality = Random::Value() < 0.5f ? ItemQuality::A : ItemQuality::S;
    // Negative means not given. 0 is a real value and asks for items.
    float gunChance = overrideGunVsItemChance >= 0 ? overrideGunVsItemChance : floorData.GunVersusItemPercentChance;
    return SpawnInternal(position, gunChance, quality);
}

Chest* RewardManager::SpawnTotallyRandomChest(IntVector2 position) {
    auto quality = static_cast<ItemQuality>(Random::Range(1, 6));
    if (HasClover()) quality = Random::Value() < 0.5f ? ItemQuality::A : ItemQuality::S;
    // The floor's reward data isn't consulted here; guns and items are equally likely.
    return SpawnInternal(position, 0.5f, quality);
}

// --- While it is generated ---

// A floor's first two chests aren't alike.
bool RewardManager::IsNextChestForGun(const ::FloorRewardData& floorData) const {
    // With one item chest and no gun chest the next is for guns, whatever is drawn; with one gun
    // chest and no item chest it is for items. With none or with both kinds present the draw
    // decides. It is made in every case, so the forced ones use up a random number too.
    int items = StaticReferenceManager::ItemChestsSpawnedOnFloor;
    int guns = StaticReferenceManager::WeaponChestsSpawnedOnFloor;
    bool isDrawn = OrvikRandom::GenerationRandomValue() < floorData.GunVersusItemPercentChance;
    return (items > 0 && guns == 0) || (isDrawn && (guns < 1 || items != 0));
}

static ItemQuality DrawQuality(const FloorRewardData& floorData, const std::function<float()>& draw) {
    // Drawn before the clover is looked at, so this draw takes place either way. The second
    // argument turns true once DChestsSpawnedInTotal has reached two.
    const ItemQuality quality =
        floorData.GetRandomTargetQuality(true, StaticReferenceManager::DChestsSpawnedInTotal > 1);
    if (FloorArrival::AsHeroesCame("clover", HasClover()) == 0) return quality;
    return draw() < 0.5f ? ItemQuality::A : ItemQuality::S;
}

static Chest* PlaceChest(const Chest& prefab, IntVector2 positionInRoom, RoomHandler* room, float offset,
                         float overrideMimicChance) {
    GameObject* object = DungeonPlaceableUtility::InstantiateDungeonPlaceable(
        prefab.gameObject(), room, positionInRoom, true, AIActorAwakenAnimationType::Default, false, false, -1, -1);
    // The chest is moved and given its mimic chance before its parts are configured, so that they
    // already see both. A negative chance keeps the prefab's own, while 0 replaces it.
    object->transform()->SetPosition(object->transform()->Position() + Vector3(offset, 0, 0));
    auto* chest = object->GetComponent<Chest>();
    if (overrideMimicChance >= 0) chest->overrideMimicChance = overrideMimicChance;
    for (IPlaceConfigurable* part : object->GetComponentsInChildren<IPlaceConfigurable>())
        part->ConfigureOnPlacement(room);
    return chest;
}

static void CountAndLockPoorChest(Chest& chest) {
    // Mimics by chance don't count as D chests, so they don't turn a later D into a C. A mimic of
    // another origin is counted, but leaves before the lock.
    if (!chest.IsMimicByChance()) {
        ++StaticReferenceManager::DChestsSpawnedOnFloor;
        ++StaticReferenceManager::DChestsSpawnedInTotal;
    }
    if (chest.IsMimic()) return;
    chest.IsLocked = true;
    if (chest.LockAnimator) chest.LockAnimator->renderer()->SetEnabled(true);
}

Chest* RewardManager::GenerationSpawnRewardChestAt(IntVector2 positionInRoom, RoomHandler* targetRoom,
                                                   std::optional<ItemQuality> targetQuality,
                                                   float overrideMimicChance) {
    GameManager* game = GameManager::Instance();
    auto& seeded = OrvikRandom::GeneratorRandom();
    // Points into the shared generator instead of copying it, so draws made here advance it for
    // whatever is generated next. It stays null unless the run is seeded and a generator exists.
    RandomGenerator* random = game->IsSeeded() && seeded ? &*seeded : nullptr;
    auto draw = [random] { return ItemChoice::DrawFrom(random); };
    const ::FloorRewardData& floorData = *CurrentRewardData();
    Dungeon& floor = *game->Dungeon();

    ItemQuality quality = targetQuality ? *targetQuality : DrawQuality(floorData, draw);
    // After the first floor, only one counted D chest is allowed: once the counter is at 1, the
    // next D becomes a C. This holds for a quality given by the caller as well.
    if (quality == ItemQuality::D && StaticReferenceManager::DChestsSpawnedOnFloor > 0 &&
        !RunFloor::Current().IsFirst())
        quality = ItemQuality::C;
    bool isGrand = quality == ItemQuality::A || quality == ItemQuality::S;
    Chest* prefab = GetTargetChestPrefab(quality);
    float offset = isGrand ? -0.5f : 0;
    // The order of the conditions matters: without the unlock, or on the first floor, no random
    // number is used. The default chance is one in fifty.
    if (GameStatsManager::Instance()->GetFlag(TombrelFlags::SYNERPATRON_UNLOCKED) && !RunFloor::Current().IsFirst() &&
        draw() < GlobalSynerchestChance) {
        // Only prefab and offset change. The quality stays, so a synergy chest in place of an A
        // still counts as grand below, and one in place of a D is still counted and may be locked.
        prefab = Synergy_Chest;
        offset = -0.1875f;
    }
    bool isGun = IsNextChestForGun(floorData);
    if (!prefab) return nullptr;

    Chest* chest = PlaceChest(*prefab, positionInRoom, targetRoom, offset, overrideMimicChance);
    // Floor and chest go up together, so the chest knows its own share of the floor's sum.
    if (isGrand) {
        ++floor.GeneratedMagnificence;
        ++chest->GeneratedMagnificence;
    }
    // PlaceChest moved the chest after it was created, so the body has to take over the new
    // position.
    if (chest->specRigidbody()) chest->specRigidbody()->Reinitialize();
    chest->SetChestType(isGun ? Chest::GeneralChestType::WEAPON : Chest::GeneralChestType::ITEM);
    SetLoot(chest, isGun);
    if (quality == ItemQuality::D) CountAndLockPoorChest(*chest);
    targetRoom->RegisterInteractable(chest);
    // Comes last, when kind, loot tables and lock are settled. Without a manifest the contents
    // aren't determined here.
    if (FloorRewardManifest* manifest = GetSeededManifestForCurrentFloor())
        chest->GenerationDetermineContents(manifest, random);
    return chest;
}
