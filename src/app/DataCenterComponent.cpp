#include "app/DataCenterComponent.h"

CLASS(DataCenterComponent, ComponentBase);

void DataCenterComponent::SetNetGameMode(NetGameModeEnum mode) {
    if (mode == m_netGameMode) return;
    m_netGameMode = mode;
    OnModeChangeEvent(mode);
}

int DataCenterComponent::WeekChallengePassMaxLevel() const { return NotBuiltYet(); }
void DataCenterComponent::SetWeekChallengePassMaxLevel(int level) { NotBuiltYet(); }
