/*
 * Waits until the dungeon is made and the intro and main menu are over, then lights the projector
 * and plays the clips. Run awaits Cycle for each clip, so the next one begins when the last no
 * longer plays.
 */
#include "dungeon/Dungeon.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/gfx/Shader.h"
#include "engine/scene/Routines.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/Foyer.h"
#include "world/effects/HologramProjector.h"

// Shows a few clips in turn, for ever.
class HologramFoyerController : public HologramProjector {
public:
    std::vector<std::string> animationCadence;
    Ref<spkSpriteAnimator> TargetAnimator;

    void WhenStarted() override { StartRoutine(Run()); }

private:
    Routine Run() {
        while (Dungeon::IsGenerating || Foyer::DoIntroSequence || Foyer::DoMainMenu()) co_await NextFrame();
        HideArc();
        co_await NextFrame();
        FadeLight(true, 3);
        MoveArc(true);
        // An empty list must end here, because the loop below would read its first entry and
        // divide by its size. Lamp and arc stay on.
        if (animationCadence.empty()) co_return;
        for (size_t i = 0;; i = (i + 1) % animationCadence.size()) co_await Cycle(animationCadence[i]);
    }
    // The clip is taken by value, so the routine holds its own copy across the frames that it
    // waits.
    Routine Cycle(std::string clip) {
        static const ShaderProperty kIsGreen = "_IsGreen";
        spkBaseSprite* picture = TargetAnimator->Sprite();
        picture->renderer()->SetEnabled(true);
        TargetAnimator->Play(clip);
        picture->SetUsesOverrideMaterial(true);
        picture->renderer()->OwnMaterial()->shader = Shader::Find("Orvik/Internal/HologramShader");
        // The test stands at the end so that each cycle gives up at least one frame. With the test
        // first, clips that don't play would keep Run turning within a single frame for ever.
        do {
            picture->renderer()->OwnMaterial()->SetFloat(kIsGreen, -1);
            co_await NextFrame();  // also after a clip that the picture lacks
        } while (TargetAnimator->IsPlaying(clip));
    }
};
CLASS(HologramFoyerController, HologramProjector, animationCadence, TargetAnimator);
