#pragma once
#include "engine/Core.h"

class HealthHaver;
class OrvikBehaviour;

// Completes the death of a boss that has played it by itself, and then removes what shall go. In a session the host
// ends it for both peers, some frames later, and needs the boss until then.
void EndBoss(HealthHaver& boss, std::function<void()> remove);

// Likewise, without the usual effects: his object stays, with the components that are his alone.
void StripBoss(OrvikBehaviour& boss);
