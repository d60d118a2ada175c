/*
 * Components that react when an enemy's room has been cleared or unsealed. A shared base
 * subscribes to the room's event at the start, unsubscribes on destruction and passes the event to
 * RoomCleared(), where the derived classes kill the enemy, make it vulnerable or record it as
 * encountered. The last component stands apart from that base and polls the room's seal instead.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/enemies/ExplodeOnDeath.h"
#include "dungeon/rooms/RoomHandler.h"
#include "run/EncounterTrackable.h"
#include "run/GameStatsManager.h"

// What enemies do when the others of their room are gone.

static void Kill(HealthHaver& health, const std::string& source) {
    // Has to come before the damage, since an enemy may have been invulnerable until now.
    health.PreventAllDamage = false;
    health.ApplyDamage(100000, {}, source, CoreDamageTypes::None, DamageCategory::Unstoppable, true);
}

class RoomClearHook : public OrvikBehaviour {
public:
    void WhenStarted() override {
        // The room is remembered so that the handler is later removed from the same one it was
        // added to, even if the actor's parentRoom changes. Without a room the hook never reacts.
        m_room = aiActor()->parentRoom;
        if (m_room) m_room->OnEnemiesCleared.Add<&RoomClearHook::HandleRoomCleared>(this);
    }
    void WhenDestroyed() override {
        // The room can outlive the enemy and would otherwise call a destroyed component.
        if (m_room) m_room->OnEnemiesCleared.Remove<&RoomClearHook::HandleRoomCleared>(this);
        OrvikBehaviour::WhenDestroyed();
    }

protected:
    virtual void RoomCleared() = 0;

private:
    // Gives Add and Remove one fixed function to name, while the virtual call picks the derived
    // class's reaction.
    void HandleRoomCleared() { RoomCleared(); }

    Ref<RoomHandler> m_room;
};
CLASS(RoomClearHook, OrvikBehaviour);

// Dies with them.
class KillOnRoomClear : public RoomClearHook {
public:
    std::string overrideDeathAnim;
    bool preventExplodeOnDeath = false;

protected:
    void RoomCleared() override {
        // The animation and the explosion are settled before Kill(), because the death itself
        // makes use of both.
        if (!overrideDeathAnim.empty() && aiAnimator()) OverrideDeath();
        if (auto* explosion = preventExplodeOnDeath ? GetComponent<ExplodeOnDeath>() : nullptr)
            explosion->SetEnabled(false);
        Kill(*healthHaver(), "Death on Room Claer");
    }

private:
    void OverrideDeath() {
        using Animation = DirectionalAnimation;
        std::vector<AIAnimator::NamedDirectionalAnimation>& others = aiAnimator()->OtherAnimations;
        auto isDeath = [](const AIAnimator::NamedDirectionalAnimation& other) { return other.name == "death"; };
        // An enemy without a "death" entry gets one first, so the loop below finds at least one to
        // change.
        if (std::ranges::none_of(others, isDeath)) {
            others.push_back({.name = "death"});
            others.back().anim->Flipped = {Animation::FlipType::None};
        }
        for (AIAnimator::NamedDirectionalAnimation& other : others) {
            if (!isDeath(other)) continue;
            // With a single direction the same clip plays whichever way the enemy faces.
            other.anim->Type = Animation::DirectionType::Single;
            other.anim->Prefix = overrideDeathAnim;
        }
    }
};
CLASS(KillOnRoomClear, RoomClearHook, overrideDeathAnim, preventExplodeOnDeath);

// Can only then be hurt, and does no more harm.
class MakeVulnerableOnRoomClear : public RoomClearHook {
public:
    std::string vulnerableAnim;
    bool disableBehaviors = true;

protected:
    void RoomCleared() override {
        // An enemy that can already be hurt is left wholly alone, so a second clearing of the room
        // doesn't restart the animation.
        if (!healthHaver()->PreventAllDamage) return;
        healthHaver()->PreventAllDamage = false;
        if (!vulnerableAnim.empty()) aiAnimator()->PlayUntilCancelled(vulnerableAnim, true);
        if (disableBehaviors) {
            aiActor()->SetEnabled(false);
            aiActor()->IsHarmlessEnemy = true;
            behaviorSpeculator()->InterruptAndDisable();
        }
        // Applies even when the behaviors stay on: such an enemy may go on acting, but its touch
        // neither hurts nor pushes.
        aiActor()->CollisionDamage = 0;
        aiActor()->CollisionKnockbackStrength = 0;
    }
};
CLASS(MakeVulnerableOnRoomClear, RoomClearHook, vulnerableAnim, disableBehaviors);

// Counts as met.
class EncounterOnRoomClear : public RoomClearHook {
protected:
    void RoomCleared() override {
        if (encounterTrackable()) GameStatsManager::Instance()->HandleEncounteredObject(encounterTrackable());
    }
};
CLASS(EncounterOnRoomClear, RoomClearHook);

// Dies as soon as the doors are open.
class KillOnRoomUnseal : public OrvikBehaviour {
public:
    void EachFrame() override {
        if (!aiActor()->IsEnabled() || !behaviorSpeculator()->IsEnabled() || aiActor()->parentRoom->IsSealed()) return;
        // An enemy still on its way in finishes that first, and the check is made again next
        // frame.
        if (aiAnimator()->IsPlaying("spawn") || aiAnimator()->IsPlaying("awaken")) return;
        // Switched off before the kill, so it is dealt only once.
        SetEnabled(false);
        Kill(*healthHaver(), "Room Clear");
    }
};
CLASS(KillOnRoomUnseal, OrvikBehaviour);
