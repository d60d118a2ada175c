/*
 * Runs a treatment in which a patient is led to a spot, a bottle is broken and his health is
 * filled up. DoSmash starts the routine Treat, which holds the patient's input, walks him to the
 * stand point and plays the doctors' animations. An event in the smash animation calls Smash, and
 * that starts the healing as a routine of the patient's own. LetGo undoes what Treat has taken
 * hold of, either at its normal point or when the tent is disabled halfway.
 */
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "core/shown/Hud.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/Members.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/OwedHealth.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/ResourceCache.h"
#include "text/TalkDoerLite.h"

// A tent with two doctors. One looks at the patient, the other breaks a bottle, and that helps.
class SmashTentController : public Component, public IPlaceConfigurable {
public:
    Ref<TalkDoerLite> DrGreet;
    Ref<TalkDoerLite> DrSmash;
    Ref<spkBaseSprite> TableBottleSprite;
    Ref<Transform> PlayerStandPoint;
    Ref<GameObject> BottleSmashVFX;
    // True from the start of Treat until LetGo. It keeps a second treatment out and tells
    // WhenDisabled whether there is something to release.
    bool IsProcessing = false;
    bool HasSmashed = false;

    void ConfigureOnPlacement(RoomHandler* room) override {
        if (room->connectedRooms.size() != 1) return;
        room->ShouldAttemptProceduralLock = true;
        // Only ever raises the chance: a room already at 0.8 stays there.
        room->AttemptProceduralLockChance = std::max(room->AttemptProceduralLockChance, Random::Range(0.3f, 0.5f));
    }

    // For whoever is talking to the doctor.
    void DoSmash() {
        PlayerController* patient = DrGreet->TalkingPlayer();
        if (patient && !IsProcessing) StartRoutine(Treat(patient));
    }

private:
    // Setting and clearing the input override must use the same reason, or the patient stays held.
    static constexpr const char* kReason = "smash test";
    static constexpr const char* kSmash = "drsmash_smash";
    static constexpr const char* kClap = "drsmash_clap";

    Routine Treat(Ref<PlayerController> patient) {
        constexpr float kCure = 3, kClapping = 3;
        IsProcessing = true;
        m_targetPlayer = patient;
        patient->SetInputOverride(kReason);
        // Kept in a field and not in the routine, so that LetGo can end it when the routine is cut
        // short.
        m_owed.emplace(patient);
        co_await WalkToStandPoint(patient);

        AIAnimator* greeter = DrGreet->aiAnimator();
        AIAnimator* smasher = DrSmash->aiAnimator();
        greeter->PlayUntilCancelled("drgreet_diagnose");
        co_await Seconds(1);
        // Subscribed before the animation begins, so none of its frame events is missed.
        DrSmash->spriteAnimator()->AnimationEventTriggered.Add<&SmashTentController::HandleSmashEvent>(this);
        smasher->PlayUntilFinished(kSmash);
        while (!HasSmashed && smasher->IsPlaying(kSmash)) co_await NextFrame();
        // The animation ended or was replaced before its event came. The bottle is broken here, so
        // the patient still gets his healing.
        if (!HasSmashed) Smash();  // somebody else has begun to talk with him
        greeter->PlayForDuration("drgreet_cure", kCure);
        while (smasher->IsPlaying(kSmash)) co_await NextFrame();
        smasher->PlayForDuration(kClap, kClapping);
        // The patient is free from here on and need not wait for the applause.
        LetGo();
        while (smasher->IsPlaying(kClap)) co_await NextFrame();
        StepAside();
    }

    void LetGo() {
        DrSmash->spriteAnimator()->AnimationEventTriggered.Remove<&SmashTentController::HandleSmashEvent>(this);
        if (m_targetPlayer) m_targetPlayer->ClearInputOverride(kReason);
        m_owed.reset();
        IsProcessing = false;
    }

    Routine WalkToStandPoint(Ref<PlayerController> patient) {
        constexpr float kDelay = 0.5f, kWalk = 2, kPatience = 3, kClose = 0.125f;
        const Vector2 target = PlayerStandPoint->Position();
        auto distance = [&] { return Vector2::Distance(patient->CenterPosition(), target); };
        patient->ForceMoveToPoint(target, kDelay, kWalk);
        float waited = 0;
        // The walk ends on arrival, one frame after he was close, after 3 seconds, when he leaves
        // the room, or when the forced input stops. The last counts only after the delay, since
        // before it a walk that has not begun would look like a finished one.
        bool isThere = false;
        // He begins to walk after the delay.
        while (IsHere(patient) && !(isThere = Mathf::Approximately(distance(), 0)) && waited <= kPatience) {
            waited += OrvikTime::DeltaTime();
            const bool isClose = distance() < kClose;
            co_await NextFrame();
            if (isClose || (waited > kDelay && !patient->usingForcedInput)) break;
        }
        if (!IsHere(patient)) co_return;
        patient->usingForcedInput = false;
        // The stand point is meant for his centre, so the warp adds the offset of his transform.
        // With a target of (10, 5), a transform at (8, 4) and a centre at (8.5, 4.75), he is put
        // at (9.5, 4.25).
        if (!isThere)
            patient->WarpToPoint(target + Vector2(patient->transform()->Position()) - patient->CenterPosition());
        patient->ForceStaticFaceDirection(Vector2::Right());
    }

    void HandleSmashEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        const std::string& event = clip->GetFrame(frame).eventInfo;
        if (event == "grabbottle") TableBottleSprite->gameObject()->SetActive(false);
        if (event == "smash") Smash();
    }

    void Smash() {
        constexpr float kHealing = 4.5f;
        if (BottleSmashVFX) GameObject::Instantiate(BottleSmashVFX, DrSmash->transform()->Position());
        if (m_targetPlayer) {
            m_targetPlayer->PlayFairyEffectOnActor(ResourceCache::Acquire("Global VFX/VFX_Fairy_Fly"), {}, kHealing);
            // Started on the patient and not on the tent, so it does not end when the tent's room
            // falls asleep.
            m_targetPlayer->StartRoutine(Heal(m_targetPlayer, kHealing));
        }
        HasSmashed = true;
    }

    // By half hearts, until nothing is missing. It goes on wherever the patient goes.
    static FreeRoutine Heal(Ref<PlayerController> patient, float seconds) {
        if (auto* hud = Hud::Instance()) hud->ShowCoreUI();
        const Ref<HealthHaver> health = patient->healthHaver();
        // A hold of its own for the time of the healing, because the tent gives up m_owed in
        // LetGo.
        const OwedHealth owed(patient);
        // Sets only the pace. With 4 at most and 2.5 left, 3 halves are missing and one comes
        // every 1.5 seconds. The loop asks the present health, so damage taken meanwhile is healed
        // too, at the same pace.
        const int halves = Mathf::RoundToInt((health->GetMaxHealth() - health->GetCurrentHealth()) * 2);
        Log::Message("{0} to heal!", halves);
        while (health && health->IsAlive() && health->GetCurrentHealth() < health->GetMaxHealth()) {
            health->ApplyHealing(0.5f);
            // The count can round to 0 when very little is missing, hence the lower bound for the
            // division.
            co_await Seconds(seconds / static_cast<float>(std::max(1, halves)));
        }
    }

    void StepAside() {
        constexpr Vector3 kStep(1.375f, 0, 0);
        DrSmash->transform()->SetPosition(DrSmash->transform()->Position() + kStep);
        // First the move, then the body, then the exceptions, so that overlaps are looked for at
        // the new place.
        DrSmash->specRigidbody()->Reinitialize();
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(DrSmash->specRigidbody());
    }

    // A partner's fight may have called the patient away.
    bool IsHere(const PlayerController* patient) const {
        return patient && patient->CurrentRoom() == GetAbsoluteRoom(transform()->Position());
    }

public:
    void EachFrame() override {
        // Frees a patient who has been called to another room. The treatment itself runs on, and
        // LetGo still does the rest.
        if (IsProcessing && !IsHere(m_targetPlayer) && m_targetPlayer) m_targetPlayer->ClearInputOverride(kReason);
    }

    // Its room falls asleep: nobody may be held by what has ended.
    void WhenDisabled() override {
        if (IsProcessing) LetGo();
    }

private:
    Ref<PlayerController> m_targetPlayer;
    std::optional<OwedHealth> m_owed;  // until the bottle breaks
};
CLASS(SmashTentController, Component, DrGreet, DrSmash, TableBottleSprite, PlayerStandPoint, BottleSmashVFX);
METHODS(SmashTentController, DoSmash);
