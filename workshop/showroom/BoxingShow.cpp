#include "modes/PunchoutController.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

// Begins a boxing match as soon as there is a hero, for the scene in which it is tried.
class BoxingShow : public Component {
public:
    Ref<GameObject> arena;

    void WhenStarted() override { StartRoutine(Begin()); }

private:
    Routine Begin() {
        while (!GameManager::Instance()->PrimaryPlayer()) co_await NextFrame();
        co_await Seconds(1);  // until the HUD is in place
        GameObject::Instantiate(arena)->GetComponent<PunchoutController>()->Init();
    }
};
CLASS(BoxingShow, Component, arena);
