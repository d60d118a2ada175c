/*
 * Shows the sound options and writes each change to GameOptions at once, so accepting only closes
 * the page and brings the pause menu back. SetIsVisible refills the controls from the options and
 * keeps the page on the modal stack of qvGUIManager as long as it is shown. The two hardware
 * buttons act as one choice: pressing either goes through ChooseHardware, which redraws both.
 */
#include "input/PauseOptionsMenuController.h"

#include "engine/audio/Audio.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvPanel.h"
#include "guikit/qvProgressBar.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "ui/GameUIRoot.h"

CLASS(PauseOptionsMenuController, Component, MusicVolumeSlider, SoundVolumeSlider, UIVolumeSlider, HeadphonesButton,
      SpeakersButton, AcceptButton);

using AudioHardware = GameOptions::AudioHardwareMode;

void PauseOptionsMenuController::WhenStarted() {
    m_panel = GetComponent<qvPanel>();
    // The controls are filled before the handlers are added, so that these first values aren't
    // written back as changes.
    InitializeFromOptions();
    MusicVolumeSlider->ValueChanged.Add<&PauseOptionsMenuController::HandleMusic>(this);
    SoundVolumeSlider->ValueChanged.Add<&PauseOptionsMenuController::HandleSound>(this);
    if (UIVolumeSlider) UIVolumeSlider->ValueChanged.Add<&PauseOptionsMenuController::HandleUI>(this);
    HeadphonesButton->Click.Add<&PauseOptionsMenuController::HandleHeadphones>(this);
    SpeakersButton->Click.Add<&PauseOptionsMenuController::HandleSpeakers>(this);
    AcceptButton->Click.Add<&PauseOptionsMenuController::HandleAccept>(this);
}

bool PauseOptionsMenuController::IsVisible() const { return m_panel && m_panel->IsVisible(); }

void PauseOptionsMenuController::SetIsVisible(bool value) {
    // Without this a second call with true would push the panel twice. Before WhenStarted there is
    // no panel, so false ends here, and true must not be asked yet.
    if (value == IsVisible()) return;
    InitializeFromOptions();
    m_panel->SetIsVisible(value);
    // Popping takes whatever is on top, so it is done only if that is this panel; another page's
    // modal would go otherwise.
    if (value)
        qvGUIManager::PushModal(m_panel);
    else if (qvGUIManager::PeekModal(m_panel))
        qvGUIManager::PopModal();
    else
        Log::Error("failure.");
}

void PauseOptionsMenuController::InitializeFromOptions() {
    Log::Message("initializing...");
    const GameOptions& options = *GameManager::Options();
    MusicVolumeSlider->SetValue(options.m_musicVolume);
    SoundVolumeSlider->SetValue(options.m_soundVolume);
    if (UIVolumeSlider) UIVolumeSlider->SetValue(options.m_uiVolume);
    ShowHardware(options.m_audioHardware == AudioHardware::HEADPHONES);
}

void PauseOptionsMenuController::ShowHardware(bool isHeadphones) {
    using enum qvButtonButtonState;
    HeadphonesButton->ForceState(isHeadphones ? Pressed : Default);
    SpeakersButton->ForceState(isHeadphones ? Default : Pressed);
}

void PauseOptionsMenuController::ChooseHardware(bool isHeadphones) {
    Audio::Post("Play_UI_menu_confirm_01", gameObject());
    ShowHardware(isHeadphones);
    GameManager::Options()->SetAudioHardware(isHeadphones ? AudioHardware::HEADPHONES : AudioHardware::SPEAKERS);
}

void PauseOptionsMenuController::HandleMusic(qvControl*, float value) { GameManager::Options()->SetMusicVolume(value); }
void PauseOptionsMenuController::HandleSound(qvControl*, float value) { GameManager::Options()->SetSoundVolume(value); }
void PauseOptionsMenuController::HandleUI(qvControl*, float value) { GameManager::Options()->SetUIVolume(value); }

void PauseOptionsMenuController::HandleAccept(qvControl*, qvMouseEventArgs*) {
    // The page leaves the modal stack before the pause menu comes.
    SetIsVisible(false);
    GameUIRoot::Instance()->ShowPauseMenu();
}
