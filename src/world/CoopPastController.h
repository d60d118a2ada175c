#pragma once
#include "engine/Core.h"

// The past of the second player's character. Both peers wait for each other.
class CoopPastController : public Component {
public:
    void TalkCompletedSync() { m_isTalkCompletedThere = true; }
    void OutroCompletedSync() { m_isOutroCompletedThere = true; }

private:
    bool m_isTalkCompletedThere = false;
    bool m_isOutroCompletedThere = false;
};
