/*
 * Carries the buttons over the hub and decides in each frame whether they are seen. They are
 * hidden by alpha and not by deactivating the window, so OnUpdate keeps running and can bring them
 * back.
 */
#include "online/UILobbyWindow.h"

#include "app/GameEntry.h"
#include "core/OrvikCameraUtility.h"
#include "engine/math/Rect.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/LayoutRect.h"
#include "net/EventComponent.h"
#include "net/Events.h"
#include "online/UILobbyRightTopGroup.h"
#include "run/GameManager.h"
#include "run/KeysLesson.h"

CLASS(UILobbyWindow, UILevelWindowBase, thisGroup, m_RightTopGroup);

void UILobbyWindow::OnOpen(const UIWindowData& data) {
    UILevelWindowBase::OnOpen(data);
    m_RightTopGroup->OnOpen();
    thisGroup->SetAlpha(0);  // until its first frame knows whether it shall be seen
    GameEntry::Event()->Subscribe<&UILobbyWindow::OnLocalizationChange>(LocalizationChangeEvent::EvtId, this);
}

void UILobbyWindow::OnClose() {
    UILevelWindowBase::OnClose();
    m_RightTopGroup->OnClose();
    GameEntry::Event()->Unsubscribe<&UILobbyWindow::OnLocalizationChange>(LocalizationChangeEvent::EvtId, this);
}

// Needs the alpha too, as a hidden window stays active. Between OnOpen and the first OnUpdate this
// is false.
bool UILobbyWindow::IsSeen() const { return gameObject()->IsActive() && thisGroup->alpha > 0; }

void UILobbyWindow::OnUpdate() {
    UILevelWindowBase::OnUpdate();
    const bool isHidden = GameManager::HasInstance() && GameManager::Instance()->IsTouchHidden();
    const bool isShown = !isHidden && !KeysLesson::IsShown() && !GivesWayToSpeech();
    thisGroup->SetAlpha(isShown ? 1.0f : 0.0f);
    // Alpha alone would leave invisible buttons that still take clicks.
    thisGroup->SetInteractable(isShown);
    thisGroup->SetBlocksPointers(isShown);
    // As the purse, they stand in the game's picture, which may not fill the screen.
    const Vector2 corner = OrvikCameraUtility::GetRect().Max();
    // Both anchors lie on the same point: a picture whose upper right corner is at (0.9, 1) puts
    // them both there. Set in each frame, they follow when the picture changes.
    m_RightTopGroup->GetComponent<LayoutRect>()->SetAnchors(corner, corner);
}

void UILobbyWindow::OnLocalizationChange(Object*, EventBase*) { m_RightTopGroup->RefreshText(); }
