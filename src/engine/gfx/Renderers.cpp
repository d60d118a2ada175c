#include "engine/gfx/Renderers.h"

#include "engine/gfx/Renderer.h"
#include "engine/scene/Errors.h"
#include "engine/scene/GameObject.h"

namespace {
std::vector<Renderers::Entry> s_all;
int s_holes = 0;
std::vector<Ref<Renderer>> s_seen, s_seenBefore;
}  // namespace

const std::vector<Renderers::Entry>& Renderers::All() { return s_all; }

void Renderers::Add(Renderer* renderer) {
    renderer->m_place = static_cast<int>(s_all.size());
    s_all.push_back({renderer, renderer->gameObject()});
}

void Renderers::Remove(Renderer* renderer) {
    s_all[renderer->m_place] = {};
    ++s_holes;
}

void Renderers::NoteSeen(Renderer* renderer) {
    if (renderer->m_isSeen) return;
    renderer->m_isSeen = true;
    s_seen.push_back(renderer);
}

void Renderers::UpdateVisibility() {
    auto tell = [](Renderer* renderer, bool isVisible) {
        renderer->m_isVisible = isVisible;
        const auto& components = renderer->gameObject()->Components();
        for (size_t i = 0; i < components.size(); ++i) {
            Component* component = components[i];
            if (component) GuardCallback([&] { isVisible ? component->WhenSeen() : component->WhenUnseen(); });
        }
    };
    std::vector<Ref<Renderer>> seen;
    seen.swap(s_seen);
    for (Renderer* renderer : s_seenBefore)
        if (renderer && !renderer->m_isSeen) tell(renderer, false);
    for (const Ref<Renderer>& renderer : seen) renderer->m_isSeen = false;
    for (Renderer* renderer : seen)
        if (renderer && !renderer->m_isVisible) tell(renderer, true);
    s_seenBefore = std::move(seen);

    // Each camera walks over the holes, in every frame.
    constexpr int kWorthwhile = 16;
    if (s_holes * kWorthwhile < static_cast<int>(s_all.size())) return;
    std::erase_if(s_all, [](const Entry& entry) { return !entry.renderer; });
    for (size_t i = 0; i < s_all.size(); ++i) s_all[i].renderer->m_place = static_cast<int>(i);
    s_holes = 0;
}
