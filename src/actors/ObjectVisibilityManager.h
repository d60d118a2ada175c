#pragma once
#include "core/OrvikBehaviour.h"

class Light;
class RoomHandler;
enum class RoomHandlerVisibilityStatus : int;

// Shows an object while players can see its room, and lets its lights burn while they are in it.
class ObjectVisibilityManager : public OrvikBehaviour {
public:
    bool SuppressPlayerEnteredRoom = false;  // stays hidden when players come in
    Event<void()> OnToggleRenderers;

    void Initialize(RoomHandler* room, bool allowEngagement = false);
    // Enemies may begin to fight when they are seen, if allowed.
    void ChangeToVisibility(RoomHandlerVisibilityStatus status, bool allowEngagement = true);
    Routine DelayedBecameVisible(float delay);
    // After parts of the object were added or removed.
    void ResetRenderersList() { m_renderers.clear(); }
    // Renderers that others switch on and off.
    void AddIgnoredRenderer(Renderer* renderer);
    void RemoveIgnoredRenderer(Renderer* renderer);

    void WhenStarted() override;
    void WhenDisabled() override;
    void WhenDestroyed() override;

private:
    void HandleBecameVisible(float delay);
    void HandleBecameInvisible();
    void CollectRenderers();
    void Toggle(Component* component, bool isVisible, bool allowEngagement);
    bool IsIgnored(const Component* component) const;
    bool LetsLightsBurn() const;
    Routine FadeLight(Ref<Light> light);

    Ref<RoomHandler> m_parentRoom;
    RoomHandlerVisibilityStatus m_currentVisibility{};
    bool m_initialized = false;
    std::vector<Ref<Component>> m_renderers;  // and whatever else is shown and hidden
    std::vector<Ref<Renderer>> m_ignoredRenderers;
    Ref<Light> m_fadingLight;
    float m_fullIntensity = 0;  // of that one
};
