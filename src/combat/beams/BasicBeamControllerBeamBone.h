#pragma once
#include "engine/Core.h"

class AIActor;
class SpeculativeRigidbody;

// A point of a beam, from which on one piece of it is drawn.
struct BasicBeamControllerBeamBone {
    float PosX = 0;                   // units along the beam
    mutable float RotationAngle = 0;  // degrees; whoever bends the beam turns its bones
    Vector2 Position;
    Vector2 Velocity;
    int SubtileNum = 0;
    float HomingRadius = 0;
    float HomingAngularVelocity = 0;
    Ref<AIActor> HomingTarget;
    bool HomingDampenMotion = false;  // it has just chosen another target

    BasicBeamControllerBeamBone(float posX, float rotationAngle, int subtileNum)
        : PosX(posX), RotationAngle(rotationAngle), SubtileNum(subtileNum) {}
    BasicBeamControllerBeamBone(float posX, Vector2 position, Vector2 velocity)
        : PosX(posX), Position(position), Velocity(velocity) {}

    // Turns the velocity towards the nearest enemy of the room.
    void ApplyHoming(SpeculativeRigidbody* ignoreRigidbody = nullptr, float overrideDeltaTime = -1);
};
