#include "core/OrvikBehaviour.h"
#include "input/InputFunctionInteractKeyType.h"
#include "items/IPlayerInteractable.h"
#include "player/PlayerController.h"
#include "render/DistanceToSprite.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"

namespace {
// Tells all state machines of the room when a player uses it.
class ScriptrailEventInteractable : public OrvikBehaviour, public IPlayerInteractable {
public:
    std::string EventToTrigger;

    float GetDistanceToPoint(Vector2 point) override { return DistanceToSprite(point, sprite()); }
    void OnEnteredRange(PlayerController*) override { ShowOutline(Color::White()); }
    void OnExitRange(PlayerController*) override { ShowOutline(Color::Black()); }
    void Interact(PlayerController* interactor) override {
        GameManager::BroadcastRoomFsmEvent(EventToTrigger, interactor->CurrentRoom());
    }
    std::string GetAnimationState(PlayerController*, bool& shouldBeFlipped) override {
        shouldBeFlipped = false;
        return {};
    }
    float GetOverrideMaxDistance() override { return -1; }
    InputFunctionInteractKeyType GetInteractKeyType() override { return InputFunctionInteractKeyType::Do; }

private:
    void ShowOutline(Color color) {
        if (!sprite()) return;
        SpriteOutlineManager::RemoveOutlineFromSprite(sprite());
        SpriteOutlineManager::AddOutlineToSprite(sprite(), color);
    }
};
CLASS(ScriptrailEventInteractable, OrvikBehaviour, EventToTrigger);
}  // namespace
