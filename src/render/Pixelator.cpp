/*
 * Gives access to the scene's Pixelator and defines the rest of its interface. Instance() searches
 * the scene and keeps what it finds in a static reference shared by all callers. CameraScale()
 * returns a static value after a call to NotBuiltYet(), and the other methods consist of that call
 * alone.
 */
#include "render/Pixelator.h"

#include "engine/gfx/Camera.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/RenderTarget.h"
#include "engine/scene/Scene.h"

#include "render/AdditionalOrvikLight.h"

// The resolution numbers, the switches for what is drawn and the state of the fade are not in this
// list; they start from their initialisers in the header.
CLASS(Pixelator, Component, slavedCameras, extraPixels, occlusionRevealSpeed, occlusionTransitionFadeMultiplier,
      pointLightMultiplier, occludedColor, perimeterTileWidth, vignettePower, vignetteColor, ouchTexture,
      vignetteShader, fadeShader, sourceOcclusionTexture, UseTexturedOcclusion);

Pixelator* Pixelator::Instance() {
    // A failed search is not remembered, so each call searches again until a Pixelator is found.
    // HasInstance() never searches: it stays false until a call here has succeeded, even when the
    // scene holds one.
    if (!s_instance) s_instance = FindFirst<Pixelator>();
    return s_instance;
}

// Reads the same static value as OnlyGetCameraScale(), which returns it without the call made
// first here. Neither needs an instance.
float Pixelator::CameraScale() {
    NotBuiltYet();
    return cameraScale;
}
Vector2 Pixelator::CameraOrigin() const { return NotBuiltYet(); }
Rect Pixelator::CurrentCameraRect() const { return NotBuiltYet(); }
Vector2 Pixelator::GetCurrentSmoothCameraOffset() const { return NotBuiltYet(); }
IntVector2 Pixelator::GetCurrentMicropixelOffset() const { return NotBuiltYet(); }
void Pixelator::RegisterAdditionalRenderPass(Material* pass) { NotBuiltYet(); }
void Pixelator::DeregisterAdditionalRenderPass(Material* pass) { NotBuiltYet(); }
Texture* Pixelator::SmallBlackTexture() { return NotBuiltYet(); }
// The header declares the option enums with int beneath but without their values. A body that
// names a value needs the header that defines them.
void Pixelator::OnChangedShaderQuality(GameOptionsGenericHighMedLowOption shaderQuality) { NotBuiltYet(); }
void Pixelator::OnChangedLightingQuality(GameOptionsGenericHighMedLowOption lightingQuality) { NotBuiltYet(); }
void Pixelator::OnChangedMotionEnhancementMode(GameOptionsPixelatorMotionEnhancementMode newMode) { NotBuiltYet(); }
Color Pixelator::FadeColor() const { return NotBuiltYet(); }
void Pixelator::ChangeFadeColor(Color color) { NotBuiltYet(); }
void Pixelator::SetFadeColor(Color color) { NotBuiltYet(); }
void Pixelator::FadeToColor(float duration, Color color, bool reverse, float holdTime) { NotBuiltYet(); }
// Mind the order of the arguments: FadeToBlack(1, 0.5f) compiles, but the 0.5 converts to reverse
// = true and holdTime stays 0. To give a hold time, pass reverse as well.
void Pixelator::FadeToBlack(float duration, bool reverse, float holdTime) { NotBuiltYet(); }
// Here holdTime comes second, while the two fades above take it last.
void Pixelator::CustomFade(float duration, float holdTime, Color startColor, Color endColor,
                           float startScreenBrightness, float endScreenBrightness) {
    NotBuiltYet();
}
void Pixelator::TriggerPastFadeIn() { NotBuiltYet(); }
Material* Pixelator::FadeMaterial() const { return NotBuiltYet(); }
void Pixelator::SetSaturationColorPower(Color satColor, float t) { NotBuiltYet(); }
void Pixelator::SetFreezeFramePower(float t, bool isCameraEffect) { NotBuiltYet(); }
void Pixelator::ClearFreezeFrame() { NotBuiltYet(); }
void Pixelator::FreezeFrame() { NotBuiltYet(); }
void Pixelator::TimedFreezeFrame(float duration, float holdDuration) { NotBuiltYet(); }
void Pixelator::HandleDamagedVignette(Vector2 damageDirection) { NotBuiltYet(); }
void Pixelator::SetVignettePower(float power) { NotBuiltYet(); }
void Pixelator::SetLumaGain(float gain) { NotBuiltYet(); }
void Pixelator::LerpToLetterbox(float targetFraction, float duration) { NotBuiltYet(); }
void Pixelator::SetWindowbox(float targetFraction) { NotBuiltYet(); }
// RoomHandler is only declared in the header, so a body that looks into the room has to include
// its definition. Callers who leave out useFloodFill pass true, here and for the exits below.
float Pixelator::ProcessOcclusionChange(IntVector2 startingPosition, float targetVisibility, RoomHandler* source,
                                        bool useFloodFill) {
    return NotBuiltYet();
}
void Pixelator::ProcessRoomAdditionalExits(IntVector2 startingPosition, RoomHandler* source, bool useFloodFill) {
    NotBuiltYet();
}
void Pixelator::ProcessModifiedRanges(IntVector2 newMin, IntVector2 newMax) { NotBuiltYet(); }
void Pixelator::MarkOcclusionDirty() { NotBuiltYet(); }
void Pixelator::SetOcclusionDirty() { NotBuiltYet(); }
// Read and set through methods, while GenericFullscreenEffect has a plain field of the same name,
// so the two are not interchangeable in calling code.
bool Pixelator::CacheCurrentFrameToBuffer() const { return NotBuiltYet(); }
void Pixelator::SetCacheCurrentFrameToBuffer(bool cacheCurrentFrame) { NotBuiltYet(); }
RenderTarget* Pixelator::GetCachedFrame() const { return NotBuiltYet(); }
void Pixelator::ClearCachedFrame() { NotBuiltYet(); }
void Pixelator::CacheScreenSpacePositionsForDeathFrame(Vector2 playerPosition, Vector2 enemyPosition) { NotBuiltYet(); }
