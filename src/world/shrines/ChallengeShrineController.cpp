/*
 * Runs a trial by waves in a sealed room and pays for it with an unlocked chest. DoShrineEffect
 * starts the first wave, seals the room and subscribes to its events; each HandleEnemiesCleared
 * then moves m_wave on until TriggerWave finds nothing more. EachFrame watches beside it and opens
 * the room when the player is elsewhere or no enemies turn up. BeginAnew drops the subscriptions
 * and makes the shrine usable again.
 */
#include "core/OrvikTime.h"
#include "dungeon/prototypes/RoomEventDefinition.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/PickupObject.h"
#include "items/loot/Chest.h"
#include "items/loot/RewardManager.h"
#include "items/loot/WeightedGameObjectCollection.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "world/shrines/TalkingShrine.h"

// Shuts the room and lets up to three waves of enemies in; who survives gets a chest.
class ChallengeShrineController : public OneTimeShrine {
public:
    WeightedGameObjectCollection CustomChestTable;

    void ConfigureOnPlacement(RoomHandler* room) override {
        OneTimeShrine::ConfigureOnPlacement(room);
        // The chest of the trial is the reward here, so the room is told not to give its usual
        // one.
        room->PreventStandardRoomReward = true;
        RegisterMinimapIcon();
    }

    float GetDistanceToPoint(Vector2 point) override {
        constexpr float kOutOfReach = 1000;
        // In multiplayer the shrine claims to be 1000 away, which puts it beyond the reach of
        // anybody beside it.
        return sprite() && GameNetPortal::IsMultiplayerMode() ? kOutOfReach : OneTimeShrine::GetDistanceToPoint(point);
    }

    // Nobody stays shut in a room without enemies.
    void EachFrame() override {
        constexpr float kNextWave = 3, kGiveUp = 5;
        const PlayerController* player = PlayerInAction();
        if (!m_parentRoom || !m_parentRoom->IsSealed() || !player || !player->CurrentRoom()) return;
        if (player->CurrentRoom() != m_parentRoom) Unseal();
        if (m_parentRoom->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear)) {
            m_noEnemySealTime = 0;
            return;
        }
        // Counts only time without enemies in a sealed room. Past 3 seconds the next layer is
        // called for on every frame; if enemies come, the count returns to 0, and if none has by 5
        // seconds the room is opened.
        m_noEnemySealTime += OrvikTime::DeltaTime();
        if (m_noEnemySealTime > kNextWave) m_parentRoom->TriggerNextReinforcementLayer();
        if (m_noEnemySealTime > kGiveUp) Unseal();
    }

protected:
    void DoShrineEffect(PlayerController* player) override {
        GameManager& game = *GameManager::Instance();
        // The shrine can be used again after BeginAnew, so each trial has to start from the first
        // wave and a fresh count.
        m_wave = 0;
        m_noEnemySealTime = 0;
        TriggerWave();
        m_parentRoom->npcSealState = RoomHandler::NPCSealState::SealAll;
        m_parentRoom->SealRoom();
        // The partner is fetched, or he could be left outside the sealed room.
        if (GameManager::IsLocalCoop()) game.GetOtherPlayer(player)->ReuniteWithOtherPlayer(player);
        // EndTrial must remove exactly these two, so that a repeated trial doesn't add to old
        // subscriptions.
        m_parentRoom->OnEnemiesCleared.Add<&ChallengeShrineController::HandleEnemiesCleared>(this);
        m_parentRoom->OnDarkSoulsReset.Add<&ChallengeShrineController::BeginAnew>(this);
        PlayEffectOn(player);
        GetRidOfMinimapIcon();
    }

private:
    // False means the trial is over: either all three waves have been used or the room started
    // nothing for this one. A room with only the first wave therefore pays out after it.
    bool TriggerWave() {
        using enum RoomEventTriggerCondition;
        constexpr std::array kWaves{SHRINE_WAVE_A, SHRINE_WAVE_B, SHRINE_WAVE_C};
        return m_wave < kWaves.size() && m_parentRoom->TriggerReinforcementLayersOnEvent(kWaves[m_wave], false);
    }
    void Unseal() {
        m_parentRoom->npcSealState = RoomHandler::NPCSealState::SealNone;
        m_parentRoom->UnsealRoom(true);
    }

    void HandleEnemiesCleared() {
        ++m_wave;
        if (TriggerWave()) return;
        EndTrial();
        m_parentRoom->npcSealState = RoomHandler::NPCSealState::SealNone;
        const IntVector2 place =
            m_parentRoom->GetBestRewardLocation({3, 2}, RoomHandler::RewardLocationStyle::CameraCenter, true);
        Chest* chest = GameManager::Instance()->RewardManager()->SpawnRewardChestAt(
            place, -1, PickupObject::ItemQuality::EXCLUDED);
        // No chest may have come of it; the trial is over all the same, as EndTrial has already
        // run.
        if (!chest) return;
        chest->ForceUnlock();
        chest->RegisterChestOnMinimap(m_parentRoom);
    }
    void EndTrial() {
        m_parentRoom->OnEnemiesCleared.Remove<&ChallengeShrineController::HandleEnemiesCleared>(this);
        m_parentRoom->OnDarkSoulsReset.Remove<&ChallengeShrineController::BeginAnew>(this);
    }
    // Somebody has left the room in the midst of the trial.
    void BeginAnew() {
        EndTrial();
        BecomeUsableAgain();
        RegisterMinimapIcon();
    }

    size_t m_wave = 0;
    float m_noEnemySealTime = 0;
};
CLASS(ChallengeShrineController, OneTimeShrine, CustomChestTable);
