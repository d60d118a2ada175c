#include "net/NetUtil.h"

#include "net/GameNetPortal.h"
#include "net/NetPlayerFiringSyncProcess.h"
#include "online/UIBattleWindow.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

namespace NetUtil {

std::string CoverByColor(std::string_view toBeColorful, Color color) {
    Color32 bytes = color;
    return Format("<color=#{0:02X}{1:02X}{2:02X}{3:02X}>{4}</color>", bytes.r, bytes.g, bytes.b, bytes.a, toBeColorful);
}

void StopSummon() {
    UIBattleWindow* window = UIBattleWindow::Instance();
    if (!GameNetPortal::IsNet_2_Player_Game() || !window || !window->CallTeamIsShow()) return;
    window->CloseCallTeam();
    GameManager* game = GameManager::Instance();
    if (IsAnybodyHere() && game->SecondaryPlayer()) NetPlayerFiringSyncProcess::CancelSummon();
}

}  // namespace NetUtil
