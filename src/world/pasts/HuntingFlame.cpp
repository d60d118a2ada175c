/*
 * Drives a flame after a player with a limited rate of turn, and lays a circle of goop at each new
 * position. Hunt comes first: it sets the prey and aims straight at him, and without prey the next
 * frame destroys the flame.
 */
#include "world/pasts/HuntingFlame.h"

#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"

CLASS(HuntingFlame, OrvikBehaviour, Trail);

void HuntingFlame::Hunt(const PlayerController* prey) {
    m_prey = prey;
    m_angle = ToAngle(prey->CenterPosition() - Vector2(transform()->Position()));
    Audio::Post("Play_OBJ_zevora_ignite_01", gameObject());
}

// It turns slowly: whoever steps aside in time is passed.
void HuntingFlame::EachFrame() {
    constexpr float kSpeed = 5.5f, kTurn = 70, kLife = 2.6f, kWidth = 0.45f;
    const float seconds = OrvikTime::DeltaTime();
    m_age += seconds;
    // At 5.5 units a second, 2.6 seconds carry it about 14 units.
    if (!m_prey || m_age > kLife) return gameObject()->Destroy();
    const Vector2 place = transform()->Position();
    const float wanted = ToAngle(m_prey->CenterPosition() - place);
    // DeltaAngle takes the short way round, so from 359 to 1 is a turn of 2. A frame of 0.02
    // seconds allows at most 1.4 degrees.
    m_angle += std::clamp(Mathf::DeltaAngle(m_angle, wanted), -kTurn * seconds, kTurn * seconds);
    const Vector2 next = place + OrvikMathCollege::DegreesToVector(m_angle, kSpeed * seconds);
    transform()->SetPosition(next);
    sprite()->UpdateZDepth();
    DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(Trail)->AddGoopCircle(next, kWidth);
}
