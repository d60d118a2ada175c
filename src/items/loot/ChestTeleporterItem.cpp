/*
 * Takes a chest out of the current room, keeps a record of it, and sets it up again when its owner
 * reaches a new floor. DoOwnersEffect fills m_chestos, the new floor event starts
 * LaunchChestSpawns, and that routine drops each record once Place has found ground for it.
 * Records without a place wait for the next floor. The list also moves along when the item's state
 * is copied and when a run is saved and loaded, and the event subscription has to follow the
 * item's owner.
 */
#include "items/loot/ChestTeleporterItem.h"

#include "dungeon/Dungeon.h"
#include "dungeon/PlacedThing.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/core/Value.h"
#include "engine/math/Random.h"
#include "items/loot/Chest.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/MidGameItemState.h"
#include "world/SpawnManager.h"
#include "world/breakables/MajorBreakable.h"

CLASS(ChestTeleporterItem, PlayerItem, TeleportVFX, ChanceToBossFoyerAndUpgrade);

static Chest* FindChest(PlayerController* user) {
    const RoomHandler* room = user ? user->CurrentRoom() : nullptr;
    if (!room) return nullptr;
    auto* chest = dynamic_cast<Chest*>(room->GetNearestInteractable(user->CenterPosition(), 1, user));
    // The nearest interactable may be something else than a chest, which the cast turns into null.
    // An open chest, or one that belongs to another room, does not count either.
    return chest && !chest->IsOpen && chest->GetAbsoluteParentRoom() == room ? chest : nullptr;
}

bool ChestTeleporterItem::CanBeUsed(PlayerController* user) {
    const Chest* chest = FindChest(user);
    return chest && chest->ChestIdentifier != Chest::SpecialChestIdentifier::RAT && PlayerItem::CanBeUsed(user);
}

// The chest is searched for again here, because CanBeUsed keeps no result. The record is made
// first, while the chest is still whole.
void ChestTeleporterItem::DoOwnersEffect(PlayerController* user) {
    constexpr float kVanishing = 0.8f;
    Audio::Post("Play_OBJ_chestwarp_use_01", gameObject());
    Chest* chest = FindChest(user);
    if (!chest) return;
    m_chestos.emplace_back(chest);
    if (TeleportVFX) SpawnManager::SpawnVFX(TeleportVFX, chest->sprite()->WorldCenter(), {}, true);
    // The object lives on for 0.8 seconds while the effect plays. In that time it must not be
    // opened, shown on the map or broken, or its contents could be had here and on the next floor.
    user->CurrentRoom()->DeregisterInteractable(chest);
    chest->DeregisterChestOnMinimap();
    if (chest->majorBreakable()) chest->majorBreakable()->TemporarilyInvulnerable = true;
    chest->gameObject()->Destroy(kVanishing);
}

// --- Where they turn up ---

RoomHandler* ChestTeleporterItem::FindBossFoyer() {
    for (RoomHandler* room : GameManager::Instance()->Dungeon()->data->rooms) {
        if (room->area->PrototypeRoomCategory != PrototypeDungeonRoomRoomCategory::BOSS ||
            room->area->PrototypeRoomBossSubcategory != PrototypeDungeonRoomRoomBossSubCategory::FLOOR_BOSS)
            continue;
        // The room before the boss is a neighbour that lies no farther from the entrance than the
        // boss room. A neighbour behind it, such as an exit with a larger distance, is passed
        // over.
        for (RoomHandler* neighbour : room->connectedRooms)
            if (neighbour->distanceFromEntrance <= room->distanceFromEntrance) return neighbour;
        return nullptr;
    }
    return nullptr;
}

void ChestTeleporterItem::HandleNewFloorLoaded(PlayerController*) {
    if (GameManager::Instance()->CurrentLevelOverrideState() != GameManagerLevelOverrideState::CHARACTER_PAST)
        StartRoutine(LaunchChestSpawns());
}

Routine ChestTeleporterItem::LaunchChestSpawns() {
    // A second start while the first still waits for the floor would place the same records twice,
    // so it ends at once. The flag falls again at the end of the routine.
    if (std::exchange(m_isSpawning, true)) co_return;
    while (Dungeon::IsGenerating) co_await NextFrame();
    RoomHandler* entrance = GameManager::Instance()->Dungeon()->data->Entrance;
    RoomHandler* foyer = FindBossFoyer();
    // Floors without a boss room use the entrance for both choices, so Place may try the same room
    // twice.
    if (!foyer) foyer = entrance;
    bool isSure = LastOwner && LastOwner->HasActiveBonusSynergy(CustomSynergyType::DOUBLE_TELEPORTERS);
    float chance = isSure ? 1 : ChanceToBossFoyerAndUpgrade;
    // A record is erased when either room took the chest. The second room is tried only if the
    // first had no space, so an upgraded chest can still land at the entrance and a plain one
    // before the boss.
    std::erase_if(m_chestos, [&](CachedChestData& chest) {
        bool isUpgraded = chance >= Random::Value();
        if (isUpgraded) chest.Upgrade();
        return Place(chest, isUpgraded ? foyer : entrance) || Place(chest, isUpgraded ? entrance : foyer);
    });
    m_isSpawning = false;
}

// Needs a free square of 5 by 5 cells and sets the chest one cell in from its corner. Returns
// false without changing anything if the room has no such square.
bool ChestTeleporterItem::Place(const CachedChestData& chest, RoomHandler* room) {
    constexpr int kSize = 5;  // with a way around it
    DungeonData* data = GameManager::Instance()->Dungeon()->data;
    auto isFree = [data](IntVector2 corner) {
        for (int x = 0; x < kSize; ++x)
            for (int y = 0; y < kSize; ++y) {
                IntVector2 place = corner + IntVector2(x, y);
                // The bounds are checked before the map is indexed, as a square near the edge can
                // reach beyond it.
                const CellData* cell = data->CheckInBoundsAndValid(place) ? (*data)[place] : nullptr;
                if (!cell || cell->type == CellType::PIT || cell->isOccupied) return false;
            }
        return true;
    };
    std::optional<IntVector2> corner = room->GetRandomAvailableCell({kSize, kSize}, CellTypes::FLOOR, false, isFree);
    if (!corner) return false;
    // It comes once more when the run goes on there.
    const Chest* placed = chest.SpawnChest(*corner + IntVector2::One());
    PlacedThing::Name(placed ? placed->gameObject() : nullptr, room);
    // Marks the cells from 2 to 4 in both directions, so that isFree refuses them when the next
    // chest of the same floor looks for a place.
    for (int x = 2; x < kSize; ++x)
        for (int y = 2; y < kSize; ++y) (*data)[*corner + IntVector2(x, y)]->isOccupied = true;
    return true;
}

// --- Owner and saved run ---

void ChestTeleporterItem::Pickup(PlayerController* player) {
    PlayerItem::Pickup(player);
    player->OnNewFloorLoaded.Add<&ChestTeleporterItem::HandleNewFloorLoaded>(this);
}

void ChestTeleporterItem::OnPreDrop(PlayerController* user) {
    // Undoes what Pickup added. Otherwise a dropped item would go on sending its chests after the
    // former owner.
    user->OnNewFloorLoaded.Remove<&ChestTeleporterItem::HandleNewFloorLoaded>(this);
    PlayerItem::OnPreDrop(user);
}

void ChestTeleporterItem::WhenDestroyed() {
    // The event holds a pointer to this item, so it has to be taken out before the item is gone,
    // even when no drop came first.
    if (LastOwner) LastOwner->OnNewFloorLoaded.Remove<&ChestTeleporterItem::HandleNewFloorLoaded>(this);
    PlayerItem::WhenDestroyed();
}

void ChestTeleporterItem::CopyStateFrom(PlayerItem* other) {
    PlayerItem::CopyStateFrom(other);
    // Without this the chests already sent would be lost when another instance takes the item's
    // place. Another kind of item gives null and leaves the list alone.
    if (const auto* teleporter = As<ChestTeleporterItem>(other)) m_chestos = teleporter->m_chestos;
}

void ChestTeleporterItem::MidGameSerialize(std::vector<Value>& data) {
    PlayerItem::MidGameSerialize(data);
    // The number comes first and then one text for each chest in the order of sending.
    // MidGameDeserialize starts reading texts at index 1, so both have to change together.
    data.emplace_back(static_cast<int>(m_chestos.size()));
    for (const CachedChestData& chest : m_chestos) data.emplace_back(chest.Serialize());
}

void ChestTeleporterItem::MidGameDeserialize(const std::vector<Value>& data) {
    PlayerItem::MidGameDeserialize(data);
    // Loading replaces the list. Adding to it would double chests if the item already held some.
    m_chestos.clear();
    for (size_t i = 1; i < MidGameItemState::Count(data); ++i) m_chestos.emplace_back(data[i].AsText());
}
