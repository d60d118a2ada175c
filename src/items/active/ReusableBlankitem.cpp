/*
 * Fires a blank for its user on each use and, with a synergy, also hands the owner glass wards up
 * to a limit. The wards are ordinary passive items, so the limit is checked by counting those the
 * owner holds.
 */
#include "core/Meanwhile.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/loot/LootEngine.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "run/EncounterTrackable.h"

// A blank that isn't used up.
class ReusableBlankitem : public PlayerItem {
public:
    Ref<GameObject> GlassWardStone;  // comes out of a synergy
    int GlassWardsToGive = 1;
    int MaxGlassWards = 4;

protected:
    void DoEffect(PlayerController* user) override { user->ForceBlank(); }
    // His partner is told of what he gets.
    void DoOwnersEffect(PlayerController* user) override {
        if (user->HasActiveBonusSynergy(CustomSynergyType::BULLET_KILN)) GiveWards(user);
    }

private:
    void GiveWards(PlayerController* user) const {
        int id = GlassWardStone->GetComponent<PickupObject>()->PickupObjectId;
        auto held = std::ranges::count_if(user->passiveItems,
                                          [id](const auto& item) { return item && item->PickupObjectId == id; });
        // With 1 to give and at most 4, a player who holds 3 gets one and a player who holds 4
        // gets none. Beyond the limit the count is negative, and the loop doesn't run.
        int count = std::min(GlassWardsToGive, MaxGlassWards - static_cast<int>(held));
        for (int i = 0; i < count; ++i) {
            const Meanwhile isQuiet(EncounterTrackable::SuppressNextNotification, true);
            LootEngine::GivePrefabToPlayer(GlassWardStone, user);
        }
    }
};
CLASS(ReusableBlankitem, PlayerItem, GlassWardStone, GlassWardsToGive, MaxGlassWards);
