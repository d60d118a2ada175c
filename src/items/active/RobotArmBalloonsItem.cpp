/*
 * Handles the pickup of the balloons. If any player already carries the arm, the two are combined
 * at once; if not, the balloons are carried, and one is tied to the player. RobotArmItem does the
 * same from the other side, so either half may be found first.
 */
#include "items/active/RobotArmBalloonsItem.h"

#include "items/active/RobotArmItem.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "world/effects/BalloonAttachmentDoer.h"
#include "world/quests/RobotArmQuestController.h"

CLASS(RobotArmBalloonsItem, CarriedPickup, BalloonAttachPrefab, minimapIcon);

GameObject* RobotArmBalloonsItem::MapIconPrefab() const {
    return minimapIcon ? minimapIcon.Get() : OrvikResources::Load("Global Prefabs/Minimap_RobotBalloon_Icon");
}

bool RobotArmBalloonsItem::CheckForCombination() {
    // Looks through all players, so the halves also meet when each has one of them. The first arm
    // found is used.
    for (PlayerController* player : GameManager::Instance()->AllPlayers())
        for (PickupObject* item : player->additionalItems)
            if (Is<RobotArmItem>(item)) {
                RobotArmQuestController::CombineBalloonsWithArm(this, item, player);
                return true;
            }
    return false;
}

void RobotArmBalloonsItem::AttachBalloonToGameActor(GameActor* target) {
    if (!BalloonAttachPrefab) return;
    GameObject* balloon = GameObject::Instantiate(BalloonAttachPrefab->gameObject());
    balloon->GetComponent<BalloonAttachmentDoer>()->Initialize(target);
}

void RobotArmBalloonsItem::Pickup(PlayerController* player) {
    // Marked before anything else, so that a second call does nothing.
    if (std::exchange(m_pickedUp, true)) return;
    HideMapIcon();
    // Combining replaces the whole normal pickup: nothing below runs, and no balloon is attached.
    if (CheckForCombination()) return;
    Vanish();
    HandleEncounterable(player);
    AttachBalloonToGameActor(player);
    SpriteOutlineManager::RemoveOutlineFromSprite(sprite(), true);
    Carry(player);
    player->carriedConsumables.ForceUpdateUI();
}
