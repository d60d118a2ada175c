/*
 * Registers the component with its four fields; showing, hiding and asking for the loading state
 * all go to NotBuiltYet.
 */
#include "app/LoadingPanelManager.h"

#include "guikit/qvLabel.h"
#include "guikit/qvSpriteAnimation.h"

CLASS(LoadingPanelManager, Component, loadingObj, ani, demoPassShowLabel, needShowPassLabel);

void LoadingPanelManager::ShowLoadingPanel() { NotBuiltYet(); }
void LoadingPanelManager::HideLoadingPanel() { NotBuiltYet(); }
bool LoadingPanelManager::IsLoading() const { return NotBuiltYet(); }
