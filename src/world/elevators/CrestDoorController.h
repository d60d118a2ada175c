/*
 * Declares an altar that is talked to, a sarcophagus that slides away and the passage it uncovers.
 * The opened flag links them, since it ends the talks and starts the counting of time in the
 * passage.
 */
#pragma once
#include "core/OrvikBehaviour.h"
#include "items/UsualInteractable.h"
#include "state/IRemembers.h"
#include "view/ScreenShakeSettings.h"
#include "world/elevators/CryoOption.h"

class TalkDoerLite;
class spkSprite;
struct CollisionData;

// An altar that opens a way down for those who bring the crest.
class CrestDoorController : public OrvikBehaviour, public UsualInteractable, public IRemembers {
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
    // Does not ask whether the door is open already, so callers check IsOpen first.
    Routine Open();

    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;

    void WhenStarted() override;
    void EachFrameLate() override;
    // Relies on m_isOpen having been restored before the call.
    void GoOnAsRemembered() override;

private:
    spkBaseSprite* Picture() const override;
    bool Invites(PlayerController*) const override { return !m_isOpen; }
    Routine PrepareCryoButton();
    void SwitchToCryoElevator();
    void RescindCryoElevator();
    Routine HandleShrineConversation(Ref<PlayerController> interactor);
    void HandleGoToCathedral(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collisionData);
    void GoToCathedral(PlayerController& player);

    bool m_isOpen = false;
    // Set when a departure begins and not set back, so one altar starts at most one.
    bool m_isLeaving = false;
    CryoOption m_cryoOption;
    float m_transitionTime = 0;  // that a player has stood in the passage
    // The total at the last EachFrameLate. If both are equal, no time was added since.
    float m_previousTransitionTime = 0;
};
