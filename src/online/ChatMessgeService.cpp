#include "online/ChatMessgeService.h"

#include "online/TeamService.h"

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
