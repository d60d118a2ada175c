/*
 * Shows the choice after a death as a modal panel and leads out of it to a new run or to the main
 * menu. Open adds the panel and calls Activate, which focuses a button and puts a figure on either
 * side; InvariantUpdate then keeps the figures in place and animates them by hand with real time.
 * Both buttons go through Leave, which closes the panel and gives back the modal and the camera
 * before GameManager takes over.
 */
#include "ui/GameOverPanelController.h"

#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Members.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvPanel.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "ui/GameUIRoot.h"
#include "ui/GameUIUtility.h"
#include "ui/HudPicture.h"
#include "view/Pixelator.h"

CLASS(GameOverPanelController, TimeInvariantBehaviour, QuickRestartButton, MainMenuButton, deathGuyLeft, deathGuyRight);

static constexpr float kFadeTime = 0.15f;

void GameOverPanelController::WhenStarted() {
    m_panel = GetComponent<qvPanel>();
    QuickRestartButton->Click.Add<&GameOverPanelController::DoQuickRestart>(this);
    MainMenuButton->Click.Add<&GameOverPanelController::DoMainMenu>(this);
    // The figures have renderers of their own, which must be switched off apart from the hidden
    // panel.
    if (!m_panel->GetIsVisibleRaw()) Deactivate();
}

void GameOverPanelController::Open() {
    GameUIRoot* hud = GameUIRoot::Instance();
    if (!hud) return;
    GameManager::ToggleUICamera(true);
    qvControl* panel = hud->Manager()->AddPrefab(OrvikResources::Load("HUD/GameOver"));
    qvGUIManager::PushModal(panel);
    panel->GetComponent<GameOverPanelController>()->Activate();
}

void GameOverPanelController::Activate() {
    // Open calls this right after adding the prefab, when WhenStarted may not have run yet.
    if (!m_panel) m_panel = GetComponent<qvPanel>();
    QuickRestartButton->Focus();
    for (spkSprite* guy : {deathGuyLeft.Get(), deathGuyRight.Get()}) {
        guy->ignoresTiltworldDepth = true;
        HudPicture::Prepare(guy);
    }
    UpdateDeathGuys();
}

void GameOverPanelController::Deactivate() {
    for (spkSprite* guy : {deathGuyLeft.Get(), deathGuyRight.Get()}) guy->renderer()->SetEnabled(false);
}

void GameOverPanelController::InvariantUpdate(float realDeltaTime) {
    if (!m_panel || !m_panel->IsVisible()) return;
    UpdateDeathGuys();
    for (spkSprite* guy : {deathGuyLeft.Get(), deathGuyRight.Get()})
        if (guy->renderer()->IsEnabled()) guy->spriteAnimator()->UpdateAnimation(realDeltaTime);
    if (GameUIRoot* hud = GameUIRoot::Instance()) hud->ForceClearReload(-1);
}

void GameOverPanelController::UpdateDeathGuys() {
    constexpr float kMargin = 36;
    const float scale = GameUIUtility::GetCurrentSPK_QVScale(m_panel->GetManager());
    deathGuyLeft->SetScale({scale, scale, scale});
    // A negative width mirrors the right figure, so that it reaches leftwards from its position;
    // that is why its own width is added below, where the left one's is subtracted.
    deathGuyRight->SetScale({-scale, scale, scale});
    // The margin is shared between the sides: a panel 400 wide gives (400 + 36) / 2 = 218 pixels
    // from the middle to a figure, 18 of them beyond the edge.
    const Vector3 half = Vector3(m_panel->Width() + kMargin, m_panel->Height(), 0) * (m_panel->PixelsToUnits() * 0.5f);
    const Vector3 place = m_panel->GetCenter();
    const float leftWidth = deathGuyLeft->GetBounds().Size().x, rightWidth = deathGuyRight->GetBounds().Size().x;
    deathGuyLeft->transform()->SetPosition(place - half - Vector3(leftWidth, 0, 0));
    deathGuyRight->transform()->SetPosition({place.x + half.x + rightWidth, place.y - half.y, place.z});
    for (spkSprite* guy : {deathGuyLeft.Get(), deathGuyRight.Get()}) guy->renderer()->SetEnabled(true);
}

// --- The way on ---

bool GameOverPanelController::Leave() {
    // The first click hides the panel, so a second one ends here and the modal is popped only once
    // for one push.
    if (!m_panel->IsVisible()) return false;
    m_panel->SetIsVisible(false);
    Deactivate();
    qvGUIManager::PopModal();
    if (Pixelator* picture = Pixelator::Instance()) {
        picture->DoFinalNonFadedLayer = false;
        picture->FadeToBlack(kFadeTime);
    }
    GameManager::ToggleUICamera(false);
    return true;
}

void GameOverPanelController::DoMainMenu(qvControl*, qvMouseEventArgs*) {
    if (!Leave()) return;
    GameManager::LeaveToModeSelect(true, true, false);
    Audio::Post("Play_UI_menu_cancel_01", gameObject());
}

void GameOverPanelController::DoQuickRestart(qvControl*, qvMouseEventArgs*) {
    if (!Leave()) return;
    // Waits as long as the fade in Leave takes, so that the restart comes when the picture is
    // black.
    GameManager::Instance()->DelayedQuickRestart(kFadeTime);
    Audio::Post("Play_UI_menu_characterselect_01", gameObject());
}

// On a button that leads from there to the main menu.
class GameOverButton_ContinueListener : public Component {
public:
    void OnClick(qvControl* control, qvMouseEventArgs* args) {
        // A new manager brings the hub.
        GameObject::Destroy(GameManager::Instance());
        GameManager::Instance()->LoadMainMenu(true, false);
    }
};
CLASS(GameOverButton_ContinueListener, Component);
METHODS(GameOverButton_ContinueListener, OnClick);
