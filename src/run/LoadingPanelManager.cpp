/*
 * Shows and hides the loading panel, which starts hidden and is kept across scenes, so one
 * instance serves each level change.
 */
#include "run/LoadingPanelManager.h"

#include "core/GameWindows.h"
#include "guikit/qvLabel.h"
#include "guikit/qvSpriteAnimation.h"

CLASS(LoadingPanelManager, Component, loadingObj, ani, demoPassShowLabel, needShowPassLabel);

void LoadingPanelManager::WhenCreated() {
    s_instance = this;
    gameObject()->KeepAcrossScenes();
    HideLoadingPanel();
}

void LoadingPanelManager::ShowLoadingPanel() {
    loadingObj->SetActive(true);
    for (const Ref<qvSpriteAnimation>& animation : ani) animation->Play();
    // The exchange uses up the request, so the label shows for one loading and is off at the next
    // unless it is asked for again.
    bool showsLabel = std::exchange(needShowPassLabel, false);
    demoPassShowLabel->gameObject()->SetActive(showsLabel);
    if (showsLabel) demoPassShowLabel->SetText(GameWindows::TextOf("#T_NEW_WINDOW_TIPS_28"));
}

void LoadingPanelManager::HideLoadingPanel() { loadingObj->SetActive(false); }

bool LoadingPanelManager::IsLoading() const { return loadingObj->IsActive(); }
