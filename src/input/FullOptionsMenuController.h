#pragma once
#include "engine/Core.h"

class OrvikOptionsMenuItem;
class PreOptionsMenuController;
class qvButton;
class qvLabel;
class qvPanel;
class qvScrollPanel;

// The options. Their rows change them at once; the menu keeps a copy and brings it back when the player doesn't want to
// keep the changes.
class FullOptionsMenuController : public Component {
public:
    Ref<qvButton> PrimaryCancelButton;
    Ref<qvButton> PrimaryResetDefaultsButton;
    Ref<qvButton> PrimaryConfirmButton;
    // One of them is visible.
    Ref<qvScrollPanel> TabAudio;
    Ref<qvScrollPanel> TabVideo;
    Ref<qvScrollPanel> TabGameplay;
    Ref<qvScrollPanel> TabControls;
    Ref<qvScrollPanel> TabKeyboardBindings;
    Ref<qvScrollPanel> TabCredits;
    Ref<qvScrollPanel> TabHowToPlay;
    Ref<qvLabel> title;
    Ref<qvPanel> ModalKeyBindingDialog;  // waits for a key
    Ref<qvButton> ModalKeyBindingDialogCloseButton;
    Ref<PreOptionsMenuController> PreOptionsMenu;

    // Whose bindings are edited.
    static inline int CurrentBindingPlayerTargetIndex = 0;

    qvPanel* MainPanel() const;
    bool IsVisible() const;
    void SetIsVisible(bool value);
    void CloneOptions();
    void ToggleToPanel(qvScrollPanel* targetPanel, bool doFocus = false);
    void ToggleToCredits();
    void ToggleToHowToPlay();
    void ToggleToKeyboardBindingsPanel(bool isController);

    void RegisterItem(OrvikOptionsMenuItem* item);
    void ReinitializeFromOptions();
    void ReinitializeKeyboardBindings();

    void UpAllLevels();
    void ResetToDefaultsWithPrompt();
    // Asks only when something was changed.
    void CloseAndMaybeApplyChangesWithPrompt();
    void CloseAndRevertChangesWithPrompt();
    void CloseAndApplyChangesWithPrompt();
    void CloseAndApplyChanges();
    void CloseAndRevertChanges();

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
};
