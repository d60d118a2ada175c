#pragma once
#include "core/OrvikTime.h"
#include "core/Question.h"

class AIActor;
class AIAnimator;

// What animations ask of the actors whose sprites they move.
namespace AnimatedActors {
// The time by which an enemy lives.
inline constinit Question<float(const AIActor*)> LocalDeltaTime([](const AIActor*) { return OrvikTime::DeltaTime(); });
// Whether he shows a material of his own, which stays.
inline constinit Question<bool(const AIActor*)> KeepsMaterial([](const AIActor*) { return false; });
inline constinit Question<void(AIAnimator*, const std::string&)> PlayVfx([](AIAnimator*, const std::string&) {});
inline constinit Question<void(AIAnimator*, const std::string&)> StopVfx([](AIAnimator*, const std::string&) {});
// Players make the sounds of what they carry.
inline constinit Question<bool(const GameObject*)> IsPlayer([](const GameObject*) { return false; });
}  // namespace AnimatedActors
