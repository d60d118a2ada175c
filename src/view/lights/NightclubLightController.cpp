/*
 * Moves a light's parent from one random spot of a room to the next and changes its tint at a
 * fixed period. The lights share a static list of positions, in which each owns one slot and
 * enters its target before it sets out, so that others keep away from it. Register must finish
 * first, since it finds the room, the colours and the slot; EachFrame waits for m_light, which is
 * set last.
 */
#include "view/lights/NightclubLightController.h"

#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "run/GameManager.h"
#include "view/lights/SceneLightManager.h"
#include "view/lights/ShadowSystem.h"

CLASS(NightclubLightController, Component, LightChangePeriod, MotionMaxSpeed, ValidMotionRect);

constexpr float kMinDistance = 3;  // between the targets of two lights
constexpr int kMaxDraws = 100;     // then the last one will do

// The dance goes on while a boss is introduced, though the game stands still.
static float DanceDeltaTime() { return GameManager::IsBossIntro ? Time::UnscaledDeltaTime() : OrvikTime::DeltaTime(); }

Routine NightclubLightController::Register() {
    // The list outlives a scene, being static. Lights that start together all clear it before the
    // wait, and add themselves only after it.
    m_registeredPositions.clear();
    co_await NextFrame();  // until all lights have done so
    Transform* parent = transform()->Parent();
    m_parentRoom = GetAbsoluteRoom(transform()->Position());
    m_colors = GetComponent<SceneLightManager>();
    m_positionIndex = m_registeredPositions.size();
    m_registeredPositions.push_back(parent->Position());
    m_light = GetComponent<ShadowSystem>();
}

void NightclubLightController::EachFrame() {
    if (!m_light || !m_colors) return;
    m_elapsed += DanceDeltaTime();
    if (m_elapsed > LightChangePeriod) {
        // Subtracting the period instead of setting zero keeps the surplus, so the changes don't
        // drift later: 1.02 leaves 0.02.
        m_elapsed -= LightChangePeriod;
        const std::vector<Color>& colors = m_colors->validColors;
        m_light->renderer()->OwnMaterial()->SetColor("_TintColor",
                                                     colors[Random::Range(0, static_cast<int>(colors.size()))]);
    }
    if (!m_inMotion) StartRoutine(Move());
}

Vector2 NightclubLightController::ChooseTarget() const {
    Vector2 target;
    for (int i = 0; i < kMaxDraws; ++i) {
        target = m_parentRoom->area->basePosition.ToVector2(Random::Range(ValidMotionRect.x, ValidMotionRect.XMax()),
                                                            Random::Range(ValidMotionRect.y, ValidMotionRect.YMax()));
        auto isFar = [target](Vector2 other) { return Vector2::Distance(target, other) >= kMinDistance; };
        // The light's own slot is checked too, so an accepted target also lies at least 3 units
        // from where it stands now.
        if (std::ranges::all_of(m_registeredPositions, isFar)) break;
    }
    return target;
}

Routine NightclubLightController::Move() {
    m_inMotion = true;
    Transform* parent = transform()->Parent();
    Vector2 start = parent->Position(), target = ChooseTarget();
    // Entered before the movement begins, so a light that chooses during the journey already
    // avoids this place.
    m_registeredPositions[m_positionIndex] = target;
    // At speed 5 a way of 10 units takes 2 seconds; SmoothStep below only spreads the pace within
    // that time.
    float duration = Vector2::Distance(start, target) / MotionMaxSpeed;
    co_await Over(duration, &DanceDeltaTime, [&](float part) {
        Vector2 position = Vector2::Lerp(start, target, Mathf::SmoothStep(0, 1, part));
        // Depth follows y, so z is set along with it.
        parent->SetPosition({position.x, position.y, position.y});
    });
    // m_inMotion stays true during the rest, which keeps EachFrame from starting another move.
    co_await Seconds(Random::Range(0.5f, 3.0f));
    m_inMotion = false;
}
