#pragma once
#include "engine/scene/Scene.h"

// All components of a kind, sleeping ones included. The floor is searched once a second, since few things come later.
template <class Thing>
class PlaytestFinder {
public:
    const std::vector<Ref<Thing>>& All() {
        constexpr int kPause = 60;
        if (Time::FrameCount() < m_nextSearch) return m_found;
        m_nextSearch = Time::FrameCount() + kPause;
        const std::vector<Thing*> found = FindAll<Thing>(true);
        m_found.assign(found.begin(), found.end());
        return m_found;
    }

private:
    std::vector<Ref<Thing>> m_found;  // some may be gone
    int m_nextSearch = 0;
};
