#pragma once
#include "engine/Core.h"

class qvLabel;
class qvPanel;

// What the robot sees when it looks at its enemy.
class TerminatorPanelController : public Component {
public:
    Ref<qvLabel> leftLabel;
    Ref<qvLabel> rightLabel;
    float HangTime = 3;

    bool IsActive = false;  // until the text has been read
    void Trigger();

    // That many digits by chance, without 0 and 1.
    static int GetNumberOfDigitsNotContainingOne(int digits);
    static std::string GenerateLeftString();

    void WhenCreated() override;

private:
    Routine HandleReadout();

    Ref<qvPanel> m_panel;
};
