/*
 * Controls a material's frame animation through two shader properties, a time offset and a forced
 * frame. The first component waits to be triggered, while the one at the end sets its offset when
 * it is spawned.
 */
#include "world/effects/UVScrollTriggerableInitializer.h"

#include "engine/gfx/MeshRenderer.h"

CLASS(UVScrollTriggerableInitializer, Component, NumberFrames, TimePerFrame);

// Lets a material that scrolls with the real time begin its cycle now.
static void SetTimeOffset(Material* material, int numberFrames, float timePerFrame) {
    static const ShaderProperty kTimeOffset = "_TimeOffset";
    // The present time within one cycle: at 10.5 seconds, 4 frames of 0.5 give 0.5. The cycle must
    // be longer than 0, as std::fmod has no result for a divisor of 0.
    material->SetFloat(kTimeOffset,
                       static_cast<float>(std::fmod(Time::SecondsSinceStart(), timePerFrame * numberFrames)));
}

static void SetForcedFrame(Material* material, float frame) {
    static const ShaderProperty kForcedFrame = "_ForcedFrame";
    material->SetFloat(kForcedFrame, frame);
}

void UVScrollTriggerableInitializer::TriggerAnimation() {
    Material* material = GetComponent<MeshRenderer>()->OwnMaterial();
    SetTimeOffset(material, NumberFrames, TimePerFrame);
    // Replaces the frame 0 that ResetAnimation forces.
    SetForcedFrame(material, -1);
}

void UVScrollTriggerableInitializer::ResetAnimation() {
    SetForcedFrame(GetComponent<MeshRenderer>()->OwnMaterial(), 0);
}

// The same for effects that scroll as soon as they are spawned.
class UVScrollTimeOffsetInitializer : public Component {
public:
    int NumberFrames = 0;
    float TimePerFrame = 0;

    void OnSpawned() override {
        SetTimeOffset(GetComponent<MeshRenderer>()->OwnMaterial(), NumberFrames, TimePerFrame);
    }
};
CLASS(UVScrollTimeOffsetInitializer, Component, NumberFrames, TimePerFrame);
