#pragma once
#include "engine/Core.h"

class AIActor;
class AttackBehaviorBase;

// What a boss is about to do: fire, strike, rush or leap at somebody, or call others.
ENUM(AttackKind, None = 0, Volley = 1, Blow = 2, Rush = 3, Call = 4);

namespace AttackSign {
// As the class of the attack tells; of several at once the first that isn't a volley.
AttackKind KindOf(const AttackBehaviorBase& attack);
// One hears what comes, what the boss is made of, and how large it is.
void Sound(const AIActor& boss, AttackKind kind);
}  // namespace AttackSign
