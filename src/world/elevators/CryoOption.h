#pragma once
#include "engine/fsm/ScriptValue.h"

class TalkDoerLite;
class spkSpriteAnimator;

// The button beside a way out by which players choose to save the run there and leave. Its state machine knows from two
// variables which of the two ways is open.
class CryoOption {
public:
    void Connect(TalkDoerLite& button);
    // Nobody can go this way.
    static void Remove(TalkDoerLite& button);
    bool IsConnected() const { return m_isCryo && m_isNormal; }

    bool IsChosen() const { return m_isCryo && m_isCryo->value; }
    void Show(bool isCryo, bool isNormal);
    // The animator shows the way to another car; it may be null.
    void Choose(bool isCryo, spkSpriteAnimator* animator, const std::string& clip);

private:
    Ref<BoolVariable> m_isCryo, m_isNormal;
};
