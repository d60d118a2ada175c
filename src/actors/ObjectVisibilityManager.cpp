/*
 * Switches an object's renderers, AIActor components and lights on and off as its room comes into
 * view or is left. Once tied to a room, by a caller or else in WhenStarted, it listens to two
 * events of that room, and ChangeToVisibility hands the components one by one to Toggle. Lights
 * follow a stricter rule than the rest: VISITED keeps the object shown but puts its lights out,
 * and they fade in turn. The component list is gathered at the first change and again after
 * ResetRenderersList.
 */
#include "actors/ObjectVisibilityManager.h"

#include "actors/AIActor.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Light.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/ParticleSystemRenderer.h"
#include "run/GameManager.h"

CLASS(ObjectVisibilityManager, OrvikBehaviour, SuppressPlayerEnteredRoom);
ObjectVisibilityManager* OrvikBehaviour::visibilityManager() const { return Sibling(&OrvikCache::visibilityManager); }

using Visibility = RoomHandlerVisibilityStatus;

void ObjectVisibilityManager::WhenStarted() {
    // An object that was given its room earlier must not be set up again from its position.
    if (m_initialized) return;
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    IntVector2 cell = IntXY(transform()->Position(), VectorConversions::Round);
    Initialize(dungeon && dungeon->data ? dungeon->data->GetAbsoluteRoomFromPosition(cell) : nullptr);
}

void ObjectVisibilityManager::Initialize(RoomHandler* room, bool allowEngagement) {
    // Without a room nothing is subscribed and m_initialized stays false.
    if (!room || IsDestroyed()) return Log::Warning("Failing to initialize OVM!");
    m_initialized = true;
    m_parentRoom = room;
    room->BecameVisible.Add<&ObjectVisibilityManager::HandleBecameVisible>(this);
    room->BecameInvisible.Add<&ObjectVisibilityManager::HandleBecameInvisible>(this);
    ChangeToVisibility(room->visibility(), allowEngagement);
}

// Lights don't fade where nobody is, as after a teleport.
void ObjectVisibilityManager::WhenDisabled() {
    // A fade cut off here would leave the light half dim, and the next fade would take that value
    // for the full one. Clearing m_fadingLight gives up the turn that FadeLight waits for.
    if (m_fadingLight) m_fadingLight->intensity = m_fullIntensity;
    m_fadingLight = nullptr;
    for (Component* component : m_renderers)
        if (auto* light = As<Light>(component)) light->SetEnabled(LetsLightsBurn());
}

void ObjectVisibilityManager::WhenDestroyed() {
    if (m_parentRoom) {
        m_parentRoom->BecameVisible.Remove<&ObjectVisibilityManager::HandleBecameVisible>(this);
        m_parentRoom->BecameInvisible.Remove<&ObjectVisibilityManager::HandleBecameInvisible>(this);
    }
    OrvikBehaviour::WhenDestroyed();
}

void ObjectVisibilityManager::HandleBecameVisible(float) {
    if (!SuppressPlayerEnteredRoom) ChangeToVisibility(Visibility::CURRENT);
}

// VISITED still counts as visible in ChangeToVisibility, so only the lights go out when the room
// is left.
void ObjectVisibilityManager::HandleBecameInvisible() { ChangeToVisibility(Visibility::VISITED); }

// Does not ask SuppressPlayerEnteredRoom, so it also shows objects that stay hidden when players
// come in.
Routine ObjectVisibilityManager::DelayedBecameVisible(float delay) {
    co_await Seconds(delay);
    ChangeToVisibility(Visibility::CURRENT);
}

void ObjectVisibilityManager::CollectRenderers() {
    auto add = [&]<class T>(const std::vector<T*>& found) {
        m_renderers.insert(m_renderers.end(), found.begin(), found.end());
    };
    add(gameObject()->GetComponentsInChildren<ParticleSystem>());
    add(gameObject()->GetComponentsInChildren<AIActor>());
    add(gameObject()->GetComponentsInChildren<MeshRenderer>());
    add(gameObject()->GetComponentsInChildren<Light>());
}

bool ObjectVisibilityManager::LetsLightsBurn() const { return m_currentVisibility == Visibility::CURRENT; }

void ObjectVisibilityManager::ChangeToVisibility(Visibility status, bool allowEngagement) {
    if (m_renderers.empty()) CollectRenderers();
    // With nothing to toggle, the status is not recorded and OnToggleRenderers is not raised.
    if (m_renderers.empty()) return;
    // Must be set before the loop, since Toggle and FadeLight read it through LetsLightsBurn.
    m_currentVisibility = status;
    bool isVisible = status == Visibility::VISITED || status == Visibility::CURRENT;
    // Loops over a copy, so that a call of ResetRenderersList in the meantime cannot invalidate
    // the iteration.
    for (Component* component : std::vector(m_renderers))
        if (component) Toggle(component, isVisible, allowEngagement);
    if (AIShooter* shooter = aiShooter()) {
        shooter->UpdateGunRenderers();
        shooter->UpdateHandRenderers();
    }
    OnToggleRenderers();
}

void ObjectVisibilityManager::Toggle(Component* component, bool isVisible, bool allowEngagement) {
    if (auto* light = As<Light>(component)) {
        // Lights leave the method here, so the ignore list has no effect on them.
        if (gameObject()->IsActive() && light->IsEnabled() != LetsLightsBurn()) StartRoutine(FadeLight(light));
        return;
    }
    // The list holds the particle system, but what is switched, and compared with the ignored
    // renderers, is its renderer.
    if (As<ParticleSystem>(component)) component = component->GetComponent<ParticleSystemRenderer>();
    if (!component || IsIgnored(component)) return;
    component->SetEnabled(isVisible);
    auto* actor = As<AIActor>(component);
    if (!actor || !isVisible || !allowEngagement || !gameObject()->IsActive()) return;
    // Bosses are left out: being seen does not mark them as engaged.
    if (!actor->healthHaver() || !actor->healthHaver()->IsBoss()) actor->SetHasBeenEngaged(true);
}

// One light after the other.
Routine ObjectVisibilityManager::FadeLight(Ref<Light> light) {
    constexpr float kDuration = 0.5f;
    while (m_fadingLight) co_await NextFrame();
    // Read after the wait, because the room may have been entered or left while another light was
    // fading.
    const bool isOn = LetsLightsBurn();
    if (!light || light->IsEnabled() == isOn) co_return;
    m_fadingLight = light;
    const float intensity = m_fullIntensity = light->intensity;
    light->intensity = isOn ? 0 : intensity;
    light->SetEnabled(true);
    co_await Over(kDuration, [&](float part) {
        if (!light) return false;
        // The square makes the change start slowly. With a full intensity of 2 and part 0.5, share
        // is 0.25: a light going on stands at 0.5, one going out at 1.5.
        float share = part * part;
        light->intensity = intensity * (isOn ? share : 1 - share);
        return true;
    });
    if (light) {
        // The full value goes back even onto a light that is switched off, because the next fade
        // reads its target from there.
        light->intensity = intensity;
        light->SetEnabled(isOn);
    }
    m_fadingLight = nullptr;
}

bool ObjectVisibilityManager::IsIgnored(const Component* component) const {
    return std::ranges::any_of(m_ignoredRenderers, [&](const Renderer* ignored) { return ignored == component; });
}

void ObjectVisibilityManager::AddIgnoredRenderer(Renderer* renderer) {
    if (!IsIgnored(renderer)) m_ignoredRenderers.emplace_back(renderer);
}

// Switches nothing itself; the renderer follows the room again from the next change of visibility.
void ObjectVisibilityManager::RemoveIgnoredRenderer(Renderer* renderer) { std::erase(m_ignoredRenderers, renderer); }
