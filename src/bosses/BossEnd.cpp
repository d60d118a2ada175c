/*
 * Ends a boss and runs a removal callback once its death has been reported. EndBoss listens for
 * the death through a BossEnd component and then completes the death animation; if OnDeath fires
 * within that call the removal happens at once, otherwise RemoveLater waits for it frame by frame.
 */
#include "bosses/BossEnd.h"

#include "actors/HealthHaver.h"
#include "run/GameManager.h"

namespace {
class BossEnd : public Component {
public:
    bool HasDied = false;
    void HandleDeath(Vector2) { HasDied = true; }
};

// The wait ends on death, on loss of the component or after three unscaled seconds, so a death
// that is never reported can't hold up the removal.
Routine RemoveLater(Ref<BossEnd> end, std::function<void()> remove) {
    constexpr float kPatience = 3;  // the other peer may have ended it before
    const float start = Time::UnscaledTime();
    while (end && !end->HasDied && Time::UnscaledTime() - start < kPatience) co_await NextFrame();
    // If the component has gone, its object is no longer there and remove is not called.
    if (end) remove();
}
}  // namespace
CLASS(BossEnd, Component);

void EndBoss(HealthHaver& boss, std::function<void()> remove) {
    auto* end = boss.gameObject()->AddComponent<BossEnd>();
    // Must come before DeathAnimationComplete, since a death reported inside that call would
    // otherwise go unnoticed and cost the full wait.
    boss.OnDeath.Add<&BossEnd::HandleDeath>(end);
    boss.DeathAnimationComplete();
    if (end->HasDied)
        remove();
    else
        GameManager::Instance()->StartRoutine(RemoveLater(end, std::move(remove)));
}
