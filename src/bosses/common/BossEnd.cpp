/*
 * Completes a boss's death and runs a callback once it has taken effect, at once or some frames
 * later. A marker component notes the death event, and RemoveLater polls it. StripBoss uses the
 * same path with a callback that deletes the fighting components but keeps the object.
 */
#include "bosses/common/BossEnd.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"

namespace {
class BossEnd : public Component {
public:
    bool HasDied = false;
    void HandleDeath(Vector2) { HasDied = true; }
};

FreeRoutine RemoveLater(Ref<BossEnd> end, std::function<void()> remove) {
    constexpr float kPatience = 3;  // the other peer may have ended it before
    const float start = Time::UnscaledTime();
    while (end && !end->HasDied && Time::UnscaledTime() - start < kPatience) co_await NextFrame();
    // After 3 seconds of unscaled time this removes the boss even without a death event. If the
    // marker is gone, so is the need, and the callback isn't run.
    if (end) remove();
}
}  // namespace
CLASS(BossEnd, Component);

void EndBoss(HealthHaver& boss, std::function<void()> remove) {
    auto* end = boss.gameObject()->AddComponent<BossEnd>();
    // Subscribed before the death is completed, because the event may come within that very call.
    boss.OnDeath.Add<&BossEnd::HandleDeath>(end);
    boss.DeathAnimationComplete();
    if (end->HasDied)
        remove();
    else
        GameManager::Instance()->StartRoutine(RemoveLater(end, std::move(remove)));
}

static void RemoveParts(OrvikBehaviour& boss) {
    // Goes first, as the child is reached through the animator that is destroyed below.
    if (boss.aiAnimator() && boss.aiAnimator()->ChildAnimator)
        boss.aiAnimator()->ChildAnimator->gameObject()->Destroy();
    for (Component* part : std::initializer_list<Component*>{
             boss.aiActor(), boss.healthHaver(), boss.behaviorSpeculator(), boss.aiAnimator(), boss.specRigidbody()})
        if (part) GameObject::Destroy(part);
    boss.RegenerateCache();
}

void StripBoss(OrvikBehaviour& boss) {
    boss.aiActor()->StealthDeath = true;
    boss.healthHaver()->persistsOnDeath = true;
    // Holds a Ref and not the bare reference, since the boss may be gone when the callback runs.
    EndBoss(*boss.healthHaver(), [self = Ref(&boss)] {
        if (self) RemoveParts(*self);
    });
}
