#pragma once
#include "ai/BasicAttackBehavior.h"
#include "ai/ChangingLooks.h"

ENUM(MirrorImageBehaviorState, Idle = 0, Summoning = 1, Splitting = 2);

// Splits into the creature and weak images of it.
class MirrorImageBehavior : public BasicAttackBehavior {
public:
    using State = MirrorImageBehaviorState;

    int NumImages = 2;
    int MaxImages = 5;  // alive at once
    float MirrorHealth = 15;
    float SpawnDelay = 0.5f;
    float SplitDelay = 1;  // for how long they part
    float SplitDistance = 1;
    std::string Anim;
    bool AnimRequiresTransparency = false;
    std::string MirrorDeathAnim;
    std::vector<std::string> MirroredAnims;  // that the images play too

    void Upkeep() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    bool IsReady() override;

    // The steps of an attack that the other peer repeats by their names.
    void UseSkill();
    void Summoning();
    void Splitting();

private:
    struct Part {
        Ref<AIActor> actor;
        BlendShader blendShader;
    };

    int LiveImages() const { return static_cast<int>(m_allImages.size()); }
    void SetUpImage(AIActor& image);
    void Hide(AIActor& actor);
    void Show(Part& part) const;

    State m_state = State::Idle;
    float m_timer = 0;
    float m_startAngle = 0;
    std::vector<Part> m_actorsToSplit;  // the creature first
    std::vector<Ref<AIActor>> m_allImages;
};
