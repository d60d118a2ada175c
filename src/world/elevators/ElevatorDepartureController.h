#pragma once
#include "core/Tribool.h"
#include "world/elevators/CryoOption.h"
#include "world/elevators/ElevatorController.h"

struct CollisionData;
enum class GlobalDungeonDataValidTilesets : int;

// Takes the players to the next floor. It comes when they are near, and leaves when all of them stand in it. A button
// calls another car, the cryo elevator, in which they save the run and leave.
class ElevatorDepartureController : public ElevatorController {
public:
    Ref<spkSpriteAnimator> ceilingAnimator;
    Ref<spkSpriteAnimator> facewallAnimator;
    bool ReturnToFoyerWithNewInstance = false;
    bool UsesOverrideTargetFloor = false;
    GlobalDungeonDataValidTilesets OverrideTargetFloor{};

    void DoArrival();
    void DoDeparture();
    // Without players.
    void DoPlayerlessDeparture();

    void SwitchToCryoElevator();
    void RescindCryoElevator();
    void DoCryoDeparture(bool playerless = false);

    // Back to the hub; the second one because the other peer did so.
    void DoRenturnMainMenu();
    void NetReturnMain();

    float GetDistanceToPlayer(const SpeculativeRigidbody* playerRigidbody) const;

    void ConfigureOnPlacement(RoomHandler* room) override;
    void WhenStarted() override;
    void EachFrame() override;

protected:
    std::vector<spkSpriteAnimator*> ShaftProps() const override;
    void WhenCarMoves() override;
    void WhenDoorsAreClosed() override;

private:
    enum class Contact { Entered = 1, Staying = 2 };

    void HandleEntered(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);
    void HandleStaying(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);
    void HandleLeft(SpeculativeRigidbody* body, SpeculativeRigidbody* source);
    void OnElevatorTriggerEnter(Contact contact, SpeculativeRigidbody* body);
    void TryDeparture(Contact contact, PlayerController* player);
    void AskHostInWeekChallenge(Contact contact, PlayerController* player);
    void SummonPartner(Contact contact, PlayerController* player);
    bool WaitsForLostThings();
    void CallFor(const PlayerController& partner);  // who plays on the same device
    void StopCalling();
    // In a game for two, all who live must have come.
    bool IsEverybodyInside() const;
    void LoadToNextLevel();
    static void RememberCharacterForHall();
    static FreeRoutine ReturnToHall();

    void PlaceCryoButton(RoomHandler* room);
    bool IsCryoCarThere() const;
    spkSpriteAnimator* CryoPart(const char* name) const;
    Routine HandleCryoArrival();
    Routine HandleCryoDeparture(bool playerless);

    Tribool m_isArrived;  // done when it leaves
    Tribool m_isCryoArrived;
    Ref<TalkDoerLite> m_cryoButton;
    CryoOption m_cryoOption;
    Ref<spkSpriteAnimator> m_activeCryoElevatorAnimator;
    float timer = kQuestionInterval;  // since the last question whether to go on
    float netPlayerTimer = 0;         // how long the local player has waited here for the other one
    bool netPlayerTimerIsSendTag = false;
    bool m_depatureIsPlayerless = false;
    bool m_goesOnWithWeek = false;    // the host has said so, and still stands here
    std::optional<float> m_leavesAt;  // since the players know what they would leave behind

    static constexpr float kQuestionInterval = 3;
};
