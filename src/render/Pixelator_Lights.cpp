/*
 * Works out the lighting of a frame, and the sharp and blurred masks of projectiles. The three
 * RenderGBuffer functions differ in which lights they let a LightPainter add up in its small
 * buffer, and in whether a mask of the visible sprites limits the result. Lights share a few
 * materials, so each one must be set up and drawn before the next is touched. The view and the
 * camera's size have to be those of the present frame, as both the culling and the mask rely on
 * them.
 */
#include "combat/Projectile.h"
#include "core/OrvikCameraUtility.h"
#include "core/StaticReferenceManager.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Graphics.h"
#include "engine/gfx/Light.h"
#include "engine/gfx/Material.h"
#include "engine/scene/Transform.h"
#include "player/PlayerController.h"
#include "render/AdditionalOrvikLight.h"
#include "render/BloomEffect.h"
#include "render/Pixelator.h"
#include "render/ShaderCache.h"
#include "render/ShadowSystem.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "world/InfiniteMinecartZone.h"

using Quality = GameOptions::GenericHighMedLowOption;

static bool IsLightingLow() { return GameManager::Options()->m_lightingQuality == Quality::LOW; }

float Pixelator::LightCullFactor() { return InfiniteMinecartZone::InInfiniteMinecartZone ? 2 : 1.3f; }

// A light goes only when even its edge is well outside the view. With a size of 9, an aspect of
// 16/9 and a factor of 1.3 the limit is 20.8 plus the range: a light of range 5 is drawn at a
// distance of 25 and dropped at 26.
bool Pixelator::LightCulled(Vector2 lightPosition, Vector2 cameraPosition, float lightRange, float orthoSize,
                            float aspect) {
    return Vector2::Distance(lightPosition, cameraPosition) > LightCullFactor() * orthoSize * aspect + lightRange;
}

// A core 480 pixels wide gives a light buffer of 240, 120 or 60. Both low qualities share the
// last.
int Pixelator::GBufferDescale() const {
    Quality quality = GameManager::Options()->m_shaderQuality;
    return quality == Quality::HIGH ? 2 : quality == Quality::MEDIUM ? 4 : 8;
}

// Adds up lights in a buffer that shows what the player sees, smaller than the core. Each is one pass over all of it.
class Pixelator::LightPainter {
public:
    explicit LightPainter(Pixelator* pixelator) : m_pixelator(*pixelator) {
        IntVector2 size = m_pixelator.CoreSize() / pixelator->GBufferDescale();
        // Takes no depth, because lights are drawn as copies over the whole buffer; what hides
        // them comes from the mask in Show.
        m_buffer = RenderTarget::Take(size.x, size.y, 0, m_pixelator.m_renderFormat);
        // Show stretches this small buffer, and without the filter its pixels would appear as
        // blocks.
        m_buffer->filter = TextureFilter::Linear;
        // Has to run before any light is added, as the lights are laid on top of it.
        Graphics::Copy(m_buffer, m_buffer, m_pixelator.m_lightMaterial, kAmbientPass);
    }
    ~LightPainter() { RenderTarget::GiveBack(m_buffer); }

    // Public because RenderAmbientLight uses the same pass without a painter.
    static constexpr int kAmbientPass = 1;

    void AddShadowSystemLights() const;
    // Those that stand by themselves; a ShadowSystem takes the place of the one beside it.
    void AddEngineLights() const;
    // With the flag set, only lights that bring their own material are drawn.
    void AddAdditionalLights(bool onlyCustomMaterials) const;
    // The share scales the intensity, so 1 gives the full light.
    void AddPlayerLight(float share) const;
    // Stretches them over the screen, but only over what the mask shows.
    void Show(RenderTarget* lighting, RenderTarget* mask) const;

private:
    // The form to which lights of every kind are brought, so that Add can cull and draw them
    // alike.
    struct PointLight {
        Vector2 position;
        Color color;
        float radius, intensity;
    };
    void Add(const PointLight& light, Material* material) const;
    // Both overloads may write the light's cone and cookie into a shared material, so the result
    // is good only until the next call.
    Material* MaterialOf(const AdditionalOrvikLight& light) const;
    Material* MaterialOf(const Light& light) const;

    Pixelator& m_pixelator;
    TargetRef m_buffer;
};

// The material must already hold what is special to the light, such as its cookie; this writes the
// values common to all kinds and draws. A culled light returns before it costs a pass.
void Pixelator::LightPainter::Add(const PointLight& light, Material* material) const {
    static const ShaderProperty kPosition = "_LightPos", kColor = "_LightColor", kRadius = "_LightRadius",
                                kIntensity = "_LightIntensity", kCamera = "_CameraWS", kHeight = "_CameraOrthoSize",
                                kWidth = "_CameraOrthoSizeX";
    const Camera* camera = m_pixelator.m_camera;
    Vector2 eye = m_pixelator.m_view.position;
    float size = camera->orthographicSize;
    if (LightCulled(light.position, eye, light.radius, size, OrvikCameraUtility::ASPECT())) return;
    material->SetVector(kCamera, {eye.x, eye.y, 0, 0});
    material->SetFloat(kHeight, size);
    material->SetFloat(kWidth, size * camera->Aspect());
    material->SetVector(kPosition, {light.position.x, light.position.y, 0, 0});
    material->SetColor(kColor, light.color);
    material->SetFloat(kRadius, light.radius);
    material->SetFloat(kIntensity, light.intensity);
    // The buffer is both source and target, so the sum grows in place.
    Graphics::Copy(m_buffer, m_buffer, material);
}

void Pixelator::LightPainter::AddShadowSystemLights() const {
    for (const ShadowSystem* light : ShadowSystem::AllLights()) {
        // One whose shadows are off sits under an inactive parent, and shines nevertheless.
        if (!light || !light->gameObject()->IsActiveSelf()) continue;
        // Only a light with a cookie needs the fuller material.
        Material* material = light->uLightCookie ? m_pixelator.m_lightMaterial : m_pixelator.m_fastLightMaterial;
        if (light->uLightCookie) {
            material->SetTexture("_LightCookie", light->uLightCookie);
            material->SetFloat("_LightCookieAngle", light->uLightCookieAngle);
            // A full circle, because a spot light drawn earlier may have left a narrower angle in
            // the shared material.
            material->SetFloat("_LightAngle", 360);
        }
        // The multiplier applies to these and the engine's lights, but not to the additional ones
        // or the player's.
        Add({light->transform()->Position(), light->uLightColor, light->uLightRange,
             light->uLightIntensity * m_pixelator.pointLightMultiplier},
            material);
    }
}

// A plain point light takes the fast material. A spot or a light with a cookie gets its cone and
// cookie set here.
Material* Pixelator::LightPainter::MaterialOf(const Light& light) const {
    if (!light.isSpot && !light.cookie) return m_pixelator.m_fastLightMaterial;
    Material* material = m_pixelator.m_lightMaterial;
    // The light shines along its own z axis; the x and y of that direction give the angle at which
    // the cone lies on the floor.
    const Vector3 ahead = light.transform()->Rotation() * Vector3(0, 0, 1);
    // White stands for no cookie, and replaces one that an earlier light left behind.
    material->SetTexture("_LightCookie", light.cookie ? light.cookie.Get() : Texture::White());
    material->SetFloat("_LightCookieAngle", light.transform()->EulerAngles().z);
    material->SetFloat("_LightAngle", light.isSpot ? light.spotAngle : 360);
    material->SetFloat("_LightOrient", ToAngle(Vector2(ahead)));
    return material;
}

void Pixelator::LightPainter::AddEngineLights() const {
    // A light without intensity is skipped before its material is set up, so it costs nothing.
    for (const Light* light : Light::All())
        if (light->intensity > 0)
            Add({light->transform()->Position(), light->color, light->range,
                 light->intensity * m_pixelator.pointLightMultiplier},
                MaterialOf(*light));
}

Material* Pixelator::LightPainter::MaterialOf(const AdditionalOrvikLight& light) const {
    // Add still writes position, colour, radius and intensity into a custom material, so one
    // shared by several lights works as long as they are drawn in turn.
    if (light.UsesCustomMaterial) return light.CustomLightMaterial;
    if (!light.UsesCone) return m_pixelator.m_fastLightMaterial;
    Material* material = m_pixelator.m_lightMaterial;
    material->SetTexture("_LightCookie", Texture::White());
    material->SetFloat("_LightAngle", light.LightAngle);
    material->SetFloat("_LightOrient", light.LightOrient);
    return material;
}

void Pixelator::LightPainter::AddAdditionalLights(bool onlyCustomMaterials) const {
    for (const AdditionalOrvikLight* light : m_pixelator.AdditionalOrvikLights) {
        // IsActive is asked here, not IsActiveSelf as for the shadow lights, so an inactive parent
        // puts these out. Only an intensity of exactly 0 is skipped; a negative one is still
        // drawn.
        if (!light || !light->gameObject()->IsActive() || light->LightIntensity == 0) continue;
        if (onlyCustomMaterials && !light->UsesCustomMaterial) continue;
        // A light with a sprite shines from the middle of its picture, which need not be where the
        // object's origin lies.
        Vector2 position = light->sprite() ? light->sprite()->WorldCenter() : Vector2(light->transform()->Position());
        Add({position, light->LightColor, light->LightRadius, light->LightIntensity}, MaterialOf(*light));
    }
}

void Pixelator::LightPainter::AddPlayerLight(float share) const {
    GameManager* manager = GameManager::Instance();
    const Dungeon* dungeon = manager->Dungeon();
    // The dungeon is used without a test, so callers must have one; AfterImage draws nothing
    // without it.
    if (!dungeon->PlayerIsLight || manager->IsLoadingLevel() || !manager->PrimaryPlayer()) return;
    Add({manager->PrimaryPlayer()->CenterPosition(), dungeon->PlayerLightColor, dungeon->PlayerLightRadius,
         dungeon->PlayerLightIntensity * share},
        m_pixelator.m_fastLightMaterial);
}

void Pixelator::LightPainter::Show(RenderTarget* lighting, RenderTarget* mask) const {
    if (!mask) return Graphics::Copy(m_buffer, lighting);
    Material* combiner = m_pixelator.m_maskCombinerMaterial;
    // The mask is framed like the core, the light buffer like the screen. The range tells the
    // combiner which part of the mask belongs to the view.
    combiner->SetVector("_UVRange", m_pixelator.m_view.shown);
    combiner->SetTexture("_LightMaskTex", mask);
    Graphics::Copy(m_buffer, lighting, combiner);
}

// What of the sprites is to be seen: what the world covers fails against its depth.
Pixelator::TargetRef Pixelator::RenderSpriteMask(RenderTarget* depthTarget) {
    constexpr int kLayers =
        Layers::Mask({Layers::FG_Nonsense, Layers::ShadowCaster, Layers::Default, Layers::BG_Nonsense,
                      Layers::BG_Critical, Layers::FG_Critical, Layers::FG_Reflection, Layers::Unfaded});
    // The mask has the size and framing of the depth it is tested against, so that their pixels
    // match. The caller gives it back.
    TargetRef mask = RenderTarget::Take(depthTarget->Width(), depthTarget->Height());
    LookAtCore();
    Camera* camera = StackCamera();
    camera->target = mask;
    camera->depthTarget = depthTarget;
    // Clearing would wipe the world's depth, against which the sprites are about to be tested.
    camera->clearFlags = CameraClearFlags::Nothing;
    camera->cullingMask = kLayers | (m_isUnpixelatedInWorld ? Layers::Mask({Layers::Unpixelated}) : 0);
    // One shader replaces those of the sprites, so the mask records where they are and not how
    // they look.
    camera->RenderWith(ShaderCache::Acquire("Orvik/Internal/SimpleSpriteMask"), "UnlitTilted");
    camera->depthTarget = nullptr;
    return mask;
}

// Stands in for the painter when DoRenderGBuffer is off: no lights and no mask, just the ambient
// pass in white.
void Pixelator::RenderAmbientLight(RenderTarget* lighting) {
    AmbientLight::SetColor(Color::White());
    Graphics::Copy(lighting, lighting, m_lightMaterial, LightPainter::kAmbientPass);
}

void Pixelator::RenderGBuffer(RenderTarget* depthTarget, RenderTarget* lighting) {
    if (!DoRenderGBuffer) return RenderAmbientLight(lighting);
    LightPainter lights(this);
    // Low lighting saves the mask and every light except the additional ones with their own
    // material.
    if (IsLightingLow()) {
        lights.AddAdditionalLights(true);
        return lights.Show(lighting, nullptr);
    }
    TargetRef mask = RenderSpriteMask(depthTarget);
    lights.AddShadowSystemLights();
    lights.AddEngineLights();
    lights.AddAdditionalLights(false);
    lights.AddPlayerLight(1);
    lights.Show(lighting, mask);
    RenderTarget::GiveBack(mask);
}

// Leaves out the shadow and engine lights at any quality, and weakens the player's: an intensity
// of 5 counts as 1. The intro gets the mask even when lighting is low.
void Pixelator::RenderGBufferCheap(RenderTarget* depthTarget, RenderTarget* lighting) {
    LightPainter lights(this);
    TargetRef mask = IsInIntro() || !IsLightingLow() ? RenderSpriteMask(depthTarget) : nullptr;
    lights.AddAdditionalLights(true);
    lights.AddPlayerLight(0.2f);
    lights.Show(lighting, mask);
    RenderTarget::GiveBack(mask);
}

void Pixelator::RenderGBufferScaling(RenderTarget* depthTarget, RenderTarget* lighting) {
    if (!DoRenderGBuffer) return RenderAmbientLight(lighting);
    LightPainter lights(this);
    TargetRef mask;
    // Outside the intro, low lighting adds no light at all, so Show stretches the ambient pass
    // alone, without a mask.
    if (IsInIntro() || !IsLightingLow()) {
        mask = RenderSpriteMask(depthTarget);
        lights.AddShadowSystemLights();
        lights.AddEngineLights();
        lights.AddAdditionalLights(false);
        lights.AddPlayerLight(1);
    }
    lights.Show(lighting, mask);
    RenderTarget::GiveBack(mask);
}

// --- Masks of projectiles ---

void Pixelator::RenderEnemyProjectileMasks(Camera* stackCamera, const RenderTarget* source) {
    constexpr int kOccluders = Layers::Mask(
        {Layers::FG_Nonsense, Layers::ShadowCaster, Layers::Default, Layers::FG_Reflection, Layers::FG_Critical});
    constexpr float kBlurSize = 0.05f;
    constexpr int kProjectiles = Layers::Mask({Layers::PlayerAndProjectiles});
    IntVector2 size = m_isUnpixelatedInWorld ? CoreSize() : IntVector2(source->Width(), source->Height());
    auto take = [&] { return RenderTarget::Take(size.x, size.y, kDepthBits); };

    // The list is kept so that exactly those whose layer was changed are changed back at the end.
    std::vector<Projectile*> projectiles;
    for (Projectile* projectile : StaticReferenceManager::AllProjectiles())
        if (projectile && !projectile->neverMaskThis) projectiles.push_back(projectile);
    for (Projectile* projectile : projectiles) projectile->CacheLayer(Layers::PlayerAndProjectiles);

    // The mask of the last call is given back only now, because it stays in use after the function
    // returns.
    RenderTarget::GiveBack(m_UnblurredProjectileMaskTex);
    m_UnblurredProjectileMaskTex = take();
    stackCamera->target = m_UnblurredProjectileMaskTex;
    stackCamera->clearFlags = CameraClearFlags::SolidColor;
    stackCamera->cullingMask = kProjectiles;
    stackCamera->RenderWith(ShaderCache::Acquire("Orvik/Internal/SimpleSpriteMask"));
    // Keeps the projectiles and their depth, so that the occluders, drawn in black, blot out only
    // what they cover.
    stackCamera->clearFlags = CameraClearFlags::Nothing;
    stackCamera->cullingMask = kOccluders;
    stackCamera->RenderWith(ShaderCache::Acquire("Orvik/Internal/Black"));
    stackCamera->target = nullptr;

    // The reference must be null after this, since the first blur below then falls back on the
    // sharp mask.
    RenderTarget::GiveBack(m_BlurredProjectileMaskTex);
    // Only the shader of the bloom is borrowed, so m_bloom must exist here, though its effect may
    // be switched off.
    Material* blur = GetMaterial(m_bloom->shader);
    for (int i = 0; i < 3; ++i) {
        // The sizes are 0.025, 1.025 and 2.025, and each is used once upwards and once sideways,
        // which makes six passes.
        blur->SetFloat("_BlurSize", kBlurSize * 0.5f + static_cast<float>(i));
        for (BloomEffect::Pass pass : {BloomEffect::BlurUp, BloomEffect::BlurAside}) {
            TargetRef blurred = take();
            Graphics::Copy(m_BlurredProjectileMaskTex ? m_BlurredProjectileMaskTex : m_UnblurredProjectileMaskTex,
                           blurred, blur, pass);
            // Now blurred holds the result of the pass before, or null after the first, and that
            // is what goes back.
            std::swap(m_BlurredProjectileMaskTex, blurred);
            RenderTarget::GiveBack(blurred);
        }
    }
    for (Projectile* projectile : projectiles) projectile->DecacheLayer();
}
