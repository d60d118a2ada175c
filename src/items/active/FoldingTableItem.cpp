/*
 * CanBeUsed and DoEffect both ask FindTableSpot for a free floor cell, the first to decide whether
 * the item may be used, the second to place the table there. DoEffect then makes the new table
 * known to the room and to the physics.
 */
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "items/active/PlayerItem.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "world/breakables/FlippableCover.h"

namespace {
// Sets down a table in front of its user.
class FoldingTableItem : public PlayerItem {
public:
    Ref<FlippableCover> TableToSpawn;

    bool CanBeUsed(PlayerController* user) override {
        // The room is tested first, since FindTableSpot uses it unchecked.
        if (!user || user->InExitCell || !user->CurrentRoom()) return false;
        return FindTableSpot(user) && PlayerItem::CanBeUsed(user);
    }

protected:
    void DoEffect(PlayerController* user) override {
        PlayerItem::DoEffect(user);
        Audio::Post("Play_ITM_Folding_Table_Use_01", gameObject());
        // Looked for anew, since CanBeUsed keeps no spot.
        std::optional<IntVector2> spot = FindTableSpot(user);
        if (!spot) return;
        GameObject* object = GameObject::Instantiate(TableToSpawn->gameObject(), spot->ToVector2());
        auto* table = object->GetComponent<FlippableCover>();
        user->CurrentRoom()->RegisterInteractable(table);
        table->ConfigureOnPlacement(user->CurrentRoom());
        auto* body = object->GetComponentInChildren<SpeculativeRigidbody>();
        body->Initialize();
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(body);  // it pushes nobody away
    }

private:
    // The aim gives only the direction, however far off it lies: from (10, 5) towards (14, 8) the
    // offset (4, 3) shrinks to (0.8, 0.6), and the cell nearest to (10.8, 5.6) is wanted.
    static std::optional<IntVector2> FindTableSpot(PlayerController* user) {
        Vector2 center = user->CenterPosition();
        Vector2 ahead = (Vector2(user->unadjustedAimPoint) - center).Normalized();
        return user->CurrentRoom()->GetNearestAvailableCell(center + ahead, IntVector2::One(), CellTypes::FLOOR);
    }
};
CLASS(FoldingTableItem, PlayerItem, TableToSpawn);
}  // namespace
