/*
 * Places the doors, bars and portals of a passage and ties them to its cells and rooms.
 * GenerateDoorsForExit first turns away passages that get no common door, then has ChooseDoor pick
 * one, instantiates and links it, and adds a second door or bars at the other end. Bars for secret
 * rooms have their own entry point, GenerateSecretRoomBlocker. Passages to other wings get a pair
 * of doors in the rooms' walls or a pair of portals. Positions come from the methods that the cell
 * sets were built with, so the directions picked here have to agree with them.
 */
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/prototypes/DungeonPlaceableVariant.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/DungeonDoorSubsidiaryBlocker.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "dungeon/tiles/SPKInteriorDecoratorWallExpanse.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/RunFloor.h"
#include "world/PlacedWallDecorator.h"
#include "world/elevators/WarpPointHandler.h"
#include "world/elevators/WarpWingPortalController.h"
#include "world/secrets/SecretRoomDoorBeer.h"
#include "world/secrets/SecretRoomManager.h"
#include "world/traps/PressurePlate.h"

using enum DungeonDataDirection;

static Dungeon& Floor() { return *GameManager::Instance()->Dungeon(); }

static bool IsSideways(DungeonDataDirection direction) { return direction == EAST || direction == WEST; }

static bool IsWarpWingStart(const RuntimeRoomExitData* exit) { return exit && exit->isWarpWingStart; }

static GameObject* PlaceInExit(DungeonPlaceable* placeable, RoomHandler* room, IntVector2 cell,
                               DungeonDataDirection direction, Transform* parent) {
    // The placeable takes a cell relative to the room's corner: (23,39) in a room at (20,30) is
    // passed as (3,9). The result may be null, so callers test it before use.
    GameObject* made = placeable->InstantiateObjectDirectional(room, cell - room->area->basePosition, direction);
    if (made) made->transform()->SetParent(parent);
    return made;
}

static bool IsTaken(const DungeonData& data, IntVector2 cell) {
    // A hit is logged as an error, so this suits only places where a taken cell is unexpected.
    if (!data.HasDoorAtPosition(cell)) return false;
    Log::Error("Attempting to generate subdoor for position twice.");
    return true;
}

// --- Doors ---

DungeonDataDirection RuntimeExitDefinition::GetDoorDirection() const {
    // Uses the same test as GetDoorPositionForExit: where the door moves to the other end, its
    // direction does too. A jointed upstream exit facing east thus yields the downstream exit's
    // direction, unless the door is one-way. At least one exit must exist.
    if (!upstreamExit) return downstreamExit->referencedExit->exitDirection;
    DungeonDataDirection direction = upstreamExit->referencedExit->exitDirection;
    bool isAtOtherEnd = upstreamExit->jointedExit && !upstreamExit->oneWayDoor && IsSideways(direction);
    return isAtOtherEnd && downstreamExit ? downstreamExit->referencedExit->exitDirection : direction;
}

static bool IsFinalBossDoor(const DungeonPlaceable& placeable) {
    // Only the first variant is looked at; a placeable without variants, or without a prefab in
    // the first, is no boss door.
    const GameObject* prefab =
        placeable.variantTiers.empty() ? nullptr : placeable.variantTiers[0]->nonDatabasePlaceable.Get();
    const auto* door = prefab ? prefab->GetComponent<DungeonDoorController>() : nullptr;
    return door && door->doorMode == DungeonDoorControllerDungeonDoorMode::FINAL_BOSS_DOOR;
}

// Which door, in which room and at which cell.
RuntimeExitDefinition::DoorChoice RuntimeExitDefinition::ChooseDoor(IntVector2 position, bool isSecret) const {
    const Dungeon& floor = Floor();
    // The order of the tests is the priority: one-way, locked, specified by an exit, then the
    // floor's own doors. Offsets move only the placed object, while the caller registers the plain
    // position. A sideways one-way door asked for at (40,12) is placed at (40,11) but registered
    // at (40,12).
    if (upstreamExit && upstreamExit->oneWayDoor) {
        IntVector2 offset = IsSideways(GetDoorDirection()) ? IntVector2::Down() : IntVector2();
        return {floor.oneWayDoorObjects, upstreamRoom, position + offset};
    }
    // On a floor without locked doors, a locked exit falls through to the choices below.
    if (upstreamExit && upstreamExit->isLockedDoor && floor.lockedDoorObjects)
        return {floor.lockedDoorObjects, upstreamRoom, position};
    // The downstream exit is asked first, and the door is made in the room whose exit names it.
    for (bool isDownstream : {true, false}) {
        const RuntimeRoomExitData* exit = isDownstream ? downstreamExit : upstreamExit;
        DungeonPlaceable* specified = exit ? exit->referencedExit->specifiedDoor.Get() : nullptr;
        if (!specified) continue;
        IntVector2 offset = IsFinalBossDoor(*specified) ? IntVector2::Right() : IntVector2();
        return {specified, isDownstream ? downstreamRoom : upstreamRoom, position + offset};
    }
    // A secret passage gets this far when only its downstream exit is one-way and no other door
    // applied. The empty choice makes the caller stop.
    if (isSecret) return {};
    auto isZivirovi = [](const RoomHandler* room) {
        return room->RoomVisualSubtype == 7 || room->RoomVisualSubtype == 8;
    };
    // One room of these subtypes is enough, at either end, but a missing downstream room means the
    // plain doors.
    bool isAlternate = floor.alternateDoorObjectsZivirovi && downstreamRoom &&
                       (isZivirovi(downstreamRoom) || isZivirovi(upstreamRoom));
    return {isAlternate ? floor.alternateDoorObjectsZivirovi : floor.doorObjects, upstreamRoom, position};
}

void RuntimeExitDefinition::GenerateDoorsForExit(DungeonData* dungeonData, Transform* doorParentTransform) {
    const Dungeon& floor = Floor();
    if (IsWarpWingStart(upstreamExit) || IsWarpWingStart(downstreamExit)) {
        // On these floors StampCellVisualTypes makes the portals, so making them here too would
        // double them. On other floors they are made here, and the passage goes on to get its
        // ordinary door as well.
        if (floor.UsesWallWarpWingDoors) return;
        GenerateWarpWingPortals();
    }
    auto isSecretRoom = [](const RoomHandler* room) {
        return room && room->area->prototypeRoom() &&
               room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::SECRET;
    };
    const bool isSecret = isSecretRoom(upstreamRoom) || isSecretRoom(downstreamRoom);
    const bool isOneWay = (upstreamExit && upstreamExit->oneWayDoor) || (downstreamExit && downstreamExit->oneWayDoor);
    if (isSecret && !isOneWay) return;
    if (upstreamRoom->area->PrototypeLostWoodsRoom ||
        (downstreamRoom && downstreamRoom->area->PrototypeLostWoodsRoom)) {
        // These passages get only bars, which the rooms hold themselves; no door is registered and
        // linkedDoor isn't set.
        GenerateStandaloneRoomBlocker(dungeonData, doorParentTransform);
        return;
    }
    // The upstream end decides. The downstream one stands in when upstream has no exit, and
    // GetDoorDirection makes the same choice.
    const IntVector2 position = upstreamExit ? GetDoorPositionForExit(upstreamExit, upstreamRoom)
                                             : GetDoorPositionForExit(downstreamExit, downstreamRoom);
    if (dungeonData->HasDoorAtPosition(position)) {
        Log::Error("Attempting to generate door for position twice.");
        return;
    }
    const DoorChoice choice = ChooseDoor(position, isSecret);
    GameObject* made = choice.placeable ? PlaceInExit(choice.placeable, choice.room, choice.cell, GetDoorDirection(),
                                                      doorParentTransform)
                                        : nullptr;
    auto* door = made ? made->GetComponent<DungeonDoorController>() : nullptr;
    // An empty choice ends here too, before anything is linked or registered.
    if (!door) return;
    const bool isLockedKind = choice.placeable == floor.lockedDoorObjects;
    if (isLockedKind && upstreamExit && upstreamExit->referencedExit->exitDirection == EAST)
        door->FlipLockToOtherSide();
    // Has to come before GeneratePhantomDoorBlocker, which reads OneWayDoor.
    if (isOneWay) MakeOneWay(*door);
    LinkDoor(*dungeonData, *door);

    // Keeps its default value where no second door is wanted, and goes to RegisterDoor like that.
    IntVector2 subPosition;
    if (door->doorMode == DungeonDoorControllerDungeonDoorMode::ONE_WAY_DOOR_ONLY_UNSEALS) {
        GeneratePhantomDoorBlocker(dungeonData, door, doorParentTransform);
    } else if (RequiresSubDoor() && !isSecret) {
        subPosition = GetSubDoorPositionForExit(upstreamExit, upstreamRoom);
        // The second door of a locked passage comes from the plain doors, so it isn't locked
        // again. A door kind that allows no second door still has the cell at the other end
        // registered, with true when the corridor there doesn't run sideways.
        if (door->SupportsSubsidiaryDoors)
            GenerateSubsidiaryDoor(dungeonData, isLockedKind ? floor.doorObjects.Get() : choice.placeable, door,
                                   doorParentTransform);
        else
            dungeonData->FakeRegisterDoorFeet(subPosition, !IsSideways(GetSubsidiaryDoorDirection()));
    }
    dungeonData->RegisterDoor(position, door, subPosition);
    linkedDoor = door;
}

// A plate behind the door opens it.
void RuntimeExitDefinition::MakeOneWay(DungeonDoorController& door) const {
    constexpr int kBehindDoor = 2;
    // Set even on floors that have no plate to place.
    door.OneWayDoor = true;
    GameObject* prefab = Floor().oneWayDoorPressurePlate;
    if (!prefab) return;
    IntVector2 step = DungeonData::GetIntVector2FromDirection(GetDoorDirection()) * kBehindDoor;
    Vector3 place = door.transform()->Position() + step.ToVector3();
    // Makes up for the cell that ChooseDoor takes off sideways one-way doors. With the door placed
    // at (40,11) and facing east, the plate comes to (40,11) + (2,0) + (0,1) = (42,12).
    if (IsSideways(GetDoorDirection())) place += Vector3(0, 1, 0);
    if (auto* plate = GameObject::Instantiate(prefab, place)->GetComponent<PressurePlate>())
        door.AssignPressurePlate(plate);
}

void RuntimeExitDefinition::LinkDoor(const DungeonData& dungeonData, DungeonDoorController& door) {
    // IntermediaryCells needs no pass of its own, because whatever is added there is also in one
    // of these two sets.
    for (const Cells* cells : {&m_upstreamCells, &m_downstreamCells})
        for (IntVector2 position : *cells)
            if (CellData* cell = dungeonData[position]) cell->exitDoor = &door;
    door.upstreamRoom = upstreamRoom;
    door.downstreamRoom = downstreamRoom;
    door.exitDefinition = this;
    for (RoomHandler* room : {upstreamRoom.Get(), downstreamRoom.Get()})
        if (room) room->connectedDoors.push_back(&door);
}

void RuntimeExitDefinition::GenerateSubsidiaryDoor(DungeonData* dungeonData, DungeonPlaceable* sourcePlaceable,
                                                   DungeonDoorController* mainDoor, Transform* doorParentTransform) {
    // Called only when RequiresSubDoor holds, so both exits exist. If the cell is taken, the main
    // door stays without a partner.
    IntVector2 position = GetSubDoorPositionForExit(upstreamExit, upstreamRoom);
    if (IsTaken(*dungeonData, position)) return;
    GameObject* made =
        PlaceInExit(sourcePlaceable, upstreamRoom, position, GetSubsidiaryDoorDirection(), doorParentTransform);
    auto* door = made ? made->GetComponent<DungeonDoorController>() : nullptr;
    if (!door) return;
    // The second door is reached through the main one: it isn't added to the rooms'
    // connectedDoors, and the cells keep the main door as their exitDoor.
    door->exitDefinition = this;
    door->parentDoor = mainDoor;
    mainDoor->subsidiaryDoor = door;
}

// --- Bars without a door ---

void RuntimeExitDefinition::GeneratePhantomDoorBlocker(DungeonData* dungeonData, DungeonDoorController* mainDoor,
                                                       Transform* doorParentTransform) {
    const Dungeon& floor = Floor();
    const bool isOffice = RunFloor::Current().Has(FloorTrait::Offices);
    // Floors with offices get no bars behind doors that MakeOneWay has marked. Both exits are
    // needed for the position and direction below.
    if (!floor.phantomBlockerDoorObjects || (isOffice && mainDoor->OneWayDoor) || !upstreamExit || !downstreamExit)
        return;
    IntVector2 position = GetSubDoorPositionForExit(upstreamExit, upstreamRoom);
    // Short passages have no second place.
    if (position == IntVector2::MaxValue() || IsTaken(*dungeonData, position)) return;
    DungeonDataDirection direction = upstreamExit->referencedExit->exitDirection;
    if (!upstreamExit->jointedExit || !IsSideways(direction)) direction = downstreamExit->referencedExit->exitDirection;
    GameObject* made =
        PlaceInExit(floor.phantomBlockerDoorObjects, upstreamRoom, position, direction, doorParentTransform);
    auto* blocker = made ? made->GetComponent<DungeonDoorSubsidiaryBlocker>() : nullptr;
    if (!blocker) return;
    blocker->parentDoor = mainDoor;
    mainDoor->subsidiaryBlocker = blocker;
}

// At the far end of the passage, as seen from the exit's room.
static IntVector2 BlockerCell(const RuntimeRoomExitData& exit, const RoomHandler& room) {
    // Lengths of 5 and 6 give 8, or 7 for an exit that faces south. The linked exit must exist,
    // which both callers test first.
    int length = exit.TotalExitLength() + exit.linkedExit->TotalExitLength() -
                 (exit.referencedExit->exitDirection == SOUTH ? 4 : 3);
    return exit.referencedExit->GetExitOrigin(length) - IntVector2::One() + room.area->basePosition;
}

void RuntimeExitDefinition::GenerateStandaloneRoomBlocker(DungeonData* dungeonData, Transform* parentTransform) {
    DungeonPlaceable* placeable = Floor().phantomBlockerDoorObjects;
    if (!placeable || !upstreamExit || !upstreamExit->linkedExit) return;
    IntVector2 cell = BlockerCell(*upstreamExit, *upstreamRoom);
    if (IsTaken(*dungeonData, cell)) return;
    GameObject* made =
        PlaceInExit(placeable, upstreamRoom, cell, upstreamExit->referencedExit->exitDirection, parentTransform);
    auto* blocker = made ? made->GetComponent<DungeonDoorSubsidiaryBlocker>() : nullptr;
    if (!blocker) return;
    // No door owns these bars, so the same object goes into the lists of both rooms.
    downstreamRoom->standaloneBlockers.push_back(blocker);
    upstreamRoom->standaloneBlockers.push_back(blocker);
}

void RuntimeExitDefinition::GenerateSecretRoomBlocker(DungeonData* dungeonData, SecretRoomManager* secretManager,
                                                      SecretRoomDoorBeer* secretDoor, Transform* parentTransform) {
    DungeonPlaceable* placeable = Floor().phantomBlockerDoorObjects;
    RoomHandler* room = secretManager->room;
    // Finds the exit on the side of the manager's room, in this passage or in the secret door's. A
    // room that isn't upstream is taken to be downstream.
    auto exitOf = [&](const RuntimeExitDefinition& definition) {
        return room == definition.upstreamRoom ? definition.upstreamExit.Get() : definition.downstreamExit.Get();
    };
    const RuntimeRoomExitData* exit = exitOf(*this);
    if (!placeable || !exit || !exit->linkedExit) return;
    IntVector2 cell = BlockerCell(*exit, *room);
    if (IsTaken(*dungeonData, cell)) return;
    // The cell comes from this passage, but the direction from the passage that the secret door
    // belongs to.
    GameObject* made = PlaceInExit(placeable, room, cell, exitOf(*secretDoor->exitDef)->referencedExit->exitDirection,
                                   parentTransform);
    auto* blocker = made ? made->GetComponent<DungeonDoorSubsidiaryBlocker>() : nullptr;
    if (!blocker) return;
    blocker->ToggleRenderers(false);
    secretDoor->subsidiaryBlocker = blocker;
}

// --- Ways to other wings ---

// A door in the north wall of each room. False when a room has no place for it.
bool RuntimeExitDefinition::PlaceWallDoors() {
    // Nothing is instantiated until both rooms are known to have a wall that is wide enough, so a
    // false result leaves no single door behind. The prefab must carry a PlacedWallDecorator,
    // which gives the width.
    GameObject* prefab = Floor().WarpWingDoorPrefab;
    const int requiredWidth = prefab->GetComponent<PlacedWallDecorator>()->wallClearanceWidth;
    const std::array<RoomHandler*, 2> rooms = {upstreamRoom, downstreamRoom};
    std::array<std::vector<SPKInteriorDecoratorWallExpanse>, 2> walls;
    for (int i = 0; i < 2; ++i) walls[i] = rooms[i]->GatherExpanses(NORTH, true, false, true);
    Log::Message("{0}|{1}| req width: {2}", walls[0].size(), walls[1].size(), requiredWidth);
    for (auto& candidates : walls)
        std::erase_if(candidates, [&](const auto& wall) { return wall.width < requiredWidth; });
    Log::Message("{0}|{1}| post cull", walls[0].size(), walls[1].size());

    std::array<SPKInteriorDecoratorWallExpanse, 2> chosen;
    // Drawn before the test below, so a room with walls uses up a random number even when the
    // other has none; testing first would change the number of draws. Range has to leave out its
    // upper bound, since the size is no valid index.
    for (int i = 0; i < 2; ++i)
        if (!walls[i].empty()) chosen[i] = walls[i][Random::Range(0, static_cast<int>(walls[i].size()))];
    if (walls[0].empty() || walls[1].empty()) return false;

    std::array<WarpPointHandler*, 2> warps{};
    for (int i = 0; i < 2; ++i) {
        // Centers the door, with an odd spare cell going before it: a wall of 9 for a door of 4
        // gives 2.5, rounded up to 3, which leaves 2 after it.
        int margin = std::max(0, Mathf::CeilToInt((chosen[i].width - requiredWidth) * 0.5f));
        IntVector2 cell = chosen[i].basePosition + IntVector2(margin, 1) + rooms[i]->area->basePosition;
        GameObject* door = GameObject::Instantiate(prefab, cell.ToVector3() + prefab->transform()->LocalPosition());
        door->GetComponent<PlacedWallDecorator>()->ConfigureOnPlacement(rooms[i]);
        warps[i] = door->GetComponent<WarpPointHandler>();
        warps[i]->spawnOffset = {0, -0.25f};
    }
    // Needs both doors to exist, hence the separate step after the loop.
    warps[0]->SetTarget(warps[1]);
    warps[1]->SetTarget(warps[0]);
    return true;
}

void RuntimeExitDefinition::GenerateWarpWingPortals() {
    constexpr int kBeyondDoor = 3;
    if (Floor().UsesWallWarpWingDoors && upstreamRoom && downstreamRoom) {
        // Emptied before the attempt and not restored if it fails, so a passage that falls back to
        // portals has no cells on its sides either. ExitOccluderCells keeps what it has.
        m_upstreamCells = m_downstreamCells = IntermediaryCells = {};
        if (PlaceWallDoors()) return;
    }
    GameObject* prefab = OrvikResources::Load("Global Prefabs/WarpWing_Portal");
    if (!prefab || !upstreamExit || !downstreamExit) return;
    auto place = [&](RuntimeRoomExitData* exit, RoomHandler* room) {
        // The true turns off the rule that moves doors away from secret rooms. A north exit with
        // its door cell at (23,39) gives the cell (23,42) and, with the middle added, a portal at
        // (24,42.5).
        IntVector2 cell = GetDoorPositionForExit(exit, room, true) +
                          DungeonData::GetIntVector2FromDirection(exit->referencedExit->exitDirection) * kBeyondDoor;
        const DungeonDataDirection direction = exit->referencedExit->exitDirection;
        // In the middle of the passage; one that leads south ends a cell before the wall does, and feet stop there half
        // a cell above it.
        const Vector3 middle =
            IsSideways(direction) ? Vector3(0.5f, 0.5f) : Vector3(1, direction == SOUTH ? 2.25f : 0.5f);
        auto* portal =
            GameObject::Instantiate(prefab, cell.ToVector3() + middle)->GetComponent<WarpWingPortalController>();
        portal->parentRoom = room;
        portal->parentExit = exit;
        exit->warpWingPortal = portal;
        RoomHandler::unassignedInteractableObjects.push_back(portal);
        return portal;
    };
    WarpWingPortalController* upstreamPortal = place(upstreamExit, upstreamRoom);
    WarpWingPortalController* downstreamPortal = place(downstreamExit, downstreamRoom);
    // Paired only after both are made, as each needs the other.
    upstreamPortal->pairedPortal = downstreamPortal;
    downstreamPortal->pairedPortal = upstreamPortal;
}
