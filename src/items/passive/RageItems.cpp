// Items that enrage their holder when he is hit, and that no other code names.
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "core/OrvikTime.h"
#include "items/ItemState.h"
#include "items/PassiveItem.h"
#include "items/Rage.h"
#include "items/TemporaryStat.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "world/effects/GlobalSparksDoer.h"

namespace {
// Each wound makes its holder hit harder for a while, and loads his gun. The rage goes on without the item.
class RagePassiveItem : public PassiveItem {
public:
    float Duration = 3;
    float DamageMultiplier = 2;
    Color flatColorOverride{0.5f, 0, 0, 0.75f};
    Ref<GameObject> OverheadVFX;

    void EnableEffect(PlayerController* player) override {
        Subscribe<&RagePassiveItem::HandleReceivedDamage>(player->OnReceivedDamage);
    }

private:
    // A wound during a rage starts no second routine. It sets back the clock that the running one
    // reads, so the rage lasts longer but the damage isn't multiplied twice. With a duration of 3,
    // a wound at 2 seconds makes the rage end at about 5.
    void HandleReceivedDamage(PlayerController* player) {
        m_elapsed = 0;
        if (m_isRaged)
            m_instanceVFX.Show(player, OverheadVFX);
        else
            player->StartRoutine(HandleRage(this, player));
    }

    // Static, with its references taken by value: the coroutine keeps its own hold on item and
    // player, so it can finish after the item has been dropped.
    static FreeRoutine HandleRage(Ref<RagePassiveItem> item, Ref<PlayerController> player) {
        constexpr float kFaceTime = 1;
        item->m_isRaged = true;
        item->m_instanceVFX.Show(player, item->OverheadVFX);
        // Lives in the coroutine from here to the End call below, across all the frames between.
        TemporaryStat strength(
            player, StatModifier::Create(PlayerStatsStatType::Damage, StatModifier::ModifyMethod::MULTIPLICATIVE,
                                         item->DamageMultiplier));
        if (Gun* gun = player->CurrentGun()) gun->ForceImmediateReload();
        float smoke = 0;
        // The clock is a field and not a local so that HandleReceivedDamage can reset it from
        // outside.
        for (item->m_elapsed = 0; item->m_elapsed < item->Duration;) {
            item->m_elapsed += OrvikTime::DeltaTime();
            // Given the time that is left, which falls to 0 or just below on the last pass.
            Rage::Tint(player, item->flatColorOverride, item->Duration - item->m_elapsed);
            // The face goes after one second, well before the rage does at the default duration.
            // The call repeats on each later frame; a new wound shows the face again and gives it
            // another second.
            if (item->m_elapsed > kFaceTime) item->m_instanceVFX.PlayOut();
            EmitSmoke(*player, smoke);
            co_await NextFrame();
        }
        item->m_instanceVFX.PlayOut();
        strength.End();
        item->m_isRaged = false;
    }

    static void EmitSmoke(const PlayerController& player, float& smoke) {
        using Quality = GameOptionsGenericHighMedLowOption;
        constexpr float kPerSecond = 40, kSpread = 90, kVariance = 0.5f;
        Quality quality = GameManager::Options()->m_shaderQuality;
        // Smoke is left out at the other quality settings, and while the player can't be seen or
        // is falling. Nothing builds up in that time either.
        if ((quality != Quality::MEDIUM && quality != Quality::HIGH) || !player.IsVisible() || player.IsFalling())
            return;
        // Forty puffs a second is less than one a frame at 60 frames, so the fraction is carried
        // over: 0.67 emits nothing, then 1.33 emits 1 and leaves 0.33.
        smoke += OrvikTime::DeltaTime() * kPerSecond;
        if (smoke <= 1) return;
        int count = static_cast<int>(smoke);
        smoke -= static_cast<float>(count);
        GlobalSparksDoer::DoRandomParticleBurst(count, player.sprite()->WorldBottomLeft(),
                                                player.sprite()->WorldTopRight(), Vector3::Up(), kSpread, kVariance, {},
                                                {}, {}, GlobalSparksDoer::SparksType::BLACK_PHANTOM_SMOKE);
    }

    bool m_isRaged = false;
    float m_elapsed = 0;
    RageFace m_instanceVFX;
};
CLASS(RagePassiveItem, PassiveItem, Duration, DamageMultiplier, flatColorOverride, OverheadVFX);

// Every few wounds turn into armour, and some of them into rage.
class NanomachinesItem : public PassiveItem {
public:
    int initialArmorBoost = 2;
    float DamagePerArmor = 2;
    float RageSynergyDuration = 10;
    Color RageFlatColor{1, 0, 0, 1};
    float RageDamageMultiplier = 2;
    Ref<GameObject> RageOverheadVFX;

    void Pickup(PlayerController* player) override {
        if (m_pickedUp) return;
        // The first armour is given once: not when the item is picked up again in the same run,
        // nor when it comes out of a save, where the player's armour would be raised a second
        // time.
        if (!m_pickedUpThisRun && !loadFromSave) GainArmor(player, initialArmorBoost);
        PassiveItem::Pickup(player);
    }
    void EnableEffect(PlayerController* player) override {
        Subscribe<&NanomachinesItem::PlayerReceivedDamage>(player->OnReceivedDamage);
    }

private:
    static void GainArmor(PlayerController* player, int pieces) {
        player->healthHaver()->SetArmor(player->healthHaver()->Armor() + static_cast<float>(pieces));
    }

    void PlayerReceivedDamage(PlayerController* player) {
        constexpr float kPerWound = 0.5f;
        bool hasSynergy = player->HasActiveBonusSynergy(CustomSynergyType::NANOMACHINES_SON);
        m_receivedDamageCounter += kPerWound;
        // A wound counts 0.5 whatever its damage. With DamagePerArmor at 2, every fourth wound
        // gives a piece of armour; with the synergy the threshold drops to 1.5, so every third
        // does.
        if (m_receivedDamageCounter < DamagePerArmor - (hasSynergy ? kPerWound : 0)) return;
        // Starts again from 0; anything above the threshold isn't carried over.
        m_receivedDamageCounter = 0;
        GainArmor(player, 1);
        if (hasSynergy) HandleRageEffect(player);
    }

    // The settings are copied over before every Begin, so the shared Rage object follows the
    // item's current fields.
    void HandleRageEffect(PlayerController* player) {
        m_rage->Duration = RageSynergyDuration;
        m_rage->DamageMultiplier = RageDamageMultiplier;
        m_rage->FlatColor = RageFlatColor;
        m_rage->OverheadVFX = RageOverheadVFX;
        m_rage->Begin(player);
    }

    float m_receivedDamageCounter = 0;
    Ref<Rage> m_rage = New<Rage>();
};
CLASS(NanomachinesItem, PassiveItem, initialArmorBoost, DamagePerArmor, RageSynergyDuration, RageFlatColor,
      RageDamageMultiplier, RageOverheadVFX);
}  // namespace
// Keeps the wounds counted towards the next piece of armour across a save.
STATE(NanomachinesItem, m_receivedDamageCounter);
