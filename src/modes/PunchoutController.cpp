#include "modes/PunchoutController.h"

#include "player/PlayerController.h"
#include "run/GameManager.h"

CLASS(PunchoutController, Component, Player, Opponent, TimerStartTime);

void PunchoutController::Init() { NotBuiltYet(); }
void PunchoutController::UpdateTimer() { NotBuiltYet(); }
void PunchoutController::DoWinFade(bool skipDelay) { NotBuiltYet(); }
void PunchoutController::DoBombFade() { NotBuiltYet(); }
void PunchoutController::ChangePlayerForNet(int playerFlag, bool needAni) { NotBuiltYet(); }
bool PunchoutController::CheackHaveHeretic() const {
    for (const PlayerController* player :
         {GameManager::Instance()->PrimaryPlayer(), GameManager::Instance()->SecondaryPlayer()})
        if (player && player->characterIdentity == PlayableCharacters::CoopCultist) return true;
    return false;
}
