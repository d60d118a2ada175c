#pragma once
#include <vector>

class Renderer;

// All renderers that are switched on.
struct Renderers {
    // In the order in which they were switched on; holes are null.
    static const std::vector<Renderer*>& All();
    static void Add(Renderer* renderer);
    static void Remove(Renderer* renderer);

    static void NoteSeen(Renderer* renderer);
    // Ends the frame's drawing: tells the objects whose visibility has changed.
    static void UpdateVisibility();
};
