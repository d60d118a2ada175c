/*
 * Makes TallGrassPatch known to the engine as a plain Component.
 */
#include "world/TallGrassPatch.h"

CLASS(TallGrassPatch, Component);

void TallGrassPatch::BuildPatch() { NotBuiltYet(); }
void TallGrassPatch::IgniteCircle(Vector2 center, float radius) { NotBuiltYet(); }
