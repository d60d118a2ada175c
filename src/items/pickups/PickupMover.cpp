/*
 * Steers an item towards the nearest player who plays on this machine. Each frame counts the path
 * timer down, tests the distance, and then either moves or rests; moving needs both m_shouldPath
 * and m_radiusValid. MoveTo renews the path when the timer has run out and sets the body's
 * velocity towards the next waypoint. The centre of the previous frame is kept in m_lastPosition
 * to notice waypoints that were passed between frames.
 */
#include "items/pickups/PickupMover.h"

#include "ai/Path.h"
#include "ai/Pathfinder.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/WhoPlays.h"
#include "world/debris/DebrisObject.h"

CLASS(PickupMover, OrvikBehaviour, pathInterval, acceleration, maxSpeed, minRadius, moveIfRoomUnclear,
      stopPathingOnContact);

static constexpr CellTypes kPathableTiles = CellTypes::FLOOR | CellTypes::PIT;

void PickupMover::WhenStarted() {
    m_room = GetAbsoluteRoom(specRigidbody()->UnitCenter());
    // Destroys this component, not the item, which then simply stays where it is.
    if (!m_room) return GameObject::Destroy(this);
    if (moveIfRoomUnclear || !m_room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear))
        m_shouldPath = true;
    else
        m_room->OnEnemiesCleared.Add<&PickupMover::RoomCleared>(this);
    m_lastPosition = specRigidbody()->UnitCenter();
}

void PickupMover::RoomCleared() {
    m_shouldPath = true;
    // Unsubscribes at once, as clearing the room a single time is enough to start the movement.
    m_room->OnEnemiesCleared.Remove<&PickupMover::RoomCleared>(this);
}

void PickupMover::TestRadius(const PlayerController* targetPlayer) {
    // Without stopPathingOnContact the test is over once the player has been outside the radius.
    // With minRadius 3, an item dropped 2 units away waits until the player is more than 3 away,
    // then follows right up to them. With stopPathingOnContact the test goes on, and coming within
    // the radius ends the movement for good.
    if (!targetPlayer || (m_radiusValid && !stopPathingOnContact)) return;
    // A minRadius of 0 switches the test off, and a player in another room counts as far however
    // close.
    bool isNear = targetPlayer->CurrentRoom() == m_room && minRadius > 0 &&
                  Vector2::Distance(targetPlayer->CenterPosition(), sprite()->WorldCenter()) <= minRadius;
    if (!isNear) {
        m_radiusValid = true;
    } else if (stopPathingOnContact) {
        m_shouldPath = false;
        GameObject::Destroy(this);
    }
}

// Online it is no good to a partner's copy.
static PlayerController* NearestPlayer(Vector2 place) {
    PlayerController* nearest = nullptr;
    for (PlayerController* player : PlayersHere())
        if (PlaysOn(player) && (!nearest || Vector2::Distance(player->CenterPosition(), place) <
                                                Vector2::Distance(nearest->CenterPosition(), place)))
            nearest = player;
    return nearest;
}

void PickupMover::EachFrame() {
    if (!m_room) return;
    Vector2 center = specRigidbody()->UnitCenter();
    m_pathTimer -= OrvikTime::DeltaTime();
    PlayerController* target = NearestPlayer(center);
    TestRadius(target);
    if (m_shouldPath && m_radiusValid)
        MoveTo(target);
    else
        Rest();
    m_lastPosition = center;
}

void PickupMover::MoveTo(PlayerController* target) {
    if (debris()) debris()->SetEnabled(false);
    if (target && !target->IsFalling() && target->specRigidbody()->CollideWithOthers) {
        if (m_pathTimer <= 0) FindPath(*target);
        // Speed builds up over time: with acceleration 10 and maxSpeed 6 the limit is reached
        // after 0.6 seconds. A target that is falling or doesn't collide resets it to 0, so the
        // item stops and has to speed up again.
        m_currentSpeed = std::min(m_currentSpeed + acceleration * OrvikTime::DeltaTime(), maxSpeed);
    } else {
        m_currentSpeed = 0;
    }
    specRigidbody()->Velocity = GetPathVelocityContribution(target);
}

void PickupMover::FindPath(const PlayerController& target) {
    // Restarted before the checks below, so a failed search also waits a full interval before the
    // next. Where the cells are invalid, the previous path is kept.
    m_pathTimer = pathInterval;
    Pathfinder* finder = Pathfinder::Instance();
    SpeculativeRigidbody* body = specRigidbody();
    IntVector2 start = ToIntVector2(body->UnitCenter()), end = ToIntVector2(target.specRigidbody()->UnitCenter());
    if (!finder || !finder->IsValidPathCell(start) || !finder->IsValidPathCell(end)) return;
    if (!finder->GetPath(start, end, m_currentPath, IntVector2::One(), kPathableTiles)) return;
    // A path without waypoints is dropped, which makes the item head straight for the player.
    if (m_currentPath->Count() == 0)
        m_currentPath = nullptr;
    else
        m_currentPath->Smooth(body->UnitCenter(), body->UnitDimensions() / 2, kPathableTiles, false, IntVector2::One());
}

void PickupMover::Rest() {
    Vector3 place = transform()->Position();
    if (OrvikUtility::QuantizeVector(Vector2(place)).x != place.x) {
        transform()->SetPosition(OrvikUtility::QuantizeVector(place));
        specRigidbody()->Reinitialize();
    }
    m_currentSpeed = 0;
    specRigidbody()->Velocity = {};
}

Vector2 PickupMover::GetPathVelocityContribution(const PlayerController* targetPlayer) {
    constexpr float kPixel = 1 / 16.0f;
    if (!targetPlayer) return {};
    Vector2 center = specRigidbody()->UnitCenter();
    Vector2 goal = targetPlayer->specRigidbody()->UnitCenter();
    if (m_currentPath && m_currentPath->Count() > 0) {
        goal = m_currentPath->GetFirstCenterVector2();
        // Tests the stretch travelled since the last frame, as a fast item can jump over a
        // waypoint. Going from (4.9, 5) to (5.2, 5) past (5, 5) ends 0.2 away, more than a pixel,
        // but the closest point of the stretch is the waypoint itself, so it counts as reached.
        Vector2 passed = OrvikMathCollege::ClosestPointOnLineSegment(goal, m_lastPosition, center);
        if (Vector2::Distance(center, goal) <= kPixel || Vector2::Distance(passed, goal) <= kPixel) {
            m_currentPath->RemoveFirst();
            if (m_currentPath->Count() == 0) {
                m_currentPath = nullptr;
                // The item stands still for this one frame; with no path left, the next call aims
                // at the player directly unless a new path has been found.
                return {};
            }
        }
    }
    return (goal - center).Normalized() * m_currentSpeed;
}
