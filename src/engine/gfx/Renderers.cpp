/*
 * Lists the enabled renderers, sorts them by layer and tells objects when they come into view or
 * leave it. Each renderer keeps its index in s_all as m_place, so removal leaves a hole instead of
 * moving the others. The lists in s_onLayer hold such indices in rising order. UpdateVisibility
 * ends a frame: it compares those seen with those seen before, then closes the holes once there
 * are enough.
 */
#include "engine/gfx/Renderers.h"

#include "engine/gfx/Renderer.h"
#include "engine/scene/Errors.h"
#include "engine/scene/GameObject.h"

namespace {
std::vector<Renderers::Entry> s_all;
int s_holes = 0;
std::array<std::vector<int>, 32> s_onLayer;
// Known: the layers in the entries are those of their objects. Sorted: s_onLayer agrees with the
// entries.
bool s_areLayersKnown = false, s_areLayersSorted = false;
// In place of its number, for one that is switched off.
constexpr int kKeepsBounds = -1;
std::vector<Ref<Renderer>> s_seen, s_seenBefore;

int LayerOf(const GameObject* object) { return object->Layer() % static_cast<int>(s_onLayer.size()); }

// While the layers aren't sorted, they soon will be from the start.
void Enter(int layer, int place) {
    std::vector<int>& places = s_onLayer[layer];
    if (s_areLayersSorted) places.insert(std::ranges::lower_bound(places, place), place);
}
void Leave(int layer, int place) {
    std::vector<int>& places = s_onLayer[layer];
    if (s_areLayersSorted) places.erase(std::ranges::lower_bound(places, place));
}
}  // namespace

Bounds Renderers::Entry::GetBounds() {
    if (!areBoundsKnown) bounds = renderer->GetBounds();
    // Unless the renderer keeps its bounds, they are asked for anew at each call.
    areBoundsKnown = keepsBounds;
    return bounds;
}

void Renderers::Entry::Fetch() const {
    auto fetch = [](const void* memory, size_t size) {
        constexpr size_t kLine = 64;
        for (size_t i = 0; i <= size; i += kLine) __builtin_prefetch(static_cast<const char*>(memory) + i);
    };
    if (areBoundsKnown) return;
    fetch(renderer, sizeof(Renderer));
    fetch(transform, sizeof(Transform));
}

bool Renderers::IsOn(const Renderer* renderer) {
    // A renderer that is off has 0 or kKeepsBounds as its place, and 0 is also a real index. So
    // the entry itself must name the renderer.
    const size_t place = std::max(renderer->m_place, 0);
    return place < s_all.size() && s_all[place].renderer == renderer;
}

std::vector<Renderers::Entry>& Renderers::All() { return s_all; }

void Renderers::Add(Renderer* renderer) {
    // While a renderer is off, its place carries the wish to keep bounds from KeepBounds or Remove
    // to here.
    const bool keepsBounds = renderer->m_place == kKeepsBounds;
    renderer->m_place = static_cast<int>(s_all.size());
    s_all.push_back(
        {renderer, renderer->gameObject(), renderer->transform(), LayerOf(renderer->gameObject()), keepsBounds});
    Enter(s_all.back().layer, renderer->m_place);
}

void Renderers::Remove(Renderer* renderer) {
    Entry& entry = s_all[renderer->m_place];
    // The list is searched by the layer in the entry, as the object's own may have changed since.
    // This must come before the entry is emptied.
    Leave(entry.layer, renderer->m_place);
    renderer->m_place = entry.keepsBounds ? kKeepsBounds : 0;
    entry = {};
    ++s_holes;
}

std::span<const int> Renderers::OnLayer(int layer) {
    // Layers are read again only after ForgetLayers, and the lists are rebuilt only if one
    // differs. Going through s_all from the start leaves each list in rising order, on which the
    // binary searches in Enter and Leave depend.
    if (!std::exchange(s_areLayersKnown, true)) {
        for (Entry& entry : s_all) {
            if (!entry.renderer || entry.layer == LayerOf(entry.object)) continue;
            entry.layer = LayerOf(entry.object);
            s_areLayersSorted = false;
        }
    }
    if (!std::exchange(s_areLayersSorted, true)) {
        for (std::vector<int>& places : s_onLayer) places.clear();
        for (size_t i = 0; i < s_all.size(); ++i)
            if (s_all[i].renderer) s_onLayer[s_all[i].layer].push_back(static_cast<int>(i));
    }
    return s_onLayer[layer];
}

void Renderers::NoteLayer(const GameObject* object) {
    for (const Ref<Component>& component : object->Components()) {
        const auto* renderer = As<Renderer>(component.Get());
        if (!renderer || !IsOn(renderer)) continue;
        Entry& entry = s_all[renderer->m_place];
        Leave(entry.layer, renderer->m_place);
        entry.layer = LayerOf(object);
        Enter(entry.layer, renderer->m_place);
    }
}

void Renderers::ForgetLayers() { s_areLayersKnown = false; }

void Renderers::KeepBounds(Renderer* renderer) {
    if (!IsOn(renderer)) {
        renderer->m_place = kKeepsBounds;
        return;
    }
    s_all[renderer->m_place].keepsBounds = true;
    s_all[renderer->m_place].areBoundsKnown = false;
}

void Renderers::NoteSeen(Renderer* renderer) {
    // Several cameras may see the same renderer in a frame; it is listed once.
    if (renderer->m_isSeen) return;
    renderer->m_isSeen = true;
    s_seen.push_back(renderer);
}

void Renderers::UpdateVisibility() {
    auto tell = [](Renderer* renderer, bool isVisible) {
        renderer->m_isVisible = isVisible;
        const auto& components = renderer->gameObject()->Components();
        // Counted by index, with the size read anew each round, because a callback may add or
        // remove components.
        for (size_t i = 0; i < components.size(); ++i) {
            Component* component = components[i];
            if (component) GuardCallback([&] { isVisible ? component->WhenSeen() : component->WhenUnseen(); });
        }
    };
    std::vector<Ref<Renderer>> seen;
    // Taken out first, so that what callbacks cause to be seen is noted in a fresh list.
    seen.swap(s_seen);
    s_seen.reserve(seen.size());
    for (Renderer* renderer : s_seenBefore)
        if (renderer && !renderer->m_isSeen) tell(renderer, false);
    // The loop above needs the marks of this frame; left standing, they would make NoteSeen skip
    // these renderers in the next.
    for (const Ref<Renderer>& renderer : seen) renderer->m_isSeen = false;
    for (Renderer* renderer : seen)
        if (renderer && !renderer->m_isVisible) tell(renderer, true);
    s_seenBefore = std::move(seen);

    // Each camera walks over the holes, in every frame.
    constexpr int kWorthwhile = 16;
    // Of 100 entries, 6 holes are left (96 is below 100), and 7 are closed.
    if (s_holes * kWorthwhile < static_cast<int>(s_all.size())) return;
    std::erase_if(s_all, [](const Entry& entry) { return !entry.renderer; });
    for (size_t i = 0; i < s_all.size(); ++i) s_all[i].renderer->m_place = static_cast<int>(i);
    s_holes = 0;
    // The lists still hold the old indices, so the next OnLayer rebuilds them.
    s_areLayersSorted = false;
}
