/*
 * Counts, frame by frame, how many items with three given ids a player holds, and keeps that
 * player's list of synergies in step with the count. Before that, it finds the holder, assigns him
 * to the companion processors on the same object and settles which companion each of them brings.
 * That order is shared through the payday items: the first object to be set up shuffles and stores
 * it, later ones read it back.
 */
#include "core/OrvikUtility.h"
#include "dungeon/Dungeon.h"
#include "items/active/PlayerItem.h"
#include "items/shops/BankMaskItem.h"
#include "items/shops/IPaydayItem.h"
#include "items/synergies/CompanionSynergyProcessor.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

namespace {
// Brings the heist crew together: the more of its things a player with the mask holds, the more of them come. Sits
// beside the three processors that bring them.
class PaydaySynergyProcessor : public Component {
public:
    int ItemID01 = 0;
    int ItemID02 = 0;
    int ItemID03 = 0;

    void EachFrame() override {
        if (Dungeon::IsGenerating) return;
        // Tried again each frame until there is a holder, so an item that nobody carries just
        // waits.
        if (!m_player) Initialize(GetHolder());
        if (m_player) UpdateSynergies();
    }

private:
    PlayerController* GetHolder() const { return gameObject()->GetComponentInParent<PlayerController>(); }
    void Initialize(PlayerController* ownerPlayer);
    static std::vector<IPaydayItem*> GetExtantPaydayItems();
    int CountItems() const;
    void UpdateSynergies();

    Ref<PlayerController> m_player;
};
CLASS(PaydaySynergyProcessor, Component, ItemID01, ItemID02, ItemID03);

std::vector<IPaydayItem*> PaydaySynergyProcessor::GetExtantPaydayItems() {
    std::vector<IPaydayItem*> found;
    auto collect = [&](const auto& items) {
        for (Object* item : items)
            if (auto* payday = dynamic_cast<IPaydayItem*>(item)) found.push_back(payday);
    };
    for (PlayerController* player : GameManager::Instance()->AllPlayers()) {
        // Ghosts are left out, so an order that only a ghost's items know is not found.
        if (!player || player->IsGhost) continue;
        collect(player->activeItems);
        collect(player->passiveItems);
    }
    return found;
}

// All items of a run agree on the order in which the crew comes.
void PaydaySynergyProcessor::Initialize(PlayerController* ownerPlayer) {
    if (!ownerPlayer) return;
    m_player = ownerPlayer;
    const std::vector<CompanionSynergyProcessor*> crew = gameObject()->GetComponents<CompanionSynergyProcessor>();
    std::vector<std::string> guids;
    for (CompanionSynergyProcessor* member : crew) {
        guids.push_back(member->CompanionGuid);
        member->ManuallyAssignedPlayer = ownerPlayer;
    }
    // With fewer than three there is no guids[2] to store. The player has been assigned by then,
    // and the GUIDs stay as they were.
    if (crew.size() < 3) return;
    const std::vector<IPaydayItem*> items = GetExtantPaydayItems();
    // One item with stored data is enough, and its order replaces this object's own. Without one,
    // the shuffled order goes to all items found, so that the next Initialize meets it here.
    auto known = std::ranges::find_if(items, &IPaydayItem::HasCachedData);
    if (known != items.end())
        guids = {(*known)->GetID(0), (*known)->GetID(1), (*known)->GetID(2)};
    else
        OrvikUtility::Shuffle(guids);
    for (size_t i = 0; i < guids.size(); ++i) crew[i]->CompanionGuid = guids[i];
    if (known == items.end())
        for (IPaydayItem* item : items) item->StoreData(guids[0], guids[1], guids[2]);
}

int PaydaySynergyProcessor::CountItems() const {
    bool hasMask = false;
    int count = 0;
    auto add = [&](const PickupObject& item) {
        // A second copy of an item counts again. The mask adds to the count only if its id is one
        // of the three.
        for (int id : {ItemID01, ItemID02, ItemID03}) count += item.PickupObjectId == id;
    };
    for (PassiveItem* item : m_player->passiveItems) {
        hasMask |= static_cast<bool>(As<BankMaskItem>(item));
        add(*item);
    }
    for (PlayerItem* item : m_player->activeItems) add(*item);
    return hasMask ? count : 0;
}

void PaydaySynergyProcessor::UpdateSynergies() {
    using enum CustomSynergyType;
    const int count = CountItems();
    std::vector<CustomSynergyType>& synergies = m_player->CustomEventSynergies;
    int needed = 0;
    for (CustomSynergyType synergy : {PAYDAY_ONEITEM, PAYDAY_TWOITEM, PAYDAY_THREEITEM}) {
        // Erasing first keeps repeated frames from piling up entries and drops what no longer
        // applies. With a count of 2, the thresholds 1 and 2 are met and 3 is not, so the
        // three-item synergy stays out.
        if (auto known = std::ranges::find(synergies, synergy); known != synergies.end()) synergies.erase(known);
        if (count >= ++needed) synergies.push_back(synergy);
    }
}
}  // namespace
