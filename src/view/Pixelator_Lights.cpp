/*
 * Produces the light buffer and the sprite mask that belong to one picture, and the masks of
 * projectiles. Each of the RenderGBuffer variants first decides whether there is a mask, then
 * builds a LightPainter, whose constructor lays down the ambient light, and adds groups of lights
 * on top. Which groups are added depends on the variant and on the mask. The lights share two
 * materials that are set anew before each draw, so setting and drawing must stay paired.
 */
#include "combat/shots/Projectile.h"
#include "core/OrvikCameraUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Device.h"
#include "engine/gfx/Graphics.h"
#include "engine/gfx/Light.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Transform.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/StaticReferenceManager.h"
#include "view/BloomEffect.h"
#include "view/Pixelator.h"
#include "view/lights/AdditionalOrvikLight.h"
#include "view/lights/ShadowSystem.h"
#include "world/carts/InfiniteMinecartZone.h"

using Quality = GameOptions::GenericHighMedLowOption;

static bool IsLightingLow() { return GameManager::Options()->m_lightingQuality == Quality::LOW; }

float Pixelator::LightCullFactor() { return InfiniteMinecartZone::InInfiniteMinecartZone ? 2 : 1.3f; }

// Compares distances from the middle of the view. With orthoSize 10, aspect 1.5 and range 5 a
// light is dropped beyond 1.3 * 10 * 1.5 + 5 = 24.5, or beyond 35 in the minecart zone. The corner
// of such a view is about 18 away, so 19.5 before the range is added covers it.
bool Pixelator::LightCulled(Vector2 lightPosition, Vector2 cameraPosition, float lightRange, float orthoSize,
                            float aspect) {
    return Vector2::Distance(lightPosition, cameraPosition) > LightCullFactor() * orthoSize * aspect + lightRange;
}

// The divisor for each side of the core: 480 by 270 becomes 240 by 135 at HIGH. Every setting
// other than HIGH and MEDIUM gets 8.
int Pixelator::GBufferDescale() const {
    Quality quality = GameManager::Options()->m_shaderQuality;
    return quality == Quality::HIGH ? 2 : quality == Quality::MEDIUM ? 4 : 8;
}

// Adds up lights in a buffer that shows what the player sees, smaller than the core.
class Pixelator::LightPainter {
public:
    explicit LightPainter(Pixelator* pixelator) : m_pixelator(*pixelator) {
        IntVector2 size = m_pixelator.CoreSize() / pixelator->GBufferDescale();
        m_buffer = RenderTarget::Take(size.x, size.y, 0, m_pixelator.m_renderFormat);
        m_buffer->filter = TextureFilter::Linear;
        constexpr int kAmbientPass = 1;
        // Gives the buffer its first content. The lights are added to this, and RenderAmbientLight
        // returns it with nothing added.
        Graphics::Copy(m_buffer, m_buffer, m_pixelator.m_lightMaterial, kAmbientPass);
    }

    void AddShadowSystemLights() const;
    // Those that stand by themselves; a ShadowSystem takes the place of the one beside it.
    void AddEngineLights() const;
    // When set, lights without a material of their own are skipped; the callers use this where
    // they leave out the ordinary lamps.
    void AddAdditionalLights(bool onlyCustomMaterials) const;
    // The share scales the dungeon's intensity for the players: 1 gives it in full, 0.2 a fifth.
    void AddPlayerLights(float share) const;
    // Refers to the painter's own member, so the caller has to copy it before the painter goes out
    // of scope.
    const TargetRef& Lights() const { return m_buffer; }

private:
    struct PointLight {
        Vector2 position;
        Color color;
        float radius, intensity;
    };
    // Somebody else's material may shine beyond the radius.
    void Add(const PointLight& light, Material* material, bool isOwnMaterial = true) const;
    // Both overloads may write this light's values into the shared m_lightMaterial, so the result
    // is good for one Add and must be used before the next call.
    Material* MaterialOf(const AdditionalOrvikLight& light) const;
    Material* MaterialOf(const Light& light) const;

    Pixelator& m_pixelator;
    TargetRef m_buffer;
};

// Culls first, then writes the light's values into the material and draws it over the buffer. A
// material of the pixelator's own is drawn just within the square around the light's radius, which
// keeps small lights cheap; a custom one covers the whole buffer.
void Pixelator::LightPainter::Add(const PointLight& light, Material* material, bool isOwnMaterial) const {
    static const ShaderProperty kPosition = "_LightPos", kColor = "_LightColor", kRadius = "_LightRadius",
                                kIntensity = "_LightIntensity", kCamera = "_CameraWS", kHeight = "_CameraOrthoSize",
                                kWidth = "_CameraOrthoSizeX";
    const Camera* camera = m_pixelator.m_camera;
    const Vector2 eye = m_pixelator.m_view.position;
    const float size = camera->orthographicSize, width = size * camera->Aspect();
    if (LightCulled(light.position, eye, light.radius, size, OrvikCameraUtility::ASPECT())) return;
    material->SetVector(kCamera, {eye.x, eye.y, 0, 0});
    material->SetFloat(kHeight, size);
    material->SetFloat(kWidth, width);
    material->SetVector(kPosition, {light.position.x, light.position.y, 0, 0});
    material->SetColor(kColor, light.color);
    material->SetFloat(kRadius, light.radius);
    material->SetFloat(kIntensity, light.intensity);
    if (!isOwnMaterial) return Graphics::Copy(m_buffer, m_buffer, material);
    // Turns a corner of that square into buffer coordinates from 0 to 1. With the eye at (0, 0),
    // size 10 and width 15, a light at (3, 0) of radius 3 fills (0.5, 0.35) to (0.7, 0.65).
    auto onScreen = [&](float right, float up) {
        const Vector2 way = light.position + Vector2(right, up) * light.radius - eye;
        return Vector2(way.x / width, way.y / size) * 0.5f + Vector2(0.5f, 0.5f);
    };
    Graphics::CopyWithin(m_buffer, m_buffer, {0, 0, m_buffer->Width(), m_buffer->Height()}, onScreen(-1, -1),
                         onScreen(1, 1), material);
}

void Pixelator::LightPainter::AddShadowSystemLights() const {
    for (const ShadowSystem* light : ShadowSystem::AllLights()) {
        // One whose shadows are off sits under an inactive parent, and shines nevertheless.
        if (!light || !light->gameObject()->IsActiveSelf()) continue;
        // A light without a cookie takes the fast material, which needs none of the cookie and
        // angle values set below.
        Material* material = light->uLightCookie ? m_pixelator.m_lightMaterial : m_pixelator.m_fastLightMaterial;
        if (light->uLightCookie) {
            material->SetTexture("_LightCookie", light->uLightCookie);
            material->SetFloat("_LightCookieAngle", light->uLightCookieAngle);
            // The material is shared with spots and cones, which may have left a narrower angle in
            // it.
            material->SetFloat("_LightAngle", 360);
        }
        Add({light->transform()->Position(), light->uLightColor, light->uLightRange,
             light->uLightIntensity * m_pixelator.pointLightMultiplier},
            material);
    }
}

Material* Pixelator::LightPainter::MaterialOf(const Light& light) const {
    if (!light.isSpot && !light.cookie) return m_pixelator.m_fastLightMaterial;
    Material* material = m_pixelator.m_lightMaterial;
    // The forward axis loses its z, so a spot that points partly into the scene is turned by what
    // remains of its direction in the plane.
    const Vector3 ahead = light.transform()->Rotation() * Vector3(0, 0, 1);
    // A spot without a cookie needs white here, or it would shine through the cookie of whichever
    // light used the material before.
    material->SetTexture("_LightCookie", light.cookie ? light.cookie.Get() : Texture::White());
    material->SetFloat("_LightCookieAngle", light.transform()->EulerAngles().z);
    material->SetFloat("_LightAngle", light.isSpot ? light.spotAngle : 360);
    material->SetFloat("_LightOrient", ToAngle(Vector2(ahead)));
    return material;
}

// MaterialOf runs while the arguments of Add are put together, so the shared material holds this
// light's cookie and angles when Add draws with it. A light that Add then culls leaves values
// behind that the next one overwrites.
void Pixelator::LightPainter::AddEngineLights() const {
    for (const Light* light : Light::All())
        if (light->intensity > 0)
            Add({light->transform()->Position(), light->color, light->range,
                 light->intensity * m_pixelator.pointLightMultiplier},
                MaterialOf(*light));
}

Material* Pixelator::LightPainter::MaterialOf(const AdditionalOrvikLight& light) const {
    if (light.UsesCustomMaterial) return light.CustomLightMaterial;
    if (!light.UsesCone) return m_pixelator.m_fastLightMaterial;
    Material* material = m_pixelator.m_lightMaterial;
    // Replaces a cookie left by an earlier light. White looks the same at any angle, so the
    // cookie's angle needs no value.
    material->SetTexture("_LightCookie", Texture::White());
    material->SetFloat("_LightAngle", light.LightAngle);
    material->SetFloat("_LightOrient", light.LightOrient);
    return material;
}

void Pixelator::LightPainter::AddAdditionalLights(bool onlyCustomMaterials) const {
    for (const AdditionalOrvikLight* light : m_pixelator.AdditionalOrvikLights) {
        // Unlike the ShadowSystem lights, these need their parents to be active too. Just an
        // intensity of exactly 0 is skipped.
        if (!light || !light->gameObject()->IsActive() || light->LightIntensity == 0) continue;
        if (onlyCustomMaterials && !light->UsesCustomMaterial) continue;
        Vector2 position = light->sprite() ? light->sprite()->WorldCenter() : Vector2(light->transform()->Position());
        // The intensity goes in as it is, without the pointLightMultiplier that scales
        // ShadowSystem and engine lights.
        Add({position, light->LightColor, light->LightRadius, light->LightIntensity}, MaterialOf(*light),
            !light->UsesCustomMaterial);
    }
}

void Pixelator::LightPainter::AddPlayerLights(float share) const {
    GameManager* manager = GameManager::Instance();
    const Dungeon* dungeon = manager->Dungeon();
    if (!dungeon->PlayerIsLight || manager->IsLoadingLevel()) return;
    for (const PlayerController* player : manager->AllPlayers())
        Add({player->CenterPosition(), dungeon->PlayerLightColor, dungeon->PlayerLightRadius,
             dungeon->PlayerLightIntensity * share},
            m_pixelator.m_fastLightMaterial);
}

namespace {
// Chooses what is drawn into a mask that already says "lit" everywhere: what shines by itself, what no lamp reaches,
// and whatever comes over those without leaving its depth.
class MaskPainter {
public:
    // Gives the shader to draw with, or null to leave the renderer out. What has neither the tag
    // nor a pass that writes depth is left out. A plain tagged sprite would write the "lit" that
    // is there already, so it matters only after something else was drawn, and then only if it may
    // lie over that without depth to protect it. The answer thus depends on the order of the
    // calls.
    const Shader* operator()(const Renderer& renderer, const Material& material) {
        const bool isSolid = std::ranges::any_of(material.shader->passes, &ShaderPass::depthWrite);
        const bool isLit = material.shader->HasTag("UnlitTilted");
        if (!isLit && !isSolid) return nullptr;
        const bool isPlain = isLit && !Shines(renderer, material);
        const bool isHidden = isSolid && !(kWithoutDepth >> renderer.gameObject()->Layer() & 1);
        if (isPlain && (!m_hasOthers || isHidden)) return nullptr;
        m_hasOthers = true;
        return isLit ? m_sprite : m_dark;
    }

private:
    // Plain sprites on these layers are redrawn over the others even if their shader writes depth.
    static constexpr int kWithoutDepth = Layers::Mask({Layers::BG_Nonsense, Layers::BG_Critical});

    static bool Shines(const Renderer& renderer, const Material& material) {
        static const ShaderProperty kSelfLight = "_SelfLight", kEmission = "_EmissivePower";
        auto isSet = [&](ShaderProperty property) {
            // A value set on the renderer wins over the material's, even when it is 0: with 0 on
            // the renderer and 2 on the material the property counts as unset.
            const PropertyValues::Entry* entry = renderer.values.Find(property);
            if (!entry) entry = material.Values().Find(property);
            return entry && entry->numbers.x > 0;
        };
        return isSet(kSelfLight) || isSet(kEmission);
    }

    Shader* m_sprite = ShaderCache::Acquire("Orvik/Internal/SimpleSpriteMask");
    Shader* m_dark = ShaderCache::Acquire("Orvik/Internal/Black");
    // Set by the first renderer that is drawn and not reset, so each rendering of the mask needs a
    // fresh MaskPainter.
    bool m_hasOthers = false;
};
}  // namespace

// What of the sprites is to be seen: what the world covers fails against its depth.
Pixelator::TargetRef Pixelator::RenderSpriteMask(RenderTarget* depthTarget) {
    constexpr int kLayers =
        Layers::Mask({Layers::FG_Nonsense, Layers::ShadowCaster, Layers::Default, Layers::BG_Nonsense,
                      Layers::BG_Critical, Layers::FG_Critical, Layers::FG_Reflection, Layers::Unfaded});
    // Takes its size from the depth target, because the camera draws with the two bound together.
    TargetRef mask = RenderTarget::Take(depthTarget->Width(), depthTarget->Height());
    LookAtCore();
    Camera* camera = StackCamera();
    camera->target = mask;
    camera->depthTarget = depthTarget;
    // Clearing would wipe the depth that is to hide the covered sprites.
    camera->clearFlags = CameraClearFlags::Nothing;
    camera->cullingMask = kLayers | (m_isUnpixelatedInWorld ? Layers::Mask({Layers::Unpixelated}) : 0);
    // Lamps don't reach the sky.
    if (AdditionalBGCamera || camera->SeesLayers(Layers::Mask({Layers::Water}))) {
        // Here just the tagged sprites are marked, so open background stays unmarked instead of
        // counting as lit.
        camera->RenderWith([sprite = ShaderCache::Acquire("Orvik/Internal/SimpleSpriteMask")](
                               const Renderer&, const Material& material) -> const Shader* {
            return material.shader->HasTag("UnlitTilted") ? sprite : nullptr;
        });
    } else {
        // MaskPainter leaves out plain sprites on the assumption that the mask is already lit, so
        // the fill has to come first.
        Graphics::Fill(mask, Color::Red());
        camera->RenderWith(MaskPainter());
    }
    camera->depthTarget = nullptr;
    return mask;
}

Pixelator::Lighting Pixelator::RenderAmbientLight() {
    // Has to come before the painter is built, as its constructor runs the ambient pass. The
    // result has no mask.
    AmbientLight::SetColor(Color::White());
    return {.lights = LightPainter(this).Lights()};
}

Pixelator::Lighting Pixelator::RenderGBuffer(RenderTarget* depthTarget) {
    if (!DoRenderGBuffer) return RenderAmbientLight();
    // Low lighting means no mask, and without one just the additional lights with custom materials
    // are added to the ambient light.
    TargetRef mask = IsLightingLow() ? nullptr : RenderSpriteMask(depthTarget);
    LightPainter lights(this);
    if (mask) {
        lights.AddShadowSystemLights();
        lights.AddEngineLights();
    }
    lights.AddAdditionalLights(!mask);
    if (mask) lights.AddPlayerLights(1);
    return {lights.Lights(), mask};
}

Pixelator::Lighting Pixelator::RenderGBufferCheap(RenderTarget* depthTarget) {
    // The intro gets its mask even at low lighting. The mask does not change the lights here:
    // custom materials and a fifth of the players' light are added either way.
    TargetRef mask = IsInIntro() || !IsLightingLow() ? RenderSpriteMask(depthTarget) : nullptr;
    LightPainter lights(this);
    lights.AddAdditionalLights(true);
    lights.AddPlayerLights(0.2f);
    return {lights.Lights(), mask};
}

Pixelator::Lighting Pixelator::RenderGBufferScaling(RenderTarget* depthTarget) {
    if (!DoRenderGBuffer) return RenderAmbientLight();
    TargetRef mask = IsInIntro() || !IsLightingLow() ? RenderSpriteMask(depthTarget) : nullptr;
    LightPainter lights(this);
    // Without a mask the ambient light is all there is; custom materials are left out too, unlike
    // in RenderGBuffer.
    if (mask) {
        lights.AddShadowSystemLights();
        lights.AddEngineLights();
        lights.AddAdditionalLights(false);
        lights.AddPlayerLights(1);
    }
    return {lights.Lights(), mask};
}

// --- Masks of projectiles ---

void Pixelator::RenderEnemyProjectileMasks(Camera* stackCamera, const RenderTarget* source) {
    constexpr int kOccluders = Layers::Mask(
        {Layers::FG_Nonsense, Layers::ShadowCaster, Layers::Default, Layers::FG_Reflection, Layers::FG_Critical});
    constexpr float kBlurSize = 0.05f;
    constexpr int kProjectiles = Layers::Mask({Layers::PlayerAndProjectiles});
    IntVector2 size = m_isUnpixelatedInWorld ? CoreSize() : IntVector2(source->Width(), source->Height());
    auto take = [&] { return RenderTarget::Take(size.x, size.y, kDepthBits); };

    std::vector<Projectile*> projectiles;
    for (Projectile* projectile : StaticReferenceManager::AllProjectiles())
        if (projectile && !projectile->neverMaskThis) projectiles.push_back(projectile);
    // Gathers the chosen projectiles on one layer so that the camera can draw them apart from the
    // occluders. The list is kept because the same ones must get their layers back at the end.
    for (Projectile* projectile : projectiles) projectile->CacheLayer(Layers::PlayerAndProjectiles);

    RenderTarget::GiveBack(m_UnblurredProjectileMaskTex);
    m_UnblurredProjectileMaskTex = take();
    stackCamera->target = m_UnblurredProjectileMaskTex;
    stackCamera->clearFlags = CameraClearFlags::SolidColor;
    stackCamera->cullingMask = kProjectiles;
    stackCamera->RenderWith(ShaderCache::Acquire("Orvik/Internal/SimpleSpriteMask"));
    // The second drawing must keep what the first left, as it paints the occluders black over the
    // projectiles' mask.
    stackCamera->clearFlags = CameraClearFlags::Nothing;
    stackCamera->cullingMask = kOccluders;
    stackCamera->RenderWith(ShaderCache::Acquire("Orvik/Internal/Black"));
    stackCamera->target = nullptr;

    // The member has to be empty when the loop begins: that is how the first pass knows to read
    // the unblurred mask, which is itself kept unchanged.
    RenderTarget::GiveBack(m_BlurredProjectileMaskTex);
    Material* blur = GetMaterial(m_bloom->shader);
    // Three rounds of two passes with sizes 0.025, 1.025 and 2.025, each pass reading the result
    // of the one before.
    for (int i = 0; i < 3; ++i) {
        blur->SetFloat("_BlurSize", kBlurSize * 0.5f + static_cast<float>(i));
        for (BloomEffect::Pass pass : {BloomEffect::BlurUp, BloomEffect::BlurAside}) {
            TargetRef blurred = take();
            Graphics::Copy(m_BlurredProjectileMaskTex ? m_BlurredProjectileMaskTex : m_UnblurredProjectileMaskTex,
                           blurred, blur, pass);
            // The new result moves into the member, and the older one, none in the very first
            // pass, is what gets given back.
            std::swap(m_BlurredProjectileMaskTex, blurred);
            RenderTarget::GiveBack(blurred);
        }
    }
    for (Projectile* projectile : projectiles) projectile->DecacheLayer();
}
