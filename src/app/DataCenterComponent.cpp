/*
 * Keeps the online game mode and tells listeners when it changes. The highest level passed in the
 * week's challenge is only handed through: PlayerService holds it.
 */
#include "app/DataCenterComponent.h"

#include "app/GameEntry.h"
#include "net/PlayerService.h"

CLASS(DataCenterComponent, ComponentBase);

void DataCenterComponent::SetNetGameMode(NetGameModeEnum mode) {
    if (mode == m_netGameMode) return;
    // Stored before the event, so listeners that ask IsWeekChallenge get the new answer.
    m_netGameMode = mode;
    OnModeChangeEvent(mode);
}

bool DataCenterComponent::IsWeekChallenge() {
    const DataCenterComponent* center = GameEntry::DataCenter();
    return center && center->m_netGameMode == NetGameModeEnum::WeekChallenge;
}

int DataCenterComponent::WeekChallengePassMaxLevel() const {
    return PlayerService::Instnace()->WeekChallengePassMaxLevel();
}
void DataCenterComponent::SetWeekChallengePassMaxLevel(int level) {
    PlayerService::Instnace()->SetWeekChallengePassMaxLevel(level);
}
