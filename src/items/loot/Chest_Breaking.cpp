// What is left of a chest that is broken instead of opened; and the fuse that breaks it.
#include "actors/HealthHaver.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/allies/SackKnightController.h"
#include "items/loot/Chest.h"
#include "items/loot/ChestBrokenImprovementItem.h"
#include "items/loot/ChestFuseController.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/RewardContainer.h"
#include "items/loot/RewardManager.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "world/breakables/MajorBreakable.h"
#include "world/explosions/Exploder.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"

// Shared by OnBroken and ExplodeInSadness. It changes the look and switches the body off but gives
// nothing. Setting IsBroken also ends a running fuse at its next step and keeps the coop look
// away.
void Chest::ShowAsBroken() {
    // The override is set while the chest wears its coop look and wins over its own animation.
    spriteAnimator()->Play(m_overrideBreakAnimName.empty() ? breakAnimName : m_overrideBreakAnimName);
    Audio::Post("Stop_OBJ_fuse_loop_01", gameObject());
    specRigidbody()->SetEnabled(false);
    IsBroken = true;
    if (LockAnimator) LockAnimator->gameObject()->Destroy();
    if (Transform* shadow = transform()->Find("Shadow")) shadow->gameObject()->Destroy();
}

// Handler for the moment the breakable gives way. The broken look and the save happen in any case,
// while contents, statistics and player events depend on pickedUp.
void Chest::OnBroken() {
    GameManager* game = GameManager::Instance();
    GameStatsManager& stats = *GameStatsManager::Instance();
    GetRidOfZevora();
    // Read before the reveal, so that the flag below is set whatever the reveal changes about the
    // chest.
    bool isSecretRainbow = ChestIdentifier == SpecialChestIdentifier::SECRET_RAINBOW;
    if (isSecretRainbow) RevealSecretRainbow();
    if (isSecretRainbow || IsRainbowChest || IsGrand()) stats.SetFlag(TombrelFlags::ITEMSPECIFIC_GOLD_JUNK, true);
    RewardContainer::FreeCells(specRigidbody());
    ShowAsBroken();
    // The exchange makes sure that a chest gives something once at most: one that was already
    // emptied just falls apart.
    if (!std::exchange(pickedUp, true)) {
        GiveMagnificenceBack();
        LeaveRoom();
        DeregisterChestOnMinimap();
        if (spawnAnimName.starts_with("wood_")) stats.RegisterStatChange(TrackedStats::WOODEN_CHESTS_BROKEN, 1);
        // With one of two local players down, the chest gives the partner back in place of any
        // item, and no draw takes place.
        if (GameManager::IsLocalCoop() && game->NumberOfLivingPlayers() == 1)
            StartRoutine(GiveCoopPartnerBack(false));
        else
            ChooseBrokenContents();
        // Goes through a copy, so a handler that changes the list of players cannot upset the
        // loop.
        for (PlayerController* player : std::vector(game->AllPlayers()))
            if (player) player->OnChestBroken(player, this);
    }
    Save();
}

void Chest::PresentInstead(PickupObject* item, bool isAlwaysDropped) {
    contents = {item};
    // A null item, from an unknown id or an empty table, leaves the contents empty instead of
    // handing PresentItem a null entry.
    std::erase(contents, nullptr);
    if (isAlwaysDropped) m_forceDropOkayForRainbowRun = true;
    PresentItem();
}

void Chest::PresentImprovedContents() {
    using Improvement = ChestBrokenImprovementItem;
    PlayerController* player = LeadingPlayer();
    float draw = Random::Value();
    // The shares are laid end to end and one draw picks among them. With 0, 0.5, 0.45 and 0.05, a
    // draw of 0.3 gives -1, 0.7 gives 0 and 0.97 gives 1.
    float lower = Improvement::PickupQualChance + Improvement::MinusOneQualChance;
    if (draw < Improvement::PickupQualChance) {
        const FloorRewardData* floorData = GameManager::Instance()->RewardManager()->CurrentRewardData();
        GenericLootTable* table = floorData ? floorData->SingleItemRewardTable.Get() : nullptr;
        PickupObject* item = nullptr;
        // A draw can yield no object, or one that is no pickup, so it is repeated. The limit of
        // 100 keeps a table without any pickup from hanging the game; then nothing is presented.
        for (int draws = 0; table && !item && draws < 100; ++draws)
            if (GameObject* object = table->SelectByWeight()) item = object->GetComponent<PickupObject>();
        return PresentInstead(item, false);
    }
    DetermineContents(player, draw < lower ? -1 : draw < lower + Improvement::EqualQualChance ? 0 : 1);
    PresentItem();
}

// Gathers weights from the reward settings, bends them by what the player owns and has unlocked,
// and lets one draw decide. The weights need not add up to 1, since the draw is scaled by their
// sum.
void Chest::ChooseBrokenContents() {
    const RewardManager& rewards = *GameManager::Instance()->RewardManager();
    const GameStatsManager& stats = *GameStatsManager::Instance();
    PlayerController* player = LeadingPlayer();
    bool isDezizaUnlocked = stats.GetFlag(TombrelFlags::ITEMSPECIFIC_SER_DEZIZA_UNLOCKED);
    float downgrade = rewards.ChestDowngradeChance, heart = rewards.ChestHalfHeartChance;
    float explosion = rewards.ChestExplosionChance, junk = rewards.ChestJunkChance;
    // No weight once one has dropped in this session, so this branch cannot give a second.
    float deziza = isDezizaUnlocked && !HasDroppedSerDezizaThisSession ? rewards.ChestDezizaUnlockedChance : 0;
    if (player && player->carriedConsumables.DuzEvudirs() >= 1) junk *= rewards.HasKeyJunkMultiplier;
    float gold = stats.GetFlag(TombrelFlags::ITEMSPECIFIC_GOLD_JUNK) ? 0.005f : 0;
    if (SackKnightController::HasDeziza()) {
        gold *= 3;
        junk *= rewards.HasDezizaJunkMultiplier;
    }
    // Replaces the weights as a whole, so the key and junk multipliers applied above no longer
    // matter here.
    if (IsTruthChest()) {
        junk = 1;
        downgrade = heart = explosion = 0;
    }
    // Gold junk is paid for out of the junk weight, which leaves the total as it was: 0.5 of junk
    // becomes 0.495 and 0.005.
    junk -= gold;

    // The draw is held against growing sums in the order downgrade, heart, junk, deziza, and what
    // passes them all ends in the explosion. With 0.2, 0.1 and 0.5 for the first three, a draw of
    // 0.6 lies between 0.3 and 0.8 and gives junk.
    float draw = Random::Value() * (downgrade + gold + heart + explosion + junk + deziza);
    bool isImproved = PassiveItem::IsFlagSetAtAll(ClassInfoOf<ChestBrokenImprovementItem>);
    if (draw < gold) return PresentInstead(PickupObjectDatabase::GetById(GlobalItemIds::GoldJunk), true);
    // Stands behind the gold junk and before the rest, so with this item a chest can still give
    // gold junk but neither plain junk nor an explosion.
    if (isImproved) return PresentImprovedContents();
    if (draw < downgrade) {
        DetermineContents(player, -4);
        return PresentItem();
    }
    if (draw < downgrade + heart) return PresentInstead(rewards.HalfHeartPrefab(), true);
    bool isDeziza = draw >= downgrade + heart + junk && draw < downgrade + heart + junk + deziza;
    if (draw < downgrade + heart + junk) {
        // Until it is unlocked, one in five junk results is swapped for the first deziza. The
        // order of the tests means that no random number is used up when the swap is impossible.
        bool isFirstDeziza = !isDezizaUnlocked && !HasDroppedSerDezizaThisSession && Random::Value() < 0.2f;
        int id = isFirstDeziza         ? GlobalItemIds::SackKnightBoon
                 : overrideJunkId >= 0 ? overrideJunkId
                                       : GlobalItemIds::Junk;
        // Or-ed in, because a plain piece of junk must not clear a flag set by an earlier chest.
        HasDroppedSerDezizaThisSession |= isFirstDeziza;
        return PresentInstead(PickupObjectDatabase::GetById(id), true);
    }
    if (isDeziza) {
        HasDroppedSerDezizaThisSession = true;
        return PresentInstead(PickupObjectDatabase::GetById(GlobalItemIds::SackKnightBoon), false);
    }
    Exploder::DoDefaultExplosion(sprite()->WorldCenter(), {});
}

// --- The fuse ---

void Chest::RoomEntered(PlayerController*) {
    GameManager* game = GameManager::Instance();
    auto isAlive = [](const PlayerController* player) { return player && player->healthHaver()->IsAlive(); };
    // Entering a room with both players alive is a chance to take back a coop look that is no
    // longer needed.
    if (m_IsCoopMode && isAlive(game->PrimaryPlayer()) && isAlive(game->SecondaryPlayer())) UnbecomeCoopChest();
    // These returns come before the mark below is set, so a chest passed over in coop mode can
    // still get its roll at a later visit.
    if (m_IsCoopMode || IsOpen || IsBroken || m_hasBeenCheckedForFuses || PreventFuse ||
        ChestIdentifier == SpecialChestIdentifier::RAT)
        return;
    // One roll for each chest. Without the mark, walking in and out would light every fuse in the
    // end.
    m_hasBeenCheckedForFuses = true;
    float luck = 0.05f * static_cast<float>(PlayerStats::GetTotalCurse()) -
                 0.025f * static_cast<float>(PlayerStats::GetTotalCoolness());
    // Curse 3 and coolness 2 give 0.02 + 0.15 - 0.05 = 0.12. Much coolness would press the sum
    // below zero, but 0.01 always remains. A chest that completes a synergy is lit for certain.
    float chance = lootTable.CompletesSynergy ? 1 : std::max(0.01f, Mathf::Clamp01(0.02f + luck));
    if (Random::Value() >= chance) return;
    TriggerCountdownTimer();
}

void Chest::TriggerCountdownTimer() {
    GameObject* prefab = OrvikResources::Load("Chest_Fuse");
    if (!prefab) return;
    GameObject* fuse = GameObject::Instantiate(prefab, transform()->Position() + Vector3(-1.75f, -1.5f));
    m_extantFuse = fuse->GetComponent<ChestFuseController>();
    // The time is reset here and not in BurnOn, so that starting the routine again goes on from
    // where the fuse had burnt to.
    m_fuseTime = 0;
    BurnOn();
}

// Where nobody is it waits, as the whole room does.
void Chest::BurnOn() {
    HeldSound::Begin(this, "Play_OBJ_fuse_loop_01");
    StartRoutine(HandleExplosionCountdown(m_extantFuse));
}

// False when the liquid at the place puts it out.
static bool BurnsOver(Vector2 flame) {
    // The map of liquids is keyed by its own grid, so the place in the world is divided by the
    // size of a grid cell first.
    IntVector2 cell = ToIntVector2(flame / DeadlyDeadlyGoopManager::GOOP_GRID_SIZE);
    const Ref<DeadlyDeadlyGoopManager>* goop = DeadlyDeadlyGoopManager::allGoopPositionMap.Find(cell);
    if (!goop || !*goop) return true;
    // A liquid that cannot burn puts the flame out. One that can is set alight, and the fuse burns
    // on.
    if (!(*goop)->goopDefinition->CanBeIgnited) return false;
    DeadlyDeadlyGoopManager::IgniteGoopsCircle(flame, 0.5f);
    return true;
}

// Runs for ten seconds and moves the flame once a frame: after 2.5 seconds a quarter of the fuse
// is gone. Opening or breaking the chest, PreventFuse, or a liquid ends it without an explosion.
Routine Chest::HandleExplosionCountdown(Ref<ChestFuseController> fuse) {
    constexpr float kDuration = 10;
    while (m_fuseTime < kDuration) {
        m_fuseTime += Time::DeltaTime();
        // Tested before the fuse is touched, since m_extantFuse becomes null when something else
        // has called ForceKillFuse.
        if (IsBroken || IsOpen || PreventFuse || !m_extantFuse) co_return ForceKillFuse();
        std::optional<Vector2> flame = fuse->SetFuseCompletion(m_fuseTime / kDuration);
        if (flame && !BurnsOver(*flame)) co_return ForceKillFuse();
        co_await NextFrame();
    }
    ForceKillFuse();
    // Asked once more, as the chest may have been opened during the last wait, after the test
    // inside the loop.
    if (IsOpen || IsBroken) co_return;
    m_isMimic = false;
    ExplodeInSadness();
}

// Can be called repeatedly. Clearing the reference is also the signal by which a running countdown
// notices that it is over.
void Chest::ForceKillFuse() {
    if (!m_extantFuse) return;
    Audio::Post("Stop_OBJ_fuse_loop_01", gameObject());
    m_extantFuse = nullptr;
}

void Chest::ExplodeInSadness() {
    // Taken off first, or the blast at the end could break the chest a second time and run
    // OnBroken on it.
    if (majorBreakable()) majorBreakable()->OnBreak.Remove<&Chest::OnBroken>(this);
    GetRidOfZevora();
    ShowAsBroken();
    // Set without presenting anything: what was inside is lost, and a later OnBroken would give
    // nothing either.
    pickedUp = true;
    GiveMagnificenceBack();
    DeregisterChestOnMinimap();
    LeaveRoom();
    Exploder::DoDefaultExplosion(sprite()->WorldCenter(), {});
}
