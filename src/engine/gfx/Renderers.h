#pragma once
#include <span>
#include <vector>

#include "engine/math/Bounds.h"

class GameObject;
class Renderer;
class Transform;

// All renderers that are switched on.
struct Renderers {
    struct Entry {
        Renderer* renderer;        // null for one that has gone
        const GameObject* object;  // its own
        const Transform* transform;
        int layer;
        bool keepsBounds = false;
        bool areBoundsKnown = false;
        Bounds bounds;

        Bounds GetBounds();
        // Has the memory that GetBounds will need brought near.
        void Fetch() const;
    };
    // In the order in which they were switched on.
    static std::vector<Entry>& All();
    static void Add(Renderer* renderer);
    static void Remove(Renderer* renderer);

    // Where those on a layer stand among all. Several cameras look at their layers in each frame, so these are only
    // found out anew when something may have changed: that of one object, or of any.
    static std::span<const int> OnLayer(int layer);
    static void NoteLayer(const GameObject* object);
    static void ForgetLayers();

    // For what seldom moves or changes: spares cameras the asking for its bounds. To be called again whenever it has.
    static void KeepBounds(Renderer* renderer);

    static void NoteSeen(Renderer* renderer);
    // Ends the frame's drawing: tells the objects whose visibility has changed.
    static void UpdateVisibility();

private:
    static bool IsOn(const Renderer* renderer);
};
