#pragma once
#include "core/IntVector2.h"
#include "engine/Core.h"
#include "engine/core/Dictionary.h"
#include "engine/gfx/Camera.h"
#include "engine/math/Rect.h"

class AdditionalOrvikLight;
class BloomEffect;
class CellData;
class DungeonData;
class GenericFullscreenEffect;
class Material;
class OcclusionLayer;
class RoomHandler;
class RuntimeExitDefinition;
class Shader;
class spkBaseSprite;
enum class GameOptionsGenericHighMedLowOption : int;
enum class GameOptionsPixelatorMotionEnhancementMode : int;

// How the world is drawn: with all that there is, or one of the two ways that cost little.
enum class PixelatorCoreRenderMode : int { NORMAL, LOW_QUALITY, FAST_SCALING };

// Draws the game on the main camera: the world in large pixels, with its lights, the darkness over rooms that nobody
// sees, and the fades and tints of the whole picture. All its times are real ones.
//
// The main camera itself shows nothing. A second one, its child, draws the world into a small buffer, the core, whose
// pixels are those of the game; that is lit, passed through the materials of effects and enlarged to the screen's
// pixels. Each section has its own source file, such as Pixelator_Lights.cpp; what the sections keep to themselves
// stands at the end, in the same order.
class Pixelator : public Component {
public:
    using CoreRenderMode = PixelatorCoreRenderMode;

    Pixelator();
    ~Pixelator() override;

    // Found in the scene at the first use; null when there is none.
    static Pixelator* Instance();
    static bool HasInstance() { return static_cast<bool>(s_instance); }

    void WhenCreated() override;
    void WhenStarted() override;
    void AfterImage(RenderTarget* source, RenderTarget* target) override;
    void WhenDestroyed() override;

    std::vector<Ref<Camera>> slavedCameras;  // the first one draws the world
    int extraPixels = 2;                     // by which the core is larger than what is seen of it
    float occlusionRevealSpeed = 35;         // in cells a second
    float occlusionTransitionFadeMultiplier = 4;
    float pointLightMultiplier = 1;
    Color occludedColor;
    float vignettePower = 0;
    Color vignetteColor = Color::Black();
    Ref<Texture> ouchTexture;
    Ref<Shader> vignetteShader;
    Ref<Shader> fadeShader;
    Ref<Texture> sourceOcclusionTexture;
    bool UseTexturedOcclusion = false;

    void OnChangedShaderQuality(GameOptionsGenericHighMedLowOption shaderQuality);
    void OnChangedLightingQuality(GameOptionsGenericHighMedLowOption lightingQuality);
    void OnChangedMotionEnhancementMode(GameOptionsPixelatorMotionEnhancementMode newMode);
    static inline bool AllowPS4MotionEnhancement = false;

    // --- Sizes ---

    // The picture in large pixels: as the camera's zoom wants it, and as this frame has it.
    int NUM_MACRO_PIXELS_HORIZONTAL = 480;
    int NUM_MACRO_PIXELS_VERTICAL = 270;
    // How much more than that is seen, as a factor: a smooth zoom passes sizes that are no whole pixels.
    float MacroPixelExcess = 1;
    int CurrentMacroResolutionX = 480;
    int CurrentMacroResolutionY = 270;
    int overrideTileScale = 1;  // divides them
    float CurrentTileScale = 3;
    float ScaleTileScale = 4;  // the screen's pixels for a large one
    void CheckSize();

    // The zoom of the options; 1 while certain windows are open, but for the second form.
    static inline float cameraScale = 1;
    static float CameraScale();
    static float OnlyGetCameraScale() { return cameraScale; }
    Vector2 CameraOrigin() const;
    Rect CurrentCameraRect() const;
    // How far the camera stands from the nearest large pixel, in units and in the screen's pixels.
    Vector2 GetCurrentSmoothCameraOffset() const;
    IntVector2 GetCurrentMicropixelOffset() const;

    // --- What is drawn ---

    bool DoRenderGBuffer = true;  // the lights
    bool DoOcclusionLayer = true;
    bool ManualDoBloom = true;
    bool DoBloom() const;
    bool DoMinimap = true;
    Ref<Camera> minimapCameraRef;
    bool DoFinalNonFadedLayer = false;            // the layer "Unfaded", over the fade,
    bool CompositePixelatedUnfadedLayer = false;  // in large pixels
    Ref<Camera> AdditionalPreBGCamera;            // behind everything; shaders read it as "_PreBackgroundTex"
    Ref<Camera> AdditionalBGCamera;
    Ref<Material> AdditionalCoreStackRenderPass;
    // Materials that the whole picture passes through, from the next frame on.
    void RegisterAdditionalRenderPass(Material* pass);
    void DeregisterAdditionalRenderPass(Material* pass);
    // While these maps are drawn, for objects that look different there.
    static inline bool IsRenderingReflectionMap = false;
    static inline bool IsRenderingOcclusionTexture = false;
    static bool IsValidReflectionObject(const spkBaseSprite* source);
    static Texture* SmallBlackTexture() { return Texture::Black(); }
    // One for each shader, kept.
    Material* GetMaterial(Shader* shader);

    // --- Lights ---

    std::vector<Ref<AdditionalOrvikLight>> AdditionalOrvikLights;
    // Lights that are farther away than their range and this part of the view are left out.
    static float LightCullFactor();
    static bool LightCulled(Vector2 lightPosition, Vector2 cameraPosition, float lightRange, float orthoSize,
                            float aspect);
    // Where projectiles are to be seen, sharp and blurred.
    void RenderEnemyProjectileMasks(Camera* stackCamera, const RenderTarget* source);
    RenderTarget* UnblurredProjectileMask() const { return m_UnblurredProjectileMaskTex; }
    RenderTarget* BlurredProjectileMask() const { return m_BlurredProjectileMaskTex; }

    // --- Occlusion ---

    // Follows the visibility of a room, or of its exits alone, from the cell where it was entered. Returns the seconds
    // until the last cell begins to change.
    float ProcessOcclusionChange(IntVector2 startingPosition, float targetVisibility, RoomHandler* source,
                                 bool useFloodFill = true);
    void ProcessRoomAdditionalExits(IntVector2 startingPosition, RoomHandler* source, bool useFloodFill = true);
    void ProcessModifiedRanges(IntVector2 newMin, IntVector2 newMax);
    void MarkOcclusionDirty() { m_occlusionDirty = true; }
    // After cells were changed as well.
    void SetOcclusionDirty();

    // --- Fades ---

    // Over a time, to the colour or, in reverse, back from it after the hold time. While one to black runs, others are
    // refused.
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
    Material* FadeMaterial() const { return m_fadeMaterial; }

    // Tints and bars; powers are 0 to 1. The bars leave this share of the screen free to both sides of the middle: 0.5
    // is all of it.
    float saturation = 1;
    void SetSaturationColorPower(Color satColor, float t);
    void SetFreezeFramePower(float t, bool isCameraEffect = false);
    void ClearFreezeFrame();
    void FreezeFrame();
    void TimedFreezeFrame(float duration, float holdDuration);
    // Of two players on one device, each has his side.
    void HandleDamagedVignette(Vector2 damageDirection, bool isLeft = true, bool isRight = true);
    void SetVignettePower(float power);
    void SetLumaGain(float gain);
    void LerpToLetterbox(float targetFraction, float duration);
    void SetWindowbox(float targetFraction);

    // --- Kept frames ---

    // Keeps the next picture, and where the player and the killer are in it, for the page that follows a death.
    bool CacheCurrentFrameToBuffer() const;
    void SetCacheCurrentFrameToBuffer(bool cacheCurrentFrame);
    // Null when none was kept.
    RenderTarget* GetCachedFrame() const;
    void ClearCachedFrame();
    void CacheScreenSpacePositionsForDeathFrame(Vector2 playerPosition, Vector2 enemyPosition);
    Vector3 CachedPlayerViewportPoint;
    Vector3 CachedEnemyViewportPoint;

private:
    using Quality = GameOptionsGenericHighMedLowOption;
    using TargetRef = Ref<RenderTarget>;

    static bool IsInIntro();
    static bool IsInTitle();
    void MakeMaterials();

    static constexpr float kPixel = 1.0f / 16;  // a large one, in units
    static constexpr int kDepthBits = 24;       // of all targets that are drawn into by cameras
    static inline Ref<Pixelator> s_instance;
    Ref<Camera> m_camera;
    Ref<GenericFullscreenEffect> m_gammaEffect;
    Ref<BloomEffect> m_bloom;
    TargetFormat m_renderFormat = TargetFormat::HighRange;
    Ref<Camera> m_backgroundCamera;

    Ref<Material> m_vignetteMaterial;
    Ref<Material> m_combinedVignetteFadeMaterial;
    Ref<Material> m_fadeMaterial;
    Ref<Material> m_backupFadeMaterial;  // while the combined one is in its place
    Ref<Material> m_lightMaterial;
    Ref<Material> m_fastLightMaterial;
    Ref<Material> m_partialCopyMaterial;
    Ref<Material> m_glowAndGammaMaterial;
    Ref<Material> m_compositor;
    Dictionary<Ref<Shader>, Ref<Material>> m_materials;  // of GetMaterial

    // --- Sizes ---

    IntVector2 CoreSize() const;
    // The camera's place on the grid of large pixels, rounded.
    Vector3 QuantizedCameraPosition() const;

    // The world is drawn from a place on the grid of its pixels, with some more around; what is shown of it follows the
    // camera from one of the screen's pixels to the next.
    struct View {
        Vector3 camera;
        Vector3 position;  // the same on the screen's grid
        Vector3 corePosition;
        IntVector2 coreSize;
        float coreHeight;  // half of it, in units
        Vector4 shown;     // the corners of what is seen within the core, 0 to 1

        // The same of a layer that goes along with the camera.
        Vector4 ShownAlong() const;
        Vector2 InCore(Vector2 place) const;
        Vector2 OnScreen(Vector2 placeInCore) const;  // 0 to 1
    };
    View FindView() const;
    View m_view;

    // --- What is drawn ---

    Camera* StackCamera() const { return slavedCameras[0]; }
    // The stack camera sees all of the core, or what the player does.
    void LookAtCore();
    void LookAtScreen();
    void RenderStack(RenderTarget* target, int cullingMask, CameraClearFlags clearFlags, Color background = {});
    void PlaceStackCamera(Vector3 position, float height);
    void MoveCamera(Vector3 position);

    void RenderGame_Pretty(RenderTarget* source, RenderTarget* target);
    TargetRef RenderPreBackground(const RenderTarget* source);
    int WorldLayers() const;
    TargetRef RenderWorld(const RenderTarget* source, int worldLayers);
    // He whom the camera follows, while he stands between the pixels of the others.
    struct Followed {
        TargetRef mask;    // null when he doesn't
        Vector2 min, max;  // around him, on the screen
        Vector2 shift;     // in the game's pixels
    };
    Followed RenderFollowedPlayer(RenderTarget* core);
    struct Lighting {
        TargetRef lights;  // on what the player sees
        TargetRef mask;    // which parts of the core they reach; null: all
    };
    // Tells a material which part of the game's pixels is on the screen, and how large they are there. Half a pixel of
    // the screen aside is what is seen between two of them.
    void SetEnlargement(Material* material, RenderTarget* world, IntVector2 screen, float aside = 0) const;
    // By this pass of a material; the next one draws the followed player.
    void Enlarge(RenderTarget* world, const Followed& followed, RenderTarget* target, const PixelArea& part,
                 Material* material, int pass);
    static PixelArea WholeOf(const RenderTarget* target);
    TargetRef LightCore(RenderTarget* core, Lighting lighting, Material* material, TargetFormat format);
    void RunAdditionalRenderPasses(TargetRef& image);
    void ShowFaded(RenderTarget* target, const std::function<void(RenderTarget*)>& drawFaded);
    void UpdateGamma();
    void UpdateBloom();

    void RenderGame_Combined(RenderTarget* source, RenderTarget* target, CoreRenderMode renderMode);
    // Whether nothing but glow and gamma comes between the game's pixels and those of the screen.
    bool IsScreenAtRest() const;
    TargetRef AddGlowAndGamma(RenderTarget* world, const RenderTarget* screen);
    void PrepareLowQuality();
    void PrepareFastScaling();
    void PutFadeMaterialAside();

    void RenderOptionalMaps();
    void RenderOcclusionTexture(Material* targetVignetteMaterial);
    void RenderReflectionMap();
    void ReleaseReflectionMap();

    struct RenderPass {
        Ref<Material> material;
        bool isInitialized = false;
    };
    std::vector<RenderPass> m_additionalRenderPasses;
    bool m_isUnpixelatedInWorld = true;  // the layer "Unpixelated" has large pixels nevertheless
    TargetRef m_texturedOcclusionTarget;
    TargetRef m_reflectionTargetTexture;

    // --- Lights ---

    class LightPainter;

    int GBufferDescale() const;
    TargetRef RenderSpriteMask(RenderTarget* depthTarget);
    Lighting RenderAmbientLight();
    Lighting RenderGBuffer(RenderTarget* depthTarget);
    Lighting RenderGBufferCheap(RenderTarget* depthTarget);
    Lighting RenderGBufferScaling(RenderTarget* depthTarget);

    TargetRef m_UnblurredProjectileMaskTex;
    TargetRef m_BlurredProjectileMaskTex;

    // --- Occlusion ---

    struct Region {
        IntVector2 min, max;  // both included
    };
    void ProcessCells(const HashSet<CellData*>& cells);
    bool MoveRegion(const Region& region) const;
    Routine BackgroundCoroutineProcessor();
    void DoOcclusionUpdate(Material* targetVignetteMaterial);

    std::unique_ptr<OcclusionLayer> m_occluder;
    Ref<Texture> m_localOcclusionTexture;
    std::vector<Region> m_modifiedRanges;  // where cells may still change
    bool m_occlusionGridDirty = false;     // there are some
    bool m_occlusionDirty = false;         // the texture is out of date

    // --- Fades ---

    Routine RunColorFade(float duration, Color color, bool reverse, float holdTime);
    bool EndKilledFade();
    Routine RunCustomFade(float duration, float holdTime, Color startColor, Color endColor, float startScreenBrightness,
                          float endScreenBrightness);
    void SetTint(Color satColor, float t, float gammaAdjustment);
    void SetSaturation(Color satColor, float newSaturation);
    Routine RunFreezeFrame();
    Routine RunTimedFreezeFrame(float duration, float holdDuration);
    Routine RunPastFadeIn();
    Routine RunDamagedVignette(bool isLeft, bool isRight);
    Routine RunLetterbox(float targetFraction, float duration);

    float m_gammaAdjustment = 0;
    bool m_gammaLocked = false;
    bool m_fadeLocked = false;

    // --- Kept frames ---

    void HideHandsForCachedFrame();
    void KeepFrame(RenderTarget* core);

    TargetRef m_cachedFrame_VeryLowSettings;
};
