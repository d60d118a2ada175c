#include "actors/AIAnimator.h"

std::string AIAnimator::PlayDefaultSpawnState() { return NotBuiltYet(); }
std::string AIAnimator::PlayDefaultSpawnState(bool& isPlayingAwaken) { return NotBuiltYet(); }
std::string AIAnimator::PlayDefaultAwakenedState() { return NotBuiltYet(); }
void AIAnimator::PlayVfx(const std::string& name, std::optional<Vector2> sourceNormal,
                         std::optional<Vector2> sourceVelocity, std::optional<Vector2> position) {
    NotBuiltYet();
}
void AIAnimator::StopVfx(const std::string& name) { NotBuiltYet(); }
