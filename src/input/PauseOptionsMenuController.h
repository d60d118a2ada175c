/*
 * The page is opened and closed through SetIsVisible, while its private handlers pass what the
 * controls report on to the game's options.
 */
#pragma once
#include "engine/Core.h"

class qvButton;
class qvControl;
class qvMouseEventArgs;
class qvPanel;
class qvProgressBar;

// A small page of the pause menu, for the sound alone.
class PauseOptionsMenuController : public Component {
public:
    Ref<qvProgressBar> MusicVolumeSlider;
    Ref<qvProgressBar> SoundVolumeSlider;
    Ref<qvProgressBar> UIVolumeSlider;  // may be missing
    Ref<qvButton> HeadphonesButton;
    Ref<qvButton> SpeakersButton;
    Ref<qvButton> AcceptButton;

    bool IsVisible() const;
    void SetIsVisible(bool value);

    void WhenStarted() override;

private:
    // Runs at the start and at each change of visibility, so the controls show what is stored now.
    void InitializeFromOptions();
    void ShowHardware(bool isHeadphones);
    void ChooseHardware(bool isHeadphones);
    void HandleMusic(qvControl* control, float value);
    void HandleSound(qvControl* control, float value);
    void HandleUI(qvControl* control, float value);
    void HandleHeadphones(qvControl*, qvMouseEventArgs*) { ChooseHardware(true); }
    void HandleSpeakers(qvControl*, qvMouseEventArgs*) { ChooseHardware(false); }
    void HandleAccept(qvControl* control, qvMouseEventArgs* mouseEvent);

    // Null until WhenStarted has run; IsVisible answers false until then.
    Ref<qvPanel> m_panel;
};
