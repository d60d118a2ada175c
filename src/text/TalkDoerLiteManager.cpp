#include "text/TalkDoerLiteManager.h"

#include "app/DataCenterComponent.h"
#include "app/GameEntry.h"
#include "engine/scene/Scene.h"
#include "text/TalkDoerLite.h"

void TalkDoerLiteManager::Init() {
    GameEntry::DataCenter()->OnModeChangeEvent.Add<&TalkDoerLiteManager::OnModeChange>(this);
}

void TalkDoerLiteManager::Clear() {
    if (DataCenterComponent* center = GameEntry::DataCenter())
        center->OnModeChangeEvent.Remove<&TalkDoerLiteManager::OnModeChange>(this);
}

void TalkDoerLiteManager::OnModeChange(NetGameModeEnum) {
    for (TalkDoerLite* character : FindAll<TalkDoerLite>(true)) character->ModeChange();
}
