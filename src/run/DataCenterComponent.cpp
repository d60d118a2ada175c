/*
 * Holds the chosen online mode, tells listeners when it changes, and answers questions about it.
 */
#include "run/DataCenterComponent.h"

#include "net/GameNetPortal.h"
#include "run/GameStatsManager.h"

CLASS(DataCenterComponent, ComponentBase);

void DataCenterComponent::SetNetGameMode(NetGameModeEnum mode) {
    if (mode == m_netGameMode) return;
    // Stored before the event, so listeners that ask NetGameMode() get the new mode.
    m_netGameMode = mode;
    OnModeChangeEvent(mode);
}

bool DataCenterComponent::IsWeekChallenge() {
    const DataCenterComponent* center = Instance();
    return center && center->m_netGameMode == NetGameModeEnum::WeekChallenge;
}

bool DataCenterComponent::IsMultiplayerMode() {
    return GameStatsManager::netMode == 2 || GameNetPortal::IsMultiplayerMode();
}
