/*
 * Creates hovering guns around a player and removes them according to one of three trigger styles.
 * The constant style checks the synergy each frame and fills up to the wanted number. The other
 * two link to events of the owner, where each event takes new slots and starts a routine per slot
 * that ends it. Slots are indices into one shared list, which is cleared only as a whole, so that
 * a running routine's index keeps its meaning until then.
 */
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/Vector2Extensions.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/allies/HoveringGunController.h"
#include "items/synergies/CustomSynergyType.h"
#include "items/synergies/SynergyProcessor.h"
#include "player/PlayerController.h"
#include "run/PickupObjectDatabase.h"
#include "run/ResourceCache.h"

// All the time, for a while after each hit, or for as long as an active item works.
ENUM(HoveringGunSynergyProcessorTriggerStyle, CONSTANT = 0, ON_DAMAGE = 1, ON_ACTIVE_ITEM = 2);

namespace {
// Gives the player hovering guns.
class HoveringGunSynergyProcessor : public SynergyProcessor {
public:
    using TriggerStyle = HoveringGunSynergyProcessorTriggerStyle;

    CustomSynergyType RequiredSynergy{};
    int TargetGunID = 0;  // what they copy
    bool UsesMultipleGuns = false;
    std::vector<int> TargetGunIDs;  // one for each
    HoveringGunController::HoverPosition PositionType{};
    HoveringGunController::AimType AimType{};
    HoveringGunController::FireType FireType{};
    float FireCooldown = 1;
    float FireDuration = 2;
    bool OnlyOnEmptyReload = false;
    std::string ShootAudioEvent;
    std::string OnEveryShotAudioEvent;
    std::string FinishedShootingAudioEvent;
    TriggerStyle Trigger = TriggerStyle::CONSTANT;
    int NumToTrigger = 1;
    float TriggerDuration = -1;  // seconds after a hit
    bool ConsumesTargetGunAmmo = false;
    float ChanceToConsumeTargetGunAmmo = 0.5f;

    void EachFrame() override;
    // Removes the guns but keeps the link to the player, which is why the event handlers check
    // IsActive themselves.
    void WhenDisabled() override { DisableAll(); }
    void WhenDestroyed() override { Unlink(); }

private:
    // Each hovering gun has a slot, which stays taken until all are given up.
    int TakeSlot();
    void Disable(int index);
    void DisableAll();
    Gun* GunOfSlot(int index, const PlayerController& owner) const;

    void UpdateConstant();
    void UpdateLink();
    void Unlink();
    void HandleOwnerDamaged(PlayerController* player);
    void HandleOwnerItemUsed(PlayerController* player, PlayerItem* item);
    Routine HandleTimedDisable(int index, float duration);
    Routine HandleActiveItemDisable(int index, Ref<PlayerController> player);

    Ref<PlayerController> m_cachedLinkedPlayer;
    std::vector<Ref<HoveringGunController>> m_hovers;
};
CLASS(HoveringGunSynergyProcessor, SynergyProcessor, RequiredSynergy, TargetGunID, UsesMultipleGuns, TargetGunIDs,
      PositionType, AimType, FireType, FireCooldown, FireDuration, OnlyOnEmptyReload, ShootAudioEvent,
      OnEveryShotAudioEvent, FinishedShootingAudioEvent, Trigger, NumToTrigger, TriggerDuration, ConsumesTargetGunAmmo,
      ChanceToConsumeTargetGunAmmo);

void HoveringGunSynergyProcessor::EachFrame() {
    if (Trigger == TriggerStyle::CONSTANT)
        UpdateConstant();
    else
        UpdateLink();
}

void HoveringGunSynergyProcessor::UpdateConstant() {
    // A gun counts only while it is active; without a gun, as with another kind of item, the owner
    // is enough.
    const PlayerController* owner = m_gun && !m_gun->IsActive() ? nullptr : Owner();
    if (!owner || !owner->HasActiveBonusSynergy(RequiredSynergy)) return DisableAll();
    while (static_cast<int>(m_hovers.size()) < NumToTrigger) TakeSlot();
}

// --- One hovering gun ---

Gun* HoveringGunSynergyProcessor::GunOfSlot(int index, const PlayerController& owner) const {
    // The ids repeat if there are more slots than ids: with 2 ids, slots 0, 1 and 2 get the first,
    // the second and the first again.
    int id = UsesMultipleGuns && !TargetGunIDs.empty() ? TargetGunIDs[index % TargetGunIDs.size()] : TargetGunID;
    Gun* owned = nullptr;
    for (Gun* gun : owner.inventory->AllGuns())
        if (gun->PickupObjectId == id) owned = gun;
    // The player's own gun is preferred to the database's, and if he has several with this id, the
    // last one found is taken.
    return owned ? owned : As<Gun>(PickupObjectDatabase::GetById(id));
}

int HoveringGunSynergyProcessor::TakeSlot() {
    // The size before the new entry is added is that entry's index.
    int index = static_cast<int>(m_hovers.size());
    PlayerController* owner = Owner();
    GameObject* object = GameObject::Instantiate(ResourceCache::Acquire("Global Prefabs/HoveringGun"),
                                                 ToVector3ZisY(owner->CenterPosition()), {}, owner->transform());
    auto* hover = object->GetComponent<HoveringGunController>();
    hover->ShootAudioEvent = ShootAudioEvent;
    hover->OnEveryShotAudioEvent = OnEveryShotAudioEvent;
    hover->FinishedShootingAudioEvent = FinishedShootingAudioEvent;
    hover->ConsumesTargetGunAmmo = ConsumesTargetGunAmmo;
    hover->ChanceToConsumeTargetGunAmmo = ChanceToConsumeTargetGunAmmo;
    hover->Position = PositionType;
    hover->Aim = AimType;
    hover->Trigger = FireType;
    hover->CooldownTime = FireCooldown;
    hover->ShootDuration = FireDuration;
    hover->OnlyOnEmptyReload = OnlyOnEmptyReload;
    m_hovers.emplace_back(hover);
    // Comes after the settings above, so that they are in place when the hovering gun starts up.
    hover->Initialize(GunOfSlot(index, *owner), owner);
    return index;
}

void HoveringGunSynergyProcessor::Disable(int index) {
    // Destroys the object but leaves the entry, since erasing it would shift the indices that
    // other routines still wait with. An index past the end, as after the list was cleared, is
    // ignored.
    if (index < static_cast<int>(m_hovers.size()) && m_hovers[index]) m_hovers[index]->gameObject()->Destroy();
}

void HoveringGunSynergyProcessor::DisableAll() {
    // The objects have to go before the list is cleared, as it holds the only record of them here.
    for (int i = 0; i < static_cast<int>(m_hovers.size()); ++i) Disable(i);
    m_hovers.clear();
}

// --- What makes them come and go ---

void HoveringGunSynergyProcessor::UpdateLink() {
    // The triggered styles work only from a gun; without one there is never an owner to link to.
    PlayerController* owner = m_gun ? Owner() : nullptr;
    if (owner == m_cachedLinkedPlayer) return;
    // The old player is unlinked before the new one is stored, because Unlink works on the cached
    // one.
    Unlink();
    m_cachedLinkedPlayer = owner;
    if (!owner) return;
    if (Trigger == TriggerStyle::ON_DAMAGE)
        owner->OnReceivedDamage.Add<&HoveringGunSynergyProcessor::HandleOwnerDamaged>(this);
    else
        owner->OnUsedPlayerItem.Add<&HoveringGunSynergyProcessor::HandleOwnerItemUsed>(this);
}

void HoveringGunSynergyProcessor::Unlink() {
    if (!m_cachedLinkedPlayer) return;
    // Both handlers are removed, whichever of them the style had added.
    m_cachedLinkedPlayer->OnReceivedDamage.Remove<&HoveringGunSynergyProcessor::HandleOwnerDamaged>(this);
    m_cachedLinkedPlayer->OnUsedPlayerItem.Remove<&HoveringGunSynergyProcessor::HandleOwnerItemUsed>(this);
    m_cachedLinkedPlayer = nullptr;
}

void HoveringGunSynergyProcessor::HandleOwnerDamaged(PlayerController* player) {
    if (!IsActive() || !Owner() || !player->HasActiveBonusSynergy(RequiredSynergy)) return;
    // Hits add up instead of prolonging: with NumToTrigger at 2, a second hit during the first
    // one's time makes 4 guns, and each pair ends by its own clock.
    for (int i = 0; i < NumToTrigger; ++i) StartRoutine(HandleTimedDisable(TakeSlot(), TriggerDuration));
}

void HoveringGunSynergyProcessor::HandleOwnerItemUsed(PlayerController* player, PlayerItem*) {
    if (!IsActive() || !Owner() || !player->HasActiveBonusSynergy(RequiredSynergy)) return;
    // The player is passed along because the routine goes on asking about his item after this
    // event is over.
    for (int i = 0; i < NumToTrigger; ++i) StartRoutine(HandleActiveItemDisable(TakeSlot(), player));
}

Routine HoveringGunSynergyProcessor::HandleTimedDisable(int index, float duration) {
    co_await Seconds(duration);
    Disable(index);
}

Routine HoveringGunSynergyProcessor::HandleActiveItemDisable(int index, Ref<PlayerController> player) {
    // The first check waits a frame, which gives the item time to become active after its use was
    // reported.
    co_await NextFrame();
    while (player && player->CurrentItem() && player->CurrentItem()->IsActive()) co_await NextFrame();
    // Reached as soon as the item that is current at the time isn't active, so changing to an idle
    // one ends the hovering gun too.
    Disable(index);
}
}  // namespace
