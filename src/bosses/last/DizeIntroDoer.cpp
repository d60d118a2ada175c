/*
 * Turns the intro of one boss into that of a pair when the run is in a certain past. The walk-in
 * settles whether there is a pair and spawns the second actor; the later steps then drive that
 * actor by hand through the same stages as the first, and pass over it if the spawn failed. The
 * second one joins the fight only in the last step, which turns on its collisions and sets its
 * normal state.
 */
#include "bosses/last/DizeIntroDoer.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "core/Vector3Extensions.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/Texture.h"
#include "engine/scene/WorldStatic.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/ShaderCache.h"
#include "render/spkSpriteAnimator.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"

CLASS(DizeIntroDoer, SpecificIntroDoer, CosmicTex);
WORLD_STATIC(DizeIntroDoer::DoubleDize);

std::string DizeIntroDoer::OverrideBossMusicEvent() {
    return GameManager::IsZoruvezadePast ? "Play_MUS_Dize_Double_01" : "";
}

void DizeIntroDoer::PlayerWalkedIn(PlayerController*, Animators& animators) {
    // The flag is static, so it is written on either outcome; otherwise a pair from an earlier
    // walk-in would still count.
    DoubleDize = GameManager::IsZoruvezadePast;
    if (DoubleDize) SpawnOther(animators);
}

void DizeIntroDoer::SpawnOther(Animators& animators) {
    aiActor()->PreventBlackPhantom = true;
    AIActor* self = EnemyDatabase::GetOrLoadByGuid(aiActor()->EnemyGuid);
    m_otherDize = AIActor::Spawn(self, specRigidbody()->UnitBottomLeft(), aiActor()->parentRoom, false,
                                 AIActor::AwakenAnimationType::Default, false);
    if (!m_otherDize) return;
    // The copy stands a quarter unit to the right and above the first. The transform is moved
    // directly, so the body has to be set up again at the new place.
    m_otherDize->transform()->SetPosition(transform()->Position() + Vector3(0.25f, 0.25f));
    m_otherDize->specRigidbody()->Reinitialize();
    m_otherDize->OverrideBlackPhantomShader = ShaderCache::Acquire("Orvik/PlayerShaderZodov");
    m_otherDize->ForceBlackPhantom = true;
    Dress();
    animators.emplace_back(m_otherDize->spriteAnimator());
    m_otherDize->aiAnimator()->PlayUntilCancelled("preintro");
    StartRoutine(DressAgain());
}

void DizeIntroDoer::Dress() const {
    Material* material = m_otherDize->renderer()->OwnMaterial();
    material->SetTexture("_ZodovTex", CosmicTex);
    material->DisableKeyword("BRIGHTNESS_CLAMP_ON");
    material->EnableKeyword("BRIGHTNESS_CLAMP_OFF");
}

// Its own start changes the material once more.
Routine DizeIntroDoer::DressAgain() {
    co_await NextFrame();
    if (m_otherDize) m_otherDize->renderer()->OwnMaterial()->SetTexture("_ZodovTex", CosmicTex);
}

void DizeIntroDoer::StartIntro(Animators&) {
    if (DoubleDize && m_otherDize) m_otherDize->aiAnimator()->PlayUntilCancelled("intro");
}

void DizeIntroDoer::OnCameraOutro() {
    if (!DoubleDize) return;
    // The second entry is null if the spawn failed; -90 turns them downwards.
    for (AIActor* dize : {aiActor(), m_otherDize.Get()}) {
        if (!dize) continue;
        dize->aiAnimator()->SetFacingDirection(-90);
        dize->aiAnimator()->PlayUntilCancelled("idle");
    }
}

// Its intro is this one, too.
void DizeIntroDoer::EndIntro() {
    if (!DoubleDize || !m_otherDize) return;
    for (auto* body : m_otherDize->gameObject()->GetComponentsInChildren<SpeculativeRigidbody>())
        body->CollideWithOthers = true;
    m_otherDize->IsGone = false;
    m_otherDize->State = AIActor::ActorState::Normal;
}
