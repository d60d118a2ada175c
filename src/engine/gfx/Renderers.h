#pragma once
#include <vector>

class GameObject;
class Renderer;

// All renderers that are switched on.
struct Renderers {
    struct Entry {
        Renderer* renderer;        // null for one that has gone
        const GameObject* object;  // its own, whose layer every camera asks for
    };
    // In the order in which they were switched on.
    static const std::vector<Entry>& All();
    static void Add(Renderer* renderer);
    static void Remove(Renderer* renderer);

    static void NoteSeen(Renderer* renderer);
    // Ends the frame's drawing: tells the objects whose visibility has changed.
    static void UpdateVisibility();
};
