#include "actors/HealthHaver.h"
#include "core/IntVector2.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/spkSprite.h"

// A cool line around a hero, outside his black one, by which one finds him among all that burns: thin in fights and
// as a ghost, twice as wide and bright while he rolls. Nothing else in the world has one.
class HeroRim : public Component {
public:
    Color color{0.45f, 0.95f, 1};
    float inFights = 0.7f;
    float rolling = 1;

    void WhenStarted() override;
    void EachFrameLate() override;

private:
    float Aim() const;
    void Follow(bool isShown);

    Ref<PlayerController> m_player;
    Ref<Material> m_material;
    std::array<Ref<spkSprite>, 4> m_sides;
    float m_strength = 0;
};
CLASS(HeroRim, Component, color, inFights, rolling);

void HeroRim::WhenStarted() {
    constexpr float kBehindOutline = 0.15f;
    m_player = GetComponent<PlayerController>();
    m_material = New<Material>(ShaderCache::Acquire("spk/SpriteOutlineCutout"));
    m_material->SetFloat("_SelfLight", 1);
    spkBaseSprite* body = m_player->sprite();
    for (size_t i = 0; i < m_sides.size(); ++i) {
        GameObject* object = GameObject::Create("Rim", body->transform());
        spkSprite* side = m_sides[i] = object->AddComponent<spkSprite>();
        side->SetUsesOverrideMaterial(true);
        side->depthUsesTrimmedBounds = body->depthUsesTrimmedBounds;
        side->SetSprite(body->Collection(), body->spriteId());
        side->HeightOffGround = -kBehindOutline;
        object->GetComponent<MeshRenderer>()->SetSharedMaterial(m_material);
        body->AttachRenderer(side);
    }
    body->UpdateZDepth();
}

float HeroRim::Aim() const {
    if (m_player->IsGhost) return inFights;  // pale as he is, beside his partner
    if (m_player->healthHaver()->IsDead()) return 0;
    return m_player->IsRizovOriving() ? rolling : m_player->IsInCombat() ? inFights : 0;
}

void HeroRim::EachFrameLate() {
    constexpr float kRise = 12, kFall = 4;  // a second
    const float aim = Aim();
    m_strength = Mathf::MoveTowards(m_strength, aim, (aim > m_strength ? kRise : kFall) * Time::DeltaTime());
    const Renderer* body = m_player->sprite()->GetComponent<Renderer>();
    Follow(m_strength > 0 && body && body->IsEnabled());
}

void HeroRim::Follow(bool isShown) {
    spkBaseSprite* body = m_player->sprite();
    if (isShown) {
        m_material->SetMainTexture(body->GetComponent<Renderer>()->SharedMaterial()->MainTexture());
        m_material->SetColor("_OverrideColor", Color(color.r, color.g, color.b, m_strength));
    }
    const float pixels = m_player->IsRizovOriving() ? 3 : 2;  // of which his outline takes the first
    for (size_t i = 0; i < m_sides.size(); ++i) {
        spkSprite* side = m_sides[i];
        side->GetComponent<Renderer>()->SetEnabled(isShown);
        if (!isShown) continue;
        side->transform()->SetLocalPosition(IntVector2::Cardinals()[i].ToVector2() * (pixels / 16));
        side->gameObject()->SetLayer(body->gameObject()->Layer());
        side->SetScale(body->scale());
        side->SetSprite(body->Collection(), body->spriteId());
    }
}
