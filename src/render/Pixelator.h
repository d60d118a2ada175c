#pragma once
#include "core/IntVector2.h"
#include "engine/Core.h"
#include "engine/math/Rect.h"

class AdditionalOrvikLight;
class Camera;
class Material;
class RenderTarget;
class RoomHandler;
class Shader;
class Texture;
enum class GameOptionsGenericHighMedLowOption : int;
enum class GameOptionsPixelatorMotionEnhancementMode : int;

// Draws the game on the main camera: the world in large pixels, with its lights, the darkness over rooms that nobody
// sees, and the fades and tints of the whole picture. All its times are real ones.
class Pixelator : public Component {
public:
    // Found in the scene at the first use; null when there is none.
    static Pixelator* Instance();
    static bool HasInstance() { return static_cast<bool>(s_instance); }

    std::vector<Ref<Camera>> slavedCameras;  // the first one draws the world
    int extraPixels = 2;
    float occlusionRevealSpeed = 35;  // in cells a second
    float occlusionTransitionFadeMultiplier = 4;
    float pointLightMultiplier = 1;
    Color occludedColor;
    int perimeterTileWidth = 5;
    float vignettePower = 0;
    Color vignetteColor = Color::Black();
    Ref<Texture> ouchTexture;
    Ref<Shader> vignetteShader;
    Ref<Shader> fadeShader;
    Ref<Texture> sourceOcclusionTexture;
    bool UseTexturedOcclusion = false;

    // The picture in large pixels, and how many of the screen's make one.
    int NUM_MACRO_PIXELS_HORIZONTAL = 480;
    int NUM_MACRO_PIXELS_VERTICAL = 270;
    int CurrentMacroResolutionX = 480;
    int CurrentMacroResolutionY = 270;
    int overrideTileScale = 1;
    float CurrentTileScale = 3;
    float ScaleTileScale = 4;
    // The zoom of the options; 1 while certain windows are open, but for the second form.
    static inline float cameraScale = 1;
    static float CameraScale();
    static float OnlyGetCameraScale() { return cameraScale; }
    Vector2 CameraOrigin() const;
    Rect CurrentCameraRect() const;
    // How far the camera stands from the pixel that is drawn, in units and in the screen's pixels.
    Vector2 GetCurrentSmoothCameraOffset() const;
    IntVector2 GetCurrentMicropixelOffset() const;

    // What is drawn.
    bool DoRenderGBuffer = true;
    bool DoOcclusionLayer = true;
    bool ManualDoBloom = true;
    bool DoMinimap = true;
    bool DoFinalNonFadedLayer = false;            // the layer "Unfaded", over the fade,
    bool CompositePixelatedUnfadedLayer = false;  // in large pixels
    Ref<Camera> AdditionalPreBGCamera;
    Ref<Camera> AdditionalBGCamera;
    Ref<Material> AdditionalCoreStackRenderPass;
    std::vector<Ref<AdditionalOrvikLight>> AdditionalOrvikLights;
    void RegisterAdditionalRenderPass(Material* pass);
    void DeregisterAdditionalRenderPass(Material* pass);
    // While these maps are drawn, for objects that look different there.
    static inline bool IsRenderingReflectionMap = false;
    static inline bool IsRenderingOcclusionTexture = false;
    static Texture* SmallBlackTexture();

    void OnChangedShaderQuality(GameOptionsGenericHighMedLowOption shaderQuality);
    void OnChangedLightingQuality(GameOptionsGenericHighMedLowOption lightingQuality);
    void OnChangedMotionEnhancementMode(GameOptionsPixelatorMotionEnhancementMode newMode);

    // Fades over a time, to the colour or, in reverse, back from it after the hold time. While one to black runs,
    // others are refused.
    float fade = 1;  // 1 shows the picture, 0 only the colour
    bool KillAllFades = false;
    Color FadeColor() const;
    void ChangeFadeColor(Color color);
    void SetFadeColor(Color color);  // and fades to it at once, as far as its alpha says
    void FadeToColor(float duration, Color color, bool reverse = false, float holdTime = 0);
    void FadeToBlack(float duration, bool reverse = false, float holdTime = 0);
    void CustomFade(float duration, float holdTime, Color startColor, Color endColor, float startScreenBrightness,
                    float endScreenBrightness);
    void TriggerPastFadeIn();
    Material* FadeMaterial() const;

    // Tints and bars; powers are 0 to 1, the bars are shares of the screen.
    float saturation = 1;
    void SetSaturationColorPower(Color satColor, float t);
    void SetFreezeFramePower(float t, bool isCameraEffect = false);
    void ClearFreezeFrame();
    void FreezeFrame();
    void TimedFreezeFrame(float duration, float holdDuration);
    void HandleDamagedVignette(Vector2 damageDirection);
    void SetVignettePower(float power);
    void SetLumaGain(float gain);
    void LerpToLetterbox(float targetFraction, float duration);
    void SetWindowbox(float targetFraction);

    // Follows the visibility of a room, or of its exits alone, from the cell where it was entered. Returns the seconds
    // until the last cell begins to change.
    float ProcessOcclusionChange(IntVector2 startingPosition, float targetVisibility, RoomHandler* source,
                                 bool useFloodFill = true);
    void ProcessRoomAdditionalExits(IntVector2 startingPosition, RoomHandler* source, bool useFloodFill = true);
    void ProcessModifiedRanges(IntVector2 newMin, IntVector2 newMax);
    void MarkOcclusionDirty();
    // After cells were changed as well.
    void SetOcclusionDirty();

    // Keeps the next picture, and where the player and the killer are in it, for the page that follows a death.
    bool CacheCurrentFrameToBuffer() const;
    void SetCacheCurrentFrameToBuffer(bool cacheCurrentFrame);
    RenderTarget* GetCachedFrame() const;
    void ClearCachedFrame();
    void CacheScreenSpacePositionsForDeathFrame(Vector2 playerPosition, Vector2 enemyPosition);
    Vector3 CachedPlayerViewportPoint;
    Vector3 CachedEnemyViewportPoint;

private:
    static inline Ref<Pixelator> s_instance;
};
