/*
 * Specializes the ally upkeep for companions created by their guid, with other rules for who
 * counts as the holder. If the companion is to persist, disabling hands the watch over to a
 * routine on the player, which lasts until the component is active again.
 */
#include "items/synergies/CompanionSynergyProcessor.h"

#include "items/active/PlayerItem.h"
#include "items/allies/CompanionController.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"

CLASS(CompanionSynergyProcessor, AllySynergyProcessor, PersistsOnDisable, CompanionGuid, PreventRespawnOnFloorLoad);

void CompanionSynergyProcessor::WhenCreated() {
    AllySynergyProcessor::WhenCreated();
    m_activeItem = GetComponent<PlayerItem>();
}

PlayerController* CompanionSynergyProcessor::Holder() const {
    if (ManuallyAssignedPlayer) return ManuallyAssignedPlayer;
    // LastOwner may still name a player after the item was dropped, so it counts only while the
    // item is picked up.
    if (m_activeItem) return m_activeItem->PickedUp() ? m_activeItem->LastOwner.Get() : nullptr;
    return Owner();
}

GameObject* CompanionSynergyProcessor::CreateAlly(PlayerController* owner) {
    CompanionController* companion =
        PreventRespawnOnFloorLoad ? nullptr : CompanionController::Create(CompanionGuid, owner);
    return companion ? companion->gameObject() : nullptr;
}

void CompanionSynergyProcessor::WhenDisabled() {
    if (!PersistsOnDisable)
        DeactivateSynergy();
    else if (m_active && m_cachedPlayer)
        m_cachedPlayer->StartRoutine(HandleDisabled(this, m_cachedPlayer));
}

FreeRoutine CompanionSynergyProcessor::HandleDisabled(Ref<CompanionSynergyProcessor> processor,
                                                      Ref<PlayerController> player) {
    co_await NextFrame();
    // Both refs are checked anew after each wait, as either object may go meanwhile. Deactivating
    // clears m_active, which ends the loop.
    while (processor && player && processor->m_active && !processor->IsActive()) {
        if (!processor->IsDue(player)) processor->DeactivateSynergy();
        co_await NextFrame();
    }
}
