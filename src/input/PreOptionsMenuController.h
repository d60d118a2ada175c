#pragma once
#include "engine/Core.h"

class FullOptionsMenuController;
class qvButton;
class qvLabel;
class qvScrollPanel;

// The first page of the options, where the player chooses one of the others.
class PreOptionsMenuController : public Component {
public:
    Ref<qvButton> TabAudioSelector;
    Ref<qvButton> TabVideoSelector;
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
    void ReturnToPreOptionsMenu();

    void SetDefaultFocus();
    qvButton* GetCurrentFocus();
    void FocusUp();
    void FocusDown();

    void WhenCreated() override;
    void EachFrame() override;
};
