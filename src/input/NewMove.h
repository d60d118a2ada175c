#pragma once

class OrvikInput;

// Whether somebody has just begun to walk, or to use something: with it he closes what he only reads.
namespace NewMove {
bool IsMadeBy(const OrvikInput& player);
// Whether he has been walking all the time.
bool IsHeldBy(const OrvikInput& player);
// In seconds. With what he pressed before he has seen it, he meant his hero.
constexpr float kTimeToSee = 0.8f;
constexpr float kTimeToWalkOn = 1.5f;  // with what he holds since before
}  // namespace NewMove
