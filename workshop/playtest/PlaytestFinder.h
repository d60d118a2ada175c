/*
 * Keeps a list of components for each kind and fills all the lists in one walk through the loaded
 * scenes. All starts that walk when the last one is 60 frames old, whichever kind is asked for,
 * and otherwise hands out what was found before.
 */
#pragma once
#include <tuple>

#include "engine/scene/Scene.h"
#include "playtest/PlaytestClock.h"

// All components of some kinds, sleeping ones included. The floor is searched once a second, since few things come
// later.
template <class... Things>
class PlaytestFinder {
public:
    // The list changes under its holder at the next search, and its entries have to be checked
    // before use.
    template <class Thing = std::tuple_element_t<0, std::tuple<Things...>>>
    const std::vector<Ref<Thing>>& All() {
        constexpr int kPause = 60;
        if (PlaytestClock::Now() >= m_nextSearch) {
            m_nextSearch = PlaytestClock::Now() + kPause;
            (Found<Things>().clear(), ...);
            for (const Scene* scene : Scenes::Loaded())
                for (const Transform* root : scene->Roots()) Search(*root);
        }
        return Found<Thing>();
    }

private:
    template <class Thing>
    std::vector<Ref<Thing>>& Found() {
        // Looked up by type, so no kind may be named twice.
        return std::get<std::vector<Ref<Thing>>>(m_found);
    }
    template <class Thing>
    void Take(Component* component) {
        // A component that fits several kinds lands in each of their lists.
        if (Thing* thing = As<Thing>(component)) Found<Thing>().push_back(thing);
    }
    void Search(const Transform& place) {
        for (const Ref<Component>& component : place.gameObject()->Components())
            (Take<Things>(component.operator->()), ...);
        for (const Transform* child : place.Children()) Search(*child);
    }

    std::tuple<std::vector<Ref<Things>>...> m_found;  // some may be gone
    int m_nextSearch = 0;
};
