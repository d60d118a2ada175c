/*
 * Hides the two brothers until their entrance, shifts them apart, and then plays their jump as a
 * coroutine. EachFrame pairs them up, PlayerWalkedIn hides them again, and StartIntro hands over
 * the animators and starts JumpIn. The end of the jump is told to the caller through m_finished,
 * which IsIntroFinished reads. EndIntro may cut the jump short at any moment, so it stops the
 * coroutines and sets the final state outright instead of counting on how far they came. Most
 * steps go through Bros(), which leaves out a brother who isn't there.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "bosses/brothers/BroController.h"
#include "bosses/common/SpecificIntroDoer.h"
#include "core/Over.h"
#include "engine/gfx/Renderer.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"

// The brothers jump into the room, side by side, and draw their guns.
class RizozaRuduIntroDoer : public SpecificIntroDoer {
public:
    Ref<spkSpriteAnimator> shadowDummy;  // the shadow of the jump

    void EachFrame() override {
        // SetUp switches the shadow off, so this waits until there is one. The flag keeps the
        // shift below from being added again every frame.
        if (m_initialized || !aiActor()->ShadowObject) return;
        // 0.6875 units to each side: two brothers placed on the same spot end up 1.375 apart.
        constexpr float kDistance = 11 / 16.0f;
        m_initialized = true;
        m_smiley = aiAnimator();
        SetUp(m_smiley, kDistance);
        for (BroController* bro : StaticReferenceManager::AllBros) {
            // The list holds this brother too; the first other one becomes the partner.
            if (!bro || bro->gameObject() == gameObject()) continue;
            m_shades = bro->aiAnimator();
            return SetUp(m_shades, -kDistance);
        }
        Log::Warning("m_shades is null");  // whoever comes back in the midst of the fight may find him fallen
    }

    std::optional<Vector2> OverrideIntroPosition() override {
        auto center = [](const AIAnimator* bro) { return bro->specRigidbody()->GetUnitCenter(ColliderType::HitBox); };
        // Without a partner there is no middle to give. With centers at (10, 4) and (12, 4) the
        // result is (11, 4).
        if (!m_shades) return std::nullopt;
        return (center(m_smiley) + center(m_shades)) / 2;
    }

    void PlayerWalkedIn(PlayerController*, Animators&) override {
        // Goes through aiAnimator(), as m_smiley is still null if EachFrame hasn't set the pair up
        // yet.
        aiAnimator()->LockFacingDirection = true;
        aiAnimator()->SetFacingDirection(kDown);
        if (!m_smiley || !m_shades) return;
        for (AIAnimator* bro : Bros()) {
            ToggleSprites(bro, false);
            ToggleOutlines(bro, false);
            ToggleGunAndShadow(bro, false);
        }
        StartRoutine(HideOutlinesLater());
    }

    void StartIntro(Animators& animators) override {
        if (m_shades) animators.emplace_back(m_shades->spriteAnimator());
        if (shadowDummy) animators.push_back(shadowDummy);
        StartRoutine(JumpIn());
    }

    bool IsIntroFinished() override { return m_finished; }

    void OnBossCard() override {
        for (AIAnimator* bro : Bros()) ToggleGunAndShadow(bro, true);
    }

    void EndIntro() override {
        m_finished = true;
        // Must come before the restoring below, or JumpIn would go on hiding the guns and shadows
        // in the next frame.
        StopAllRoutines();
        for (AIAnimator* bro : Bros()) {
            ToggleSprites(bro, true);
            ToggleOutlines(bro, true);
            bro->renderer()->SetEnabled(true);
            bro->EndAnimation();
            Lift(bro, 0);
            ToggleGunAndShadow(bro, true);
            bro->specRigidbody()->CollideWithOthers = true;
            bro->aiActor()->IsGone = false;
            bro->aiActor()->State = AIActor::ActorState::Normal;
            AimOutwards(bro);
            bro->LockFacingDirection = false;
            bro->SetFacingDirection(kDown);
        }
        HideShadowDummy();
    }

private:
    static constexpr float kDown = -90;

    // The one with this component comes first. Before the setup the list is empty, so loops over
    // it do nothing.
    std::vector<AIAnimator*> Bros() const {
        std::vector<AIAnimator*> bros;
        for (AIAnimator* bro : {m_smiley.Get(), m_shades.Get()})
            if (bro) bros.push_back(bro);
        return bros;
    }

    static void SetUp(AIAnimator* bro, float shift) {
        ToggleSprites(bro, false);
        bro->transform()->SetPosition(bro->transform()->Position() + Vector3(shift, 0, 0));
        // The transform is moved directly, so the body is reinitialized after the move, not before
        // it.
        bro->specRigidbody()->Reinitialize();
        ToggleGunAndShadow(bro, false);
    }

    // Whoever jumps over a wall is seen before it.
    static void Lift(AIAnimator* bro, float height) {
        bro->sprite()->HeightOffGround = height;
        bro->sprite()->UpdateZDepth();
    }

    static void ToggleSprites(AIAnimator* bro, bool value) { bro->aiActor()->ToggleRenderers(value); }
    static void ToggleOutlines(AIAnimator* bro, bool value) {
        SpriteOutlineManager::ToggleOutlineRenderers(bro->sprite(), value);
    }
    static void ToggleGunAndShadow(AIAnimator* bro, bool value) {
        if (bro->aiShooter()) bro->aiShooter()->ToggleGunAndHandRenderers(value, "RizozaRuduIntroDoer");
        bro->aiActor()->ToggleShadowVisiblity(value);
    }

    // The brothers look away from each other: m_smiley was shifted to the right and aims right.
    // From a center at (5, 5) he aims at (15, 3), and his partner at (-5, 3).
    void AimOutwards(AIAnimator* bro) const {
        if (!bro->aiShooter()) return;
        Vector2 way(bro == m_smiley ? 10.0f : -10.0f, -2);
        bro->aiShooter()->AimAtPoint(bro->aiActor()->CenterPosition() + way);
    }

    void HideShadowDummy() const {
        if (shadowDummy) shadowDummy->renderer()->SetEnabled(false);
    }

    // They are shown again when the room is.
    Routine HideOutlinesLater() {
        co_await NextFrame();
        for (AIAnimator* bro : Bros()) ToggleOutlines(bro, false);
    }

    Routine JumpIn() {
        constexpr float kPause = 1, kAboveWalls = 6;
        for (AIAnimator* bro : Bros()) ToggleOutlines(bro, false);
        // Hides them throughout the pause and not just once, so that whatever shows them in the
        // meantime is overruled.
        co_await During(kPause, InvariantTime, [&] {
            for (AIAnimator* bro : Bros()) ToggleGunAndShadow(bro, false);
        });
        for (AIAnimator* bro : Bros()) {
            ToggleSprites(bro, true);
            // Stays lifted for the whole clip; the landing below sets the height back to 0.
            Lift(bro, kAboveWalls);
            bro->PlayUntilFinished("intro");
            ToggleOutlines(bro, true);
        }
        if (shadowDummy) shadowDummy->Play();
        // The clip of m_smiley alone times the landing of both, so the two "intro" clips should be
        // equally long.
        while (m_smiley->IsPlaying("intro")) {
            for (AIAnimator* bro : Bros()) ToggleGunAndShadow(bro, false);
            co_await NextFrame();
        }
        HideShadowDummy();
        for (AIAnimator* bro : Bros()) {
            Lift(bro, 0);
            bro->PlayUntilFinished("idle");
            ToggleGunAndShadow(bro, true);
            AimOutwards(bro);
        }
        // The brothers stand with drawn guns for another second before the intro counts as
        // finished.
        co_await TimeInvariantWait(kPause);
        m_finished = true;
    }

    bool m_initialized = false;
    // Set at the end of JumpIn or by EndIntro, whichever comes first, and not cleared again.
    bool m_finished = false;
    Ref<AIAnimator> m_smiley;  // this one
    // Null until EachFrame finds the partner, and for good if there is none at that time.
    Ref<AIAnimator> m_shades;
};
CLASS(RizozaRuduIntroDoer, SpecificIntroDoer, shadowDummy);
