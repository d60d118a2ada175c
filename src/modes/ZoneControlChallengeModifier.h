#pragma once
#include "core/IntVector2.h"
#include "modes/ChallengeModifier.h"

class DungeonPlaceable;
class FlippableCover;
class SpeculativeRigidbody;
class spkSpriteAnimator;

// Players can fire only near some boxes, until they have stood there for long enough.
class ZoneControlChallengeModifier : public ChallengeModifier {
public:
    Ref<DungeonPlaceable> BoxPlaceable;
    float AuraRadius = 5;
    float WinTimer = 10;
    float DecayScale = 0.1875f;  // how fast the time runs back while nobody stands there
    int MinBoxes = 2;
    int ExtraBoxAboveArea = 60;  // cells
    int ExtraBoxEveryArea = 30;

    int CountBoxes(int cells) const;
    void CreateBoxForNet(const std::string& roomNetID, Vector2 pos, int numBoxesToMake, int index);
    void MoveBoxForNet(int index, Vector2 pos);

    bool BelongsToFight() const override { return true; }
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    void LockGuns(bool isLocked) const;
    std::optional<IntVector2> FindPlace(const RoomHandler& room) const;
    FlippableCover* CreateBox(RoomHandler* room, IntVector2 cell);
    void HandleBoxMoved(SpeculativeRigidbody* body, Vector2 unitOffset, IntVector2 pixelOffset);
    // Whether somebody stands there.
    bool WatchBox(const FlippableCover& box);
    static void UpdateAnimation(spkSpriteAnimator* anim, bool playerRadius);
    void PopBox();
    static FreeRoutine HandleBoxPop(Ref<FlippableCover> box);

    std::vector<Ref<FlippableCover>> m_instanceBox;  // some places may be empty
    float m_timeElapsed = 0;
};
