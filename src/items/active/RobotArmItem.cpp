/*
 * Handles the pickup of the arm, which is combined with the balloons if a player has them and is
 * carried otherwise. In the second case it may also hide the balloons through the quest
 * controller, depending on a lasting flag and on whether a saved run is being loaded.
 */
#include "items/active/RobotArmItem.h"

#include "items/active/RobotArmBalloonsItem.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/MidGameSaveData.h"
#include "run/OrvikResources.h"
#include "run/TombrelFlags.h"
#include "world/quests/RobotArmQuestController.h"

CLASS(RobotArmItem, CarriedPickup, minimapIcon);

GameObject* RobotArmItem::MapIconPrefab() const {
    return minimapIcon ? minimapIcon.Get() : OrvikResources::Load("Global Prefabs/Minimap_RobotArm_Icon");
}

bool RobotArmItem::CheckForCombination() {
    for (PlayerController* player : GameManager::Instance()->AllPlayers())
        for (PickupObject* item : player->additionalItems)
            if (Is<RobotArmBalloonsItem>(item)) {
                // The balloons go first in this call, whichever half was picked up last.
                RobotArmQuestController::CombineBalloonsWithArm(item, this, player);
                return true;
            }
    return false;
}

// The first one that the account ever finds brings the balloons along, also when its run goes on later.
static void HideBalloons(const PlayerController* player) {
    GameStatsManager& stats = *GameStatsManager::Instance();
    // Three cases: the first arm ever sends the event, sets the flag and hides the balloons; a
    // later one does nothing; one handed out while a saved run is loaded hides them again without
    // the event.
    if (!stats.GetFlag(TombrelFlags::META_SHOP_EVER_SEEN_ROBOT_ARM)) {
        GameManager::BroadcastRoomFsmEvent("armPickedUp", player->CurrentRoom());
        stats.SetFlag(TombrelFlags::META_SHOP_EVER_SEEN_ROBOT_ARM, true);
    } else if (!MidGameSaveData::IsInitializingPlayerData) {
        return;
    }
    RobotArmQuestController::Hide({GlobalItemIds::RobotBalloons});
}

void RobotArmItem::Pickup(PlayerController* player) {
    if (std::exchange(m_pickedUp, true)) return;
    HideMapIcon();
    // Comes before HideBalloons, so an arm that is combined at once neither sets the flag nor
    // hides anything.
    if (CheckForCombination()) return;
    HideBalloons(player);
    Vanish();
    HandleEncounterable(player);
    SpriteOutlineManager::RemoveOutlineFromSprite(sprite(), true);
    player->BloopItemAboveHead(sprite());
    Carry(player);
    player->carriedConsumables.ForceUpdateUI();
}
