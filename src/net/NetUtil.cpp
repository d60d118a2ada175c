/*
 * Wraps text in a colour, turns the tags that somebody has typed into plain characters, and runs
 * the call that brings the other player over. Summon and StopSummon share the call window of
 * ITeamCalls: Summon shows it and then tells the peer, and StopSummon does something only while it
 * is shown.
 */
#include "net/NetUtil.h"

#include "core/Vector3Extensions.h"
#include "net/GameNetPortal.h"
#include "net/ITeamCalls.h"
#include "net/NetPlayerFiringSyncProcess.h"
#include "net/PlayerService.h"
#include "net/RelayService.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

namespace NetUtil {

std::string CoverByColor(std::string_view toBeColorful, Color color) {
    Color32 bytes = color;
    // Two hex digits for each byte, so 255, 128, 0, 255 becomes FF8000FF. WithoutTags counts on
    // exactly these eight digits.
    return Format("<color=#{0:02X}{1:02X}{2:02X}{3:02X}>{4}</color>", bytes.r, bytes.g, bytes.b, bytes.a, toBeColorful);
}

std::string WithoutTags(std::string_view text) {
    static constexpr std::string_view kBegin = "<color=#", kEnd = "</color>", kSign = "‹";
    static constexpr size_t kDigits = 8;
    const std::string_view colour = text.substr(0, kBegin.size() + kDigits + 1);
    // The opening takes 8 + 8 + 1 = 17 characters and the closing 8, so a note has at least 25;
    // the size check keeps the two from overlapping. As starts_with comes first, substr can't
    // begin past the end of a short text.
    const bool isNote = text.starts_with(kBegin) && text.ends_with(kEnd) && colour.ends_with('>') &&
                        text.size() >= colour.size() + kEnd.size() &&
                        std::ranges::all_of(colour.substr(kBegin.size(), kDigits), [](char c) { return isxdigit(c); });
    std::string safe(isNote ? colour : "");
    if (isNote) text = text.substr(colour.size(), text.size() - colour.size() - kEnd.size());
    for (const char letter : text) letter == '<' ? safe += kSign : safe += letter;
    return isNote ? safe.append(kEnd) : safe;
}

bool Summon(const char* textKey, Vector3 place, bool isOpenChest) {
    constexpr float kFar = 3;
    constexpr int kCallTime = 10;
    const PlayerController *player = OwnPlayer(), *partner = GameManager::Instance()->SecondaryPlayer();
    ITeamCalls* window = ITeamCalls::Instance();
    if (!player || !partner || !window || window->CallTeamIsShow() || window->BeCallTeamIsShow()) return false;
    if (Vector2::Distance(XY(player->transform()->Position()), XY(partner->transform()->Position())) <= kFar)
        return false;
    if (RelayService::Instnace()->IsPartnerSilent()) return false;
    // All reasons to refuse are checked before this, so a false result leaves no window open and
    // no message sent.
    window->SetShowCallTeam(PlayerService::Instnace()->TextAboutPartner(textKey), kCallTime);
    NetPlayerFiringSyncProcess::Summon(place, isOpenChest);
    return true;
}

void StopSummon() {
    ITeamCalls* window = ITeamCalls::Instance();
    if (!GameNetPortal::IsNet_2_Player_Game() || !window || !window->CallTeamIsShow()) return;
    window->CloseCallTeam();
    GameManager* game = GameManager::Instance();
    // The own window is closed by now even if the partner has left; only the message needs him.
    if (IsAnybodyHere() && game->SecondaryPlayer()) NetPlayerFiringSyncProcess::CancelSummon();
}

}  // namespace NetUtil
