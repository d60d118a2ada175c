/*
 * Moves the object by its velocity each frame and only then changes the velocity. With velocity 2,
 * acceleration 10 and a frame of 0.1 s it goes 0.2, and the next frame starts with 3.
 */
#include "core/SimpleMover.h"

#include "core/OrvikTime.h"

CLASS(SimpleMover, Component, velocity, acceleration);

void SimpleMover::EachFrame() {
    float deltaTime = OrvikTime::DeltaTime();
    transform()->SetPosition(transform()->Position() + velocity * deltaTime);
    velocity += acceleration * deltaTime;
}

// Not for the object's next use.
void SimpleMover::OnDespawned() { GameObject::Destroy(this); }
