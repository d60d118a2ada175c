#pragma once
#include "actors/CustomDoers.h"
#include "core/DungeonDataDirection.h"
#include "core/IntVector2.h"
#include "dungeon/IPlaceConfigurable.h"

class BeamController;
class GoopDoer;
class GunHandController;
class PlayerController;
struct CollisionData;

// An enemy that hides behind a piece of false wall, until somebody comes near or hits it.
class WallMimicController : public CustomEngageDoer, public IPlaceConfigurable {
public:
    Ref<GameObject> WallDisappearVFX;

    bool CanAwaken() const;
    // The cell where it was placed, beside which it may stand.
    IntVector2 PlacedAt() const;

    void ConfigureOnPlacement(RoomHandler* room) override;
    void StartIntro() override;
    bool IsFinished() const override { return m_isFinished; }

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    // --- Disguise ---

    static std::optional<DungeonDataDirection> GetFacingDirection(IntVector2 pos1, IntVector2 pos2);
    void ShowAtOnce();
    void CountForRoom() const;
    void HideCell(IntVector2 cell) const;
    void BuildWall();
    void BuildCeiling();
    void BecomeSolid();
    void RemoveDisguise();
    void OnToggleRenderers();
    Routine Hide();

    // --- Waking ---

    void LookForPlayers();
    bool IsInFront(const PlayerController* player) const;
    void SprayGoop() const;
    void HandleRigidbodyCollision(CollisionData* collision);
    void HandleBeamCollision(BeamController* beam);
    void Awaken();
    Routine BecomeMimic();
    float PlaySpawn();
    void PuffWall() const;
    void AddDrop() const;
    void StandUp();
    void ToggleGunAndHands(bool value);
    void SetHandsActive(bool value);

    bool m_playerTrueSight = false;  // a player sees through the disguise
    Vector3 m_startingPos;
    IntVector2 pos1, pos2;  // the cells of the wall that it takes
    DungeonDataDirection m_facingDirection{};
    Ref<GameObject> m_fakeWall;
    Ref<GameObject> m_fakeCeiling;
    std::vector<Ref<GunHandController>> m_hands;
    Ref<GoopDoer> m_goopDoer;
    bool m_isHidden = true;
    bool m_hasHidden = false;  // the hands are known
    bool m_isFinished = false;
    float m_collisionKnockbackStrength = 0;
    bool m_configured = false;
};
