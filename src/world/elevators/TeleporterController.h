#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "items/UsualInteractable.h"

class spkSpriteAnimationClip;

// The pad to which players teleport through the map, once its room is clear, and from which they can return.
class TeleporterController : public DungeonPlaceableBehaviour, public IPlaceConfigurable, public UsualInteractable {
public:
    Ref<GameObject> teleporterIcon;
    Ref<GameObject> teleportDepartureVFX;
    Ref<GameObject> teleportArrivalVFX;
    Ref<GameObject> onetimeActivateVFX;
    Ref<GameObject> extantActiveVFX;
    Ref<spkSpriteAnimator> portalVFX;  // the way back

    RoomHandler* HandlerRoom() const { return m_room; }
    // Whether it offers the way back.
    void SetReturnActive();
    void ClearReturnActive();

    void ConfigureOnPlacement(RoomHandler* room) override;
    void WhenStarted() override;
    void EachFrame() override;

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;

private:
    spkBaseSprite* Picture() const override;
    float OutlineDistance() const override { return 0.1f; }
    bool IsPlayerInRoom() const;
    bool AreAllOnPad() const;
    void Activate();
    void HandleActivated(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);

    bool m_wasJustWarpedTo = false;  // nobody goes back before one has stepped off
    Ref<RoomHandler> m_room;
    bool m_activated = false;
};
