/*
 * Runs the pause menu: its opening and closing, its notice, its focus and the currency panel
 * beside it. ShowOpen and ShwoopClosed stop the routines still running and start new ones, which
 * move the panel and reveal or cover the background. These routines are kept in m_shwoop,
 * m_blockReveal and m_delayedAnimators, so a quick change of mind cuts the older animation off.
 * RevertToBaseState is the way back from a submenu, and EachFrame listens for cancel while the
 * panel is visible. HandleVisibility fits the buttons to the language each time the panel appears.
 */
#include "ui/menus/PauseMenuController.h"

#include "app/UIFocusManager.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/gfx/Shader.h"
#include "engine/input/KeyCode.h"
#include "engine/input/TouchManager.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Routines.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvScrollPanel.h"
#include "guikit/qvSprite.h"
#include "guikit/qvSpriteAnimation.h"
#include "guikit/qvTextureSprite.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "modes/PunchoutController.h"
#include "net/GameNetPortal.h"
#include "net/PlayerService.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "ui/GameUIRoot.h"
#include "ui/menus/FullOptionsMenuController.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/PreOptionsMenuController.h"

CLASS(PauseMenuController, Component, allBtn, ReturnToGameButton, WikiButton, BestiaryButton, QuitGameButton,
      SettingButton, OptionsButton, QuickRestartButton, VideoButton, AudioButton, LanguageButton, ExitToMainMenuButton,
      PartWaysButton, GameShowButton, ExitToModeSelectButton, Title, Frame, PauseBGSprite, metaCurrencyPanel,
      NoticeLabel, OptionsMenu, ShwoopInCurve, ShwoopOutCurve, DelayQVAnimatorsTime);

static bool IsHub() { return GameManager::HasInstance() && GameManager::Instance()->IsFoyer(); }
static qvControl* BackgroundOf(const PauseMenuController& menu) { return menu.PauseBGSprite->Parent(); }
// True while the boxing asks for its controls page. The pause then opens four times as fast and
// goes on to the key bindings by itself.
static bool OpensControlsOfBoxing() {
    return PunchoutController::IsActive && PunchoutController::OverrideControlsButton;
}

void PauseMenuController::WhenStarted() {
    m_panel = GetComponent<qvScrollPanel>();
    m_panel->IsVisibleChanged.Add<&PauseMenuController::HandleVisibility>(this);
    ListenToButtons();
    ChooseButtons();
    if (IsHub()) {
        // In the hub the panel simply stays visible. Elsewhere it joins the motion groups of the
        // HUD, so that it can slide with the menu.
        metaCurrencyPanel->SetIsVisible(true);
    } else if (GameManager::HasInstance()) {
        GameUIRoot::Instance()->AddControlToMotionGroups(metaCurrencyPanel, DungeonDataDirection::EAST, true);
        MoveMetaCurrencyPanel();
    }
}

void PauseMenuController::EachFrame() {
    if (!m_panel->IsVisible()) return;
    TellOfFight();
    // The press that opened the menu, or led back to it, may still count in this frame and would
    // close it at once. The notice above is brought up to date even then.
    if (std::exchange(m_justOpened, false)) return;
    if (Presses::OfAll(OverlayPlace::Menu).HasCancel()) DoReturnToGame();
}

// --- Opening and closing ---

void PauseMenuController::ShowOpen() {
    m_justOpened = true;
    const float speed = OpensControlsOfBoxing() ? 4 : 1;
    if (!IsHub()) {
        metaCurrencyPanel->SetIsVisible(true);
        metaCurrencyPanel->GetRootContainer()->BringToFront();
        GameUIRoot::Instance()->MoveNonCoreGroupOnscreen(metaCurrencyPanel);
    }
    Title->SetText(GameNetPortal::IsMultiplayerMode() ? "#NOT_PAUSED" : "#PAUSED");  // online, nobody can stop time
    // Starts fully covered, so that the finished background doesn't flash up before the first step
    // of the reveal.
    SetReveal(0);
    // A closing that is still running would otherwise end by hiding and disabling the panel that
    // has just been opened.
    for (RunningRoutine* routine : {m_shwoop.Get(), m_blockReveal.Get(), m_delayedAnimators.Get()})
        StopRoutine(routine);
    m_delayedAnimators = StartRoutine(DelayTriggerAnimators(speed));
    m_blockReveal = StartRoutine(HandleBlockReveal(true, speed));
    m_shwoop = StartRoutine(HandleShwoop(true, speed));
    // Keeps the panel in front of its background: with the panel at 3 and the background at 5, the
    // panel moves to 6.
    if (m_panel->ZOrder() < BackgroundOf(*this)->ZOrder()) m_panel->SetZOrder(BackgroundOf(*this)->ZOrder() + 1);
    ShowExits();
    ShowSettings();
    if (TouchManager* touch = UIFocusManager::HaveJoystickInput() ? TouchManager::Instance() : nullptr) {
        touch->SetControlsEnabled(false);
        touch->SetControlsEnabled(true);
    }
}

void PauseMenuController::ShwoopClosed() {
    // Also forgets the fight that was told of, so the next opening starts with an empty notice.
    ShowNotice("");
    // The delayed animators are stopped as well and not started again, or the decorations would
    // appear on a menu that is closing.
    for (RunningRoutine* routine : {m_shwoop.Get(), m_blockReveal.Get(), m_delayedAnimators.Get()})
        StopRoutine(routine);
    m_shwoop = StartRoutine(HandleShwoop(false, 1));
    m_blockReveal = StartRoutine(HandleBlockReveal(false, 1));
    MoveMetaCurrencyPanel();
}

void PauseMenuController::ShowNotice(const std::string& text) {
    // From here on the text counts as somebody else's. TellOfFight sets the field again after its
    // own notices.
    m_fight = nullptr;
    if (NoticeLabel) NoticeLabel->SetText(text);
}

static const char* FightBehindMenu() {
    // Only an online run goes on behind the menu, and in the hub no fight is told of.
    if (!GameNetPortal::IsMultiplayerMode() || IsHub()) return nullptr;
    const PlayerController *own = OwnPlayer(), *partner = GameManager::Instance()->SecondaryPlayer();
    // The player's own danger comes first, so the partner's fight is named only if this player
    // isn't in one.
    if (PlaysOn(own) && own->IsInCombat()) return "#T_ENEMIES_NEAR";
    return PlaysOn(partner) && partner->IsInCombat() ? "#T_PARTNER_FIGHTS" : nullptr;
}

// Online it goes on, and the wall hides it. Whose pad is gone reads that first.
void PauseMenuController::TellOfFight() {
    // Text without a remembered fight was put there by other code, and it must not be overwritten.
    const bool isOtherTold = !m_fight && NoticeLabel && !NoticeLabel->Text().empty();
    const char* fight = FightBehindMenu();
    if (isOtherTold || fight == m_fight) return;
    ShowNotice(fight ? PlayerService::Instnace()->TextAboutPartner(fight) : "");
    // Has to follow ShowNotice, which clears the field. The other way round, the fight's own text
    // would look like somebody else's and never be taken away.
    m_fight = fight;
}

Routine PauseMenuController::HandleShwoop(bool isOpening, float speed) {
    co_await MenuPages::Shwoop(m_panel, isOpening, {.duration = isOpening ? 0.1f : 0.075f, .speed = speed});
    if (isOpening) co_return;
    // Reached only when closing, after the movement has finished, so the panel stays visible while
    // it shrinks away.
    m_panel->SetIsVisible(false);
    m_panel->SetIsInteractive(false);
    m_panel->Disable();
}

void PauseMenuController::ToggleVisibility(bool value) {
    m_panel->SetIsVisible(value);
    BackgroundOf(*this)->SetIsVisible(value);
}

void PauseMenuController::RevertToBaseState() {
    // The cancel press that left the submenu must not close the pause menu in the same frame.
    m_justOpened = true;
    ToggleVisibility(true);
    metaCurrencyPanel->SetIsVisible(m_panel->IsVisible());
    m_panel->SetIsInteractive(true);
    m_panel->Enable();
    OptionsMenu->SetIsVisible(false);
    OptionsMenu->PreOptionsMenu->SetIsVisible(false);
    for (GameObject* element : AdditionalMenuElementsToClear)
        if (element) element->Destroy();
    AdditionalMenuElementsToClear.clear();
    qvGUIManager::PopModalToControl(m_panel);
    ForceMaterialVisibility();
    SetDefaultFocus();
    Audio::Post("Play_UI_menu_back_01", gameObject());
}

// --- The background appears block by block ---

Routine PauseMenuController::HandleBlockReveal(bool isOpening, float speed) {
    const float duration = isOpening ? 0.3f : 0.075f;
    if (!isOpening) ShowDecorations(false);
    for (float elapsed = 0; elapsed < duration;) {
        // Counts a fixed step per frame, so it doesn't depend on the game's clock, which a pause
        // can stop. At speed 4, the 0.3 seconds of an opening pass in 0.075.
        elapsed += GameManager::INVARIANT_DELTA_TIME * speed;
        // The last step can overshoot: 0.306 of 0.3 would be 1.02, and is cut to 1.
        const float part = Mathf::Clamp01(elapsed / duration);
        SetReveal(isOpening ? part : 1 - part);
        co_await NextFrame();
        // Shown only after a frame has passed with the reveal set, so that no older state of the
        // material becomes visible.
        if (isOpening) BackgroundOf(*this)->SetIsVisible(true);
    }
    SetReveal(isOpening ? 1 : 0);
    const bool hasOptions = OptionsMenu->IsVisible() || OptionsMenu->PreOptionsMenu->IsVisible();
    // The options pages share this background. If the player has already moved on to them, it
    // stays although the pause panel is hidden.
    BackgroundOf(*this)->SetIsVisible(m_panel->IsVisible() || (isOpening && hasOptions));
    if (isOpening && OpensControlsOfBoxing()) ShowControlsOfBoxing();
}

void PauseMenuController::ShowControlsOfBoxing() {
    Log::Message("aaa visibility");
    // The pause panel goes first, then the path leads through the settings page and its controls
    // tab to the bindings of player 0.
    ToggleVisibility(false);
    Log::Message("aaa MakeVisibleWithoutAnim");
    OptionsMenu->PreOptionsMenu->MakeVisibleWithoutAnim();
    Log::Message("aaa ToggleToPanel");
    OptionsMenu->PreOptionsMenu->ToggleToPanel(OptionsMenu->TabControls, false, true);
    Log::Message("aaa ToggleToKeyboardBindingsPanel :{0}", UIFocusManager::HaveJoystickInput());
    FullOptionsMenuController::CurrentBindingPlayerTargetIndex = 0;
    OptionsMenu->ToggleToKeyboardBindingsPanel(false);
}

void PauseMenuController::SetReveal(float percent) {
    static const ShaderProperty kReveal = "_RevealPercent";
    Material* drawn = PauseBGSprite->RenderMaterial();
    const qvGUIManager* manager = PauseBGSprite->GetManager();
    // The value has to reach the material that is really drawn, which may be the manager's, the
    // sprite's own or its render material. Among the manager's materials, only the first with a
    // matching shader is set.
    if (manager && manager->MeshRenderer())
        for (Material* material : manager->MeshRenderer()->sharedMaterials)
            if (material && material->shader && material->shader->Name().find("MaskReveal") != std::string::npos) {
                material->SetFloat(kReveal, percent);
                break;
            }
    for (Material* material : {PauseBGSprite->Material(), drawn})
        if (material) material->SetFloat(kReveal, percent);
    // The sprite must be drawn again, or the new value might not show.
    PauseBGSprite->Invalidate();
}

Routine PauseMenuController::DelayTriggerAnimators(float speed) {
    // With a delay of zero the loop is skipped and the decorations appear at once.
    for (float elapsed = 0; elapsed < DelayQVAnimatorsTime;) {
        elapsed += GameManager::INVARIANT_DELTA_TIME * speed;
        co_await NextFrame();
    }
    ShowDecorations(true);
}

void PauseMenuController::ShowDecorations(bool isShown) {
    for (qvSprite* sprite : PauseBGSprite->gameObject()->GetComponentsInChildren<qvSprite>()) {
        sprite->SetIsVisible(isShown);
        auto* animation = sprite->GetComponent<qvSpriteAnimation>();
        // Sprites without an animation are only shown or hidden.
        if (animation) isShown ? animation->Play() : animation->Stop();
    }
}

// --- What the hero has earned ---

// In the hub it stays, unless the book has covered it.
void PauseMenuController::MoveMetaCurrencyPanel() {
    if (!GameManager::HasInstance()) return;
    if (IsHub())
        metaCurrencyPanel->SetIsVisible(true);
    else
        GameUIRoot::Instance()->MoveNonCoreGroupOnscreen(metaCurrencyPanel, true);
}

void PauseMenuController::ForceHideMetaCurrencyPanel() {
    if (!IsHub()) return;
    GameUIRoot& hud = *GameUIRoot::Instance();
    // In the hub WhenStarted doesn't add the panel to the motion groups, so this happens on first
    // use. The check keeps it from being added twice.
    if (!hud.GetMotionGroupParent(metaCurrencyPanel))
        hud.AddControlToMotionGroups(metaCurrencyPanel, DungeonDataDirection::EAST, true);
    hud.MoveNonCoreGroupOnscreen(metaCurrencyPanel);
}

// What the next thing in the hub costs is compared with it, so it stays.
void PauseMenuController::ForceRevealMetaCurrencyPanel() {
    GameUIRoot& hud = *GameUIRoot::Instance();
    // Without a motion group the panel has never been moved away in the hub, so there is nothing
    // to bring back.
    if (IsHub() && hud.GetMotionGroupParent(metaCurrencyPanel))
        hud.MoveNonCoreGroupImmediately(metaCurrencyPanel, false);
}

// --- The focus ---

void PauseMenuController::SetDefaultFocus() { ReturnToGameButton->Focus(); }

qvButton* PauseMenuController::GetCurrentFocus() {
    if (qvButton* focused = MenuPages::FindFocused(allBtn)) return focused;
    // If none of the buttons has the focus, the first one to return to the game gets it, so
    // FocusUp and FocusDown have a place to start from.
    SetDefaultFocus();
    return ReturnToGameButton;
}

void PauseMenuController::FocusUp() { MenuPages::FocusNext(allBtn, GetCurrentFocus(), -1); }
void PauseMenuController::FocusDown() { MenuPages::FocusNext(allBtn, GetCurrentFocus(), 1); }

// --- French needs two lines for one of the buttons ---

void PauseMenuController::HandleVisibility(qvControl*, bool isVisible) {
    if (!isVisible) return;
    const bool isFrench = GameManager::Options()->m_currentLanguage == GameOptions::TombrelSupportedLanguages::FRENCH;
    // Other languages need work only if the buttons still stand as French left them.
    if (!isFrench && !m_buttonsOffsetForDoubleHeight) return;
    constexpr float kLeastWidth = 240;
    std::string text = BestiaryButton->ForceGetLocalizedValue("#DEZAVAZOVIV");
    // Each space becomes a line break, so a name of two words takes two lines.
    if (isFrench) std::ranges::replace(text, ' ', '\n');
    BestiaryButton->ModifyLocalizedText(text);
    BestiaryButton->SetAutoSize(!isFrench);
    BestiaryButton->SetTextAlignment(isFrench ? TextAlignment::Center : TextAlignment::Left);
    // Auto size is off for French, so the width needs a lower limit: 200 becomes 240, while 300
    // stays.
    if (isFrench) BestiaryButton->SetWidth(std::max(BestiaryButton->Width(), kLeastWidth));
    // Moves the buttons only if the layout really changes. Without this check, each opening in
    // French would push them further apart.
    if (std::exchange(m_buttonsOffsetForDoubleHeight, isFrench) != isFrench) MoveButtonsForFrench(isFrench);
}

void PauseMenuController::MoveButtonsForFrench(bool isFrench) {
    constexpr float c_FrenchVertOffsetUp = 18, c_FrenchVertOffsetDown = 24;
    auto move = [isFrench](std::initializer_list<Ref<qvButton>> buttons, float distance) {
        for (qvButton* button : buttons)
            button->SetRelativePosition(button->RelativePosition() + Vector3(0, isFrench ? distance : -distance, 0));
    };
    // In French this group's y changes by -18 and the other's by +24, so they shift against each
    // other by 42. Going back applies +18 and -24, which restores the old positions exactly. A
    // button missing from both lists would keep its place and could overlap with its neighbours.
    move({BestiaryButton, ReturnToGameButton, WikiButton}, -c_FrenchVertOffsetUp);
    move({OptionsButton, SettingButton, LanguageButton, ExitToMainMenuButton, QuickRestartButton, QuitGameButton,
          GameShowButton, VideoButton, AudioButton, ExitToModeSelectButton, PartWaysButton},
         c_FrenchVertOffsetDown);
}
