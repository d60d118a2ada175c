/*
 * Flies a casing in screen space, where y stands for both place and height. Trigger sets the
 * velocity and how far it may drop; EachFrame then moves it under gravity until it is low enough
 * over a passable cell, where Settle ends the flight. ApplyVelocity works apart from this and
 * pushes the casing along the floor in a routine of its own.
 */
#include "world/debris/ShellCasing.h"

#include "core/OrvikTime.h"
#include "core/UsualFrames.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "player/PlayerController.h"
#include "render/DepthLookupManager.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "world/breakables/MinorBreakable.h"

CLASS(ShellCasing, Component, startPosition, heightVariance, amountToFall, angularVelocity, pushStrengthMultiplier,
      usesCustomTargetHeight, customTargetHeight, overallMultiplier, usesCustomVelocity, customVelocity,
      audioEventName);

void ShellCasing::Trigger() {
    startPosition = transform()->Position();
    const PlayerController* player = GameManager::Instance()->GetPlayerClosestToPoint(startPosition);  // who shoots
    float targetHeight = usesCustomTargetHeight ? customTargetHeight
                         : player               ? player->transform()->Position().y
                                                : startPosition.y;
    if (usesCustomVelocity) {
        m_velocity = customVelocity;
    } else {
        float up = Random::Value(), back = Random::Value();
        // It flies to the side opposite the one that the transform's right points to, at 2.25 to
        // 3.75 across and 1 to 2.5 up.
        m_velocity = {-1.5f * Mathf::Sign(transform()->Right().x) * (1.5f + back), 1 + 1.5f * up};
    }
    // The random part lets casings come to rest at different heights. From y 5 with a target of
    // 4.2 and a random 0.2 the drop is 1, so it settles at y 4 or below.
    amountToFall = startPosition.y - targetHeight + Random::Value() * heightVariance;
    m_hasBeenAboveTarget |= amountToFall > 0;
    if (auto* sprite = GetComponent<spkBaseSprite>()) sprite->automaticallyManagesDepth = false;
    if (auto* renderer = GetComponent<Renderer>()) DepthLookupManager::ProcessRenderer(renderer);
    m_isDone = false;
    m_hasBeenTriggered = true;
}

void ShellCasing::EachFrame() {
    if (!m_hasBeenTriggered || m_isDone || GameManager::Instance()->IsLoadingLevel()) return;
    Transform* place = transform();
    const CellData* cell = GetCell(place->Position());
    // Off the map the casing just stops, with neither sound nor breaking.
    if (!cell) {
        m_isDone = true;
        return;
    }
    if (cell->type == CellType::WALL) m_velocity.x = -m_velocity.x;
    // A casing that starts below its target would count as landed at once. It has to be on its way
    // down before it may settle.
    m_hasBeenAboveTarget |= m_velocity.y < 0;

    bool isAboveTarget = place->Position().y > startPosition.y - amountToFall;
    // Over an impassable cell it goes on falling, even below its target.
    if (m_hasBeenAboveTarget && !isAboveTarget && cell->IsPassable()) return Settle();
    // The multiplier scales movement, turning and gravity alike, so it changes the pace of the
    // flight and not its path.
    float dt = OrvikTime::DeltaTime() * overallMultiplier;
    place->SetPositionAndRotation(place->Position() + m_velocity * dt,
                                  Quaternion::AroundZ(angularVelocity * dt) * place->Rotation());
    m_velocity.y -= 10 * dt;
}

void ShellCasing::Settle() {
    m_isDone = true;
    if (!audioEventName.empty()) Audio::Post(audioEventName, gameObject());
    if (auto* breakable = GetComponent<MinorBreakable>()) breakable->Break(Random::InsideUnitCircle());
}

// Each call starts its own slide, so pushes that overlap add up.
void ShellCasing::ApplyVelocity(Vector2 vel) { StartRoutine(Slide(vel * pushStrengthMultiplier)); }

Routine ShellCasing::Slide(Vector2 push) {
    auto isFree = [](Vector2 point) {
        const CellData* cell = GetCell(point);
        return cell && cell->IsPassable();
    };
    while (push != Vector2::Zero()) {
        push *= UsualFrames::Left(0.97f);
        // Cuts the tail off so that the loop can end.
        if (push.Magnitude() < 0.025f) push = {};
        Vector2 place = transform()->Position(), step = push * OrvikTime::DeltaTime();
        // Each axis is tested alone, so a casing that meets a wall at a slant loses one part of
        // its push and slides on along the wall.
        if (!isFree(place + Vector2(step.x, 0))) push.x = 0;
        if (!isFree(place + Vector2(0, step.y))) push.y = 0;
        // Can't reuse the step from above, which still holds the part that was blocked.
        transform()->SetPosition(transform()->Position() + push * OrvikTime::DeltaTime());
        co_await NextFrame();
    }
}
