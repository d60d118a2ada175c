#include "core/OrvikBehaviour.h"
#include "items/UsualInteractable.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

namespace {
// Tells all state machines of the room when a player uses it.
class ScriptrailEventInteractable : public OrvikBehaviour, public UsualInteractable {
public:
    std::string EventToTrigger;

    void Interact(PlayerController* interactor) override {
        GameManager::BroadcastRoomFsmEvent(EventToTrigger, interactor->CurrentRoom());
    }

private:
    bool HasBlackOutline() const override { return true; }
};
CLASS(ScriptrailEventInteractable, OrvikBehaviour, EventToTrigger);
}  // namespace
