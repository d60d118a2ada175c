#pragma once
#include "core/OrvikBehaviour.h"

class AdditionalOrvikLight;
class MeshRenderer;

// What all projectors of holograms have: an arc of light up to the picture, and a lamp.
class HologramProjector : public OrvikBehaviour {
public:
    Ref<MeshRenderer> ArcRenderer;
    Ref<AdditionalOrvikLight> AttachedOrvikLight;

protected:
    void HideArc();
    // Flickers once it is there, until it moves again.
    void MoveArc(bool isRevealing);
    void FadeLight(bool isFadingIn, float intensity);

private:
    Routine ArcMotion(bool isRevealing);
    Routine LightFade(bool isFadingIn, float intensity);

    Ref<RunningRoutine> m_arcMotion, m_lightFade;
};
