/*
 * Fixes the frame's game time once and turns the factors of all sources into the engine's time
 * scale. CacheDeltaTimeForFrame stores the length that DeltaTime returns and drops sources that
 * are gone. Each change of a factor ends in UpdateTimeScale, which multiplies them anew and passes
 * the product through LimitTimeScale.
 */
#include "core/OrvikTime.h"

#include "core/Overlays.h"
#include "core/PeersFrame.h"
#include "engine/scene/FrameLoop.h"

// Runs parallel to m_multipliers: the same index belongs to the same source, so both must grow and
// shrink together.
std::vector<Ref<Object>> OrvikTime::m_sources;
std::vector<float> OrvikTime::m_multipliers;
int OrvikTime::s_lastScaledTimeFrameUpdate = -1;
float OrvikTime::s_scaledTimeSinceStartup = 0;
float OrvikTime::m_cachedDeltaTime = 0;

static float CutShort(float frame) { return std::min(0.1f, frame); }

void PeersFrame::Set(std::optional<float> seconds) {
    s_length = seconds;
    // Caches again at once, so the new length holds within this very frame.
    OrvikTime::CacheDeltaTimeForFrame();
}

void OrvikTime::CacheDeltaTimeForFrame() {
    // A static is initialised only once, so Forget is registered on the first call and not again
    // each frame.
    [[maybe_unused]] static const bool isForgotten = (FrameLoop::OnReset.Add<&OrvikTime::Forget>(), true);
    m_cachedDeltaTime = CutShort(PeersFrame::Length().value_or(Time::DeltaTime()));
    // Whoever is gone can't take back what he has set.
    for (auto gone = std::ranges::find(m_sources, nullptr); gone != m_sources.end();
         gone = std::ranges::find(m_sources, nullptr))
        ClearMultiplier(static_cast<Object*>(gone->Identity()));
    Overlays::LetTimeFollow();
}

// Unlike ClearAllMultipliers, this leaves the engine's time scale as it is.
void OrvikTime::Forget() {
    m_cachedDeltaTime = s_scaledTimeSinceStartup = 0;
    s_lastScaledTimeFrameUpdate = -1;
    m_sources.clear();
    m_multipliers.clear();
}

float OrvikTime::ScaledTimeSinceStartup() {
    UpdateScaledTimeSinceStartup();
    return s_scaledTimeSinceStartup;
}

void OrvikTime::UpdateScaledTimeSinceStartup() {
    // Only the first call in a frame adds its time; a frame in which nobody calls is missing from
    // the sum.
    if (s_lastScaledTimeFrameUpdate == Time::FrameCount()) return;
    s_scaledTimeSinceStartup += CutShort(Time::DeltaTime());  // also when a peer's step asks first
    s_lastScaledTimeFrameUpdate = Time::FrameCount();
}

// The reference points into the vector and holds only until a factor is added or erased, so write
// to it at once.
float& OrvikTime::MultiplierOf(Object* source) {
    // One that was destroyed in this frame may still clear its factor.
    auto found = std::ranges::find(m_sources, source, &Ref<Object>::Identity);
    if (found != m_sources.end()) return m_multipliers[found - m_sources.begin()];
    m_sources.push_back(source);
    return m_multipliers.emplace_back(1.0f);
}

void OrvikTime::RegisterTimeScaleMultiplier(float multiplier, Object* source) {
    // Multiplies what the source already has: 0.5 twice makes 0.25, where SetTimeScaleMultiplier
    // would leave 0.5.
    MultiplierOf(source) *= multiplier;
    UpdateTimeScale();
}

void OrvikTime::SetTimeScaleMultiplier(float multiplier, Object* source) {
    MultiplierOf(source) = multiplier;
    UpdateTimeScale();
}

void OrvikTime::ClearMultiplier(Object* source) {
    auto found = std::ranges::find(m_sources, source, &Ref<Object>::Identity);
    if (found != m_sources.end()) {
        // Goes first, because erasing from m_sources invalidates found, from which the index is
        // taken.
        m_multipliers.erase(m_multipliers.begin() + (found - m_sources.begin()));
        m_sources.erase(found);
    }
    UpdateTimeScale();
}

void OrvikTime::ClearAllMultipliers() {
    m_sources.clear();
    m_multipliers.clear();
    UpdateTimeScale();
}

void OrvikTime::UpdateTimeScale() {
    float scale = Overlays::StopTime() ? 0.0f : 1.0f;
    for (float multiplier : m_multipliers) scale *= multiplier;
    // Checked before the limit, since std::clamp hands NaN through. An infinite factor times 0 is
    // enough to make one.
    if (std::isnan(scale)) {
        Log::Error("TIMESCALE WAS MY NAN ALL ALONG");
        scale = 1;
    }
    Time::SetTimeScale(LimitTimeScale(scale));
}
