#include "actors/HealthHaver.h"
#include "combat/Gun.h"
#include "combat/GunInventory.h"
#include "items/PassiveItem.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"

void PlayerController::InitializeInventory() {
    Log::Message("初始化背包！");
    inventory = New<GunInventory>(this);
    inventory->maxGuns = CharacterUsesRandomGuns ? 1 : std::numeric_limits<int>::max();
    AddStartingGuns();
    if (m_usesRandomStartingEquipment && GameManager::Instance()->IsFoyer()) return;
    for (int id : startingPassiveItemIds)
        if (auto* item = As<PassiveItem>(PickupObjectDatabase::GetById(id))) AcquirePassiveItemPrefabDirectly(item);
    for (int id : startingActiveItemIds) {
        PickupObject* item = PickupObjectDatabase::GetById(id);
        if (!item) continue;
        EncounterTrackable::SuppressNextNotification = true;
        item->Pickup(this);
        EncounterTrackable::SuppressNextNotification = false;
    }
}

void PlayerController::AddStartingGuns() {
    for (int id : UsingAlternateStartingGuns ? startingAlternateGunIds : startingGunIds) {
        auto* gun = As<Gun>(PickupObjectDatabase::GetById(id));
        if (!gun) continue;
        if (EncounterTrackable* encounter = gun->encounterTrackable()) {
            EncounterTrackable::SuppressNextNotification = true;
            encounter->HandleEncounter();
            EncounterTrackable::SuppressNextNotification = false;
        }
        inventory->AddGunToInventory(gun, true, true);
    }
    inventory->ChangeGun(1);
}

void PlayerController::InitializeCallbacks() {
    HealthHaver* health = healthHaver();
    health->persistsOnDeath = true;
    health->OnDeath.Add<&PlayerController::Die>(this);
    health->OnDamaged.Add<&PlayerController::Damaged>(this);
    health->OnHealthChanged.Add<&PlayerController::HealthChanged>(this);
    spriteAnimator()->AnimationEventTriggered.Add<&PlayerController::HandleAnimationEvent>(this);
    specRigidbody()->OnPreRigidbodyCollision.Add<&PlayerController::OnPreRigidbodyCollision>(this);
    ReinitializeMovementRestrictors();
    inventory->OnGunChanged.Add<&PlayerController::OnGunChanged>(this);
}

void PlayerController::SetUpRandomStartingEquipment(int seed) { NotBuiltYet(); }
void PlayerController::UpdateRandomStartingEquipmentCoop(bool shouldUseRandom) { NotBuiltYet(); }
void PlayerController::ReinitializeGuns() { NotBuiltYet(); }
void PlayerController::ResetToFactorySettings(bool includeFullHeal, bool useFinalFightGuns, bool forceAllItems) {
    NotBuiltYet();
}
