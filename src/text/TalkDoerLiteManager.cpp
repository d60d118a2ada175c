/*
 * Passes each mode change reported by DataCenterComponent on to the TalkDoerLite characters found;
 * Init needs that component to exist already, while Clear also copes with its absence.
 */
#include "text/TalkDoerLiteManager.h"

#include "engine/scene/Scene.h"
#include "run/DataCenterComponent.h"
#include "text/TalkDoerLite.h"

void TalkDoerLiteManager::Init() {
    DataCenterComponent::Instance()->OnModeChangeEvent.Add<&TalkDoerLiteManager::OnModeChange>(this);
}

void TalkDoerLiteManager::Clear() {
    if (DataCenterComponent* center = DataCenterComponent::Instance())
        center->OnModeChangeEvent.Remove<&TalkDoerLiteManager::OnModeChange>(this);
}

void TalkDoerLiteManager::OnModeChange(NetGameModeEnum) {
    for (TalkDoerLite* character : FindAll<TalkDoerLite>(true)) character->ModeChange();
}
