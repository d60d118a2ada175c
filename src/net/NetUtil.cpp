#include "net/NetUtil.h"

#include "core/Vector3Extensions.h"
#include "net/GameNetPortal.h"
#include "net/NetPlayerFiringSyncProcess.h"
#include "net/RelayService.h"
#include "online/PlayerService.h"
#include "online/UIBattleWindow.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

namespace NetUtil {

std::string CoverByColor(std::string_view toBeColorful, Color color) {
    Color32 bytes = color;
    return Format("<color=#{0:02X}{1:02X}{2:02X}{3:02X}>{4}</color>", bytes.r, bytes.g, bytes.b, bytes.a, toBeColorful);
}

bool Summon(const char* textKey, Vector3 place, bool isOpenChest) {
    constexpr float kFar = 3;
    constexpr int kCallTime = 10;
    const PlayerController *player = OwnPlayer(), *partner = GameManager::Instance()->SecondaryPlayer();
    UIBattleWindow* window = UIBattleWindow::Instance();
    if (!player || !partner || !window || window->CallTeamIsShow() || window->BeCallTeamIsShow()) return false;
    if (Vector2::Distance(XY(player->transform()->Position()), XY(partner->transform()->Position())) <= kFar)
        return false;
    if (RelayService::Instnace()->IsPartnerSilent()) return false;
    window->SetShowCallTeam(PlayerService::Instnace()->TextAboutPartner(textKey), kCallTime);
    NetPlayerFiringSyncProcess::Summon(place, isOpenChest);
    return true;
}

void StopSummon() {
    UIBattleWindow* window = UIBattleWindow::Instance();
    if (!GameNetPortal::IsNet_2_Player_Game() || !window || !window->CallTeamIsShow()) return;
    window->CloseCallTeam();
    GameManager* game = GameManager::Instance();
    if (IsAnybodyHere() && game->SecondaryPlayer()) NetPlayerFiringSyncProcess::CancelSummon();
}

}  // namespace NetUtil
