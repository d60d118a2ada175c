/*
 * Two readouts for developers, each written to a qvLabel on its own object. The memory one samples
 * the heap in each frame while ShowGcData is on and takes a drop in size for a collection: growth
 * between drops gives the rate, and a drop gives new limits, times and counts. The other counts
 * frames over half a second and shows their mean rate.
 */
#include "ui/HUDGC.h"

#include "core/OrvikMathCollege.h"
#include "engine/math/Mathf.h"
#include "engine/platform/SystemInfo.h"
#include "guikit/qvLabel.h"
#include "run/GameManager.h"
#include "run/OrvikMemory.h"

CLASS(HUDGC, Component);

static int s_fallCount = 0;

void HUDGC::WhenStarted() { m_label = GetComponent<qvLabel>(); }

void HUDGC::EachFrame() {
    m_label->SetIsVisible(ShowGcData);
    if (ShowGcData) {
        // Sets the last size to the present one, so what was used while the display was off does
        // not count as the growth of one frame.
        if (!m_showGcBarLastFrame) BeginRange();
        const size_t used = SystemInfo::UsedHeapSize();
        const auto now = static_cast<float>(Time::SecondsSinceStart());
        const float duration = now - m_lastFrameTime;
        // The sizes are unsigned; as floats their difference can fall below zero.
        const float grown = static_cast<float>(used) - static_cast<float>(m_lastFrameMemSize);
        if (grown < 0) {
            m_cachedMemMin = used;
            NoteFall(now, duration);
        } else if (grown > 0 && duration > 0) {
            m_avgMemDelta = OrvikMathCollege::MovingAverage(m_avgMemDelta, grown / duration, 90);
        }
        m_lastFrameMemSize = used;
        m_lastFrameTime = now;
        ShowText(now);
    }
    m_showGcBarLastFrame = ShowGcData;
}

void HUDGC::BeginRange() {
    m_cachedMemMin = m_lastFrameMemSize = SystemInfo::UsedHeapSize();
    m_cachedMemMax = SystemInfo::HeapSize();
}

void HUDGC::NoteFall(float now, float duration) {
    constexpr float kSamples = 5;
    if (now - OrvikMemory::LastGcTime > duration) {  // else it was on purpose
        ++s_fallCount;
        // Still the size before the drop, as EachFrame stores the new one after this call. After a
        // fall from 300 to 200 MB the share starts at 0% and reaches 100% at 300 MB again.
        m_cachedMemMax = m_lastFrameMemSize;
        m_lastGcDuration = duration;
        m_avgDuration = OrvikMathCollege::MovingAverage(m_avgDuration, duration, kSamples);
        // The first fall has none before it to measure from.
        if (m_lastGcTime > 0)
            m_avgFrequency = OrvikMathCollege::MovingAverage(m_avgFrequency, now - m_lastGcTime, kSamples);
    }
    m_lastGcTime = now;
    m_avgMemDelta = 0;
}

void HUDGC::ShowText(float now) {
    constexpr float kMegabyte = 1 << 20, kKilobyte = 1 << 10;
    const auto least = static_cast<float>(m_cachedMemMin), most = static_cast<float>(m_cachedMemMax),
               used = static_cast<float>(m_lastFrameMemSize);
    // The figure for a frame assumes 60 frames a second: 6 MB a second give 102.40 kB.
    m_label->SetText(
        Format("Memory Use: {0:06.3f}%\n"
               " - {1:.2f} MB / {2:.2f} MB\n"
               " - {3:+.2f} MB/sec\n"
               " - {4:+.2f} kB/frame\n"
               "Last GC Duration: {5:05.2f} ms\n"
               "Time Since Last GC:  {6:04.1f} sec\n"
               "Avg Duration: {7:05.2f} ms\n"
               "Avg Time Between: {8:04.1f} sec\n"
               "Total Collections: {9}\n",
               Mathf::InverseLerp(least, most, used) * 100, used / kMegabyte, most / kMegabyte,
               m_avgMemDelta / kMegabyte, m_avgMemDelta / 60 / kKilobyte, m_lastGcDuration * 1000, now - m_lastGcTime,
               m_avgDuration * 1000, m_avgFrequency, s_fallCount));
}

// Tells developers how fast the game runs.
class HUDFPS : public Component {
public:
    // In seconds; WhenStarted sets it to 0.5.
    float updateInterval = 10;

    void WhenStarted() override {
        updateInterval = timeleft = 0.5f;
        m_label = GetComponent<qvLabel>();
        if (m_label) return;
        Log::Warning("FramesPerSecond needs a qvLabel component!");
        SetEnabled(false);
    }

    void EachFrame() override {
        if (!m_label->IsVisible()) return;
        timeleft -= GameManager::INVARIANT_DELTA_TIME;
        accum += GameManager::INVARIANT_DELTA_TIME;
        ++frames;
        if (timeleft > 0 || accum <= 0) return;
        // 30 frames in 0.5 seconds make 60 FPS, shown in green. The check above keeps accum from
        // being zero here.
        const float rate = static_cast<float>(frames) / accum;
        m_label->SetText(Format("{0:.2f} FPS", rate));
        m_label->SetColor(rate < 10 ? Color::Red() : rate < 30 ? Color::Yellow() : Color::Green());
        accum = 0;
        frames = 0;
        timeleft = updateInterval;
    }

private:
    Ref<qvLabel> m_label;
    float accum = 0;
    int frames = 0;
    float timeleft = 0;
};
CLASS(HUDFPS, Component, updateInterval);
