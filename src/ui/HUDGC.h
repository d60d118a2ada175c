#pragma once
#include "engine/Core.h"

class qvLabel;

// Tells developers how much memory the game uses, and how often it gives some back.
class HUDGC : public Component {
public:
    static inline bool ShowGcData = false;

    void WhenStarted() override;
    void EachFrame() override;

private:
    void BeginRange();
    void NoteFall(float now, float duration);
    void ShowText(float now);

    Ref<qvLabel> m_label;
    // In bytes; the least and the most since the last fall.
    size_t m_cachedMemMin = 0, m_cachedMemMax = 0, m_lastFrameMemSize = 0;
    bool m_showGcBarLastFrame = false;
    // Averages in seconds, and bytes a second.
    float m_avgDuration = 0, m_avgFrequency = 0, m_avgMemDelta = 0;
    float m_lastGcTime = 0, m_lastGcDuration = 0, m_lastFrameTime = 0;
};
