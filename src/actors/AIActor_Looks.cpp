#include "actors/AIActor.h"

void AIActor::ToggleRenderers(bool value) { NotBuiltYet(); }
void AIActor::SetOutlines(bool value) { NotBuiltYet(); }
Color AIActor::OutlineColor() const { return NotBuiltYet(); }
void AIActor::SetOverrideOutlineColor(Color color) { NotBuiltYet(); }
void AIActor::ClearOverrideOutlineColor() { NotBuiltYet(); }
void AIActor::SetEnemyScale(Vector2 scale) { NotBuiltYet(); }
void AIActor::DisableOutlinesPostStart() { NotBuiltYet(); }
