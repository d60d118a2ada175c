/*
 * Shows the name of a player's active item for a few seconds and passes passive items on to the
 * map's dock. TemporarilyShowItemName sets a timer, and UpdateItemData counts it down, so the name
 * fades only while that is called. The primary player has slot 0 here, also in local coop.
 */
#include "engine/scene/Scene.h"
#include "guikit/qvLabel.h"
#include "guikit/qvSprite.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/JournalEntry.h"
#include "ui/GameUIItemController.h"
#include "ui/GameUIRoot.h"
#include "ui/HudRow.h"
#include "ui/Minimap.h"
#include "ui/MinimapUIController.h"

void GameUIRoot::UpdateItemData(PlayerController* targetPlayer, PlayerItem* item,
                                const std::vector<Ref<PlayerItem>>& items) {
    // A session over the network uses the second slot too, unlike the gun names, which do so just
    // in local coop.
    const bool areTwo = GameManager::IsLocalCoop() || GameNetPortal::IsMultiplayerMode();
    const size_t slot = areTwo && !targetPlayer->IsPrimaryPlayer() ? 1 : 0;
    qvLabel* label = itemNameLabels[slot];
    const EncounterTrackable* known = item ? item->encounterTrackable() : nullptr;
    JournalEntry* entry = known ? known->journalData() : nullptr;
    label->SetText(entry ? entry->GetPrimaryDisplayName() : item ? item->DisplayName() : "");
    float& timer = m_itemNameTimers[slot];
    timer = std::max(0.0f, timer - m_deltaTime);
    label->SetIsVisible(timer > 0 && IsCoreUIVisible());
    if (timer > 0) label->SetOpacity(std::min(timer, 1.0f));

    GameUIItemController& controller = *itemControllers[slot];
    qvSprite& box = *controller.ItemBoxSprite;
    Vector3 place = box.transform()->Position();
    // A box of 40 by 30 puts the name 25 left and 20 down if right-aligned, else 44 right and up
    // by the label's height.
    if (controller.IsRightAligned)
        place -= Vector3(box.Width() / 2 + 5, box.Height() / 2 + 5) * box.PixelsToUnits();
    else
        place += Vector3(box.Width() + 4, label->Height()) * box.PixelsToUnits();
    label->transform()->SetPosition(place);
    // This replaces the place set above, so it has to come after it.
    if (GameManager::IsLocalCoop()) HudRow::PutNameBeside(box, *label);
    controller.UpdateItem(item, items);
}

void GameUIRoot::TemporarilyShowItemName(bool primaryPlayer) {
    constexpr float kTime = 3;
    if (LevelState() == GameManagerLevelOverrideState::END_TIMES) return;
    m_itemNameTimers[primaryPlayer ? 0 : 1] = kTime;
    if (GameManager::IsLocalCoop()) m_gunNameTimers[primaryPlayer ? 1 : 0] = 0;
}

void GameUIRoot::ClearItemName(bool primaryPlayer) {
    const size_t slot = primaryPlayer ? 0 : 1;
    m_itemNameTimers[slot] = 0;
    itemNameLabels[slot]->SetIsVisible(false);
}

// --- The dock of passive items, on the map's screen ---

void GameUIRoot::AddPassiveItemToDock(PassiveItem* item, PlayerController* sourcePlayer) {
    // The map's own reference comes first and a search second; if both find nothing, the item
    // isn't docked.
    MinimapUIController* map = Minimap::HasInstance() ? Minimap::Instance()->UIMinimap.Get() : nullptr;
    if (!map) map = FindFirst<MinimapUIController>();
    if (map) map->AddPassiveItemToDock(item, sourcePlayer);
}
void GameUIRoot::RemovePassiveItemFromDock(PassiveItem* item) {
    if (auto* map = FindFirst<MinimapUIController>()) map->RemovePassiveItemFromDock(item);
}
void GameUIRoot::RemoveAllPassiveItemFromDock() {
    if (auto* map = FindFirst<MinimapUIController>()) map->ClearAllPassiveItemFormDock();
}
