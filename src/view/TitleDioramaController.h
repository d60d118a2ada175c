/*
 * Describes the title's scene: the parts it is made of, where it stands at different aspects, and
 * how others start, hurry or uncover it. Several of the parts may be absent, and the code then
 * leaves out what belongs to them. The private routines run side by side and have no link but the
 * flags at the end.
 */
#pragma once
#include "engine/Core.h"
#include "engine/gfx/Shader.h"

class Camera;
class MeshRenderer;
class RenderTarget;
class spkSprite;
class spkSpriteAnimator;

// The scene behind the title, which appears from the dark; another one of its kind ends the pasts.
class TitleDioramaController : public Component {
public:
    Ref<spkSpriteAnimator> DizeArmAnimator;
    Ref<spkSpriteAnimator> DizeBodyAnimator;
    Ref<spkSpriteAnimator> DizeCapeAnimator;
    Ref<spkSprite> Eyeholes;
    Ref<MeshRenderer> FadeQuad;
    Ref<spkSprite> PastIslandSprite;  // only in the past
    Ref<MeshRenderer> SkyRenderer;
    Ref<Camera> m_fadeCamera;
    Ref<GameObject> VFX_BulletImpact;
    Ref<GameObject> VFX_Splash;
    Ref<GameObject> VFX_TrailParticles;
    Ref<GameObject> CloudsPrefab;
    Ref<GameObject> BackupCloudsPrefab;  // for weak devices
    // Present local depth of the figure, which PlaceByAspect moves from 5 to 10 after a change of
    // aspect.
    float dizeZFix = 5;
    // Where it stands on wide, ordinary and square screens.
    Vector3 overridePositionFor23333;
    // The digits in these names are width over height: 2.3333, 1.7777 and 1. Aspects in between
    // get a blend of the two neighbours.
    float overrideScaleFor23333 = 0;
    // Local height of the arm's parent, within the scene.
    float dizePosYFor23333 = 0;
    Vector3 overridePositionFor17777;
    float overrideScaleFor17777 = 0;
    float dizePosYFor17777 = 0;
    Vector3 overridePositionFor1;
    float overrideScaleFor1 = 0;
    float dizePosYFor1 = 0;

    // The past's diorama is there.
    static inline bool IsPassAning = false;

    // Asking may hurry it.
    bool IsRevealed(bool doReveal = false);
    void ForceHideFadeQuad();
    void ManualTrigger();
    void CacheFrameToFadeBuffer(Camera* cacheCamera);
    static bool ShouldUseLQ();
    void Release();

    void WhenEnabled() override;
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    Routine Begin();
    Routine Core(bool isFoyer);
    void PlaceByAspect();

    Routine HandleReveal();
    Routine WaitUnlessRushed(float duration);
    void SetThreshold(float value);
    Routine LerpFadeValue(float startValue, float endValue, float duration, bool linearStep);
    Routine LerpEyehole(ShaderProperty property, float startValue, float endValue, float duration, bool really);
    Routine HandleFinalEyeholeEmission();

    void PlayFigure(const char* arm, const char* body, const char* cape);
    Routine HandleDizeIdlePhase();
    Routine HandleDizeFiddlePhase();
    Routine HandleDizeCapePhase();

    bool m_manualTrigger = false;
    bool m_isRevealed = false;
    // Lets EachFrame call PlaceByAspect; Core switches it on.
    bool m_shouldDoTapCheck = false;
    Ref<RenderTarget> m_cachedFadeBuffer;
    // Once set, it stays set for the life of the object.
    bool m_rushed = false;
    // The aspect last placed for. 0 matches no screen, so the first call places the scene.
    float lastRenderScale = 0;
};
