#include "app/ServerConfigComponent.h"

#include "app/WordChallengeServerConfig.h"
#include "engine/content/TextAsset.h"

CLASS(ServerConfigComponent, ComponentBase, m_TestConfigJson);

Routine ServerConfigComponent::DownloadWeekChallengeConfig() { return NotBuiltYet(); }
Routine ServerConfigComponent::DownloadServerConfig() { return NotBuiltYet(); }
void ServerConfigComponent::UseLocalConfig() { NotBuiltYet(); }
void ServerConfigComponent::CheckChallengeInfoHaveChange() { NotBuiltYet(); }
