/*
 * Hides the robot's arm on the floor that it has reached, and takes it from a player who brings it
 * to this lift. The number in CurrentRobotArmFloor ties the two together: the setup reads it
 * through FloorOfArm, and Interact lowers it by one. At 0 the arm counts as delivered, and the
 * flag set then ends the setup from there on.
 */
#include "core/OrvikBehaviour.h"
#include "items/UsualInteractable.h"
#include "items/active/RobotArmItem.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/GameStatsManager.h"
#include "run/RunFloor.h"
#include "run/TombrelFlags.h"
#include "world/quests/RobotArmQuestController.h"

// Lifts the robot's arm one floor up for who brings it.
class RobotArmDumbwaiterController : public OrvikBehaviour, public UsualInteractable {
public:
    Ref<GameObject> RobotArmObject;

    void WhenStarted() override { HandlePuzzleSetup(RobotArmObject); }

    static void HandlePuzzleSetup(const GameObject* RobotArmPrefab) {
        GameStatsManager& stats = *GameStatsManager::Instance();
        if (stats.GetFlag(TombrelFlags::META_SHOP_DELIVERED_ROBOT_ARM)) return;
        const int floor = RobotArmQuestController::FloorOfArm();
        // The first floor is left out because RobotArmQuestController lays the arm out openly
        // there, and 0 because that is the hub. An arm on floor 3 is hidden only at depth 3.
        if (floor != RobotArmQuestController::FirstFloor() && floor > 0 && RunFloor::Current().Depth() == floor)
            RobotArmQuestController::Hide({RobotArmPrefab->GetComponent<PickupObject>()->PickupObjectId});
    }

    void Interact(PlayerController* interactor) override {
        const auto arm = std::ranges::find_if(interactor->additionalItems,
                                              [](const PickupObject* item) { return Is<RobotArmItem>(item); });
        if (arm == interactor->additionalItems.end()) return;
        SpriteOutlineManager::RemoveOutlineFromSprite(sprite());
        interactor->UsePuzzleItem(*arm);
        GameStatsManager& stats = *GameStatsManager::Instance();
        stats.CurrentRobotArmFloor = std::max(stats.CurrentRobotArmFloor - 1, 0);  // it may come from the hub
        if (stats.CurrentRobotArmFloor == 0) stats.SetFlag(TombrelFlags::META_SHOP_DELIVERED_ROBOT_ARM, true);
    }

private:
    float OutlineDistance() const override { return 0.1f; }
};
CLASS(RobotArmDumbwaiterController, OrvikBehaviour, RobotArmObject);
