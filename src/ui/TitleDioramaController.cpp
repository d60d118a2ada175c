/*
 * Names the title picture's fields for the component system: Dize's three animators, the scene's
 * sprites and effects, the camera and quad of the fade, and three sets of position, scale and
 * height, told apart by the number in their names.
 */
#include "ui/TitleDioramaController.h"

CLASS(TitleDioramaController, Component, DizeArmAnimator, DizeBodyAnimator, DizeCapeAnimator, BeaconBeams, Eyeholes,
      FadeQuad, PastIslandSprite, SkyRenderer, m_fadeCamera, VFX_BulletImpact, VFX_Splash, VFX_TrailParticles,
      CloudsPrefab, BackupCloudsPrefab, dizeZFix, overridePositionFor23333, overrideScaleFor23333, dizePosYFor23333,
      overridePositionFor17777, overrideScaleFor17777, dizePosYFor17777, overridePositionFor1, overrideScaleFor1,
      dizePosYFor1);

bool TitleDioramaController::IsRevealed(bool doReveal) { return NotBuiltYet(); }
void TitleDioramaController::ForceHideFadeQuad() { NotBuiltYet(); }
void TitleDioramaController::ManualTrigger() { NotBuiltYet(); }
void TitleDioramaController::CacheFrameToFadeBuffer(Camera* cacheCamera) { NotBuiltYet(); }
