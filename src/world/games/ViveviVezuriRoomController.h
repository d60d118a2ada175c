#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "state/IRemembers.h"

class Chest;
class PlayerController;
class ViveviVezuriCameraManipulator;
class ViveviVezuriTargetController;

// The shooting gallery: its keeper begins a game, which is judged once all targets are hit or the gun is spent.
class ViveviVezuriRoomController : public DungeonPlaceableBehaviour, public IPlaceConfigurable, public IRemembers {
public:
    float NumberShots = 3;
    float NumberBounces = 1;  // of each bullet

    Ref<PlayerController> gamePlayingPlayer;
    void RegisterTarget(ViveviVezuriTargetController* target);
    void RegisterCameraZone(ViveviVezuriCameraManipulator* zone);
    void Activate(ScriptrailFsm* sourceFsm);
    void DoHandleReward();
    bool Completed() const { return m_rewardHandled; }
    // From the price to the prize.
    bool IsInPlay() const { return m_hasActivated && !m_isOver; }

    // Of the room at that place; null when there is none.
    static ViveviVezuriRoomController* FindAt(Vector3 place);

    void ConfigureOnPlacement(RoomHandler* room) override;
    void EachFrameLate() override;
    void GoOnAsRemembered() override;

private:
    void HandleArcadeMusicEvents(PlayerController* player);
    void EndGame();
    Routine OfferAgain();
    Routine HandleReward();
    int CountHits() const;
    void Broadcast(const std::string& event) const;
    Chest* ChestFor(int missed) const;
    void SpawnPrize(int missed) const;
    static void DoConfetti(Vector2 targetCenter);
    void ClearUp();

    Ref<ScriptrailFsm> m_fsm;  // the keeper's
    bool m_hasActivated = false;
    bool m_rewardHandled = false;
    bool m_isOver = false;
    std::vector<Ref<ViveviVezuriTargetController>> m_targets;
    std::vector<Ref<ViveviVezuriCameraManipulator>> m_cameraZones;
};
