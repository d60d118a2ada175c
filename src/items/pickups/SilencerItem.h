#pragma once
#include "items/active/PlayerItem.h"

struct CollisionData;

// One more blank for whoever touches it. The settings are those of a blank at its place.
class SilencerItem : public PlayerItem {
public:
    float silencerRadius = 25;
    float silencerSpeed = 50;
    float additionalTimeAtMaxRadius = 1;
    float distortionIntensity = 0.1f;
    float distortionRadius = 0.1f;
    float pushForce = 12;
    float pushRadius = 10;
    float knockbackForce = 12;
    float knockbackRadius = 7;
    Ref<GameObject> silencerVFXPrefab;

    void Pickup(PlayerController* player) override;
    bool IsCanShare(PlayerController* interactor) override { return false; }

    void WhenStarted() override;

protected:
    bool HasOutline() const override { return false; }
    void DoEffect(PlayerController* user) override;

private:
    void HandleTouch(SpeculativeRigidbody* other, SpeculativeRigidbody* source, CollisionData* collision);
};
