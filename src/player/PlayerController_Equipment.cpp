/*
 * Gives a player his first guns and items and decides which they are: the usual ones, those of his
 * costume, or ones drawn by chance. The lists of starting ids are what everything turns on: the
 * drawing and the coop switch rewrite them, while InitializeInventory and AddStartingGuns turn
 * them into things. A change to the lists therefore shows only once the guns or the whole player
 * are set up again. InitializeCallbacks ties health, animation, body and inventory to the player's
 * handlers and needs the inventory to exist.
 */
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/Meanwhile.h"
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

void PlayerSetUp::InitializeInventory() {
    Log::Message("初始化背包！");
    m_player->inventory = New<GunInventory>(m_player);
    // One who uses random guns carries a single gun; for the others the largest int serves as no
    // limit.
    m_player->inventory->maxGuns = m_player->CharacterUsesRandomGuns ? 1 : std::numeric_limits<int>::max();
    AddStartingGuns();
    // The guns are given by now; in the foyer only the passive and active items of a random outfit
    // are held back.
    if (usesRandomStartingEquipment && GameManager::Instance()->IsFoyer()) return;
    for (int id : m_player->startingPassiveItemIds)
        if (auto* item = As<PassiveItem>(PickupObjectDatabase::GetById(id)))
            m_player->AcquirePassiveItemPrefabDirectly(item);
    for (int id : m_player->startingActiveItemIds) {
        PickupObject* item = PickupObjectDatabase::GetById(id);
        if (!item) continue;
        // Made anew for each item, as the switch concerns the next notification; the former value
        // is back at the end of each round.
        const Meanwhile isQuiet(EncounterTrackable::SuppressNextNotification, true);
        item->Pickup(m_player);
    }
}

void PlayerSetUp::AddStartingGuns() {
    for (int id : m_player->UsingAlternateStartingGuns ? m_player->startingAlternateGunIds : m_player->startingGunIds) {
        auto* gun = As<Gun>(PickupObjectDatabase::GetById(id));
        // An id that is unknown, or is not a gun's, is passed over and the rest are still given.
        if (!gun) continue;
        if (EncounterTrackable* encounter = gun->encounterTrackable()) {
            const Meanwhile isQuiet(EncounterTrackable::SuppressNextNotification, true);
            encounter->HandleEncounter();
        }
        m_player->inventory->AddGunToInventory(gun, true, true);
    }
    m_player->inventory->ChangeGun(1);
}

void PlayerSetUp::InitializeCallbacks() {
    HealthHaver* health = healthHaver();
    // He has to outlast his death, since he goes on as a ghost or is brought back.
    health->persistsOnDeath = true;
    health->OnDeath.Add<&PlayerController::Die>(m_player);
    health->OnDamaged.Add<&PlayerController::Damaged>(m_player);
    health->OnHealthChanged.Add<&PlayerController::HealthChanged>(m_player);
    spriteAnimator()->AnimationEventTriggered.Add<&PlayerController::HandleAnimationEvent>(m_player);
    specRigidbody()->OnPreRigidbodyCollision.Add<&PlayerController::OnPreRigidbodyCollision>(m_player);
    m_player->ReinitializeMovementRestrictors();
    // Reads the inventory without a test, so InitializeInventory must have run before.
    m_player->inventory->OnGunChanged.Add<&PlayerController::OnGunChanged>(m_player);
}

// Whoever has been through his past in these clothes, until he says otherwise at the shrine.
void PlayerSetUp::TakeGunsOfCostume() const {
    using Flag = CharacterSpecificTombrelFlags;
    // All four conditions are needed. The choice is only ever switched on here; if one fails, it
    // stays as it was.
    if (m_player->inventory && GameStatsManager::HasInstance() && m_player->CostumeId != 0 &&
        GameStatsManager::Instance()->GetCharacterSpecificFlag(Flag::KILLED_PAST) &&
        GameStatsManager::Instance()->GetCharacterSpecificFlag(Flag::KILLED_PAST_ALTERNATE_COSTUME))
        m_player->UsingAlternateStartingGuns = true;
    m_player->ReinitializeGuns();
}

void PlayerController::ReinitializeGuns() {
    Log::Message("重新初始化武器库！");
    if (!inventory) return Log::Message("背包为空,无法初始化武器库");
    // The old guns go first, found ones included, so that he ends up with the starting set alone
    // and not with doubles.
    inventory->DestroyAllGuns();
    m_own->setUp.AddStartingGuns();
}

// --- Chance ---

static PickupObject::ItemQuality GetQualityFromChances(RandomGenerator& generator,
                                                       const RandomStartingEquipmentSettings& chances) {
    using enum PickupObjectItemQuality;
    const std::pair<float, PickupObjectItemQuality> kSteps[] = {
        {chances.D_CHANCE, D}, {chances.C_CHANCE, C}, {chances.B_CHANCE, B}, {chances.A_CHANCE, A}};
    // The chances are weights and need not add up to 1, since the draw is scaled by their sum.
    float drawn = chances.S_CHANCE;
    for (const auto& [chance, quality] : kSteps) drawn += chance;
    drawn *= static_cast<float>(generator.NextDouble());
    // Walks down the steps, taking off each weight passed. With D 0.5, C 0.3, B 0.1, A 0.05 and S
    // 0.05, a draw of 0.85 leaves 0.35 after D and 0.05 after C, which is below 0.1 and gives B.
    for (const auto& [chance, quality] : kSteps) {
        if (drawn < chance) return quality;
        drawn -= chance;
    }
    // S is whatever remains, including a draw that rounding has pushed past A, and the case where
    // all weights are 0.
    return S;
}

// Both peers draw the same things: the order of the draws is part of the seed's meaning.
void PlayerController::SetUpRandomStartingEquipment(int seed) {
    for (std::vector<int>* ids : {&startingGunIds, &startingAlternateGunIds, &startingPassiveItemIds,
                                  &startingActiveItemIds, &finalFightGunIds})
        ids->clear();
    // A seed from outside counts only in a session and above 0; otherwise the stored one is used
    // and gives the same things again.
    if (seed > 0 && GameNetPortal::IsMultiplayerMode()) randomStartingEquipmentSeed = seed;
    RandomGenerator generator(randomStartingEquipmentSeed);
    const RandomStartingEquipmentSettings& settings = randomStartingEquipmentSettings;
    const auto gunQuality = GetQualityFromChances(generator, settings);
    const auto passiveQuality = GetQualityFromChances(generator, settings);
    // A copy, so that the extra entry does not pile up in the settings; it concerns the second gun
    // alone.
    std::vector<int> excludedGuns = settings.ExcludedPickups;
    excludedGuns.push_back(GlobalItemIds::Vevodudiz);
    const PickupObject* first = PickupObjectDatabase::GetRandomStartingGun(generator);
    const PickupObject* second = PickupObjectDatabase::GetRandomGunOfQualities(generator, excludedGuns, {gunQuality});
    const PickupObject* passive =
        PickupObjectDatabase::GetRandomPassiveOfQualities(generator, settings.ExcludedPickups, {passiveQuality});
    // A draw that found nothing adds nothing, so the lists may stay shorter or empty.
    if (first) startingGunIds.push_back(first->PickupObjectId);
    if (second) startingGunIds.push_back(second->PickupObjectId);
    if (second) finalFightGunIds.push_back(second->PickupObjectId);
    if (passive) startingPassiveItemIds.push_back(passive->PickupObjectId);
}

void PlayerController::UpdateRandomStartingEquipmentCoop(bool shouldUseRandom) {
    // Without a real change nothing is done, so asking twice neither draws again nor resets him.
    if (shouldUseRandom == m_own->setUp.usesRandomStartingEquipment) return;
    if (shouldUseRandom) {
        m_own->setUp.DrawRandomEquipment();
    } else {
        m_own->setUp.usesRandomStartingEquipment = false;
        // The prefab still holds the usual lists, which the draw has overwritten in this player.
        const auto* usual = GameManager::LastUsedCoopPlayerPrefab->GetComponent<PlayerController>();
        startingGunIds = usual->startingGunIds;
        startingAlternateGunIds = usual->startingAlternateGunIds;
        startingPassiveItemIds = usual->startingPassiveItemIds;
        startingActiveItemIds = usual->startingActiveItemIds;
        finalFightGunIds = usual->finalFightGunIds;
    }
    m_own->looks.ForgetTurboModifiers();
    // Comes last, when the lists already say what he is to have.
    ResetToFactorySettings(false, false, true);
}
