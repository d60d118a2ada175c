#pragma once
#include "core/OrvikBehaviour.h"

class RoomHandler;
enum class RoomHandlerVisibilityStatus : int;

// Shows an object while players can see its room.
class ObjectVisibilityManager : public OrvikBehaviour {
public:
    bool SuppressPlayerEnteredRoom = false;  // stays hidden when players come in
    Event<void()> OnToggleRenderers;

    void Initialize(RoomHandler* room, bool allowEngagement = false);
    // Enemies may begin to fight when they are seen, if allowed.
    void ChangeToVisibility(RoomHandlerVisibilityStatus status, bool allowEngagement = true);
    // After parts of the object were added or removed.
    void ResetRenderersList();
    // Renderers that others switch on and off.
    void AddIgnoredRenderer(Renderer* renderer);
    void RemoveIgnoredRenderer(Renderer* renderer);
};
