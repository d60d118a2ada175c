#pragma once
#include "engine/Core.h"

// Shows the controls until a button is pressed.
class TempControlsController : public Component {
public:
    bool CanClose() const { return m_elapsed > 0; }

    void WhenCreated() override;
    void EachFrame() override;

private:
    float m_elapsed = 0;  // real seconds
};
