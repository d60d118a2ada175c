#pragma once
#include "engine/Core.h"

class DebrisObject;
class OrvikBehaviour;

// What bursts from a dying boss is drawn before it.
void ExplodeOnBoss(const OrvikBehaviour& boss, GameObject* vfx, Vector2 place, float height = 0.8f);
// One of these effects, anywhere on its body but for the margin; nothing when there are none.
void ExplodeSomewhereOnBoss(const OrvikBehaviour& boss, const std::vector<Ref<GameObject>>& effects, float margin,
                            float height = 0.8f);

// A piece of it, as loose debris that is yet to be thrown. Null when there is none.
DebrisObject* BreakOffBoss(const OrvikBehaviour& boss, const std::vector<Ref<GameObject>>& pieces, Vector2 place);
