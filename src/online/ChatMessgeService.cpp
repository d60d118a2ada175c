#include "online/ChatMessgeService.h"

#include "app/UIExtension.h"
#include "core/Listen.h"
#include "net/GameNetPortal.h"
#include "online/TeamService.h"
#include "run/GameManager.h"
#include "run/RunEvents.h"

// Only now, as between floors there are no texts in the player's language.
static void WriteSeedToChat(bool) {
    if (!GameNetPortal::IsMultiplayerMode()) return;
    const std::string line = UIExtension::TextOf("#T_LEVEL_LOADED", "成功加载关卡，种子{0}");
    const int seed = GameManager::Instance()->CurrentRunSeed();
    ChatMessgeService::Instnace()->AddChatMessge(Format(fmt::runtime(line), seed));
}
LISTEN(RunEvents::LevelBegun, &WriteSeedToChat);

void ChatMessgeService::Init() {
    if (std::exchange(m_isListening, true)) return;  // the shell has begun anew
    TeamService::Instnace()->OnCommonMessgeGet.Add<&ChatMessgeService::OnCommonMessageGet>(this);
}

void ChatMessgeService::AddChatMessge(const std::string& content) {
    try {
        ChatDataList.push_back({content});
    } catch (const std::exception& error) {  // nobody has read for too long
        Log::Error("{0}", error.what());
        ClearAllMessge();
    }
}

const MessgeData* ChatMessgeService::GetChatMessge(int index) const {
    return index >= 0 && index < GetChatMessageCount() ? &ChatDataList[static_cast<size_t>(index)] : nullptr;
}
