#pragma once
#include "engine/Core.h"

class qvControl;
class qvSprite;

// Shows a picture of the player's own pad, or of the button that interacts.
class Iconographizer : public Component {
public:
    std::string SonySpriteName;
    std::string XboxSpriteName;
    std::string SwitchSpriteName;
    bool InteractOverride = false;  // the button that interacts, when there is one
    bool DoResize = false;          // to the size of the picture
    float ResizeScale = 3;

    // Empty for who plays without a pad.
    static std::string GetControllerInteractKey();

    void WhenStarted() override { StartRoutine(Begin()); }

private:
    Routine Begin();
    void HandleVisibility(qvControl* control, bool isVisible);
    const std::string& NameForPad() const;

    Ref<qvSprite> m_control;
};
