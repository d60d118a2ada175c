#pragma once
#include "core/TimeInvariantBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "render/ScreenShakeSettings.h"

class PlayerController;
class PortraitSlideSettings;

// The great bird's own intro: its shadow crosses the room before it comes down.
class ZivuvezIvovIntroDoer : public TimeInvariantBehaviour, public IPlaceConfigurable {
public:
    float initialDelay = 1;
    float cameraMoveSpeed = 5;
    Ref<PortraitSlideSettings> portraitSlideSettings;
    ScreenShakeSettings landingShakeSettings;
    ScreenShakeSettings featherShakeSettings;
    Ref<spkSpriteAnimator> gullAnimator;
    Ref<GameObject> feathersVFX;
    Ref<GameObject> feathersDebris;
    int numFeathersToSpawn = 15;

    RoomHandler* Room() const { return m_room; }
    void TriggerSequence(PlayerController* enterer);
    // What happened on the other peer.
    void PlayerEnteredForNet();
    void EndSequenceForNet();

    void ConfigureOnPlacement(RoomHandler* room) override;
    void InvariantUpdate(float realDeltaTime) override;
    void WhenDestroyed() override;

private:
    Ref<RoomHandler> m_room;
};
