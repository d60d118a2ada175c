#pragma once
#include "engine/core/Class.h"
#include "engine/scene/Component.h"

class AIActor;
class MidGameFloorData;
struct MidGameMimicData;

// An enemy who was a chest or a pedestal, and has what was in it. Players can leave him alive: he stays where he is,
// also in a run that goes on later.
class LooseMimic : public Component {
public:
    static bool Is(const AIActor& enemy);
    static void Collect(MidGameFloorData& floor);
    static void PutBack(const MidGameMimicData& saved);
};
