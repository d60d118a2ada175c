#pragma once
#include "core/OrvikBehaviour.h"
#include "items/IPlayerInteractable.h"

ENUM(CommentModuleCommentTarget, PRIMARY = 0, SECONDARY = 1, DOG = 2);

// What a player, or the dog, thinks of something.
struct CommentModule {
    using CommentTarget = CommentModuleCommentTarget;

    std::string stringKey;
    float duration = 0;
    CommentTarget target = CommentTarget::PRIMARY;
    float delay = 0;  // before the next one
};

// A thing on which players comment when they use it.
class PlayerCommentInteractable : public OrvikBehaviour, public IPlayerInteractable {
public:
    std::vector<CommentModule> comments;
    bool onlyTriggerOnce = false;
    // Used together with this one.
    std::vector<Ref<PlayerCommentInteractable>> linkedInteractables;
    bool keyIsSequential = false;
    // Pixels.
    bool usesOverrideInteractionRegion = false;
    Vector2 overrideRegionOffset;
    Vector2 overrideRegionDimensions;

    Event<void()> OnInteractionBegan, OnInteractionFinished;

    void ForceDisable();

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    std::string GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) override;
    float GetOverrideMaxDistance() override { return -1; }
    InputFunctionInteractKeyType GetInteractKeyType() override;

private:
    bool m_hasBeenTriggered = false;
};
