#include "core/OrvikBehaviour.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"

// Tells those who talk in the room that the player has no blank left, until he has one.
class NoBlankChecker : public OrvikBehaviour {
public:
    void EachFrame() override {
        const PlayerController* player = GameManager::Instance()->BestActivePlayer();
        if (player && player->Blanks() == 0) GameManager::BroadcastRoomTalkDoerFsmEvent("hasNoBlanks");
    }
};
CLASS(NoBlankChecker, OrvikBehaviour);

// Marks objects of generated maps.
class MapGen : public Component {};
CLASS(MapGen, Component);
