/*
 * Turns the state of a floor into lines of text. Take writes the rooms with their enemies first,
 * then the things kind by kind through the overloads of Add, and last what is used up. OfGoods
 * runs the same overloads for chests and wares, while OfNewFloor fills the chests before it calls
 * Take, adds exits and placed things, and sorts the whole. The helpers share no state but the list
 * of lines that they append to.
 */
#include "playtest/PlaytestSurvey.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/Vector3Extensions.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/scene/Scene.h"
#include "items/PickupObject.h"
#include "items/loot/Chest.h"
#include "items/loot/RewardPedestal.h"
#include "items/shops/ShopItemController.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/PrefabDatabase.h"
#include "text/TalkDoerLite.h"
#include "world/breakables/MajorBreakable.h"
#include "world/elevators/CrestDoorController.h"
#include "world/elevators/ElevatorDepartureController.h"
#include "world/elevators/ParadoxPortalController.h"
#include "world/elevators/RedudizaruzIvuMinesHiddenTrapdoor.h"
#include "world/secrets/SecretFloorInteractableController.h"
#include "world/secrets/SecretRoomManager.h"

namespace {
using Lines = std::vector<std::string>;

// "Crate(Clone)" becomes "Crate". Without a bracket find returns npos, and substr keeps the whole
// name.
std::string NameOf(const Component& thing) {
    const std::string& name = thing.gameObject()->Name();
    return name.substr(0, name.find('('));  // a copy says so
}

std::string PlaceOf(const Component& thing) { return ToIntVector2(XY(thing.transform()->Position())).ToString(); }

// Each id brings its own space in front, so the formats that use this put none before it: ids 12
// and 7 after "holds" give "holds 12 7", and an empty list leaves "holds" alone. Null entries are
// skipped.
std::string Ids(const std::vector<Ref<PickupObject>>& items) {
    std::string text;
    for (const PickupObject* item : items)
        if (item) text += Format(" {0}", item->PickupObjectId);
    return text;
}

// --- Rooms, and who is in them ---

// Its first shift comes once somebody has seen the room.
bool HasFactory(const RoomHandler& room) {
    const auto things = FindAll<DungeonPlaceableBehaviour>(true);
    return std::ranges::any_of(things, [&](const DungeonPlaceableBehaviour* thing) {
        return std::string_view(thing->GetClass().name) == "EnemyFactory" && thing->GetAbsoluteParentRoom() == &room;
    });
}

void AddEnemies(const RoomHandler& room, const std::string& place, Lines& lines) {
    // The test for enemies comes first because HasFactory searches through all placeables. A room
    // with a factory gets no enemy lines, whatever stands in it.
    if (room.GetActiveEnemies(RoomHandler::ActiveEnemyType::All).empty() || HasFactory(room)) return;
    for (const AIActor* enemy : room.GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
        if (enemy && enemy->healthHaver()->IsAlive())
            lines.push_back(Format("{0} in {1} with {2} coins and{3}{4}", NameOf(*enemy), place,
                                   enemy->AssignedCurrencyToDrop, Ids(enemy->AdditionalSimpleItemDrops),
                                   Ids(enemy->AdditionalSafeItemDrops)));
}

// Who still dies is beaten.
bool IsCleared(const RoomHandler& room) {
    // This asks for the RoomClear kind, while AddEnemies lists the kind All, so a room can be
    // called cleared and still have enemies listed below it. With nobody to beat it counts as
    // cleared.
    return std::ranges::none_of(room.GetActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear),
                                [](const AIActor* enemy) { return enemy && enemy->healthHaver()->IsAlive(); });
}

void AddRoom(const RoomHandler& room, Lines& lines) {
    const std::string place = Format("{0} {1}", room.GetRoomName(), room.area->basePosition.ToString());
    // A visible room with a living enemy of the RoomClear kind is not "seen"; it reads "on the
    // map" if it is revealed there, and else gets neither word.
    const bool wasSeen = (room.IsVisible() || room.isReconnectAndvisited) && IsCleared(room);  // else it begins anew
    const bool hasBegunAnew = room.visibility() == RoomHandler::VisibilityStatus::REOBSCURED;
    // An unseen room with a factory may have no enemies yet and would pass IsCleared, so it is
    // called cleared only once it was seen. Without a factory, IsCleared alone decides.
    lines.push_back(Format("room {0}{1}{2}{3}{4}", place,
                           wasSeen                ? ", seen"
                           : room.RevealedOnMap() ? ", on the map"
                                                  : "",
                           IsCleared(room) && (wasSeen || !HasFactory(room)) ? ", cleared" : "",
                           room.secretRoomManager && !room.secretRoomManager->IsOpen() ? ", walled up" : "",
                           hasBegunAnew ? ", begun anew" : ""));
    AddEnemies(room, place, lines);
}

// --- Things ---

void Add(const Chest& chest, Lines& lines) {
    // Since AddUsedUp passes over chests too, a used-up chest has no line at all in what Take
    // returns.
    if (chest.IsUsedUp()) return;
    lines.push_back(Format("{0}, {1}{2}{3} holds{4}", NameOf(chest), chest.IsLocked ? "locked" : "unlocked",
                           chest.IsLockBroken ? ", its lock broken" : "", chest.IsMimic() ? ", a mimic" : "",
                           Ids(chest.contents)));
    // Forced ids go on the same line after the contents, with nothing to tell the two apart.
    for (int id : chest.forceContentIds) lines.back() += Format(" {0}", id);
}

void Add(const ShopItemController& ware, Lines& lines) {
    if (!ware.Acquired() && ware.item)
        lines.push_back(
            Format("ware {0} at {1} for {2}", ware.item->PickupObjectId, PlaceOf(ware), ware.ModifiedPrice()));
}

// What somebody says next tells what he has given. Some walk about.
void Add(const TalkDoerLite& person, Lines& lines) {
    // NameOf cuts the ending of a copy, so that it equals the name of the prefab.
    if (NameOf(person) == PrefabDatabase::Instance()->RedudizaruzIvuThief->Name()) return;  // soon gone again
    std::string memory;
    // Only the string "currentMode" and those booleans that are true leave a word, in the order of
    // the machines and their variables. With the mode "modeWatch", a true "hasPaid" and a false
    // "isAngry", the memory is " modeOffer hasPaid".
    for (const ScriptrailFsm* machine : person.gameObject()->GetComponents<ScriptrailFsm>())
        for (const ScriptVariable* variable : machine->variables)
            if (const auto* mode = As<StringVariable>(variable); mode && mode->name == "currentMode")
                memory += " " + (mode->value == "modeWatch" ? "modeOffer" : mode->value);  // a game begins anew
            else if (const auto* fact = As<BoolVariable>(variable))
                memory += fact->value ? " " + fact->name : "";
    lines.push_back(Format("{0}:{1}", NameOf(person), memory));
}

// Leaves open for whoever comes: a door is shut by its lock or its bars.
void Add(const DungeonDoorController& door, Lines& lines) {
    // Lock and bars are told independently, so a door can be both.
    lines.push_back(
        Format("door at {0}{1}{2}", PlaceOf(door), door.isLocked ? ", locked" : "", door.IsSealed() ? ", barred" : ""));
}

void Add(const ElevatorDepartureController& lift, Lines& lines) {
    lines.push_back(Format("way down at {0}", PlaceOf(lift)));
}

void Add(const CrestDoorController& altar, Lines& lines) {
    lines.push_back(Format("altar at {0}{1}", PlaceOf(altar), altar.IsOpen() ? ", open" : ""));
}

void Add(const ParadoxPortalController& portal, Lines& lines) {
    lines.push_back(Format("portal at {0}", PlaceOf(portal)));
}

void Add(const RedudizaruzIvuMinesHiddenTrapdoor& door, Lines& lines) {
    lines.push_back(Format("trapdoor at {0}{1}", PlaceOf(door), door.HasCreatedRoom() ? ", open" : ""));
}

void Add(const SecretFloorInteractableController& way, Lines& lines) {
    lines.push_back(Format("secret way down at {0}{1}", PlaceOf(way), way.IsValidForUse() ? ", open" : ""));
}

// The fold goes through the types from left to right, so the lines are grouped in the order of the
// template arguments. A new overload of Add belongs above this template: one declared further down
// in this unnamed namespace would not be found.
template <class... Things>
void AddAll(Lines& lines) {
    auto add = [&](const auto& things) {
        for (const auto* thing : things)
            if (!thing->IsDestroyed()) Add(*thing, lines);
    };
    (add(FindAll<Things>(true)), ...);
}

void AddUsedUp(Lines& lines) {
    // The search is by interface, which has neither name nor place; hence the cast to Component.
    for (const IUsableOnce* thing : FindAll<IUsableOnce>(true)) {
        const auto* component = dynamic_cast<const Component*>(thing);
        // These five kinds never get a "used up" line, whether or not an Add exists for them.
        const bool hasOwnLine = Is<Chest>(component) || Is<ShopItemController>(component) ||
                                Is<RewardPedestal>(component) || Is<DungeonDoorController>(component) ||
                                Is<MajorBreakable>(component);
        if (!hasOwnLine && thing->IsUsedUp())
            lines.push_back(Format("{0} at {1}, used up", NameOf(*component), PlaceOf(*component)));
    }
}
}  // namespace

// The lines stay in the order in which they were found; only OfNewFloor sorts them.
std::vector<std::string> PlaytestSurvey::Take(const DungeonData& floor) {
    Lines lines;
    for (const RoomHandler* room : floor.rooms) AddRoom(*room, lines);
    AddAll<Chest, ShopItemController, TalkDoerLite, DungeonDoorController, ElevatorDepartureController,
           CrestDoorController, ParadoxPortalController, RedudizaruzIvuMinesHiddenTrapdoor,
           SecretFloorInteractableController>(lines);
    AddUsedUp(lines);
    return lines;
}

std::vector<std::string> PlaytestSurvey::OfGoods() {
    Lines lines;
    AddAll<Chest, ShopItemController>(lines);
    return lines;
}

// Enemies are told by their rooms, since they may have walked.
static void AddPlaced(const DungeonData& floor, const Component& thing, Lines& lines) {
    const GameObject& object = *thing.gameObject();
    // Things that stand on no cell of this floor are left out, and so are players.
    if (floor.GetCellSafe(ToIntVector2(XY(thing.transform()->Position()))) && !thing.IsDestroyed() &&
        !object.GetComponent<AIActor>() && !object.GetComponent<PlayerController>())
        lines.push_back(Format("{0} at {1}", NameOf(thing), PlaceOf(thing)));
}

std::vector<std::string> PlaytestSurvey::OfNewFloor(const DungeonData& floor) {
    // This must come before Take, which reads the contents of the chests for its lines.
    for (Chest* chest : FindAll<Chest>(true)) chest->PredictContents(GameManager::Instance()->PrimaryPlayer());
    Lines lines = Take(floor);
    // Exits are told from the side of each room, so two rooms that list each other give two lines.
    // A null neighbour is kept as "nowhere", so that the exit still shows.
    for (const RoomHandler* room : floor.rooms)
        for (const RoomHandler* next : room->connectedRooms)
            lines.push_back(Format("{0} leads to {1}", room->area->basePosition.ToString(),
                                   next ? next->area->basePosition.ToString() : "nowhere"));
    for (const auto* thing : FindAll<DungeonPlaceableBehaviour>(true)) AddPlaced(floor, *thing, lines);
    // What is both a placeable and a body is found by both searches and gets the same line twice.
    // Sorting keeps such doubles, so their number counts in a comparison.
    for (const auto* body : FindAll<SpeculativeRigidbody>(true)) AddPlaced(floor, *body, lines);
    std::ranges::sort(lines);
    return lines;
}
