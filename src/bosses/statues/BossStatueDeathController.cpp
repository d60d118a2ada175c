/*
 * Plays the death of a statue and hides what remains. The health component's OnPreDeath event
 * starts a routine that waits for the landing, plays the death animation with a series of small
 * explosions timed to end with it, and then sets off the big blast and the rubble. Finish marks
 * the statue as dead, and when every statue of the group is marked it destroys their common
 * parent. That mark, m_isReallyDead, also ends the flashing, which runs as a second routine.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/common/BossEnd.h"
#include "bosses/common/BossExplosions.h"
#include "bosses/statues/BossStatueController.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Random.h"
#include "engine/scene/Routines.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "world/SpawnManager.h"
#include "world/breakables/MinorBreakable.h"
#include "world/debris/DebrisObject.h"
#include "world/quests/MonsterHunt.h"

// A statue crumbles. The last one takes the whole group along.
class BossStatueDeathController : public OrvikBehaviour {
public:
    float deathFlashInterval = 0.1f;
    std::vector<Ref<GameObject>> explosionVfx;
    // Multiplied by explosionCount this is the length of the whole series, 3 seconds with these
    // defaults.
    float explosionMidDelay = 0.3f;
    int explosionCount = 10;
    Ref<Transform> bigExplosionTransform;
    Ref<GameObject> bigExplosionVfx;
    std::vector<Ref<GameObject>> debrisObjects;
    int debrisCount = 0;
    int debrisMinForce = 5;
    int debrisMaxForce = 5;
    // Degrees to either side of the way outwards.
    float debrisAngleVariance = 15;

    void WhenStarted() override {
        m_statueController = GetComponent<BossStatueController>();
        healthHaver()->ManualDeathHandling = true;
        healthHaver()->OnPreDeath.Add<&BossStatueDeathController::OnBossDeath>(this);
    }

    void WhenDestroyed() override {
        // One destroyed statue takes all the others with it, so a dead one may only be hidden
        // while others still stand.
        if (Transform* group = transform()->Parent()) group->gameObject()->Destroy();
        OrvikBehaviour::WhenDestroyed();
    }

private:
    void OnBossDeath(Vector2) {
        m_statueController->StopAllRoutines();  // growing on would revive it
        // Run by the GameManager, so stopping the statue's own routines doesn't end it.
        Routines::Start(GameManager::Instance(), this, OnDeathAnimationCR());
    }

    Routine OnDeathAnimationCR() {
        Ref self = this;  // the routine isn't ours
        // The statue may be gone after any wait, so self is tested after each one before a member
        // is touched.
        while (self && !m_statueController->IsGrounded) {
            // Repeated each frame, as a pattern may set another state while the statue is still in
            // the air. The hop under way goes on to its end, but no new one begins.
            m_statueController->State = BossStatueController::StatueState::StandStill;
            co_await NextFrame();
        }
        if (!self) co_return;
        if (const auto* level = m_statueController->CurrentLevel()) spriteAnimator()->Play(level->deathAnim);
        const spkSpriteAnimationClip* clip =
            spriteAnimator()->Playing() ? spriteAnimator()->currentClip.Get() : nullptr;
        // The series ends as the last frame begins: 61 frames at 12 a second last 60 / 12 = 5
        // seconds, less 0.3 * 10 = 3, so the first explosion waits 2 seconds. A clip shorter than
        // the series gives 0, and so does a missing one.
        const float explosionsDelay = clip ? std::max(0.0f, static_cast<float>(clip->frames.size() - 1) / clip->fps -
                                                                explosionMidDelay * static_cast<float>(explosionCount))
                                           : 0;
        if (explosionsDelay > 0) co_await Seconds(explosionsDelay);
        if (!self) co_return;
        StartRoutine(DeathFlashCR());
        for (int i = 0; i < explosionCount && self; ++i) {
            SpawnSmallExplosion(i);
            // Without a delay before the series there are no pauses in it either, and all the
            // explosions go off in one frame.
            if (explosionsDelay > 0) co_await Seconds(explosionMidDelay);
        }
        // Also ends when another clip takes over or the animation stops, so the wait can't hang on
        // a frame that never comes.
        while (self && clip && spriteAnimator()->IsPlaying(clip) &&
               spriteAnimator()->CurrentFrame() < static_cast<int>(clip->frames.size()) - 1)
            co_await NextFrame();
        if (!self) co_return;
        const Vector2 middle = specRigidbody()->GetUnitCenter(ColliderType::HitBox);
        Attach(bigExplosionVfx, bigExplosionTransform ? Vector2(bigExplosionTransform->Position()) : middle);
        if (m_statueController->IsDuvo())  // the last of them
            SoundLastBlast(*this);
        else
            Audio::Post("Play_BOSS_burst_01", gameObject());
        // The rubble takes its places from the hitbox, so it is thrown before Finish switches
        // colliders off.
        for (int i = 0; i < debrisCount; ++i) ThrowRubble(middle);
        Finish();
    }

    void Attach(GameObject* effect, Vector2 place) {
        constexpr float kHeight = 0.8f;
        GameObject* shown = effect ? SpawnManager::SpawnVFX(effect, ToVector3ZisY(place)) : nullptr;
        auto* picture = shown ? shown->GetComponent<spkBaseSprite>() : nullptr;
        // An effect without a sprite is still shown, but has nothing to attach.
        if (!picture) return;
        picture->HeightOffGround = kHeight;
        sprite()->AttachRenderer(picture);
        sprite()->UpdateZDepth();
    }

    // They rise from the feet to the head.
    void SpawnSmallExplosion(int number) {
        if (explosionVfx.empty()) return;
        Audio::Post("Play_BOSS_burst_01", gameObject());
        const PixelCollider& hitBox = *specRigidbody()->HitboxPixelCollider();
        const Vector2 lower = hitBox.UnitBottomLeft(), upper = hitBox.UnitTopRight();
        // Each explosion has its own strip of the hitbox. With a height of 4 and ten explosions a
        // strip is 0.4 high, and number 3 falls between 1.2 and 1.6 above the feet.
        const float band = (upper.y - lower.y) / static_cast<float>(explosionCount);
        const float bottom = lower.y + band * static_cast<float>(number);
        Attach(OrvikUtility::RandomElement(explosionVfx),
               OrvikUtility::RandomVector2({lower.x, bottom}, {upper.x, bottom + band}, {0.4f, 0}));
    }

    void ThrowRubble(Vector2 middle) {
        constexpr float kBand = 1.5f;
        if (debrisObjects.empty()) return;
        const PixelCollider& hitBox = *specRigidbody()->HitboxPixelCollider();
        const Vector2 place =
            OrvikUtility::RandomVector2(hitBox.UnitBottomLeft(), hitBox.UnitTopRight(), {-kBand, -kBand});
        GameObject* piece = SpawnManager::SpawnVFX(OrvikUtility::RandomElement(debrisObjects), ToVector3ZisY(place));
        if (!piece) return;
        piece->transform()->SetParent(SpawnManager::Instance()->VFX);
        auto* debris = GetOrAddComponent<DebrisObject>(piece);
        if (debris->sprite()) aiActor()->sprite()->AttachRenderer(debris->sprite());
        debris->angularVelocityVariance = 60;
        debris->bounceCount = 1;
        debris->angularVelocity = Random::Value() >= 0.5f ? 125.0f : -125.0f;
        debris->decayOnBounce = 0.5f;
        debris->canRotate = true;
        // Points from the middle through the piece, so the rubble flies apart. A piece straight
        // above goes off between 75 and 105 degrees with a variance of 15.
        const float angle = ToAngle(place - middle) + Random::Range(-debrisAngleVariance, debrisAngleVariance);
        const Vector2 force =
            OrvikMathCollege::DegreesToVector(angle, static_cast<float>(Random::Range(debrisMinForce, debrisMaxForce)));
        if (debris->minorBreakable()) debris->minorBreakable()->SetEnabled(true);
        // A push upwards moves into the third component, and one downwards stays in the second:
        // (3, 4) becomes (3, 0, 4), and (3, -4) becomes (3, -4, 0).
        debris->Trigger({force.x, std::min(force.y, 0.0f), std::max(force.y, 0.0f)}, 1);
    }

    // What is left of the statue stays hidden until the group goes.
    void Finish() {
        renderer()->SetEnabled(false);
        SpriteOutlineManager::ToggleOutlineRenderers(sprite(), false);
        m_statueController->shadowSprite->renderer()->SetEnabled(false);
        // Has to be set before IsLast, which asks this statue too; otherwise the last one would
        // never find the group complete.
        m_isReallyDead = true;
        if (IsLast()) {
            if (MonsterHuntProgress* hunt = GameStatsManager::Instance()->huntProgress) hunt->ProcessStatuesKill();
            transform()->Parent()->gameObject()->Destroy();
        }
        const auto& shapes = specRigidbody()->PixelColliders;
        // Bodies with fewer than two colliders are allowed.
        for (size_t i = 0; i < std::min<size_t>(2, shapes.size()); ++i) shapes[i]->Enabled = false;
        aiActor()->StealthDeath = true;
        healthHaver()->persistsOnDeath = true;
        // LoseMind is handed over instead of called here, because it destroys the health component
        // that EndBoss is given.
        EndBoss(*healthHaver(), [self = Ref(this)] { self->LoseMind(); });
    }

    // One blast may kill two, of which one falls first.
    bool IsLast() const {
        // A statue that is still playing its death counts as standing. If two die together, the
        // first to finish finds the other unmarked and leaves the group alone, and the second
        // finds both marked.
        const auto statues = transform()->Parent()->gameObject()->GetComponentsInChildren<BossStatueDeathController>();
        return std::ranges::all_of(statues, [](const auto* statue) { return statue->m_isReallyDead; });
    }

    // Takes away single components and leaves the object itself, whose end would bring down the
    // group. Some may be gone already, hence the check.
    void LoseMind() {
        for (Component* component :
             std::initializer_list<Component*>{m_statueController, aiActor(), healthHaver(), behaviorSpeculator()})
            if (component) GameObject::Destroy(component);
        RegenerateCache();
    }

    Routine DeathFlashCR() {
        static const ShaderProperty kOverrideColor = "_OverrideColor";
        Material* material = renderer()->OwnMaterial();
        // Read before the first flash, or white would be taken for the usual colour.
        const Color usual = material->GetColor(kOverrideColor);
        while (!m_isReallyDead) {
            material->SetColor(kOverrideColor, Color::White());
            co_await Seconds(deathFlashInterval);
            // Dying during the white half leaves the colour white, which no longer shows, as
            // Finish has already switched the renderer off.
            if (m_isReallyDead) break;
            material->SetColor(kOverrideColor, usual);
            co_await Seconds(deathFlashInterval);
        }
    }

    Ref<BossStatueController> m_statueController;
    bool m_isReallyDead = false;
};
CLASS(BossStatueDeathController, OrvikBehaviour, deathFlashInterval, explosionVfx, explosionMidDelay, explosionCount,
      bigExplosionTransform, bigExplosionVfx, debrisObjects, debrisCount, debrisMinForce, debrisMaxForce,
      debrisAngleVariance);
