// Shows how much everything is hurt. Only content names it.
#include "actors/HealthHaver.h"
#include "core/Vector2Extensions.h"
#include "core/shown/WorldLabels.h"
#include "items/PassiveItem.h"
#include "items/SimpleHealthBarController.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"

namespace {
// One hit yields a number above the target and, for a target that has a rigidbody, a lasting bar.
// A target with only an actor gets the number alone.
class RatchetScouterItem : public PassiveItem {
public:
    Ref<GameObject> VFXHealthBar;

    void EnableEffect(PlayerController* player) override {
        Subscribe<&RatchetScouterItem::AnyDamageDealt>(player->OnAnyEnemyReceivedDamage);
    }

private:
    void AnyDamageDealt(float damageAmount, bool, HealthHaver* target) {
        Vector3 place = target->transform()->Position();
        float height = 1;
        if (SpeculativeRigidbody* body = target->specRigidbody()) {
            place = ToVector3ZisY(body->UnitCenter());
            // Half the body's height, from centre to bottom. The starting value of 1 stays for a
            // target with neither body nor sprite.
            height = body->UnitCenter().y - body->UnitBottomCenter().y;
            ShowHealthBar(target, body);
        } else if (const GameActor* actor = target->gameActor()) {
            place = ToVector3ZisY(actor->CenterPosition());
            if (actor->sprite()) height = actor->CenterPosition().y - actor->sprite()->WorldBottomCenter().y;
        }
        // Rounded, but at least 1, so that a hit of 0.3 shows 1 and not 0.
        int number = std::max(1, static_cast<int>(std::lrint(damageAmount)));
        if (WorldLabels* labels = WorldLabels::Instance()) labels->DoDamageNumber(place, height, number);
    }

    void ShowHealthBar(HealthHaver* health, SpeculativeRigidbody* body) const {
        // The order matters: the flag is set last, so only targets that really get a bar are
        // marked. It sits on the target, so a second item of this kind adds no second bar.
        if (health->HasHealthBar() || health->IsBoss() || std::exchange(health->HasRatchetHealthBar, true)) return;
        GameObject::Instantiate(VFXHealthBar)->GetComponent<SimpleHealthBarController>()->Initialize(body, health);
    }
};
CLASS(RatchetScouterItem, PassiveItem, VFXHealthBar);
}  // namespace
