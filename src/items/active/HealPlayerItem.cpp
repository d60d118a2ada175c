/*
 * One class serves several healing items, and its flags choose what a use does. CanBeUsed decides
 * whether a use would gain anything; DoEffect then revives, grants a heart, strengthens and heals,
 * in this order. The damage buff outlasts the use: m_buffedTarget and m_temporaryModifier remember
 * it until the player's next damage calls RemoveTemporaryBuff. Pickup, OnPreDrop and EachFrameLate
 * see to the turning child that stands in for the orange's own picture.
 */
#include "actors/HealthHaver.h"
#include "actors/StatModifier.h"
#include "core/GameObjectExtensions.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "items/Barter.h"
#include "items/active/PlayerItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/SimpleSpriteRotator.h"
#include "render/spkBaseSprite.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"

namespace {
// Heals, and some do more: they strengthen, or bring the partner back.
class HealPlayerItem : public PlayerItem {
public:
    float healingAmount = 1;  // hearts
    Ref<GameObject> healVFX;
    bool HealsBothPlayers = false;
    bool DoesRevive = false;
    bool ProvidesTemporaryDamageBuff = false;  // until the next damage
    float TemporaryDamageMultiplier = 2;
    bool IsOrange = false;  // one more heart for good; shown by a child that turns
    bool HasHealingSynergy = false;
    CustomSynergyType HealingSynergyRequired{};
    float synergyHealingAmount = 5;

    bool CanBeUsed(PlayerController* user) override;
    void Pickup(PlayerController* player) override {
        ShowTurningPicture(false);
        PlayerItem::Pickup(player);
    }
    void EachFrameLate() override;

protected:
    // The orange's own picture is switched off in EachFrameLate, so there is nothing to outline.
    bool HasOutline() const override { return !IsOrange; }
    void DoEffect(PlayerController* user) override;
    void OnPreDrop(PlayerController* user) override {
        PlayerItem::OnPreDrop(user);
        ShowTurningPicture(true);
    }

private:
    static bool IsOnline() {
        const DataCenterComponent* data = DataCenterComponent::Instance();
        return data && data->NetGameMode() == NetGameModeEnum::DoubleStory;
    }
    static bool IsForTwo() { return IsOnline() || GameManager::IsLocalCoop(); }
    float GetHealingAmount(const PlayerController* user) const {
        bool isSynergy = HasHealingSynergy && user->HasActiveBonusSynergy(HealingSynergyRequired);
        // The synergy's amount replaces the usual one and isn't added to it: 5 hearts, not 6.
        return isSynergy ? synergyHealingAmount : healingAmount;
    }
    void ShowTurningPicture(bool isShown);
    void Heal(PlayerController* player, float amount);
    void GrantHeart(PlayerController* user);
    void Strengthen(PlayerController* user);
    void RemoveTemporaryBuff(float, float, CoreDamageTypes, DamageCategory, Vector2);

    Ref<PlayerController> m_buffedTarget;
    Ref<StatModifier> m_temporaryModifier;
};
CLASS(HealPlayerItem, PlayerItem, healingAmount, healVFX, HealsBothPlayers, DoesRevive, ProvidesTemporaryDamageBuff,
      TemporaryDamageMultiplier, IsOrange, HasHealingSynergy, HealingSynergyRequired, synergyHealingAmount);

// What only heals waits until somebody is wounded. For two there is no second basket: it waits, too.
bool HealPlayerItem::CanBeUsed(PlayerController* user) {
    auto gains = [](const PlayerController* player) {
        // The dead count as well, so a fallen partner is reason enough to use an item that
        // revives.
        return player && (player->healthHaver()->IsDead() || Barter::IsHealingOfUse(*player));
    };
    const bool isForAll = HealsBothPlayers || DoesRevive, doesMore = IsOrange || ProvidesTemporaryDamageBuff;
    const bool isOfUse = isForAll ? std::ranges::any_of(GameManager::Instance()->AllPlayers(), gains) : gains(user);
    // An orange that doesn't revive can be used at full health, since the extra heart is a gain of
    // its own. One that also revives needs somebody dead or wounded when two are playing.
    return (isOfUse || (doesMore && !(DoesRevive && IsForTwo()))) && PlayerItem::CanBeUsed(user);
}

void HealPlayerItem::DoEffect(PlayerController* user) {
    // Reviving comes first, so that the partner, once alive, gets his share of the healing below.
    if (DoesRevive && IsForTwo()) {
        PlayerController* partner = GameManager::Instance()->GetOtherPlayer(user);
        if (partner && !partner->healthHaver()->IsAlive()) partner->ResurrectFromBossKill();
    }
    // Before the healing, which can then fill the new heart, too.
    if (IsOrange) GrantHeart(user);
    // One buff at a time: a second use before the next damage adds neither a modifier nor a second
    // handler.
    if (ProvidesTemporaryDamageBuff && !m_buffedTarget) Strengthen(user);
    float amount = GetHealingAmount(user);
    // An item that heals nothing ends here, without the healing effect or its sound.
    if (amount <= 0) return;
    if (HealsBothPlayers) {
        for (PlayerController* player : GameManager::Instance()->AllPlayers())
            if (player->healthHaver()->IsAlive()) Heal(player, amount);
    } else {
        Heal(user, amount);
    }
    Audio::Post("Play_OBJ_med_kit_01", gameObject());
}

void HealPlayerItem::Heal(PlayerController* player, float amount) {
    player->healthHaver()->ApplyHealing(amount);
    if (healVFX) player->PlayEffectOnActor(healVFX, {});
}

void HealPlayerItem::GrantHeart(PlayerController* user) {
    const Ref<StatModifier> heart =
        StatModifier::Create(PlayerStatsStatType::Health, StatModifier::ModifyMethod::ADDITIVE, 1);
    // Kept in the player's own list, so the heart remains when the item is gone. It counts only
    // once the stats are recalculated.
    user->ownerlessStatModifiers.push_back(heart);
    user->stats->RecalculateStats(user);
    if (!user->IsRemotePlayer()) Barter::PayForHearts(*user, {heart});
    Audio::Post("Play_OBJ_orange_love_01", gameObject());
}

void HealPlayerItem::Strengthen(PlayerController* user) {
    m_buffedTarget = user;
    m_temporaryModifier = StatModifier::Create(PlayerStatsStatType::Damage, StatModifier::ModifyMethod::MULTIPLICATIVE,
                                               TemporaryDamageMultiplier);
    // Marks the modifier in the player's list, where it can be recognised without this item.
    m_temporaryModifier->isMeatBunBuff = true;
    user->ownerlessStatModifiers.push_back(m_temporaryModifier);
    user->stats->RecalculateStats(user);
    // Ties the buff to the next damage. The handler relies on both members, so they are set before
    // it is added.
    user->healthHaver()->OnDamaged.Add<&HealPlayerItem::RemoveTemporaryBuff>(this);
}

// When the item is gone by then, the player's own reaction to damage does it.
void HealPlayerItem::RemoveTemporaryBuff(float, float, CoreDamageTypes, DamageCategory, Vector2) {
    PlayerController* player = m_buffedTarget;
    player->healthHaver()->OnDamaged.Remove<&HealPlayerItem::RemoveTemporaryBuff>(this);
    // Takes out the very modifier that Strengthen added, so other damage modifiers of the player
    // stay.
    std::erase(player->ownerlessStatModifiers, m_temporaryModifier);
    player->stats->RecalculateStats(player);
    m_temporaryModifier = nullptr;
    // Emptied last, and with that the next use can strengthen again.
    m_buffedTarget = nullptr;
}

void HealPlayerItem::ShowTurningPicture(bool isShown) {
    // Pickup switches the child off, so the search has to find it in that state, too, or a dropped
    // item could not show it again. Items without such a child are left as they are.
    auto* rotator = gameObject()->GetComponentInChildren<SimpleSpriteRotator>(true);
    if (rotator) rotator->gameObject()->SetActive(isShown);
}

void HealPlayerItem::EachFrameLate() {
    // Once the renderer is off, this returns at once; the work is done again only if something has
    // switched it back on.
    if (!IsOrange || !sprite()->renderer()->IsEnabled()) return;
    SetLayerRecursively(gameObject(), Layers::Unpixelated);
    sprite()->renderer()->SetEnabled(false);
}
}  // namespace
