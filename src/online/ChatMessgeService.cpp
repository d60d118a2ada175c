#include "online/ChatMessgeService.h"

#include "online/TeamService.h"

void ChatMessgeService::Init() {
    if (std::exchange(m_isListening, true)) return;  // the shell has begun anew
    TeamService::Instnace()->OnCommonMessgeGet.Add<&ChatMessgeService::OnCommonMessageGet>(this);
}
