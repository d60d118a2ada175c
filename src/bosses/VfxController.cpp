/*
 * Lists OtherVfx as the one field for CLASS, and defines play and stop by name.
 */
#include "bosses/VfxController.h"

CLASS(VfxController, OrvikBehaviour, OtherVfx);

// The header defaults both optionals to empty, so a caller may pass the name alone.
void VfxController::PlayVfx(const std::string& name, std::optional<Vector2> sourceNormal,
                            std::optional<Vector2> sourceVelocity) {
    NotBuiltYet();
}
void VfxController::StopVfx(const std::string& name) { NotBuiltYet(); }
