#pragma once
#include "engine/Core.h"

class qvLabel;

// What the robot sees when it looks at its enemy.
class TerminatorPanelController : public Component {
public:
    Ref<qvLabel> leftLabel;
    Ref<qvLabel> rightLabel;
    Ref<qvLabel> bottomLabel;
    float HangTime = 3;

    bool IsActive = false;  // until the text has been read
    void Trigger();
};
