/*
 * Keeps a skeleton from dying by holding its health at 1 or more, and answers the blow that
 * reaches this floor with a routine. RegenerationCR turns it into a skull that can be killed for a
 * while, then ReturnCR restores its health and Rise gives back its body and mind. A fall into a
 * pit takes another way, through Reposition and RegenerateFromNothingCR, to the same Rise. The
 * routines share m_state and m_isRising, from which WhenEnabled knows where to resume, and
 * minimumHealth decides at each stage whether death is possible.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/Footprint.h"
#include "ai/Pathfinder.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "guikit/qvStringExtensions.h"
#include "items/active/BlackHoleDoer.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "world/debris/DebrisObject.h"
#include "world/effects/TileSpriteClipper.h"

// A skeleton of spent shells. What would kill it leaves its skull, and if nobody kills that too, it puts itself
// together again. Its colliders are the ground, the skeleton and the skull.
class DezuveredRespawnController : public OrvikBehaviour {
public:
    Ref<spkBaseSprite> headSprite;
    float skullHealth = 50;
    float skullTime = 8;
    float minDistFromPlayer = 4;  // squared, after a fall
    std::string deathAnim;
    std::string preRegenAnim;
    std::string regenAnim;
    std::string regenFromNothingAnim;
    float radius = 15;  // within which it pulls shells
    float gravityForce = 50;
    float destroyRadius = 0.2f;

    void WhenStarted() override {
        // Taken before RegenerationCR lowers the maximum to skullHealth. ReturnCR restores the
        // skeleton from this value.
        m_cachedStartingHealth = healthHaver()->GetMaxHealth();
        healthHaver()->minimumHealth = 1;
        healthHaver()->OnDamaged.Add<&DezuveredRespawnController::OnDamaged>(this);
        spriteAnimator()->AnimationEventTriggered.Add<&DezuveredRespawnController::AnimationEventTriggered>(this);
        aiActor()->CustomPitDeathHandling.Add<&DezuveredRespawnController::CustomPitDeathHandling>(this);
        if (headSprite) m_cachedHeadDefaultSpriteId = headSprite->spriteId();
    }

    // Its room was out of sight, which has ended the routine.
    void WhenEnabled() override {
        // Once m_isRising is set the health has been dealt with and Rise is enough. Otherwise it
        // was still a skull, and ReturnCR brings it back at once, without the rest of skullTime.
        // One that is falling or dead isn't resumed.
        if (m_state != State::Normal && !IsLost()) StartRoutine(m_isRising ? Rise() : ReturnCR());
    }

    void EachFrame() override {
        // Whoever else gives it its mind back, such as a thaw, does so too early.
        const bool isHelpless = aiActor()->IsFalling() || m_state != State::Normal;
        if (isHelpless && behaviorSpeculator()->IsEnabled()) behaviorSpeculator()->InterruptAndDisable();
        if (!m_shouldShellSuck) return;
        // Walks a copy, because AdjustDebrisVelocity can destroy debris and the list may change
        // with it.
        for (DebrisObject* debris : std::vector(StaticReferenceManager::AllDebris))
            if (debris) AdjustDebrisVelocity(*debris);
    }

private:
    enum class State { Normal, SkullRegeneration };
    static constexpr const char* kReason = "DezuveredRespawnController";

    void OnDamaged(float resultValue, float, CoreDamageTypes, DamageCategory, Vector2) {
        // With minimumHealth at 1, a blow that would kill leaves exactly 1, so the exact
        // comparison holds. The state check keeps further hits on the skull from starting a second
        // routine.
        if (resultValue == 1 && m_state == State::Normal) StartRoutine(RegenerationCR());
    }

    void AnimationEventTriggered(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        // The pull begins at the animation frame that carries this event and goes on until Rise
        // ends.
        if (clip->GetFrame(frame).eventInfo == "shell_suck") m_shouldShellSuck = true;
    }

    // --- The shells that lie around ---

    void AdjustDebrisVelocity(DebrisObject& debris) const {
        constexpr float kStartingHeight = 0.5f;
        if (debris.IsPickupObject() || debris.GetComponent<BlackHoleDoer>() || !debris.sprite() ||
            !Contains(debris.Name(), "shell", true))
            return;
        Vector2 way = specRigidbody()->UnitCenter() - debris.sprite()->WorldCenter();
        float distance = way.Magnitude();
        if (distance > radius) return;
        // Shells that get this near are swallowed.
        if (distance < destroyRadius) return debris.gameObject()->Destroy();
        // The pull falls off with the square of the nearness. By default a shell at distance 3 has
        // strength 1 - 3 / 15 = 0.8 and gains 50 * 0.64 = 32 units of speed per second, while one
        // at 7.5 gains 50 * 0.25 = 12.5.
        float strength = Mathf::Clamp01(1 - distance / radius);
        Vector2 push = way.Normalized() * gravityForce * strength * strength * OrvikTime::DeltaTime();
        // Shells already set off are pushed anywhere within the radius. Those at rest are set off
        // only within half of it, 7.5 by default.
        if (debris.HasBeenTriggered())
            debris.ApplyVelocity(push);
        else if (distance < radius / 2)
            debris.Trigger(push, kStartingHeight);
    }

    // --- Death and return ---

    // Nothing can be done to it meanwhile, and nothing by it.
    void Collapse() {
        m_state = State::SkullRegeneration;
        if (aiActor()->IsFrozen) aiActor()->RemoveEffect("freeze");  // the thaw would wake its mind
        behaviorSpeculator()->InterruptAndDisable();
        aiActor()->ClearPath();
        aiActor()->CollisionDamage = 0;
        // Holds on knockback and vulnerability are set and lifted under the same kReason, so each
        // one set here needs its counterpart in a later stage.
        knockbackDoer()->SetImmobile(true, kReason);
        SetHitboxes(false, false);
    }

    void SetHitboxes(bool skeleton, bool skull) {
        // The ground collider at index 0 is left alone, so it keeps its state through collapse and
        // return.
        specRigidbody()->PixelColliders[1]->Enabled = skeleton;
        specRigidbody()->PixelColliders[2]->Enabled = skull;
    }

    void SetHealth(float health) {
        // The maximum goes first, so that the current health never has to exceed it, as when the
        // skull's 50 give way to a larger starting health.
        healthHaver()->SetHealthMaximum(health);
        healthHaver()->ForceSetCurrentHealth(health);
    }

    // The routines ask this after their waits, since the skull may have been killed or have fallen
    // in the meantime, and it must not rise then.
    bool IsLost() const { return aiActor()->IsFalling() || healthHaver()->IsDead(); }

    // Hits don't hold up its animations.
    Routine RegenerationCR() {
        Collapse();
        // Collapse has switched off both bodies; only the skull can be hit from here on.
        SetHitboxes(false, true);
        SetHealth(skullHealth);
        aiAnimator()->PlayUntilCancelled(deathAnim, true);
        while (aiAnimator()->IsPlaying(deathAnim)) co_await NextFrame();

        // Until now the floor of 1 still held, so the skull couldn't be killed during the death
        // animation. From here it can.
        healthHaver()->minimumHealth = 0;
        knockbackDoer()->SetImmobile(false, kReason);
        aiActor()->OverridePitfallAnim = "pitfall_head";
        co_await Seconds(skullTime);
        if (IsLost()) co_return;
        aiAnimator()->PlayUntilFinished(preRegenAnim, true);
        while (aiAnimator()->IsPlaying(preRegenAnim)) {
            if (IsLost()) co_return;
            co_await NextFrame();
        }
        if (!IsLost()) co_await ReturnCR();
    }

    Routine ReturnCR() {
        // Set before anything else, so that a routine cut short later is resumed with Rise.
        // Running ReturnCR again would count the same regeneration twice.
        m_isRising = true;
        healthHaver()->SetIsVulnerable(false, kReason);
        SetHealth(m_cachedStartingHealth);
        healthHaver()->minimumHealth = 1;
        knockbackDoer()->SetImmobile(true, kReason);
        // The count goes up before the comparison: the first return gives 1 and changes nothing,
        // and from the second on damage to it no longer earns cooldown.
        if (++m_numRegenerations > 1) healthHaver()->PreventCooldownGainFromDamage = true;
        co_await Rise();
    }

    Routine RegenerateFromNothingCR() {
        Collapse();
        m_isRising = true;
        // Unlike ReturnCR, this way sets no health and counts no regeneration, so the skeleton
        // comes back from a pit with the health it had.
        healthHaver()->SetIsVulnerable(false, kReason);
        aiAnimator()->PlayUntilCancelled(regenFromNothingAnim, true);
        while (aiAnimator()->IsPlaying(regenFromNothingAnim)) co_await NextFrame();
        healthHaver()->minimumHealth = 1;
        co_await Rise();
    }

    Routine Rise() {
        constexpr float kContactDamage = 0.5f;
        aiAnimator()->PlayUntilFinished(regenAnim, true);
        while (aiAnimator()->IsPlaying(regenAnim)) co_await NextFrame();
        // Everything that Collapse took is given back from here to the end without a wait in
        // between. EachFrame therefore can't run while the mind is on and the state still says
        // SkullRegeneration, in which case it would switch the mind off again.
        m_shouldShellSuck = false;
        aiActor()->CollisionDamage = kContactDamage;
        knockbackDoer()->SetImmobile(false, kReason);
        SetHitboxes(true, false);
        aiActor()->OverridePitfallAnim.clear();
        healthHaver()->SetIsVulnerable(true, kReason);
        behaviorSpeculator()->SetEnabled(true);
        m_isRising = false;
        m_state = State::Normal;
    }

    // --- Pits ---

    void CustomPitDeathHandling(AIActor*, bool& suppressDeath) {
        if (m_state == State::SkullRegeneration) {
            // A skull that falls is meant to die. The floor and the invulnerability that a routine
            // may have set are lifted, and suppressDeath is left as it came.
            healthHaver()->minimumHealth = 0;
            healthHaver()->SetIsVulnerable(true, kReason);
            return;
        }
        suppressDeath = true;
        // It is moved before it recovers from the fall, so that it doesn't recover over the pit.
        Reposition();
        for (auto* clipper : gameObject()->GetComponentsInChildren<TileSpriteClipper>(true))
            GameObject::Destroy(clipper);
        // Puts back the head sprite noted in WhenStarted.
        if (headSprite) headSprite->SetSprite(m_cachedHeadDefaultSpriteId);
        aiActor()->RecoverFromFall();
        StartRoutine(RegenerateFromNothingCR());
    }

    void Reposition() {
        AIActor* actor = aiActor();
        GameManager* game = GameManager::Instance();
        IntVector2 size = actor->Clearance();
        Footprint::ScreenCells screen = Footprint::ScreenCells::Of(*actor);
        std::vector<const PlayerController*> players{game->BestActivePlayer()};
        const PlayerController* other = game->GetOtherPlayer(players[0]);
        // The second player counts only while alive, so a dead one doesn't narrow the choice of
        // cells.
        if (other && other->healthHaver()->IsAlive()) players.push_back(other);
        auto isGood = [&](IntVector2 cell) {
            return screen.Contain(cell, size) && !Footprint::HasTopWall(cell, size) &&
                   std::ranges::all_of(players, [&](const PlayerController* player) {
                       return !player || IsFarFrom(*player, cell, size);
                   });
        };
        std::optional<IntVector2> cell =
            actor->parentRoom->GetRandomAvailableCell(size, actor->PathableTiles, false, isGood);
        if (!cell) return Log::Warning("TELEPORT FAILED!");
        // The distance from the object's origin to the centre of its body. Taking it off puts the
        // centre, not the origin, at the chosen spot.
        Vector2 offset = specRigidbody()->UnitCenter() - Vector2(transform()->Position());
        transform()->SetPosition(Pathfinder::GetClearanceOffset(*cell, size) - offset);
        specRigidbody()->Reinitialize();
    }

    bool IsFarFrom(const PlayerController& player, IntVector2 cell, IntVector2 clearance) const {
        Vector2 size = specRigidbody()->HitboxPixelCollider()->UnitDimensions();
        Vector2 corner = cell.ToVector2((static_cast<float>(clearance.x) - size.x) / 2);
        const PixelCollider& hitbox = *player.specRigidbody()->HitboxPixelCollider();
        // Measures between the edges of the two hitboxes, not their centres, and compares squares:
        // the default of 4 asks for a gap of 2 units.
        return OrvikMathCollege::AABBDistanceSquared(corner, corner + size, hitbox.UnitBottomLeft(),
                                                     hitbox.UnitTopRight()) >= minDistFromPlayer;
    }

    float m_cachedStartingHealth = 0;
    bool m_shouldShellSuck = false;  // pulls them
    int m_numRegenerations = 0;
    int m_cachedHeadDefaultSpriteId = 0;
    State m_state = State::Normal;
    bool m_isRising = false;  // with the health that it will have
};
CLASS(DezuveredRespawnController, OrvikBehaviour, headSprite, skullHealth, skullTime, minDistFromPlayer, deathAnim,
      preRegenAnim, regenAnim, regenFromNothingAnim, radius, gravityForce, destroyRadius);
