#pragma once
#include "engine/Core.h"

class Pressable;
enum class KeyCode : int;

// Turns the players' menu actions into keys for the focused control below its object: one key a frame.
class CtrlwiseInputAdapter : public Component {
public:
    // Every device that is connected drives the menus.
    static inline bool CurrentlyUsingAllDevices = false;

    // For this frame and the next few.
    static bool SkipInputForRestOfFrame() { return s_framesToSkip > 0; }
    static void SetSkipInputForRestOfFrame(bool value) { s_framesToSkip = value ? std::max(s_framesToSkip, 5) : 0; }

    void EachFrame() override;
    void WhenEnabled() override { m_lastWithoutFocus = Time::UnscaledTime(); }
    void EachFrameLate() override { s_framesToSkip = std::max(0, s_framesToSkip - 1); }

private:
    void DeliverActions(int playerId);
    void DeliverDevices();
    bool HasFocus() const;
    void Deliver(const Pressable& control, bool repeats, KeyCode key);

    static inline int s_framesToSkip = 0;
    bool m_hasDelivered = false;
    float m_lastWithoutFocus = 0;
};
