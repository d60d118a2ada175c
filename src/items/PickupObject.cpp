/*
 * Holds the rules that guns, active items and passive items share as pickups: whether one may be
 * dropped, what it costs and what is booked when a player takes it. HandleEncounterable does the
 * booking and, outside the foyer, goes on to HandleMagnficence, which changes the floor
 * magnificence of the primary player. Further helpers serve pickups in the world, finding who may
 * take them, spreading piles and keeping animations in step. The last ones draw smoke over cursed
 * things.
 */
#include "items/PickupObject.h"

#include "actors/StatModifier.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/OrvikTime.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/GlobalDungeonData.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/loot/LootModData.h"
#include "items/loot/MagnificenceConstants.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/DataCenterComponent.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/PickupObjectDatabase.h"
#include "run/RunStatic.h"
#include "run/TombrelFlags.h"
#include "run/WhoPlays.h"
#include "text/StringTableManager.h"
#include "world/debris/DebrisObject.h"
#include "world/effects/GlobalSparksDoer.h"

CLASS(PickupObject, OrvikBehaviour, PickupObjectId, quality, additionalMagnificenceModifier, ItemSpansBaseQualityTiers,
      ItemRespectsHeartMagnificence, associatedItemChanceMods, contentSource, ShouldBeExcludedFromShops, CanBeDropped,
      PreventStartingOwnerFromDropping, PersistsOnDeath, RespawnsIfPitfall, PreventSaveSerialization, IgnoredByRat,
      ClearIgnoredByRatFlagOnPickup, IsBeingSold, SaveFlagToSetOnAcquisition, itemName, ForcedPositionInDezavazoviv,
      UsesCustomCost, CustomCost, PersistsOnPurchase, CanBeSold);
RUN_STATIC(PickupObject::RatBeatenAtPunchout);

bool PickupObject::CanActuallyBeDropped(PlayerController* owner) const {
    if (!CanBeDropped) return false;
    // Without an owner there is no locked gun and no starting list to ask about.
    if (!owner) return true;
    // The lock holds only the gun in hand; the others go on to the checks below.
    if (Is<Gun>(this) && owner->CurrentGun() == this && owner->inventory->GunLocked.Value()) return false;
    // Starting items are known by id and not by instance, so a second copy found later counts as
    // one from the start too.
    auto contains = [this](const std::vector<int>& ids) { return std::ranges::find(ids, PickupObjectId) != ids.end(); };
    bool isFromStart = contains(owner->startingGunIds) || contains(owner->startingAlternateGunIds) ||
                       contains(owner->startingPassiveItemIds) || contains(owner->startingActiveItemIds);
    return !isFromStart || !PreventStartingOwnerFromDropping;
}

std::string PickupObject::EncounterNameOrDisplayName() const {
    if (encounterTrackable()) return encounterTrackable()->GetModifiedDisplayName();
    const std::string name = DisplayName();
    // A leading # marks a key into the string table; other names are shown as they are.
    return name.starts_with('#') ? StringTableManager::GetItemsString(name) : name;
}

int PickupObject::PurchasePrice() const {
    // The flag decides and not the number, so a custom cost of 0 is really a price of 0.
    return UsesCustomCost ? CustomCost : GlobalDungeonData::GetBasePrice(quality);
}

bool PickupObject::PrerequisitesMet() const {
    if (quality == ItemQuality::EXCLUDED) return false;
    // What has no trackable has no prerequisites to fail, but an EXCLUDED quality has already
    // ruled it out above.
    return !encounterTrackable() || encounterTrackable()->PrerequisitesMet();
}

// --- What a pickup counts for ---

void PickupObject::HandleEncounterable(PlayerController* player) {
    if (EncounterTrackable* encounter = encounterTrackable()) {
        // Only the encounter itself is left out for a remote player; the rest of the method runs
        // for that one too.
        if (!player->IsRemotePlayer()) encounter->HandleEncounter();
        // Both are one to those who choose loot.
        const PickupObject* unfinished = PickupObjectId == GlobalItemIds::FinishedGun
                                             ? PickupObjectDatabase::GetById(GlobalItemIds::UnfinishedGun)
                                             : nullptr;
        if (unfinished) GameStatsManager::Instance()->SingleIncrementDifferentiator(unfinished->encounterTrackable());
    }
    if (GameManager::Instance()->CurrentLevelOverrideState() != GameManagerLevelOverrideState::FOYER)
        HandleMagnficence();
    if (SaveFlagToSetOnAcquisition != TombrelFlags::NONE)
        GameStatsManager::Instance()->SetFlag(SaveFlagToSetOnAcquisition, true);
}

void PickupObject::HandleMagnficence() {
    // The magnificence goes to the primary player, whoever took the item.
    const PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    if (!player) return;
    // This modifier counts for each item; ItemRespectsHeartMagnificence leaves out only the part
    // that comes from the quality.
    player->stats->AddFloorMagnificence(additionalMagnificenceModifier);
    if (!ItemRespectsHeartMagnificence)
        player->stats->AddFloorMagnificence(MagnificenceConstants::AdjustmentOf(quality));
}

void PickupObject::HandleLootMods(PlayerController* player) {
    auto& mods = *player->lootModData;
    // Nothing looks for duplicates here, so a second call would append the same mods again.
    // PassiveItem calls this only at the first pickup of the run.
    mods.insert(mods.end(), associatedItemChanceMods.begin(), associatedItemChanceMods.end());
}

void PickupObject::OnSharedPickup() {
    // From the first pickup on the rat no longer passes it over, should it be left behind.
    if (IgnoredByRat && ClearIgnoredByRatFlagOnPickup) IgnoredByRat = false;
}

// --- In the world ---

PlayerController* PickupObject::FindTaker(const SpeculativeRigidbody* body) {
    auto* player = body->GetComponent<PlayerController>();
    const DataCenterComponent* data = DataCenterComponent::Instance();
    // Without a DataCenterComponent the game counts as offline, and then any player may take
    // things.
    bool isOnline = data && data->NetGameMode() != NetGameModeEnum::SingleStory;
    return player && (!isOnline || player->IsPrimaryPlayer()) ? player : nullptr;
}

void PickupObject::MakeRoomFor(SpeculativeRigidbody* other) {
    if (!other->GetComponent<PickupObject>() || !debris()) return;
    // The push points from the other pickup to this one and has length 1 however near they are: at
    // (3, 0) beside one at (1, 0) it is (1, 0).
    debris()->ApplyVelocity((specRigidbody()->UnitCenter() - other->UnitCenter()).Normalized());
    specRigidbody()->RegisterGhostCollisionException(other);
}

void PickupObject::TurnInStep() {
    spkSpriteAnimator* animator = spriteAnimator();
    const spkSpriteAnimationClip* clip = animator ? animator->DefaultClip() : nullptr;
    // An empty clip would make the modulo below divide by zero.
    if (!clip || clip->Empty()) return;
    // A running animator would go on choosing frames of its own.
    if (animator->Playing()) animator->Stop();
    // The frame comes from the game time and not from when the item appeared, so equal clips show
    // equal frames. With 10 frames a second and 4 frames, 2.75 s gives 27, and 27 % 4 is frame 3.
    auto frame = static_cast<int64_t>(Time::GameTime() * clip->fps) % static_cast<int64_t>(clip->frames.size());
    sprite()->SetSprite(clip->frames[frame].spriteCollection, clip->frames[frame].spriteId);
}

PlayerController* PickupObject::FindHeir() const {
    GameManager* game = GameManager::Instance();
    // One player in the room is enough to leave the item where it is, and while a level loads
    // nobody gets it.
    if (game->IsLoadingLevel() || game->IsAnyPlayerInRoom(GetAbsoluteRoom(transform()->Position()))) return nullptr;
    PlayerController* player = LeadingPlayer();  // a partner's copy would take it out of the game
    // A ghost, or a player who accepts no input at the moment, gets nothing; a later call may find
    // that changed.
    return player && !player->IsGhost && player->AcceptingAnyInput() ? player : nullptr;
}

// --- The smoke of curses ---

void PickupObject::HandlePickupCurseParticles(spkBaseSprite* targetSprite, float zOffset) {
    constexpr float kParticlesPerSecond = 25;  // on one square unit
    if (!targetSprite) return;
    Vector3 min = ToVector3ZisY(targetSprite->WorldBottomLeft(), zOffset);
    Vector3 max = ToVector3ZisY(targetSprite->WorldTopRight(), zOffset);
    // Scaled by the frame time, so the density does not hang on the frame rate: 1 by 2 units over
    // 0.1 s make 5 particles. The burst below rounds up and makes at least one, so a small sprite
    // with 0.5 still smokes in each call.
    float count = (max.x - min.x) * (max.y - min.y) * kParticlesPerSecond * OrvikTime::DeltaTime();
    GlobalSparksDoer::DoRandomParticleBurst(Mathf::CeilToInt(std::max(1.0f, count)), min, max, {0, 0.5f, 0}, 120, 0.2f,
                                            {}, Random::Range(0.8f, 1.25f), {},
                                            GlobalSparksDoer::SparksType::BLACK_PHANTOM_SMOKE);
}

// The span looks into the pickup's own vector, so it must not outlive the pickup or a change to
// that list. Other kinds of pickup give an empty one.
static std::span<const Ref<StatModifier>> PassiveStatModifiersOf(const PickupObject* pickup) {
    if (const auto* gun = As<Gun>(pickup)) return gun->passiveStatModifiers;
    if (const auto* item = As<PlayerItem>(pickup)) return item->passiveStatModifiers;
    if (const auto* item = As<PassiveItem>(pickup)) return item->passiveStatModifiers;
    return {};
}

void PickupObject::HandlePickupCurseParticles() {
    auto isCurse = [](const StatModifier* modifier) {
        // A modifier that lowers curse makes no smoke.
        return modifier->statToBoost == PlayerStatsStatType::Curse && modifier->amount > 0;
    };
    if (sprite() && std::ranges::any_of(PassiveStatModifiersOf(this), isCurse)) HandlePickupCurseParticles(sprite());
}
