/*
 * Connects the menu's buttons and leads to a run in two ways. NewGameInternal keeps what the game
 * has and only fades out and loads, after its caller has set the game type; DoQuickStart first
 * clears the players and level data and chooses a character itself. EachFrame watches for the
 * quick start and for the press that closes the picture of the controls, of which there is at most
 * one.
 */
#include "ui/MainMenuController.h"

#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/flow/MetaInjectionData.h"
#include "engine/audio/Audio.h"
#include "engine/input/InputDevice.h"
#include "engine/math/Mathf.h"
#include "engine/platform/Program.h"
#include "engine/scene/Members.h"
#include "engine/widgets/Image.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvSprite.h"
#include "input/AimDevice.h"
#include "input/CommonHelper.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "ui/CharacterSelectController.h"
#include "ui/menus/TempControlsController.h"

CLASS(MainMenuController, Component, NewGameButton, CoopGameButton, ControlsButton, PlayVideoButton, QuitGameButton,
      TEMP_ControlsPrefab, TEMP_ControlsSonyPrefab, FadeImage);

// Serves as both the length of the fade and the delay of the load, so that the screen has gone
// black by about the time the level changes. Change them together.
static constexpr float kFadeTime = 0.15f;

static GameManager& Game() { return *GameManager::Instance(); }

void MainMenuController::WhenStarted() {
    Game().TargetQuickRestartLevel = -1;
    NewGameButton->Click.Add<&MainMenuController::OnNewGameSelected>(this);
    CoopGameButton->Click.Add<&MainMenuController::OnNewCoopGameSelected>(this);
    ControlsButton->Click.Add<&MainMenuController::ShowControlsPanel>(this);
    QuitGameButton->Click.Add<&MainMenuController::Quit>(this);
    // This button may be missing from the scene; the others are used without a check and have to
    // be set.
    if (PlayVideoButton) PlayVideoButton->SetIsVisible(false);
    QuitGameButton->SetIsVisible(false);
    QuitGameButton->SetIsInteractive(false);
    // Multipliers left over from a run would otherwise carry on into the menu.
    if (Time::TimeScale() != 1) OrvikTime::ClearAllMultipliers();
}

// The fourth button, or both sticks pushed down.
static bool IsQuickStartWanted() {
    const InputDevice* device = Presses::OfAll(OverlayPlace::Menu).Pad();
    // The key is tested apart from the pad, so it works when there is no device.
    if (Presses::OfAll(OverlayPlace::Menu).Has(KeyCode::Q)) return true;
    // The left stick may be held already, but the right one has to go down in this very frame.
    // Holding both therefore counts once and not in every frame.
    return device && (device->Control(InputControlType::Action4).WasPressed() ||
                      (device->Control(InputControlType::LeftStickDown).IsPressed() &&
                       device->Control(InputControlType::RightStickDown).WasPressed()));
}

void MainMenuController::EachFrame() {
    if (IsQuickStartWanted()) DoQuickStart();
    // The left mouse button doesn't close the picture. The panel is tested before its controller
    // is used; the two are set and cleared together.
    if (Presses::OfAll(OverlayPlace::Menu).HasKeyOrClick() && m_extantControlsPanel &&
        m_controlsPanelController->CanClose() && !CommonHelper::GetMouseButtonDown(0))
        HideControlsPanel();
}

// --- Runs begin ---

void MainMenuController::OnNewGameSelected(qvControl*, qvMouseEventArgs*) {
    Game().SetCurrentGameType(GameManager::GameType::SINGLE_PLAYER);
    NewGameInternal();
}

void MainMenuController::OnStageModeSelected(qvControl*, qvMouseEventArgs*) {
    Game().SetCurrentGameType(GameManager::GameType::COOP_2_PLAYER);
    NewGameInternal();
}

void MainMenuController::NewGameInternal() {
    StartRoutine(LerpFadeAlpha(0, 1, kFadeTime));
    Game().DelayedLoadNextLevel(kFadeTime);
    Audio::Post("Play_UI_menu_confirm_01", gameObject());
}

void MainMenuController::DoQuickStart() {
    GameManager::SKIP_FOYER = true;
    Game().ClearPerLevelData(false, false);
    // The old players go before the new character is set, so the run starts from the template
    // alone.
    Game().ClearPlayers();
    Audio::LoadBank("SFX.bnk");
    GameObject* original = OrvikResources::Load(CharacterSelectController::GetCharacterPathFromQuickStart());
    GameManager::SetPlayerPrefabForNewGame(original);
    // No player has been created here yet, so the session gets the component of the template
    // itself.
    GameStatsManager::Instance()->BeginNewSession(original->GetComponent<PlayerController>());
    StartRoutine(LerpFadeAlpha(0, 1, kFadeTime));
    Game().FlushAudio();
    // The injection data is optional. It is prepared before the load is requested, so that it is
    // ready for the new level.
    if (Game().GlobalInjectionData) Game().GlobalInjectionData->PreprocessRun(false);
    Game().DelayedLoadNextLevel(kFadeTime);
    Audio::Post("Play_UI_menu_confirm_01", gameObject());
}

Routine MainMenuController::LerpFadeAlpha(float startAlpha, float targetAlpha, float duration) {
    // The lambda refers to the routine's own parameters. They stay alive because the routine waits
    // here until the fade is over. From 0 to 1, half of the time gives an alpha of 0.5.
    co_await Over(duration, &Time::DeltaTime,
                  [&](float part) { FadeImage->SetColor(Color(0, 0, 0, Mathf::Lerp(startAlpha, targetAlpha, part))); });
}

void MainMenuController::Quit(qvControl*, qvMouseEventArgs*) { Program::Quit(); }

// --- The picture of the controls ---

void MainMenuController::ShowControlsPanel(qvControl*, qvMouseEventArgs*) {
    if (m_extantControlsPanel) return;
    // The first player's device decides, at the moment of opening; a later change of device
    // doesn't swap an open picture.
    const bool hasKeys = !AimDevice::IsPad(*OrvikInput::GetInstanceForPlayer(0));
    const qvSprite* original = hasKeys ? TEMP_ControlsPrefab : TEMP_ControlsSonyPrefab;
    m_extantControlsPanel = GameObject::Instantiate(original->gameObject());
    m_controlsPanelController = m_extantControlsPanel->GetComponent<TempControlsController>();
    // The copy is handed to the manager that the buttons belong to, which makes it part of the
    // same GUI.
    NewGameButton->GetManager()->AddControl(m_extantControlsPanel->GetComponent<qvSprite>());
}

void MainMenuController::HideControlsPanel() {
    if (!m_extantControlsPanel) return;
    m_controlsPanelController = nullptr;
    m_extantControlsPanel->Destroy();
    // Clearing the reference is what lets ShowControlsPanel open another one.
    m_extantControlsPanel = nullptr;
}

// On a button for a new game.
class MainMenuButton_NewGameListener : public Component {
public:
    // Goes to the character selection at once, without setting a game type or fading here.
    void OnClick(qvControl* control, qvMouseEventArgs* args) { Game().LoadCharacterSelect(false, false, false); }
};
CLASS(MainMenuButton_NewGameListener, Component);
METHODS(MainMenuButton_NewGameListener, OnClick);
