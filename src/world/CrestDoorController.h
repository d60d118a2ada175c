/*
 * Declares an altar that is both a behaviour in the scene and something a player can interact
 * with. The public fields are its setup, while the open state is private and can only be read from
 * outside, through IsOpen.
 */
#pragma once
#include "core/OrvikBehaviour.h"
#include "items/IPlayerInteractable.h"
#include "render/ScreenShakeSettings.h"

class spkSprite;

// An altar that opens a way down for those who bring the crest.
class CrestDoorController : public OrvikBehaviour, public IPlayerInteractable {
public:
    Ref<SpeculativeRigidbody> AltarRigidbody;
    Ref<SpeculativeRigidbody> SarcoRigidbody;
    ScreenShakeSettings SlideShake;
    std::string displayTextKey;
    std::string acceptOptionKey;
    std::string declineOptionKey;
    Ref<spkSprite> CrestSprite;
    Ref<Transform> talkPoint;
    Ref<spkSpriteAnimator> cryoAnimator;
    std::string cryoArriveAnimation;
    std::string cyroDepartAnimation;

    bool IsOpen() const { return m_isOpen; }
    // A routine, so its work can spread over several frames; it has to be started as one, like
    // other routines.
    Routine Open();

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;

private:
    // Starts closed, and isn't in the CLASS list with the public fields.
    bool m_isOpen = false;
};
