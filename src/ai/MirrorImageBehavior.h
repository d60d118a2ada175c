#pragma once
#include "ai/ChangingLooks.h"
#include "ai/ImageSummoningBehavior.h"

// Splits into the creature and weak images of it.
class MirrorImageBehavior : public ImageSummoningBehavior {
public:
    int NumImages = 2;
    int MaxImages = 5;  // alive at once
    float MirrorHealth = 15;
    float SpawnDelay = 0.5f;
    float SplitDelay = 1;  // for how long they part
    float SplitDistance = 1;
    bool AnimRequiresTransparency = false;
    std::string MirrorDeathAnim;
    std::vector<std::string> MirroredAnims;  // that the images play too

    void Upkeep() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    bool IsReady() override;

    // The steps of an attack that the other peer repeats by their names.
    void UseSkill() override;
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

    float m_timer = 0;
    float m_startAngle = 0;
    std::vector<Part> m_actorsToSplit;  // the creature first
    std::vector<Ref<AIActor>> m_allImages;
};
