#pragma once
#include "actors/CustomEngageDoer.h"
#include "dungeon/IPlaceConfigurable.h"

// An enemy that hides behind a piece of false wall.
class WallMimicController : public CustomEngageDoer, public IPlaceConfigurable {
public:
    Ref<GameObject> WallDisappearVFX;

    bool CanAwaken() const;

    void ConfigureOnPlacement(RoomHandler* room) override;
    void StartIntro() override;
    bool IsFinished() const override;

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;
};
