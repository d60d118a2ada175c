#pragma once
#include "engine/Core.h"

class FullOptionsMenuController;
class RunningRoutine;
class qvButton;
class qvControl;
class qvLabel;
class qvMouseEventArgs;
class qvPanel;
class qvScrollPanel;

// The first page of the options, where the player chooses one of the others.
class PreOptionsMenuController : public Component {
public:
    Ref<qvButton> TabAudioSelector;
    Ref<qvButton> TabGameplaySelector;
    Ref<qvButton> TabControlsSelector;
    Ref<qvButton> returnBtn;
    Ref<qvLabel> HeaderLabel;
    Ref<FullOptionsMenuController> FullOptionsMenu;
    std::vector<Ref<qvButton>> allBtn;  // as the focus goes

    bool IsVisible() const;
    void SetIsVisible(bool value);
    void MakeVisibleWithoutAnim();
    // Does nothing for a moment after the page has opened, unless it is forced.
    void ToggleToPanel(qvScrollPanel* targetPanel, bool val = false, bool force = false);
    // From the options on to the pause menu. The title has none: there this page stays.
    void ReturnToPreOptionsMenu();

    void SetDefaultFocus();
    qvButton* GetCurrentFocus();
    void FocusUp();
    void FocusDown();

    void WhenCreated() override;
    void EachFrame() override;

private:
    void ShowPage(qvControl* button, qvMouseEventArgs* mouseEvent);
    void ReturnBtn_OnClick(qvControl* control = nullptr, qvMouseEventArgs* mouseEvent = nullptr);
    void TakeOver();
    void ShowControls(bool isShown);
    Routine HandleShwoop(bool isOpening);

    Ref<qvPanel> m_panel;
    Ref<RunningRoutine> m_shwoop;
    bool m_isOpen = false;
    float m_timeOpen = 0;
};
