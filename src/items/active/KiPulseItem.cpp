/*
 * Opens a short window after a bullet or beam is narrowly dodged, in which the item may be used
 * for a blank. Pickup hooks the player's roll and beam events; their handlers start Activate,
 * which raises m_activated for a while, and CanBeUsed asks for a count above 0. EachFrameLate
 * reads the same count to pick the animation and to keep the effect above the player.
 */
#include "actors/AIActor.h"
#include "combat/shots/Projectile.h"
#include "core/Vector2Extensions.h"
#include "items/active/PlayerItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/StaticReferenceManager.h"

namespace {
// A large blank for those who have just escaped a bullet: there is only a moment to use it.
class KiPulseItem : public PlayerItem {
public:
    std::string IdleAnimation;  // in the world; the others while it is held
    std::string CooldownAnimation;
    std::string InactiveAnimation;
    std::string ActiveAnimation;
    float DetectionRadius = 0.75f;  // squared
    float PreTriggerPeriod = 0;
    float TriggerPeriod = 0.25f;
    float SynergyTriggerPeriod = 0;
    Ref<GameObject> KiOverheadVFX;

    void Pickup(PlayerController* player) override {
        // A second pickup would hook the same handlers twice.
        if (m_pickedUp) return;
        PlayerItem::Pickup(player);
        m_activated = 0;
        player->OnIsRolling.Add<&KiPulseItem::HandleRollFrame>(this);
        player->OnDodgedBeam.Add<&KiPulseItem::HandleDodgedBeam>(this);
    }
    bool CanBeUsed(PlayerController* user) override {
        return PlayerItem::CanBeUsed(user) && m_activated > 0 && !IsOnCooldown();
    }
    void EachFrameLate() override;
    void WhenDestroyed() override {
        PlayerItem::WhenDestroyed();
        // Otherwise the player's events would keep handlers of an item that is gone.
        if (LastOwner) StopWatching(LastOwner);
        if (m_extantVFX) m_extantVFX->gameObject()->Destroy();
    }

protected:
    void DoEffect(PlayerController* user) override {
        PlayerItem::DoEffect(user);
        user->ForceBlank();
        if (m_extantVFX) m_extantVFX->PlayAndDestroyObject();
    }
    void AfterCooldownApplied(PlayerController* user) override {
        PlayerItem::AfterCooldownApplied(user);
        // Works on what the base call has left, so it must come after it: a remaining 300 becomes
        // 150.
        if (HasUpgrade(user)) remainingDamageCooldown /= 2;
    }
    void OnPreDrop(PlayerController* user) override {
        PlayerItem::OnPreDrop(user);
        StopWatching(user);
    }

private:
    static bool HasUpgrade(const PlayerController* player) {
        return player && player->HasActiveBonusSynergy(CustomSynergyType::WARD_UPGRADE_WHITE);
    }
    static bool IsAirborne(const PlayerController* player) {
        return player->CurrentRollState() == PlayerControllerRizovOrivState::InAir;
    }
    void HandleRollFrame(PlayerController* player) {
        if (IsOnCooldown() || m_activated > 0 || !IsAirborne(player)) return;
        Vector2 center = player->CenterPosition();
        // Enemy bullets alone count, and both sides are squared: one 0.6 across and 0.6 up gives
        // 0.72 and is close enough, at 0.7 and 0.6 it is 0.85 and too far. The real reach is about
        // 0.87.
        bool isClose = std::ranges::any_of(StaticReferenceManager::AllProjectiles(), [&](const auto& bullet) {
            return bullet && Is<AIActor>(bullet->Owner()) &&
                   SqrDistance(bullet->transform()->Position(), center) < DetectionRadius;
        });
        if (isClose) StartRoutine(Activate());
    }
    void HandleDodgedBeam(BeamController*, PlayerController* player) {
        if (!IsOnCooldown() && IsAirborne(player)) StartRoutine(Activate());
    }
    Routine Activate() {
        if (PreTriggerPeriod > 0) co_await Seconds(PreTriggerPeriod);
        ++m_activated;
        co_await Seconds(HasUpgrade(LastOwner) ? SynergyTriggerPeriod : TriggerPeriod);
        // Pickup may have set the count to 0 while this was waiting, hence the floor.
        m_activated = std::max(m_activated - 1, 0);
    }
    void StopWatching(PlayerController* player) {
        player->OnIsRolling.Remove<&KiPulseItem::HandleRollFrame>(this);
        player->OnDodgedBeam.Remove<&KiPulseItem::HandleDodgedBeam>(this);
    }
    void ShowActive();

    // A count, not a flag, as beams can open a second window within the first. Opened at 0 and 0.1
    // seconds for 0.25 each, it goes 1, 2, then 1 at 0.25 and 0 at 0.35.
    int m_activated = 0;  // moments that are open
    Ref<spkSpriteAnimator> m_extantVFX;
};
CLASS(KiPulseItem, PlayerItem, IdleAnimation, CooldownAnimation, InactiveAnimation, ActiveAnimation, DetectionRadius,
      PreTriggerPeriod, TriggerPeriod, SynergyTriggerPeriod, KiOverheadVFX);

void KiPulseItem::EachFrameLate() {
    bool isOpen = m_pickedUp && !IsOnCooldown() && m_activated > 0;
    const std::string& clip = !m_pickedUp      ? IdleAnimation
                              : IsOnCooldown() ? CooldownAnimation
                              : isOpen         ? ActiveAnimation
                                               : InactiveAnimation;
    // Playing a clip anew each frame would hold it at its start.
    if (!spriteAnimator()->IsPlaying(clip)) spriteAnimator()->Play(clip);
    if (isOpen) return ShowActive();
    // After the window closes, the effect may finish its clip before it is taken away.
    if (!m_extantVFX || m_extantVFX->Playing()) return;
    m_extantVFX->gameObject()->Destroy();
    m_extantVFX = nullptr;
}

void KiPulseItem::ShowActive() {
    if (!LastOwner || m_extantVFX || !KiOverheadVFX) return;
    GameObject* effect = LastOwner->PlayEffectOnActor(KiOverheadVFX, {-0.0625f, 1.25f, 0});
    if (effect) m_extantVFX = effect->GetComponent<spkSpriteAnimator>();
}
}  // namespace
