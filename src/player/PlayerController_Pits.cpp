#include "engine/math/Rect.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"

void PlayerController::Fall() { NotBuiltYet(); }

// A larger rectangle needs more pit under it.
void PlayerController::ModifyPitVectors(Rect& rect) {
    GameActor::ModifyPitVectors(rect);
    auto growX = [&](float way, int pixels) {
        if (std::abs(way) <= 0.01f) return;
        float units = PhysicsEngine::PixelToUnit(pixels);
        if (way < 0) rect.x -= units;
        rect.width += units;
    };
    auto growY = [&](float way, int pixels) {
        if (std::abs(way) <= 0.01f) return;
        float units = PhysicsEngine::PixelToUnit(pixels);
        if (way < 0) rect.y -= units;
        rect.height += units;
    };
    if (m_rizovOrivState == RizovOrivState::OnGround) {
        growX(lockedBrindlecrestDirection.x, pitHelpers.Landing.x);
        growY(lockedBrindlecrestDirection.y, pitHelpers.Landing.y);
        return;
    }
    Vector2 behind = -m_playerCommandedDirection;
    const PixelCollider* collider = specRigidbody()->PrimaryPixelCollider();
    growX(behind.x, pitHelpers.PreJump.x);
    growY(behind.y, pitHelpers.PreJump.y + (behind.y > 0 ? collider->Width() - collider->Height() : 0));
}

void PlayerController::PitOut() { NotBuiltYet(); }
Routine PlayerController::FallDownCR() { return NotBuiltYet(); }
RoomHandler* PlayerController::GetCurrentCellPitfallTarget() const { return NotBuiltYet(); }
void PlayerController::DoInitialFallSpawn(float invisibleDelay) { NotBuiltYet(); }
void PlayerController::DoSpinfallSpawn(float invisibleDelay) { NotBuiltYet(); }
void PlayerController::DoSpitOut() { NotBuiltYet(); }
Routine PlayerController::PitRespawn(Vector2 splashPoint) { return NotBuiltYet(); }
Routine PlayerController::HandleFallSpawn(float invisibleDelay) { return NotBuiltYet(); }
Routine PlayerController::HandleSpinfallSpawn(float invisibleDelay) { return NotBuiltYet(); }
Routine PlayerController::HandleSpitOut() { return NotBuiltYet(); }
void PlayerController::TogglePitClipping(bool doClip) { NotBuiltYet(); }
