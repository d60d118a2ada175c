/*
 * Ties the looks of two actors to one value, m_fade, so that one of them is seen as the other
 * hides. Init makes this actor a fighting image without drops or corpse, and SetHost links it to
 * its host. Damage to either runs through AddDamage into SetFade, and EachFrame lowers the fade
 * again after a delay. The host's death kills the image, while the image's own death or removal
 * leaves the host alive, and ClearHost undoes the link.
 */
#include "bosses/enemies/DisplacedImageController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/AttackBehaviorGroup.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/ChangingLooks.h"
#include "ai/SeekTargetBehavior.h"
#include "bosses/enemies/BulletLimbController.h"
#include "core/OrvikTime.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"

CLASS(DisplacedImageController, OrvikBehaviour, DamagePercentForMaxFade, UnfadeDelayTime, FadeRecoveryTime);

void DisplacedImageController::Init() {
    constexpr float kSpeed = 6;
    constexpr size_t kPoofAnimation = 3;
    // A second run would subscribe the death handlers twice and add another hunting behavior.
    if (m_initialized) return;
    AIActor* image = aiActor();
    image->CanDropCurrency = image->CanDropItems = false;
    image->CollisionDamage = 0;
    image->MovementSpeed = kSpeed;
    image->CorpseObject = nullptr;
    image->shadowDeathType = AIActor::ShadowDeathType::None;
    if (encounterTrackable()) GameObject::Destroy(encounterTrackable());
    healthHaver()->OnPreDeath.Add<&DisplacedImageController::OnPreDeath>(this);
    healthHaver()->OnDeath.Add<&DisplacedImageController::OnDeath>(this);
    // AddDamage measures each loss against the last known health, so it needs a starting value.
    m_lastImageHealth = healthHaver()->GetMaxHealth();
    if (aiAnimator()->OtherAnimations.size() > kPoofAnimation)
        aiAnimator()->OtherAnimations[kPoofAnimation].anim->Prefix = "poof";
    RegenerateCache();
    Fight();
    for (auto* limb : gameObject()->GetComponentsInChildren<BulletLimbController>(true)) limb->SetEnabled(true);
    // m_fade starts at -1, so even this 0 counts as a change and isn't dropped by SetFade.
    SetFade(0);
    AddSpecialOutline(*image);
    m_initialized = true;
}

// Its host flees; the image goes for the players.
void DisplacedImageController::Fight() {
    BehaviorSpeculator* speculator = behaviorSpeculator();
    auto hunt = New<SeekTargetBehavior>();
    hunt->StopWhenInRange = false;
    // Put at the front, ahead of the movement behaviors it already has, which stay in the list.
    speculator->MovementBehaviors.insert(speculator->MovementBehaviors.begin(), hunt);
    speculator->RefreshBehaviors();
    speculator->InstantFirstTick = true;
    speculator->PostAwakenDelay = 0;
    const AttackBehaviorGroup* attacks = speculator->AttackBehaviorGroup();
    if (!attacks || attacks->Count() < 2) return;
    // Swaps the two attacks: the first is never to be chosen, the second takes its place. With
    // fewer than two the group stays as it was.
    attacks->AttackBehaviors[0]->Probability = 0;
    attacks->AttackBehaviors[1]->Probability = 1;
}

void DisplacedImageController::SetHost(AIActor* host) {
    m_host = host;
    if (!host) return;
    aiAnimator()->CopyStateFrom(host->aiAnimator());
    m_lastHostHealth = host->healthHaver()->GetMaxHealth();
    // ClearHost has to remove each of these three handlers. A handler added here needs its
    // counterpart there.
    host->healthHaver()->OnPreDeath.Add<&DisplacedImageController::OnHostPreDeath>(this);
    host->healthHaver()->OnDamaged.Add<&DisplacedImageController::OnHostDamaged>(this);
    healthHaver()->OnDamaged.Add<&DisplacedImageController::OnDamaged>(this);
    AddSpecialOutline(*host);
    // Called directly, because m_fade itself hasn't changed and SetFade would return early.
    ShowFade(host, 1 - m_fade);
}

void DisplacedImageController::ClearHost() {
    // WhenDestroyed may come after OnHostPreDeath has already cut the link; then there is nothing
    // to undo.
    if (!m_host) return;
    m_host->healthHaver()->OnPreDeath.Remove<&DisplacedImageController::OnHostPreDeath>(this);
    m_host->healthHaver()->OnDamaged.Remove<&DisplacedImageController::OnHostDamaged>(this);
    if (healthHaver()) healthHaver()->OnDamaged.Remove<&DisplacedImageController::OnDamaged>(this);
    // Has to come before m_host is emptied, since ShowFade compares the actor with m_host to
    // decide whether to give back the outline.
    ShowFade(m_host, 0);
    m_host = nullptr;
}

void DisplacedImageController::WhenDestroyed() {
    ClearHost();
    OrvikBehaviour::WhenDestroyed();
}

// --- What is seen of the two ---

void DisplacedImageController::SetFade(float value) {
    constexpr float kMaxFadeOfImage = 0.85f;
    if (std::exchange(m_fade, value) == value) return;
    // The image stops at 0.85 and never fades out fully, whereas the host uses the whole range. At
    // a fade of 0.3 the image gets 0.3 and the host 0.7; at 1 they get 0.85 and 0.
    ShowFade(aiActor(), Mathf::Clamp(m_fade, 0.0f, kMaxFadeOfImage));
    ShowFade(m_host, 1 - m_fade);
}

void DisplacedImageController::ShowFade(AIActor* actor, float fade) const {
    static const ShaderProperty kDisplacerFade = "_DisplacerFade";
    if (!actor || !actor->sprite()) return;
    actor->sprite()->SetUsesOverrideMaterial(fade > 0);
    actor->sprite()->renderer()->OwnMaterial()->SetFloat(kDisplacerFade, 1.5f * fade);
    auto detects = [](const PlayerController* player) { return player && player->CanDetectHiddenEnemies(); };
    // Only the host's outline changes here. It returns once the host is fully visible, and
    // otherwise goes, unless some player can detect hidden enemies.
    if (actor == m_host && fade <= 0)
        AddSpecialOutline(*actor);
    else if (actor == m_host && std::ranges::none_of(GameManager::Instance()->AllPlayers(), detects))
        actor->SetOutlines(false);
    ActorShadow shadow;
    shadow.Find(*actor);
    // The shadow goes with the body: at a fade of 0.7 it keeps an alpha of 0.3.
    shadow.SetAlpha(1 - fade);
}

void DisplacedImageController::AddSpecialOutline(AIActor& actor) const {
    actor.SetOutlines(true);
    Material* outline = SpriteOutlineManager::GetOutlineMaterial(actor.sprite());
    if (!outline) return;
    outline->SetColor("_OverrideColor", {0, 11, 33, 1});
    outline->EnableKeyword("EXCLUDE_INTERIOR");
    outline->DisableKeyword("INCLUDE_INTERIOR");
}

void DisplacedImageController::EachFrame() {
    // The fade starts to fall only in the frame after the delay has run out. From 0.5 it then
    // takes half of FadeRecoveryTime to reach 0.
    if (m_unfadeDelayTimer > 0)
        m_unfadeDelayTimer = std::max(0.0f, m_unfadeDelayTimer - OrvikTime::DeltaTime());
    else if (m_fade > 0)
        SetFade(std::max(0.0f, m_fade - OrvikTime::DeltaTime() / FadeRecoveryTime));
}

// --- What happens to them ---

void DisplacedImageController::AddDamage(float& lastHealth, float resultValue, float maxValue) {
    // Stores the new health and takes the loss from the old one. With a maximum of 100, a drop
    // from 80 to 45 is 0.35 of it, and divided by 0.7 this adds 0.5 to the fade.
    float lost = std::exchange(lastHealth, resultValue) - resultValue;
    SetFade(Mathf::Clamp01(m_fade + lost / maxValue / DamagePercentForMaxFade));
    // Each hit starts the delay anew, so steady damage keeps the host in sight.
    m_unfadeDelayTimer = UnfadeDelayTime;
}

void DisplacedImageController::OnHostDamaged(float resultValue, float maxValue, CoreDamageTypes, DamageCategory,
                                             Vector2) {
    AddDamage(m_lastHostHealth, resultValue, maxValue);
}

void DisplacedImageController::OnDamaged(float resultValue, float maxValue, CoreDamageTypes, DamageCategory, Vector2) {
    AddDamage(m_lastImageHealth, resultValue, maxValue);
}

void DisplacedImageController::OnHostPreDeath(Vector2) {
    // The link is cut first, so the deadly damage below no longer reaches OnDamaged and changes no
    // fade.
    ClearHost();
    healthHaver()->ApplyDamage(100000, {}, "Mirror Host Death", CoreDamageTypes::None, DamageCategory::Unstoppable);
}

void DisplacedImageController::OnPreDeath(Vector2) {
    // Takes the fade off the image, so that its death is seen in full.
    ShowFade(aiActor(), 0);
    StartRoutine(FadeShadow());
}

Routine DisplacedImageController::FadeShadow() {
    ActorShadow shadow;
    shadow.Find(*aiActor());
    float alpha = shadow.Sprite() ? shadow.Sprite()->color().a : 0;
    while (true) {
        // Scales from the alpha that the shadow had at the start: when a quarter of the clip is
        // done, three quarters of it are left. The loop has no end of its own and lasts as long as
        // the routine is kept running.
        shadow.SetAlpha(alpha * (1 - aiAnimator()->CurrentClipProgress()));
        co_await NextFrame();
    }
}

void DisplacedImageController::OnDeath(Vector2) { aiAnimator()->PlayVfx("death_poof"); }
