#include "actors/HealthHaver.h"
#include "combat/Gun.h"
#include "combat/GunInventory.h"
#include "engine/math/Random.h"
#include "items/PassiveItem.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "render/spkSpriteAnimator.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/PickupObjectDatabase.h"

void PlayerController::InitializeInventory() {
    Log::Message("初始化背包！");
    inventory = New<GunInventory>(this);
    inventory->maxGuns = CharacterUsesRandomGuns ? 1 : std::numeric_limits<int>::max();
    AddStartingGuns();
    if (m_own->usesRandomStartingEquipment && GameManager::Instance()->IsFoyer()) return;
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

void PlayerController::ReinitializeGuns() {
    using Flag = CharacterSpecificTombrelFlags;
    Log::Message("重新初始化武器库！");
    if (!inventory) return Log::Message("背包为空,无法初始化武器库");
    if (GameStatsManager::HasInstance() && CostumeId != 0 &&
        GameStatsManager::Instance()->GetCharacterSpecificFlag(Flag::KILLED_PAST) &&
        GameStatsManager::Instance()->GetCharacterSpecificFlag(Flag::KILLED_PAST_ALTERNATE_COSTUME))
        UsingAlternateStartingGuns = true;
    inventory->DestroyAllGuns();
    AddStartingGuns();
}

// --- Chance ---

static PickupObject::ItemQuality GetQualityFromChances(RandomGenerator& generator,
                                                       const RandomStartingEquipmentSettings& chances) {
    using enum PickupObjectItemQuality;
    const std::pair<float, PickupObjectItemQuality> kSteps[] = {
        {chances.D_CHANCE, D}, {chances.C_CHANCE, C}, {chances.B_CHANCE, B}, {chances.A_CHANCE, A}};
    float drawn = chances.S_CHANCE;
    for (const auto& [chance, quality] : kSteps) drawn += chance;
    drawn *= static_cast<float>(generator.NextDouble());
    for (const auto& [chance, quality] : kSteps) {
        if (drawn < chance) return quality;
        drawn -= chance;
    }
    return S;
}

// Both peers draw the same things: the order of the draws is part of the seed's meaning.
void PlayerController::SetUpRandomStartingEquipment(int seed) {
    for (std::vector<int>* ids : {&startingGunIds, &startingAlternateGunIds, &startingPassiveItemIds,
                                  &startingActiveItemIds, &finalFightGunIds})
        ids->clear();
    if (seed > 0 && GameNetPortal::IsMultiplayerMode()) randomStartingEquipmentSeed = seed;
    RandomGenerator generator(randomStartingEquipmentSeed);
    const RandomStartingEquipmentSettings& settings = randomStartingEquipmentSettings;
    const auto gunQuality = GetQualityFromChances(generator, settings);
    const auto passiveQuality = GetQualityFromChances(generator, settings);
    std::vector<int> excludedGuns = settings.ExcludedPickups;
    excludedGuns.push_back(GlobalItemIds::Vevodudiz);
    const PickupObject* first = PickupObjectDatabase::GetRandomStartingGun(generator);
    const PickupObject* second = PickupObjectDatabase::GetRandomGunOfQualities(generator, excludedGuns, {gunQuality});
    const PickupObject* passive =
        PickupObjectDatabase::GetRandomPassiveOfQualities(generator, settings.ExcludedPickups, {passiveQuality});
    if (first) startingGunIds.push_back(first->PickupObjectId);
    if (second) startingGunIds.push_back(second->PickupObjectId);
    if (second) finalFightGunIds.push_back(second->PickupObjectId);
    if (passive) startingPassiveItemIds.push_back(passive->PickupObjectId);
}

void PlayerController::UpdateRandomStartingEquipmentCoop(bool shouldUseRandom) {
    if (shouldUseRandom == m_own->usesRandomStartingEquipment) return;
    if (shouldUseRandom) {
        DrawRandomEquipment();
    } else {
        m_own->usesRandomStartingEquipment = false;
        const auto* usual = GameManager::LastUsedCoopPlayerPrefab->GetComponent<PlayerController>();
        startingGunIds = usual->startingGunIds;
        startingAlternateGunIds = usual->startingAlternateGunIds;
        startingPassiveItemIds = usual->startingPassiveItemIds;
        startingActiveItemIds = usual->startingActiveItemIds;
        finalFightGunIds = usual->finalFightGunIds;
    }
    ForgetTurboModifiers();
    ResetToFactorySettings(false, false, true);
}
