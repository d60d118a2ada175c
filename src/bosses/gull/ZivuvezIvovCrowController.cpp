/*
 * Moves a flier over the ground towards a target position and height set from outside, gaining
 * speed on the way. WhenStarted reads the transform once to get the ground position. After that
 * EachFrame writes the transform from its own copy, so a transform moved by other code is
 * overwritten at the next step.
 */
#include "bosses/gull/ZivuvezIvovCrowController.h"

#include "core/OrvikTime.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellData.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"

CLASS(ZivuvezIvovCrowController, OrvikBehaviour, useFacePoint, facePoint, destroyOnArrival);

void ZivuvezIvovCrowController::WhenStarted() {
    spriteAnimator()->SetClipFps(spriteAnimator()->clipFps * Random::Range(0.7f, 1.4f));
    m_currentPosition = transform()->Position();
    m_speed = Random::Range(7.0f, 10.0f);
    sprite()->UpdateZDepth();
}

void ZivuvezIvovCrowController::EachFrame() {
    constexpr float kClimb = 3, kAcceleration = 4;
    if (destroyOnArrival && IsOverWall()) return gameObject()->Destroy();
    float time = OrvikTime::DeltaTime();
    sprite()->HeightOffGround = Mathf::MoveTowards(sprite()->HeightOffGround, CurrentTargetHeight, kClimb * time);
    Vector2 way = CurrentTargetPosition - m_currentPosition;
    // MoveTowards ends on the target itself, so the difference can become zero. The speed then
    // drops to 0, and the next flight has to gather it anew.
    if (way == Vector2()) {
        if (destroyOnArrival) gameObject()->Destroy();
        m_currentSpeed = 0;
        return;
    }
    // From rest, at 4 a second, a top speed of 8 is reached after two seconds.
    if (m_currentSpeed < m_speed) m_currentSpeed = std::min(m_speed, m_currentSpeed + kAcceleration * time);
    sprite()->SetFlipX((useFacePoint ? facePoint.x - m_currentPosition.x : way.x) < 0);
    m_currentPosition = Vector2::MoveTowards(m_currentPosition, CurrentTargetPosition, m_currentSpeed * time);
    transform()->SetPosition(ToVector3ZisY(m_currentPosition));
    sprite()->UpdateZDepth();
}

// Where bosses follow each other, it doesn't leave their rooms.
bool ZivuvezIvovCrowController::IsOverWall() const {
    using Mode = GameManager::GameMode;
    Mode mode = GameManager::Instance()->CurrentGameMode();
    if (mode != Mode::BOSSRUSH && mode != Mode::SUPERBOSSRUSH) return false;
    const CellData* cell = GetCell(m_currentPosition);
    // A position without a cell counts as wall too.
    return !cell || cell->type == CellType::WALL;
}
