#include "bosses/serpent/RozidivuvaBodyPickupController.h"

#include "actors/AIActor.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/ShootBehavior.h"
#include "bosses/serpent/RozidivuvaHeadController.h"
#include "engine/scene/Scene.h"
#include "net/GameNetPortal.h"

CLASS(RozidivuvaBodyPickupController, OrvikBehaviour, center, buffEffect);

void RozidivuvaBodyPickupController::WhenCreated() { aiActor()->PreventBlackPhantom = true; }

// That of the host joins the snake of the other peer by itself.
void RozidivuvaBodyPickupController::WhenEnabled() {
    if (!GameNetPortal::IsMultiplayerMode() || !GameNetPortal::IsViceClient()) return;
    auto* head = FindFirst<RozidivuvaHeadController>();
    if (!head) return;
    head->AddPickup(this);
    Log::Message("[枪蟒]副机将拾取部件加入本地列表");
}

// Who has made a friend of it gets more out of it.
void RozidivuvaBodyPickupController::EachFrame() {
    const auto& attacks = behaviorSpeculator()->AttackBehaviors;
    auto* shots = attacks.empty() ? nullptr : As<ShootBehavior>(attacks[0].Get());
    if (!shots) return;
    const bool isFriend = aiActor()->CanTargetEnemies();
    shots->Cooldown = isFriend ? 0.15f : 1.5f;
    shots->BulletName = isFriend ? "fast" : "default";
}
