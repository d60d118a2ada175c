#pragma once
#include "core/OrvikBehaviour.h"
#include "items/UsualInteractable.h"

class GameActor;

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
class PlayerCommentInteractable : public OrvikBehaviour, public UsualInteractable {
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
    void Interact(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;

private:
    bool IsInReach() const override { return !m_isDoing && !(m_hasBeenTriggered && onlyTriggerOnce); }
    bool HasBlackOutline() const override { return true; }
    Routine Do();
    // Null when there is none.
    static GameActor* SpeakerOf(const CommentModule& comment);
    Vector3 OverThing(Vector3 place) const;
    void Say(const CommentModule& comment, const GameActor& speaker);
    std::string TextOf(const CommentModule& comment);

    bool m_isDoing = false;
    bool m_hasBeenTriggered = false;
    int m_seqIndex = -1;  // the last line of a sequence that was said
};
