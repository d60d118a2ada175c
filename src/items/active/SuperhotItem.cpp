// Time goes only as fast as its holder. Only content names it.
#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "engine/math/Mathf.h"
#include "items/PassiveItem.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"

namespace {
// Sets a time scale multiplier each frame from the speed of the fastest moving player and takes it
// back as soon as the holder loses control. The multiplier is filed under this item's gameObject,
// so the same key must be used to clear it.
class SuperhotItem : public PassiveItem {
public:
    void EachFrame() override {
        PassiveItem::EachFrame();
        // TimeScale() dereferences m_owner unchecked, so it may run only after IsHolderFree() has
        // said yes.
        if (IsHolderFree())
            OrvikTime::SetTimeScaleMultiplier(TimeScale(), gameObject());
        else if (m_active)
            OrvikTime::ClearMultiplier(gameObject());
        // Remembers that a multiplier is set, so that it is cleared once, on the first frame the
        // holder is no longer free.
        m_active = IsHolderFree();
    }
    void WhenDestroyed() override {
        // Without this the multiplier would outlast the item, as no later frame could clear it.
        OrvikTime::ClearMultiplier(gameObject());
        PassiveItem::WhenDestroyed();
    }

private:
    bool IsHolderFree() const {
        if (!m_owner || GameManager::Instance()->IsLoadingLevel() || m_owner->IsFalling()) return false;
        PlayerInputState input = m_owner->CurrentInputState();
        const HealthHaver* health = m_owner->healthHaver();
        return (input == PlayerInputState::AllInput || input == PlayerInputState::OnlyMovement) && health &&
               health->IsAlive();
    }

    static bool IsHeld(const PlayerController& player) {
        return player.healthHaver()->IsAlive() && player.CurrentInputState() == PlayerInputState::NoInput;
    }
    // Share of the player's own top speed, clamped to 0..1, so a dodge or a push beyond it counts
    // as 1.
    static float SpeedOf(const PlayerController* player) {
        return Mathf::Clamp01(player->specRigidbody()->Velocity.Magnitude() /
                              player->stats->GetStatValue(PlayerStatsStatType::MovementSpeed));
    }

    // With a movement speed of 7, a velocity of 3.5 gives 0.5 and a scale of 0.505. Standing still
    // leaves 0.01, so time creeps on instead of stopping.
    float TimeScale() const {
        constexpr float kSlowest = 0.01f;
        if (m_owner->IsRizovOriving()) return 1;
        float speed = SpeedOf(m_owner);
        GameManager* manager = GameManager::Instance();
        const PlayerController* other = GameManager::IsLocalCoop() ? manager->GetOtherPlayer(m_owner) : nullptr;
        if (other && IsHeld(*other)) return 1;  // a chest or a talk would hold him for minutes
        // In local coop the faster of the two sets the pace.
        if (other && other->specRigidbody()) speed = std::max(speed, SpeedOf(other));
        return Mathf::Lerp(kSlowest, 1, speed);
    }

    bool m_active = false;
};
CLASS(SuperhotItem, PassiveItem);
}  // namespace
