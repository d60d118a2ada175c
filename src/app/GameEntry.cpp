#include "app/GameEntry.h"

#include "app/UIComponent.h"
#include "run/GameStatsManager.h"

CLASS(GameEntry, Component);

UIComponent* GameEntry::UI() { return s_ui; }

void GameEntry::SetUI(UIComponent* ui) { s_ui = ui; }

bool GameEntry::IsMultiplayerMode() { return GameStatsManager::netMode == 2; }
