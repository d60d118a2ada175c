/*
 * Leaves fading copies of a sprite behind it as it moves. While spawnShadows is on, the controller
 * sets down a picture whenever enough time has passed and enough ground has been covered. Each
 * picture is an object of its own that copies what it needs, fades by its own timer and then waits
 * to be used again. The controller keeps the pictures in m_shadows; they look back at it to learn
 * whether they are still wanted.
 */
#include "combat/shots/AfterImageTrailController.h"

#include "core/OrvikTime.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/spkSprite.h"
#include "world/SpawnManager.h"

CLASS(AfterImageTrailController, OrvikBehaviour, spawnShadows, shadowTimeDelay, shadowLifetime, minTranslation,
      maxEmission, minEmission, targetHeight, dashColor, OptionalImageShader, UseTargetLayer, TargetLayer);

// One picture. It is used again and again, and may fade longer than its owner lives.
class FadingPicture : public OrvikBehaviour {
public:
    // The parent is the common effects object, if there is one, and not the owner, so a picture
    // stays where it was set down.
    static FadingPicture* Create(AfterImageTrailController* owner) {
        const SpawnManager* manager = SpawnManager::Instance();
        GameObject* object = GameObject::Create("after image", manager ? manager->VFX.Get() : nullptr);
        if (owner->UseTargetLayer) object->SetLayer(Layers::Find(owner->TargetLayer));
        spkBaseSprite::AddComponent<spkSprite>(object, owner->sprite()->Collection(), owner->sprite()->spriteId());
        auto* image = object->AddComponent<FadingPicture>();
        image->m_owner = owner;
        return image;
    }

    // The timer also tells whether the picture is free to be used again.
    bool IsShown() const { return m_timer > 0; }

    void Show(const spkBaseSprite& source) {
        // Lifetime and emissions are copied, because the fade reads them after the owner may have
        // gone.
        m_timer = m_lifetime = m_owner->shadowLifetime;
        m_maxEmission = m_owner->maxEmission;
        m_minEmission = m_owner->minEmission;
        sprite()->SetSprite(source.Collection(), source.spriteId());
        transform()->SetPositionAndRotation(source.transform()->Position(), source.transform()->Rotation());
        sprite()->SetScale(source.scale());
        sprite()->SetUsesOverrideMaterial(true);
        sprite()->SetIsPerpendicular(true);
        renderer()->SetEnabled(true);
        Material* material = renderer()->OwnMaterial();
        material->shader = m_owner->OverrideImageShader ? m_owner->OverrideImageShader.Get()
                                                        : ShaderCache::Acquire("Orvik/Internal/ZovoVidaziAfterImage");
        material->SetColor("_DashColor", m_owner->dashColor);
        ShowAge();
        sprite()->HeightOffGround = m_owner->targetHeight;
        sprite()->UpdateZDepth();
    }

    void EachFrameLate() override {
        if (!IsShown()) {
            // Waits until the picture has faded, so an owner's end doesn't cut it short. As long
            // as the owner lives, the hidden picture is kept for reuse.
            if (!m_owner) gameObject()->Destroy();
            return;
        }
        m_timer -= OrvikTime::DeltaTime();
        if (IsShown())
            ShowAge();
        else
            renderer()->SetEnabled(false);
    }

private:
    // The share left runs from 1 to 0. Opacity follows it, while the emission goes from the
    // minimum to the maximum; halfway the opacity is 0.5 and the emission lies midway.
    void ShowAge() {
        float left = m_timer / m_lifetime;
        renderer()->OwnMaterial()->SetFloat("_EmissivePower", Mathf::Lerp(m_maxEmission, m_minEmission, left));
        renderer()->OwnMaterial()->SetFloat("_Opacity", left);
    }

    Ref<AfterImageTrailController> m_owner;
    float m_timer = 0, m_lifetime = 1;
    float m_maxEmission = 0, m_minEmission = 0;
};
CLASS(FadingPicture, OrvikBehaviour);

// Adds a trail to the object that holds the player's sprite. It stays off until ShowRoll or
// someone else sets spawnShadows.
AfterImageTrailController* AfterImageTrailController::AddTo(PlayerController* player, Color dashColor) {
    auto* trail = player->sprite()->gameObject()->AddComponent<AfterImageTrailController>();
    trail->spawnShadows = false;
    trail->shadowTimeDelay = 0.05f;
    trail->shadowLifetime = 0.3f;
    trail->minTranslation = 0.05f;
    trail->minEmission = trail->maxEmission = 0;
    trail->dashColor = dashColor;
    trail->OverrideImageShader = ShaderCache::Acquire("Orvik/Internal/PlummetineAfterImage");
    return trail;
}

// Keeps the trail on for the length of the move. The trail may be destroyed meanwhile, so it is
// tested again before it is switched off.
FreeRoutine AfterImageTrailController::ShowRoll(Ref<AfterImageTrailController> trail, Ref<PlayerController> player) {
    if (trail) trail->spawnShadows = true;
    while (player->IsRizovOriving()) co_await NextFrame();
    if (trail) trail->spawnShadows = false;
}

void AfterImageTrailController::WhenStarted() {
    // The optional shader replaces one set earlier, as by AddTo; without it that one stays.
    if (OptionalImageShader) OverrideImageShader = OptionalImageShader;
    m_lastSpawnPosition = transform()->Position();
}

void AfterImageTrailController::EachFrameLate() {
    // Each time the trail is switched on a full delay starts, so time left over from the last use
    // doesn't matter.
    if (spawnShadows && !m_previousFrameSpawnShadows) m_spawnTimer = shadowTimeDelay;
    m_previousFrameSpawnShadows = spawnShadows;
    if (!spawnShadows) return;
    if (m_spawnTimer > 0) m_spawnTimer -= OrvikTime::DeltaTime();
    Vector2 position = transform()->Position();
    // Both the delay and the distance are needed. Standing still leaves no pile of pictures, and
    // since the timer stays run out, the next real movement sets one down at once.
    if (m_spawnTimer > 0 || Vector2::Distance(position, m_lastSpawnPosition) <= minTranslation) return;
    SpawnNewShadow();
    // Added rather than assigned, so overshoot is made up for: -0.01 with a delay of 0.05 gives
    // 0.04. The timer stops falling once it has run out, so a long rest builds up no debt.
    m_spawnTimer += shadowTimeDelay;
    m_lastSpawnPosition = position;
}

void AfterImageTrailController::SpawnNewShadow() {
    if (!sprite()) return;
    // Destroyed pictures go first, as the search below looks into each one.
    std::erase_if(m_shadows, [](const auto& shadow) { return !shadow; });
    auto free = std::ranges::find_if(m_shadows, [](const auto& shadow) { return !shadow->IsShown(); });
    // A new picture is made when none is free, so the list grows to about as many as are visible
    // at once: some six with a lifetime of 0.3 and a delay of 0.05.
    FadingPicture* shadow =
        free == m_shadows.end() ? m_shadows.emplace_back(FadingPicture::Create(this)).Get() : free->Get();
    shadow->Show(*sprite());
}
