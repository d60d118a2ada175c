/*
 * Carries a passive item through its life: lying in the world, being held, being dropped and being
 * destroyed. Pickup sets the owner and starts the effect, while Drop and WhenDestroyed both go
 * through LeaveHolder, which ends the effect and clears the owner. m_pickedUpThisRun keeps the
 * first benefits from being given again after a drop. The counts in ActiveFlagItems rise and fall
 * along with this, so that other code can ask who holds an item of a class.
 */
#include "items/PassiveItem.h"

#include "actors/HealthHaver.h"
#include "core/Vector3Extensions.h"
#include "items/Barter.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "items/pickups/PileOfDarkSoulsPickup.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "world/debris/DebrisObject.h"

CLASS(PassiveItem, HeldItem, suppressPickupVFX, passiveStatModifiers, ArmorToGainOnInitialPickup);

namespace {
constexpr int kFramesBetweenRatChecks = 51;
constexpr float kDropForce = 4;

Vector2 ThrowDirection(const PlayerController* player) {
    return XY(player->unadjustedAimPoint) - player->LockedApproximateSpriteCenter();
}
}  // namespace

void PassiveItem::Pickup(PlayerController* player) {
    // A second call while the item is held would count its flag twice and start its effect twice.
    if (m_pickedUp) return;
    if (GameManager::HasInstance() && GameManager::Instance()->InTutorial)
        GameManager::BroadcastRoomTalkDoerFsmEvent("playerAcquiredPassiveItem");
    LeaveWorld();
    m_owner = player;
    m_pickedUp = true;
    // The flag is counted before OnPickedUp fires, so listeners already find it set.
    if (Flag()) IncrementFlag(player, *Flag());
    OnPickedUp(player);
    // This is set only further down and in Drop, so the first pickup still reads false here.
    if (m_pickedUpThisRun)
        NotifyAgain(player);
    else
        GiveFirstPickupBenefits(player);
    if (!suppressPickupVFX && !PileOfDarkSoulsPickup::IsPileOfDarkSoulsPickup) ShowPickupEffect();
    m_pickedUpThisRun = true;
    player->AcquirePassiveItem(this);
    EnableEffect(player);
    TellPeer(player);
}

void PassiveItem::GiveFirstPickupBenefits(PlayerController* player) {
    HandleLootMods(player);
    HandleEncounterable(player);
    // A loaded item adds no armor, and further down it pays no hearts either: both were settled
    // when it was first taken.
    if (!loadFromSave && ArmorToGainOnInitialPickup > 0)
        player->healthHaver()->SetArmor(player->healthHaver()->Armor() + ArmorToGainOnInitialPickup);
    const bool isPlayersHere = !player->IsRemotePlayer();  // whose chests hold the less
    if (isPlayersHere && (ItemSpansBaseQualityTiers || ItemRespectsHeartMagnificence))
        ++RewardManager::AdditionalHeartTierMagnificence;
    if (!loadFromSave) Barter::PayForHearts(*player, passiveStatModifiers);
}

DebrisObject* PassiveItem::Drop(PlayerController* player) {
    m_pickedUp = false;
    m_pickedUpThisRun = true;
    HasBeenStatProcessed = true;
    // The effect ends and the owner is cleared before the item becomes debris.
    LeaveHolder();
    DebrisObject* debris = LootEngine::DropItemWithoutInstantiating(
        gameObject(), player->LockedApproximateSpriteCenter(), ThrowDirection(player), kDropForce);
    AppearInWorld();
    return debris;
}

void PassiveItem::LeaveHolder() {
    PlayerController* holder = m_owner;
    if (holder && Flag()) DecrementFlag(holder, *Flag());
    DisableEffect(holder);
    m_owner = nullptr;
}

DebrisObject* PassiveItem::DropInstance(PlayerController* player) {
    return LootEngine::SpawnItem(gameObject(), player->LockedApproximateSpriteCenter(), ThrowDirection(player),
                                 kDropForce);
}

void PassiveItem::DisableEffect(PlayerController* disablingPlayer) {
    // The list is emptied before the calls, so a later DisableEffect finds nothing to undo a
    // second time.
    std::vector<std::function<void()>> subscriptions = std::exchange(m_subscriptions, {});
    if (disablingPlayer)  // one who is gone calls nobody any more
        for (const std::function<void()>& unsubscribe : subscriptions) unsubscribe();
    OnDisabled(disablingPlayer);
}

void PassiveItem::MidGameDeserialize(const std::vector<Value>& data) {
    if (!m_owner) return;
    // Only extra blanks are handed out again here. The amount is rounded to a whole number, so 1.0
    // gives one blank.
    for (const Ref<StatModifier>& modifier : passiveStatModifiers)
        if (modifier->statToBoost == PlayerStatsStatType::AdditionalBlanksPerFloor)
            m_owner->SetBlanks(m_owner->Blanks() + static_cast<int>(std::lrint(modifier->amount)));
}

void PassiveItem::IncrementFlag(PlayerController* player, const ClassInfo& itemClass) {
    ++ActiveFlagItems[player][&itemClass];
}

void PassiveItem::DecrementFlag(PlayerController* player, const ClassInfo& itemClass) {
    auto* flags = ActiveFlagItems.Find(player);
    int* count = flags ? flags->Find(&itemClass) : nullptr;
    // With two such items the first call leaves 1 and the flag stands; the second reaches 0 and
    // removes the entry. It has to go, because the queries below test only whether an entry
    // exists.
    if (count && --*count < 1) flags->Remove(&itemClass);
}

bool PassiveItem::IsFlagSetForCharacter(const PlayerController* player, const ClassInfo& itemClass) {
    auto* flags = ActiveFlagItems.Find(const_cast<PlayerController*>(player));
    return flags && flags->Contains(&itemClass);
}

bool PassiveItem::IsFlagSetAtAll(const ClassInfo& itemClass) {
    // Entries whose player is gone are passed over.
    for (const auto& [player, flags] : ActiveFlagItems)
        if (player && flags.Contains(&itemClass)) return true;
    return false;
}

void PassiveItem::WhenStarted() {
    // An item may be picked up before it starts, and then it must not appear in the world.
    if (!m_pickedUp) AppearInWorld();
}

void PassiveItem::EachFrame() {
    if (!m_pickedUp && !m_owner) WaitInWorld(kFramesBetweenRatChecks);
}

void PassiveItem::WhenDestroyed() {
    GetRidOfMinimapIcon();
    // An item destroyed while held ends its effect here. After a Drop the owner is already null,
    // so its count is not lowered twice.
    LeaveHolder();
    HeldItem::WhenDestroyed();
}
