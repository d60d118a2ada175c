// Chests that are more, or other than they look.
#include "actors/AIActor.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikRandom.h"
#include "dungeon/Dungeon.h"
#include "dungeon/SharedDungeonSettings.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Random.h"
#include "items/loot/Chest.h"
#include "items/loot/ChestFuseController.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/OwedItems.h"
#include "items/loot/RewardContainer.h"
#include "items/loot/RewardManager.h"
#include "items/passive/MimicItems.h"
#include "net/GameNetPortal.h"
#include "net/RelayService.h"
#include "net/WorldEvent.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/PlatformInterface.h"
#include "run/RunFloor.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "view/Pixelator.h"
#include "world/breakables/MajorBreakable.h"

// --- Mimics ---

// The last note of the thieving rat is in a mimic: the first chest that can be one becomes it.
static bool IsQuestMimicDue() {
    using enum TombrelFlags;
    const GameStatsManager& stats = *GameStatsManager::Instance();
    if (stats.GetFlag(THIEVING_RAT_COMPLETE) || Chest::HasDroppedRedudizaruzIvuNoteThisSession ||
        Chest::DoneRedudizaruzIvuMimicThisSession || stats.GetFlag(THIEVING_RAT_NOTE_06) ||
        !stats.GetFlag(THIEVING_RAT_NOTE_05) || !stats.GetFlag(BOSSKILLED_DIZE) || RunFloor::Current().IsFirst())
        return false;
    return Chest::DoneRedudizaruzIvuMimicThisSession = true;
}

void Chest::MaybeBecomeMimic() {
    // These leave before anything is touched, so for them an m_isMimic set earlier stays as it
    // was.
    if (IsTruthChest() || IsRainbowChest || lootTable.CompletesSynergy) return;
    m_isMimic = false;
    bool isDue = IsQuestMimicDue();
    if (MimicGuid.empty()) return;
    const SharedDungeonSettings* settings = GameManager::Instance()->Dungeon()->sharedSettingsPrefab;
    // This kind of assignment does not cut short: the settings are asked even if the chest is due
    // already.
    isDue |= settings && settings->RandomShouldBecomeMimic(overrideMimicChance);
    isDue |= RewardContainer::AreAllMimics();
    // With the necklace worn, a rat chest is let off even when all are to be mimics, and any other
    // chest that is due loses its lock.
    if (PassiveItem::IsFlagSetAtAll(ClassInfoOf<MimicToothNecklaceItem>)) {
        if (ChestIdentifier == SpecialChestIdentifier::RAT) isDue = false;
        if (isDue) Unlock();
    }
    // Noted before MayBeMimics is asked, so a chest can be one by chance without turning into one
    // now.
    m_isMimicByChance = isDue;
    if (isDue && RewardContainer::MayBeMimics()) SetIsMimic(true);
}

// The idle routine starts only on an active object and only if none is running, so two calls with
// true do not make two of them. Setting false needs no stop: the routine sees the flag and ends.
void Chest::SetIsMimic(bool value) {
    m_isMimic = value;
    if (m_isMimic && gameObject()->IsActive() && !m_isMimicBreathing) StartRoutine(MimicIdleAnimCR());
}

Routine Chest::MimicIdleAnimCR() {
    m_isMimicBreathing = true;
    while (m_isMimic) {
        co_await Seconds(preMimicIdleAnimDelay);
        while (m_IsCoopMode) co_await NextFrame();
        // The flag may have been cleared during the waits above, for instance when Open brought
        // the partner back, and then the animation must not play over the open chest.
        if (!m_isMimic) break;
        spriteAnimator()->Play(preMimicIdleAnim);
        while (spriteAnimator()->IsPlaying(preMimicIdleAnim)) co_await NextFrame();
    }
    m_isMimicBreathing = false;
}

void Chest::OnDamaged(float) {
    if (!m_isMimic || m_IsCoopMode || IsMirrorChest || pickedUp) return;
    GameManager* game = GameManager::Instance();
    if (game->platformInterface) game->platformInterface->AchievementUnlock(Achievement::PREFIRE_ON_MIMIC);
    // Damage names no player here, so the contents are drawn for the leading one. They become the
    // mimic's death rewards, as in Open.
    DetermineContents(LeadingPlayer());
    DoMimicTransformation(contents);
}

void Chest::DoMimicTransformation(const Items& overrideDeathRewards) {
    RewardContainer::FreeCells(specRigidbody());
    // After a normal opening that ended in the emergency swap, pickedUp is true and the room has
    // been left. After a hit it is still false, and the room is left here.
    if (!std::exchange(pickedUp, true)) LeaveRoom();
    DeregisterChestOnMinimap();
    RewardContainer::SpawnMimic(*this, MimicGuid, mimicOffset, overrideDeathRewards);
    gameObject()->Destroy();
}

// --- Rainbow chests ---

void Chest::BecomeRainbowChest() {
    // The flag alone already does much: MayDropContents always agrees, no note of the rat replaces
    // the contents, and MaybeBecomeMimic passes the chest by.
    IsRainbowChest = true;
    const RewardManager& rewards = *GameManager::Instance()->RewardManager();
    lootTable.S_Chance = 0.2f;
    lootTable.A_Chance = 0.7f;
    lootTable.B_Chance = 0.4f;
    lootTable.C_Chance = lootTable.D_Chance = lootTable.Common_Chance = 0;
    lootTable.canDropMultipleItems = true;
    // The only entry, so the number is 8. The tables below match it in length and alternate,
    // starting with guns: four of guns and four of items.
    lootTable.multipleItemDropChances.elements = {{.value = 8, .weight = 1}};
    lootTable.overrideItemLootTables.clear();
    for (int i = 0; i < 8; ++i)
        lootTable.overrideItemLootTables.push_back(i % 2 == 0 ? rewards.GunsLootTable : rewards.ItemsLootTable);
    // Cannot be left out: without a table here GenerateContents would turn to the floor's usual
    // contents and pass over all the settings above.
    lootTable.lootTable = rewards.GunsLootTable;
    lootTable.onlyOneGunCanDrop = false;
    if (GameStatsManager::Instance()->IsRainbowRun()) {
        using enum PickupObjectItemQuality;
        lootTable.C_Chance = lootTable.D_Chance = 0.2f;
        // One S and one A are set in either order, each half of the time.
        if (Random::Value() < 0.5f)
            lootTable.overrideItemQualities = {S, A};
        else
            lootTable.overrideItemQualities = {A, S};
    }

    // A secret one wears the wood look, and keeps its lock and its shader until
    // RevealSecretRainbow. That is why it returns before the last lines.
    bool isSecret = ChestIdentifier == SpecialChestIdentifier::SECRET_RAINBOW;
    std::string look = isSecret ? "wood_chest" : "redgold_chest";
    spawnAnimName = look + "_appear";
    openAnimName = look + "_open";
    breakAnimName = look + "_break";
    if (!isSecret && majorBreakable()) majorBreakable()->spriteNameToUseAtZeroHP = "chest_redgold_break_001";
    sprite()->SetUsesOverrideMaterial(true);
    // The chest rests on the last frame of its appearing clip. If the clip is missing or empty,
    // the old picture stays.
    if (const spkSpriteAnimationClip* clip = spriteAnimator()->GetClipByName(spawnAnimName); clip && !clip->Empty())
        sprite()->SetSprite(clip->frames.back().spriteCollection, clip->frames.back().spriteId);
    if (isSecret) return;
    if (LockAnimator) LockAnimator->gameObject()->Destroy();
    // Set to null as well, because OpenLock and PayForLock test this pointer, and PayForLock then
    // asks for no key.
    LockAnimator = nullptr;
    IsLocked = false;
    renderer()->OwnMaterial()->shader = ShaderCache::Acquire("Orvik/Internal/RainbowChestShader");
}

void Chest::RevealSecretRainbow() {
    // Both water and Open lead here, so only the first call does the work. The lock goes with the
    // disguise, and a chest that was washed opens without a key.
    if (std::exchange(m_secretRainbowRevealed, true)) return;
    Material* material = renderer()->OwnMaterial();
    material->shader = ShaderCache::Acquire("Orvik/Internal/RainbowChestShader");
    material->SetFloat("_HueTestValue", -3.5f);
    if (LockAnimator) LockAnimator->gameObject()->Destroy();
    LockAnimator = nullptr;
    IsLocked = false;
}

// Water washes off what hides it.
void Chest::OnRigidbodyCollision(CollisionData* collision) {
    // The damage types are flags, so a projectile counts if water is among several of them.
    // Contact with anything that is not a projectile does nothing.
    const Projectile* projectile = collision->OtherRigidbody ? collision->OtherRigidbody->projectile() : nullptr;
    if (ChestIdentifier == SpecialChestIdentifier::SECRET_RAINBOW && projectile &&
        HasFlag(projectile->damageTypes, CoreDamageTypes::Water))
        RevealSecretRainbow();
}

// --- Glitch chests, which lead to another floor ---

bool Chest::IsGlitchDue() const {
    constexpr int kDeepest = 3;
    const int depth = RunFloor::Made().Depth();
    const GameStatsManager& stats = *GameStatsManager::Instance();
    // The draw stands last, so it is made only when all the rest holds, and then succeeds about
    // once in a thousand times. Ten attempts are not enough; eleven are.
    return depth >= 1 && depth <= kDeepest && stats.GetPlayerStatValue(TrackedStats::NUMBER_ATTEMPTS) > 10 &&
           stats.GetFlag(TombrelFlags::BOSSKILLED_ZEZIDURAV) && !GameManager::Instance()->InTutorial &&
           Random::Value() < 0.001f;
}

void Chest::BecomeGlitchChest() {
    HeldSound::Begin(this, "Play_OBJ_chestglitch_loop_01");
    sprite()->SetUsesOverrideMaterial(true);
    Material* material = renderer()->OwnMaterial();
    material->shader = ShaderCache::Acquire("Orvik/Internal/Glitch");
    material->SetFloat("_GlitchInterval", 0.1f);
    material->SetFloat("_DispProbability", 0.4f);
    material->SetFloat("_DispIntensity", 0.01f);
    material->SetFloat("_ColorProbability", 0.4f);
    material->SetFloat("_ColorIntensity", 0.04f);
    // Open asks for this before it looks at m_isMimic or the contents, so such a chest leads away
    // and gives no items.
    m_isGlitchChest = true;
}

static void LeadBelowGlitchChest() {
    constexpr float kFadeTime = 0.5f;
    GameManager* game = GameManager::Instance();
    // A call during a load is dropped, so that the flow path is not changed and no second load is
    // ordered.
    if (game->IsLoadingLevel()) return;
    game->InjectedFlowPath = "Core Game Flows/Secret_DoubleZezidurav_Flow";
    if (Pixelator::HasInstance()) Pixelator::Instance()->FadeToBlack(kFadeTime);
    // Waits as long as the fade takes, so the level changes once the screen is black.
    game->DelayedLoadNextLevel(kFadeTime);
}
// A vice client sends this to the host in place of calling the function, so the floor is changed
// by the host.
static const WorldEvent<> s_leadBelow("LeadBelowGlitchChest", EventPath::ToHost, &LeadBelowGlitchChest);

void Chest::OpenGlitchChest(PlayerController* player) {
    GameManager* game = GameManager::Instance();
    // Online, a room with only one player in it does not count as two, and no partner is looked
    // for.
    bool isForTwo = GameManager::IsLocalCoop() ||
                    (GameNetPortal::IsMultiplayerMode() && RelayService::Instnace()->GetCurrentRoomPlayerCount() >= 2);
    const PlayerController* partner = isForTwo ? game->GetOtherPlayer(player) : nullptr;
    if (partner && partner->IsGhost) StartRoutine(GiveCoopPartnerBack(false));
    GameNetPortal::IsViceClient() ? s_leadBelow.Tell() : LeadBelowGlitchChest();
}

// --- Chests that gamble for a synergy ---

Routine Chest::HandleSynergyGambleChest(Ref<PlayerController> player) {
    MajorBreakable* breakable = majorBreakable();
    // Holds from before the first animation until the items have been presented, so the chest
    // cannot be broken in the middle of the gamble. It is lifted whether the gamble is won or
    // lost.
    if (breakable) breakable->TemporarilyInvulnerable = true;
    DetermineContents(player);
    const OwedItems owed(contents);  // he has paid the key
    spriteAnimator()->Play(openAnimName);
    Audio::Post("Stop_OBJ_fuse_loop_01", gameObject());
    Ref<spkSpriteAnimator> light = SubAnimators.empty() ? nullptr : SubAnimators.front();
    if (light) {
        light->gameObject()->SetActive(true);
        light->Play("synergy_chest_open_gamble_vfx");
    }
    while (spriteAnimator()->IsPlaying(openAnimName)) co_await NextFrame();

    bool usesStartingItem = false;
    // Decides only the clips and the wait, 0.725 seconds for a win and 0.44 for a miss. The items
    // were settled above and are presented in both cases.
    bool isWon = std::ranges::any_of(contents, [&](const PickupObject* item) {
        return RewardManager::AnyPlayerHasItemInSynergyContainingOtherItem(item, usesStartingItem);
    });
    std::string clip = isWon ? "synergy_chest_open_synergy" : "synergy_chest_open_fail";
    spriteAnimator()->Play(clip);
    if (light) light->PlayAndDisableObject(clip + "_vfx");
    co_await Seconds(isWon ? 0.725f : 0.44f);
    // False here means that DetermineContents did not have to swap the chest for a mimic.
    if (!m_isMimic) {
        player->TriggerItemAcquisition();
        PresentItem();
    }
    if (breakable) breakable->TemporarilyInvulnerable = false;
}
