/*
 * Drops one emergency crate for its user, or three from three loot tables when the improvement
 * synergy is active. CanBeUsed refuses places and guns for which a crate makes no sense, and
 * DoOwnersEffect then spawns the crates one after another. While it does so, it marks the cells
 * already taken, so the order of the spawns matters.
 */
#include "combat/guns/Gun.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "items/active/PlayerItem.h"
#include "items/loot/GenericLootTable.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"

namespace {
// Calls for a crate on a parachute.
class SupplyDropItem : public PlayerItem {
public:
    Ref<GenericLootTable> itemTableToUse;
    CustomSynergyType improvementSynergy{};  // three crates, whatever there is already
    Ref<GenericLootTable> synergyItemTableToUse01;
    Ref<GenericLootTable> synergyItemTableToUse02;
    bool IsAmmoDrop = false;

    bool CanBeUsed(PlayerController* user) override {
        const RoomHandler* room = user->CurrentRoom();
        if (!room) return false;
        // An ammo drop needs a gun that can take ammo and is not full. With the synergy the gun
        // does not matter, since two more crates come from the other tables.
        if (IsAmmoDrop && !user->HasActiveBonusSynergy(improvementSynergy)) {
            const Gun* gun = user->CurrentGun();
            if (!gun || gun->InfiniteAmmo() || !gun->CanGainAmmo || gun->CurrentAmmo() == gun->AdjustedMaxAmmo())
                return false;
        }
        // A procedural room with a list of cells of its own counts as a hallway.
        bool isHallway = room->area->IsProceduralRoom && !room->area->proceduralCells.empty();
        return !user->InExitCell && !isHallway && PlayerItem::CanBeUsed(user);
    }

protected:
    void DoOwnersEffect(PlayerController* user) override {
        // SpawnEmergencyCrate returns the landing place. GetCell may find no cell there, hence the
        // null checks below.
        CellData* first = GetCell(user->SpawnEmergencyCrate(itemTableToUse).ToVector2());
        if (user->HasActiveBonusSynergy(improvementSynergy)) {
            // The next ones shall come down elsewhere.
            if (first) first->PreventRewardSpawn = true;
            CellData* second = GetCell(user->SpawnEmergencyCrate(synergyItemTableToUse01).ToVector2());
            if (second) second->PreventRewardSpawn = true;
            user->SpawnEmergencyCrate(synergyItemTableToUse02);
            // The marks serve only while the places are chosen; left set, they would keep later
            // rewards off these cells.
            for (CellData* cell : {first, second})
                if (cell) cell->PreventRewardSpawn = false;
        }
        Audio::Post("Play_OBJ_supplydrop_activate_01", gameObject());
    }
};
CLASS(SupplyDropItem, PlayerItem, itemTableToUse, improvementSynergy, synergyItemTableToUse01, synergyItemTableToUse02,
      IsAmmoDrop);
}  // namespace
