// Items that enrage their holder when he is hit, and that no other code names.
#include "actors/HealthHaver.h"
#include "combat/Gun.h"
#include "core/OrvikTime.h"
#include "engine/math/Mathf.h"
#include "items/CustomSynergyType.h"
#include "items/PassiveItem.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/MidGameItemState.h"
#include "world/GlobalSparksDoer.h"

namespace {
// The face over the head of somebody in a rage.
class RageFace {
public:
    // This class is local to the unnamed namespace, so it does not clash with the RageFace of
    // items/Rage.h when the program is linked.
    void Show(PlayerController* player, GameObject* face) {
        constexpr Vector3 kAboveHead(0, 1.375f, 0);
        // A second wound while the face is up keeps the one that is there. An item without a face
        // prefab shows nothing.
        if (face && !m_face) m_face = player->PlayEffectOnActor(face, kAboveHead, true, true);
    }
    void PlayOut() {
        // The rage loops call this on each frame after the first second, and once more at the end,
        // so it must be harmless without a face.
        if (!m_face) return;
        m_face->GetComponent<spkSpriteAnimator>()->PlayAndDestroyObject("rage_face_vfx_out");
        // Lets a later wound show a new face while the old one still plays its way out.
        m_face = nullptr;
    }

private:
    Ref<GameObject> m_face;
};

// The strength of a rage: it is taken back by whoever gave it.
Ref<StatModifier> AddRageDamage(PlayerController* player, float multiplier) {
    Ref<StatModifier> strength =
        StatModifier::Create(PlayerStatsStatType::Damage, StatModifier::ModifyMethod::MULTIPLICATIVE, multiplier);
    // The caller must keep the returned Ref, as RemoveRageDamage finds the entry by it. Each rage
    // adds its own entry, so those of two items can be in the list together.
    player->ownerlessStatModifiers.push_back(strength);
    player->stats->RecalculateStats(player);
    return strength;
}

void RemoveRageDamage(PlayerController* player, const Ref<StatModifier>& strength) {
    // Erasing by the Ref leaves the modifiers of other sources in place. The stats are worked out
    // again afterwards, so that they no longer count this one.
    std::erase(player->ownerlessStatModifiers, strength);
    player->stats->RecalculateStats(player);
}

// It fades over the last second.
void TintRage(PlayerController* player, Color color, float secondsLeft) {
    // The seconds left serve as the blend factor: with 0.5 left an alpha of 0.75 becomes 0.375.
    color.a = Mathf::Lerp(0, color.a, secondsLeft);
    player->baseFlatColorOverride = color;
}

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
    void HandleReceivedDamage(PlayerController* player) {
        // Restarts the clock of a rage that is already running. With a Duration of 3, a second
        // wound after 2 seconds makes the whole rage last about 5.
        m_elapsed = 0;
        // One routine at a time: a second one would add the damage modifier again and advance
        // m_elapsed twice per frame.
        if (m_isRaged)
            m_instanceVFX.Show(player, OverheadVFX);
        else
            player->StartRoutine(HandleRage(this, player));
    }

    // Static, with item and player taken by value: the coroutine works on its own Refs and not on
    // a bare this pointer across the waits.
    static Routine HandleRage(Ref<RagePassiveItem> item, Ref<PlayerController> player) {
        constexpr float kFaceTime = 1;
        item->m_isRaged = true;
        item->m_instanceVFX.Show(player, item->OverheadVFX);
        Ref<StatModifier> strength = AddRageDamage(player, item->DamageMultiplier);
        // Done once as the rage starts. A wound that only renews the rage does not pass here, and
        // a player without a current gun is skipped.
        if (Gun* gun = player->CurrentGun()) gun->ForceImmediateReload();
        float smoke = 0;
        // The condition reads the shared m_elapsed again on each pass, which is how
        // HandleReceivedDamage prolongs the loop from outside.
        for (item->m_elapsed = 0; item->m_elapsed < item->Duration;) {
            // Time moves on before the tint is set, so the last pass tints with nothing left and
            // the colour ends faded out.
            item->m_elapsed += OrvikTime::DeltaTime();
            TintRage(player, item->flatColorOverride, item->Duration - item->m_elapsed);
            // A renewal sets m_elapsed back to 0, so the face it brings also gets its second.
            if (item->m_elapsed > kFaceTime) item->m_instanceVFX.PlayOut();
            EmitSmoke(*player, smoke);
            co_await NextFrame();
        }
        item->m_instanceVFX.PlayOut();
        RemoveRageDamage(player, strength);
        // Cleared last, once the modifier is gone, so that the next wound starts a new routine
        // with a modifier of its own.
        item->m_isRaged = false;
    }

    // smoke belongs to the calling routine and carries the fraction of a particle from frame to
    // frame, which keeps the rate even at high frame rates.
    static void EmitSmoke(const PlayerController& player, float& smoke) {
        using Quality = GameOptionsGenericHighMedLowOption;
        constexpr float kPerSecond = 40, kSpread = 90, kVariance = 0.5f;
        Quality quality = GameManager::Options()->m_shaderQuality;
        // Nothing is added to smoke while this holds, so no burst is saved up for when the player
        // is visible again or has landed.
        if ((quality != Quality::MEDIUM && quality != Quality::HIGH) || !player.IsVisible() || player.IsFalling())
            return;
        // With frames of 0.02 seconds each adds 0.8: the first emits nothing, the second reaches
        // 1.6, emits one and keeps 0.6.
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
        // The starting armour is given only if neither flag is set, and both are read before
        // PassiveItem::Pickup runs.
        if (!m_pickedUpThisRun && !loadFromSave) GainArmor(player, initialArmorBoost);
        PassiveItem::Pickup(player);
    }
    void EnableEffect(PlayerController* player) override {
        Subscribe<&NanomachinesItem::PlayerReceivedDamage>(player->OnReceivedDamage);
    }
    void MidGameSerialize(std::vector<Value>& data) override {
        PassiveItem::MidGameSerialize(data);
        // Deserializing reads this value from index 0 and only when the count is 1, so another
        // value added here needs a change there too.
        data.emplace_back(static_cast<double>(m_receivedDamageCounter));
    }
    void MidGameDeserialize(const std::vector<Value>& data) override {
        PassiveItem::MidGameDeserialize(data);
        // With any other count the counter keeps the value it has.
        if (MidGameItemState::Count(data) == 1) m_receivedDamageCounter = static_cast<float>(data[0].AsFloat());
    }

private:
    static void GainArmor(PlayerController* player, int pieces) {
        player->healthHaver()->SetArmor(player->healthHaver()->Armor() + static_cast<float>(pieces));
    }

    void PlayerReceivedDamage(PlayerController* player) {
        // A wound counts the same however much damage it did.
        constexpr float kPerWound = 0.5f;
        bool hasSynergy = player->HasActiveBonusSynergy(CustomSynergyType::NANOMACHINES_SON);
        m_receivedDamageCounter += kPerWound;
        // At a DamagePerArmor of 2 the fourth wound gives armour, as 4 times 0.5 is 2. With the
        // synergy the threshold is 1.5, so the third one does.
        if (m_receivedDamageCounter < DamagePerArmor - (hasSynergy ? kPerWound : 0)) return;
        // Anything above the threshold is dropped: if the synergy arrives at 1.5, the next wound
        // makes 2 and still leaves 0.
        m_receivedDamageCounter = 0;
        GainArmor(player, 1);
        if (hasSynergy) HandleRageEffect(player);
    }

    void HandleRageEffect(PlayerController* player) {
        // Read before the time is set anew, since time left is the only sign that a routine is
        // running.
        bool isRaged = m_rageElapsed > 0;
        m_rageElapsed = RageSynergyDuration;
        if (isRaged)
            m_rageInstanceVFX.Show(player, RageOverheadVFX);
        else
            player->StartRoutine(HandleRageCooldown(this, player));
    }

    static Routine HandleRageCooldown(Ref<NanomachinesItem> item, Ref<PlayerController> player) {
        constexpr float kFaceTime = 1;
        item->m_rageInstanceVFX.Show(player, item->RageOverheadVFX);
        Ref<StatModifier> strength = AddRageDamage(player, item->RageDamageMultiplier);
        // The item has no separate flag for its rage: leaving this loop at zero or below is what
        // allows the next one to start.
        while (item->m_rageElapsed > 0) {
            TintRage(player, item->RageFlatColor, item->m_rageElapsed);
            // With a duration of 10 the face leaves once less than 9 seconds remain. A renewal
            // puts the time back to 10 and so gives the new face its second.
            if (item->m_rageElapsed < item->RageSynergyDuration - kFaceTime) item->m_rageInstanceVFX.PlayOut();
            co_await NextFrame();
            item->m_rageElapsed -= OrvikTime::DeltaTime();
        }
        item->m_rageInstanceVFX.PlayOut();
        RemoveRageDamage(player, strength);
    }

    float m_receivedDamageCounter = 0;
    float m_rageElapsed = 0;  // seconds left
    RageFace m_rageInstanceVFX;
};
CLASS(NanomachinesItem, PassiveItem, initialArmorBoost, DamagePerArmor, RageSynergyDuration, RageFlatColor,
      RageDamageMultiplier, RageOverheadVFX);
}  // namespace
