/*
 * Copies the static blueprint of a run into plain numbers and builds it again from them. Take()
 * writes sets and rooms as positions in the lists made by AllSets() and AllRooms(), and Restore()
 * looks them up in lists made the same way. Positions therefore only fit while the entries and
 * their order stay the same.
 */
#include "dungeon/flow/RunPlan.h"

#include "dungeon/flow/MetaInjectionData.h"
#include "dungeon/flow/ProceduralFlowModifierData.h"
#include "dungeon/flow/RuntimeInjectionMetadata.h"
#include "dungeon/flow/SharedInjectionData.h"
#include "run/GameManager.h"

RECORD(PlannedFloor, floor, turnkeys, raffles, wallMimics, sets);
RECORD(RunPlan, floors, usedRooms, hasEarlyChest);

using Tileset = GlobalDungeonDataValidTilesets;
using Blueprint = MetaInjectionData;
using Rooms = std::vector<Ref<ProceduralFlowModifierData>>;

static std::vector<Ref<SharedInjectionData>> AllSets() {
    std::vector<Ref<SharedInjectionData>> sets;
    // An entry keeps its slot even if its set is null or repeated, since the slot number is what
    // gets stored.
    if (const MetaInjectionData* all = GameManager::Instance()->GlobalInjectionData)
        for (const MetaInjectionDataEntry& entry : all->entries) sets.push_back(entry.injectionData);
    return sets;
}

static void AddRooms(const SharedInjectionData* set, Rooms& rooms) {
    if (!set) return;
    rooms.insert(rooms.end(), set->InjectionData.begin(), set->InjectionData.end());
    // A set's own rooms come before those of its attached sets, to the full depth; attachments
    // must not lead back to a set above them, or the recursion would not end.
    for (const SharedInjectionData* attached : set->AttachedInjectionData) AddRooms(attached, rooms);
}

static Rooms AllRooms() {
    Rooms rooms;
    for (const SharedInjectionData* set : AllSets()) AddRooms(set, rooms);
    return rooms;
}

RunPlan RunPlan::Take() {
    RunPlan plan{.hasEarlyChest = Blueprint::ForceEarlyChest};
    const std::vector<Ref<SharedInjectionData>> all = AllSets();
    for (int value : EnumNamesOf<Tileset>().Values()) {
        const Tileset tileset{value};
        PlannedFloor floor{tileset, Blueprint::GetNumDuzevudirMenForFloor(tileset),
                           Blueprint::GetNumChanceBulletMenForFloor(tileset),
                           Blueprint::GetNumWallMimicsForFloor(tileset)};
        if (const auto* added = Blueprint::CurrentRunBlueprint.Find(tileset))
            for (const RuntimeInjectionMetadata* set : *added) {
                // A set that is not found gives all.size(), which Restore() skips.
                const auto place = static_cast<int>(std::ranges::find(all, set->injectionData) - all.begin());
                // Shifted by one so that place 0 can be marked secret as well: 0 becomes -1 and 3
                // becomes -4, from which -1 - set gives 3 again.
                floor.sets.push_back(set->forceSecret ? -1 - place : place);
            }
        plan.floors.push_back(std::move(floor));
    }
    const Rooms rooms = AllRooms();
    for (const Ref<ProceduralFlowModifierData>& used : Blueprint::InjectionSetsUsedThisRun)
        plan.usedRooms.push_back(static_cast<int>(std::ranges::find(rooms, used) - rooms.begin()));
    return plan;
}

void RunPlan::Restore() const {
    // Take() adds a floor for each tileset, even with nothing on it, so a plan without floors was
    // never taken and leaves the blueprint as it is.
    if (floors.empty()) return;
    Blueprint::ForceEarlyChest = hasEarlyChest;
    Blueprint::CurrentRunBlueprint.Clear();
    const std::vector<Ref<SharedInjectionData>> all = AllSets();
    for (const PlannedFloor& floor : floors) {
        Blueprint::DuzevudirsAssignedToFloors[floor.floor] = floor.turnkeys;
        Blueprint::ChanceBulletsAssignedToFloors[floor.floor] = floor.raffles;
        Blueprint::WallMimicsAssignedToFloors[floor.floor] = floor.wallMimics;
        for (int set : floor.sets) {
            const auto place = static_cast<size_t>(set < 0 ? -1 - set : set);
            if (place >= all.size()) continue;  // there is no such set any more
            auto added = New<RuntimeInjectionMetadata>(all[place].Get());
            added->forceSecret = set < 0;
            Blueprint::CurrentRunBlueprint[floor.floor].push_back(added);
        }
    }
    Blueprint::InjectionSetsUsedThisRun.clear();
    const Rooms rooms = AllRooms();
    // Take() stores rooms.size() for a used room it could not find, and the range check drops it
    // here.
    for (int used : usedRooms)
        if (used >= 0 && used < std::ssize(rooms)) Blueprint::InjectionSetsUsedThisRun.push_back(rooms[used]);
}
