#include "app/DataCenterComponent.h"

#include "online/PlayerService.h"

CLASS(DataCenterComponent, ComponentBase);

void DataCenterComponent::SetNetGameMode(NetGameModeEnum mode) {
    if (mode == m_netGameMode) return;
    m_netGameMode = mode;
    OnModeChangeEvent(mode);
}

int DataCenterComponent::WeekChallengePassMaxLevel() const {
    return PlayerService::Instnace()->WeekChallengePassMaxLevel();
}
void DataCenterComponent::SetWeekChallengePassMaxLevel(int level) {
    PlayerService::Instnace()->SetWeekChallengePassMaxLevel(level);
}
