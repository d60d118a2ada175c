// The patron who gives what goes together with something that the players hold.
#include "core/Meanwhile.h"
#include "core/Vector3Extensions.h"
#include "engine/math/Random.h"
#include "items/Barter.h"
#include "items/PickupObject.h"
#include "items/loot/Chest.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "text/TalkDoerLite.h"
#include "text/actions/SuccessAction.h"
#include "world/SynercacheManager.h"

namespace {
// Chooses the item, if there is any.
class SynerpatronTestCompletionPossible : public SuccessAction {
public:
    // When set, Test runs again in each update; otherwise one test ends the state.
    ScriptBool everyFrame;

    // Read by the giving action, which finds this one by its type and sets the field to null after
    // use.
    Ref<GameObject> SelectedItem;

    void OnEnter() override {
        Test();
        if (!everyFrame) Finish();
    }
    void OnUpdate() override { Test(); }
    // Replaces the inherited check, so the mode isn't examined for this action.
    std::string ErrorCheck() override { return {}; }

private:
    void Test() {
        m_success = false;
        if (Barter::AreTreasuresKeptBack()) return;
        const RewardManager* rewards = GameManager::Instance()->RewardManager();
        GenericLootTable *first = rewards->ItemsLootTable, *second = rewards->GunsLootTable;
        // The order of the tables is swapped about half of the time. The second table is drawn
        // from only when the first gives nothing that fits.
        if (Random::Value() >= 0.5f) std::swap(first, second);
        // This object lives until Test returns, so both draws happen under it.
        const Meanwhile asRemembered(SynercacheManager::UseCachedSynergyIDs, true);
        GameObject* item = Draw(first);
        if (!item) item = Draw(second);
        m_success = item != nullptr;
        if (!item) return;
        // Stored before Succeed, because the event sent there may lead to the action that reads
        // it.
        SelectedItem = item;
        Succeed();
    }

    // Null when it wouldn't go together with anything, or he couldn't use it.
    static GameObject* Draw(GenericLootTable* table) {
        PlayerController* player = GameManager::Instance()->BestActivePlayer();
        // Draws a single item from the table. One that doesn't fit isn't replaced by another draw;
        // the caller gets null and turns to the other table.
        GameObject* item = GameManager::Instance()->RewardManager()->GetItemForPlayer(
            player, table, PickupObject::ItemQuality::A, {}, false, nullptr, false, {}, true);
        const auto* pickup = item ? item->GetComponent<PickupObject>() : nullptr;
        bool usesStartingItem = false;
        // The checks run from left to right, so the item and its PickupObject are known to exist
        // before either is used.
        const bool fits = pickup && Barter::IsOfUse(*pickup, *player) &&
                          RewardManager::AnyPlayerHasItemInSynergyContainingOtherItem(pickup, usesStartingItem);
        return fits ? item : nullptr;
    }
};
CLASS(SynerpatronTestCompletionPossible, SuccessAction, everyFrame);

// Brings it in a chest, or by hand where there is no room for one.
class SynerpatronGiveSelectedPickup : public OrvikFsmStateAction {
public:
    void OnEnter() override {
        auto* choice = FindActionOfType<SynerpatronTestCompletionPossible>();
        // Without a choice or a talking player nothing is given, and the state just ends.
        if (choice && choice->SelectedItem && TalkingPlayer()) {
            Give(choice->SelectedItem);
            // Cleared after the gift, so entering again gives nothing until a new test has chosen
            // something.
            choice->SelectedItem = nullptr;
            TalkingPlayer()->HandleItemPurchased(nullptr);
        }
        Finish();
    }

private:
    void Give(GameObject* item) const {
        // An offset in cells: from cell (20, 30) the chest goes to (21, 25).
        constexpr IntVector2 kBeside(1, -5);
        const IntVector2 cell = ToIntVector2(Npc()->transform()->Position()) + kBeside;
        Chest* chest = Chest::Spawn(GameManager::Instance()->RewardManager()->Synergy_Chest, cell);
        if (!chest) {
            LootEngine::TryGivePrefabToPlayer(item, TalkingPlayer());
            return;
        }
        chest->ForceUnlock();
        // The list is replaced by this one ID, so the chosen item is the only forced content.
        chest->forceContentIds = {item->GetComponent<PickupObject>()->PickupObjectId};
    }
};
CLASS(SynerpatronGiveSelectedPickup, OrvikFsmStateAction);
}  // namespace
