// Challenges that follow the players themselves.
#include "actors/HealthHaver.h"
#include "bosses/common/BossKillCam.h"
#include "core/OrvikTime.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "modes/ChallengeModifier.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"

// Every roll makes the whole game a little faster.
class RizovOrivGameSpeedChallengeModifier : public ChallengeModifier {
public:
    float SpeedGain = 2.5f;  // percent
    float SpeedMax = 1.5f;
    float BossSpeedGain = 1;
    float BossSpeedMax = 1.3f;
    float CurrentSpeedModifier = 1;

    bool BelongsToFight() const override { return true; }

    void WhenStarted() override {
        // WhenDestroyed takes the same handler away again, as the event must not call a modifier
        // that is gone.
        for (PlayerController* player : PlayerController::alivePlayerControllers)
            player->OnPreBrindlecrest.Add<&RizovOrivGameSpeedChallengeModifier::HandleRoll>(this);
    }
    void WhenDestroyed() override {
        for (PlayerController* player : PlayerController::alivePlayerControllers)
            player->OnPreBrindlecrest.Remove<&RizovOrivGameSpeedChallengeModifier::HandleRoll>(this);
        // The multiplier is kept under this object, and without this the game would stay fast
        // after the challenge.
        OrvikTime::ClearMultiplier(gameObject());
    }

private:
    // The gain is in percent: from 1, a roll gives 1.025, and twenty rolls reach the limit of 1.5.
    // In a boss room a roll adds 0.01 up to 1.3, so a speed of 1.5 brought along drops to 1.3 with
    // the first roll there.
    void HandleRoll(PlayerController*) {
        const RoomHandler* room = PlayerInAction()->CurrentRoom();
        const bool isBoss = room && room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS;
        const float gain = isBoss ? BossSpeedGain : SpeedGain;
        CurrentSpeedModifier =
            Mathf::Clamp(CurrentSpeedModifier + gain * 0.01f, 1.0f, isBoss ? BossSpeedMax : SpeedMax);
        // The old multiplier goes first, since CurrentSpeedModifier already holds the whole gain
        // and not just one step.
        OrvikTime::ClearMultiplier(gameObject());
        OrvikTime::RegisterTimeScaleMultiplier(CurrentSpeedModifier, gameObject());
    }
};
CLASS(RizovOrivGameSpeedChallengeModifier, ChallengeModifier, SpeedGain, SpeedMax, BossSpeedGain, BossSpeedMax);

// Whoever was just hurt dies of the next hit.
class HighStressChallengeModifier : public ChallengeModifier {
public:
    float StressDuration = 5;

    void WhenStarted() override {
        for (PlayerController* player : GameManager::Instance()->AllPlayers())
            player->OnReceivedDamage.Add<&HighStressChallengeModifier::HandleDamage>(this);
    }
    void WhenDestroyed() override {
        // When the game shuts down the manager may already be gone, and then there are no players
        // to ask it for.
        if (!GameManager::HasInstance()) return;
        for (PlayerController* player : GameManager::Instance()->AllPlayers())
            player->OnReceivedDamage.Remove<&HighStressChallengeModifier::HandleDamage>(this);
    }

private:
    // The hit that calls this only begins the stress. A further hit that is survived calls it
    // again with the full duration.
    void HandleDamage(PlayerController* player) {
        if (player && player->healthHaver()) player->TriggerHighStress(StressDuration);
    }
};
CLASS(HighStressChallengeModifier, ChallengeModifier, StressDuration);

// In fights, players leave a trail behind them, but never under their own feet.
class PoisonTrailChallengeModifier : public ChallengeModifier {
public:
    Ref<GoopDefinition> Goop;
    float GoopRadius = 1;
    // A longer time lets the point lag further behind. At a steady 6 units a second and 0.25 it
    // trails by about 1.5, more than a GoopRadius of 1, so goop falls; at 3 units a second it
    // trails by about 0.75 and none does.
    float DampSmoothTime = 0.25f;
    float MaxSmoothSpeed = 20;

    void EachFrame() override {
        // While game time stands still the points wait, so they neither catch up nor drop goop.
        if (OrvikTime::DeltaTime() == 0) return;
        const auto& players = PlayerController::alivePlayerControllers;
        // Points and velocities are matched to players by index, so a change in the number of
        // players starts all of them anew. Each point begins at its player, and goop falls only
        // once it lags again.
        if (m_goopPoints.size() != players.size()) {
            m_goopPoints.clear();
            for (PlayerController* player : players) m_goopPoints.push_back(player->CenterPosition());
            m_goopVelocities.assign(players.size(), {});
        }
        for (size_t i = 0; i < players.size(); i++) {
            // The points follow outside of fights too, so a new fight doesn't begin with goop at
            // some old place.
            m_goopPoints[i] = Mathf::SmoothDamp(m_goopPoints[i], players[i]->specRigidbody()->UnitCenter(),
                                                m_goopVelocities[i], DampSmoothTime, MaxSmoothSpeed, Time::DeltaTime());
            const float distance = Vector2::Distance(m_goopPoints[i], players[i]->specRigidbody()->UnitCenter());
            // The distance is what keeps feet clear: at 1.2 with a radius of 1, the circle ends
            // 0.2 short of the player's center.
            if (players[i]->IsGhost || BossKillCam::BossDeathCamRunning || !players[i]->IsInCombat() ||
                distance <= GoopRadius)
                continue;
            DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(Goop)->AddGoopCircle(m_goopPoints[i], GoopRadius);
        }
    }

private:
    std::vector<Vector2> m_goopPoints, m_goopVelocities;  // of each player
};
CLASS(PoisonTrailChallengeModifier, ChallengeModifier, Goop, GoopRadius, DampSmoothTime, MaxSmoothSpeed);
