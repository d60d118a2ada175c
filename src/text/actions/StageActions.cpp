// Actions by which characters come and go, play their animations and dim their lights.
#include "actors/AIAnimator.h"
#include "core/CollisionLayer.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "dungeon/prototypes/SerializedPath.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/StaticReferenceManager.h"
#include "text/TalkDoerLite.h"
#include "text/actions/KnownActions.h"
#include "text/actions/LightFader.h"
#include "text/actions/NpcAction.h"
#include "view/lights/ShadowSystem.h"
#include "world/carts/PathMover.h"

ENUM(TeleportMode, Out = 0, In = 1, Both = 2);
ENUM(PlayOrvikAnimationPlayMode, UntilCancelled = 0, Duration = 1, UntilFinished = 2);
ENUM(PlayOrvikAnimationNextMode, ReturnToPrevious = 0, NewAnimation = 1);

namespace {
// --- For the checks of what is authored ---

std::string CheckAnimation(const GameObject* target, const std::string& name) {
    // The answer is empty when all is well, and faults end with a line break so that callers can
    // join several. An AI animator is asked in preference to the sprite's, in the same order as
    // the actions below choose whom to play with.
    const auto* animator = target->GetComponent<AIAnimator>();
    const auto* spriteAnimator = target->GetComponent<spkSpriteAnimator>();
    if (!animator && !spriteAnimator) return "Requires a Sparkframe animator or an AI Animator.\n";
    const bool isKnown =
        animator ? animator->HasDirectionalAnimation(name) : spriteAnimator->GetClipByName(name) != nullptr;
    return isKnown ? "" : "Unknown animation " + name + ".\n";
}

float CurrentClipLength(const spkSpriteAnimator* animator) {
    // Gives 0 when there is no animator or no clip, so callers can use it as a duration without
    // checks. It measures the clip that is current now, which is why callers start their animation
    // first.
    return animator && animator->currentClip ? animator->currentClip->BaseClipLength() : 0;
}

std::vector<Ref<ShadowSystem>> LightsOf(const GameObject* object) {
    const std::vector<ShadowSystem*> lights = object->GetComponentsInChildren<ShadowSystem>(true);
    return {lights.begin(), lights.end()};
}

// --- Lights ---

class SetOrvikLightIntensity : public ScriptAction {
public:
    std::vector<Ref<ShadowSystem>> specifyLights;  // all of the owner's when empty
    ScriptFloat intensity = 1;
    ScriptFloat transitionTime;

    void OnEnter() override {
        // A fade that is over as soon as it begins finishes the state on entering, without waiting
        // for an update.
        m_fader.Begin(specifyLights.empty() ? LightsOf(Owner()) : specifyLights, intensity, transitionTime);
        if (m_fader.IsDone()) Finish();
    }
    void OnUpdate() override {
        m_fader.Step();
        if (m_fader.IsDone()) Finish();
    }
    // Ends the fade on leaving too, since an event may take the machine out of the state before
    // the fade is done.
    void OnExit() override { m_fader.End(); }

private:
    LightFader m_fader;
};
CLASS(SetOrvikLightIntensity, ScriptAction, specifyLights, intensity, transitionTime);

// --- Coming and going ---

// Plays what the character's settings say for vanishing and appearing, perhaps somewhere else.
class Teleport : public NpcAction {
public:
    using Mode = TeleportMode;

    // In and Out finish after their one effect. Both plays the vanishing, waits for goneTime,
    // moves the character and plays the appearing, so goneTime, positionDelta and useEndOfPath
    // matter to Both alone.
    Mode mode = Mode::In;
    ScriptFloat goneTime;  // between the two
    ScriptVector positionDelta;
    bool useEndOfPath = false;  // instead
    ScriptBool lerpLight;
    ScriptFloat newLightIntensity;

    void OnEnter() override {
        // Clears what an earlier visit to this state left in the fader. The routine needs no such
        // reset, as BeginIn and BeginOut each assign a new one.
        m_fader = {};
        mode == Mode::In ? BeginIn() : BeginOut();
    }

    // Either an effect is running or the character is gone and the timer runs down. With a
    // goneTime of 0.5 and updates of 0.2 seconds the timer reads 0.3, 0.1 and -0.1, so the move
    // comes on the third update of the pause.
    void OnUpdate() override {
        m_fader.Step();
        if (m_effect) {
            if (m_effect.Step()) return;
            // The routine is dropped before the end is handled, so that the next update of Both
            // takes the timer's branch. The fade is closed here as well, because the second half
            // begins one of its own.
            m_effect = {};
            m_fader.End();
            HandleEffectEnd();
        } else if ((m_stateTimer -= OrvikTime::DeltaTime()) <= 0) {
            Move();
            BeginIn();
        }
    }

    std::string ErrorCheck() override {
        std::string faults;
        // Checks just the animations that the mode will play; Both passes through both lines.
        if (mode != Mode::Out) faults += CheckAnimation(Owner(), Npc()->teleportInSettings.anim);
        if (mode != Mode::In) faults += CheckAnimation(Owner(), Npc()->teleportOutSettings.anim);
        return faults;
    }

private:
    using Settings = TalkDoerLite::TeleportSettings;

    void BeginOut() {
        m_isComing = false;
        m_effect = PlayEffect(Npc()->teleportOutSettings);
    }
    void BeginIn() {
        m_isComing = true;
        m_effect = PlayEffect(Npc()->teleportInSettings);
    }

    // Reached once for In or Out and twice for Both: the first time it starts the pause, the
    // second time m_isComing is set and the state finishes.
    void HandleEffectEnd() {
        if (m_isComing) LetPlayersPass();
        if (m_isComing || mode == Mode::Out) return Finish();
        m_stateTimer = goneTime;
    }

    void Move() {
        TalkDoerLite* npc = Npc();
        // Without a PathMover, a path or any nodes, useEndOfPath falls back to positionDelta. A
        // path of four nodes leads to node 3, the last one.
        const auto* path = useEndOfPath ? npc->GetComponent<PathMover>() : nullptr;
        if (path && path->Path && !path->Path->nodes.empty())
            npc->transform()->SetPosition(path->GetPositionOfNode(static_cast<int>(path->Path->nodes.size()) - 1));
        else
            npc->transform()->SetPosition(npc->transform()->Position() + Vector3(positionDelta.Value()));
        // The position was written straight to the transform, so the body is set up again at the
        // new place before overlaps with it are looked for.
        if (npc->specRigidbody()) npc->specRigidbody()->Reinitialize();
        LetPlayersPass();
    }

    // Exempts players who overlap the character from colliding with it, so that nobody is stuck in
    // a body that appears on top of them. It is called after the move and again once the character
    // has appeared, as a player may have walked in meanwhile.
    void LetPlayersPass() const {
        if (Npc()->specRigidbody())
            PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(
                Npc()->specRigidbody(), CollisionMask::LayerToMask(CollisionLayer::PlayerCollider));
    }

    // The settings are taken by value because the routine lives on over many frames, after the
    // caller's argument may be gone. The wait for an effect lasts until its object is destroyed
    // and the reference turns empty; without a vfx the reference is empty from the start and the
    // wait is skipped.
    Routine PlayEffect(Settings settings) {
        Ref<GameObject> effect;
        switch (settings.timing) {
            case TeleportTiming::Simultaneous:
                effect = SpawnVfx(settings);
                PlayAnim(settings.anim);
                while (effect || IsPlaying(settings.anim)) co_await NextFrame();
                // Comes after both have ended, so a leaving character stays visible until the
                // effect is gone too.
                FinishAnim();
                break;
            case TeleportTiming::VfxThenAnimation:
                effect = SpawnVfx(settings);
                while (effect) co_await NextFrame();
                PlayAnim(settings.anim);
                while (IsPlaying(settings.anim)) co_await NextFrame();
                FinishAnim();
                break;
            case TeleportTiming::AnimationThenVfx:
                PlayAnim(settings.anim);
                while (IsPlaying(settings.anim)) co_await NextFrame();
                // A leaving character is hidden before the effect spawns, so the effect plays
                // where it stood.
                FinishAnim();
                effect = SpawnVfx(settings);
                while (effect) co_await NextFrame();
                break;
            case TeleportTiming::Delays: co_await PlayDelayed(settings); break;
        }
    }

    // Both begin after times of their own.
    Routine PlayDelayed(Settings settings) {
        Ref<GameObject> effect;
        float animTimer = settings.animDelay, effectTimer = settings.vfxDelay;
        // Without a vfx the effect counts as begun, so the loop waits for the animation alone.
        bool hasAnimBegun = false, hasAnimEnded = false, hasEffectBegun = !settings.vfx;
        // With animDelay 0.5, vfxDelay 0.25 and frames of 0.25 seconds, the effect spawns on the
        // first pass and the animation begins on the second. The loop then runs until the
        // animation has ended and the effect's object is gone.
        while (!hasAnimEnded || !hasEffectBegun || effect) {
            // Stands before the part that begins the animation, so a new animation is first asked
            // about one frame later.
            if (hasAnimBegun && !hasAnimEnded && !IsPlaying(settings.anim)) {
                FinishAnim();
                hasAnimEnded = true;
                // Goes straight back to the loop's condition, so that the routine can end in this
                // frame if the effect is gone as well.
                continue;
            }
            if (!hasEffectBegun && (effectTimer -= OrvikTime::DeltaTime()) <= 0) {
                effect = SpawnVfx(settings);
                hasEffectBegun = true;
            }
            if (!hasAnimBegun && (animTimer -= OrvikTime::DeltaTime()) <= 0) {
                PlayAnim(settings.anim);
                hasAnimBegun = true;
            }
            co_await NextFrame();
        }
    }

    // An arriving character is made visible before its animation starts. The lights come last
    // because their fade takes the length of the clip that has just begun.
    void PlayAnim(const std::string& name) {
        const TalkDoerLite* npc = Npc();
        if (m_isComing) SetNpcVisibility::SetVisible(Npc(), true);
        if (npc->aiAnimator())
            npc->aiAnimator()->PlayUntilCancelled(name);
        else if (npc->spriteAnimator())
            npc->spriteAnimator()->Play(name);
        if (lerpLight) FadeLights();
    }

    // In and Out fade to newLightIntensity. Both ignores it and restores what it found: lights at
    // 0.8 fade to 0 while the character leaves and back to 0.8 as it returns.
    void FadeLights() {
        const std::vector<Ref<ShadowSystem>> lights = LightsOf(Owner());
        const float before = LightFader::IntensityOf(lights);
        float target = newLightIntensity;
        if (mode == Mode::Both) target = m_isComing ? m_cachedLightIntensity : 0;
        m_fader.Begin(lights, target, CurrentClipLength(Npc()->spriteAnimator()));
        // Stored after the target is worked out, since the returning half still needs the value
        // that the leaving half put here.
        m_cachedLightIntensity = before;
    }

    // Hides a leaving character once its animation is over; an arriving one stays as PlayAnim left
    // it.
    void FinishAnim() {
        if (!m_isComing) SetNpcVisibility::SetVisible(Npc(), false);
    }

    // Without any animator the answer is false, so the waiting loops end at once instead of
    // hanging.
    bool IsPlaying(const std::string& name) const {
        const TalkDoerLite* npc = Npc();
        if (npc->aiAnimator()) return npc->aiAnimator()->IsPlaying(name);
        return npc->spriteAnimator() && npc->spriteAnimator()->IsPlaying(name);
    }

    GameObject* SpawnVfx(const Settings& settings) const {
        if (!settings.vfx) return nullptr;
        const TalkDoerLite* npc = Npc();
        GameObject* effect =
            GameObject::Instantiate(settings.vfx, npc->specRigidbody()->GetUnitCenter(ColliderType::HitBox));
        // With an anchor the effect follows it and sits at its origin, which replaces the hit
        // box's centre chosen above.
        if (settings.vfxAnchor) {
            effect->transform()->SetParent(settings.vfxAnchor->transform());
            effect->transform()->SetLocalPosition(Vector3());
        }
        auto* sprite = effect->GetComponent<spkBaseSprite>();
        // The effect joins the character's sprite only when both stand or lie the same way. The
        // depth is updated last, so that it takes in the new height.
        if (sprite && sprite->IsPerpendicular() == npc->sprite()->IsPerpendicular()) {
            npc->sprite()->AttachRenderer(sprite);
            sprite->HeightOffGround = 0.05f;
            sprite->UpdateZDepth();
        }
        return effect;
    }

    Routine m_effect;  // stepped by this action, so that it ends with the state
    bool m_isComing = false;
    // Seconds left of the pause between vanishing and appearing.
    float m_stateTimer = 0;
    LightFader m_fader;
    float m_cachedLightIntensity = 0;
};
CLASS(Teleport, NpcAction, mode, goneTime, positionDelta, useEndOfPath, lerpLight, newLightIntensity);

// Leaves for good.
class Vanish : public NpcAction {
public:
    ScriptFloat delay;
    ScriptString vanishAnim;
    std::vector<ScriptObject> itemsToLeaveBehind;

    void OnEnter() override {
        m_vanishTimer = delay;
        // Without a delay the character goes on entering, not one update later.
        if (delay <= 0) Go();
    }
    void OnUpdate() override {
        m_vanishTimer -= OrvikTime::DeltaTime();
        if (m_vanishTimer <= 0) Go();
    }
    std::string ErrorCheck() override { return vanishAnim.Value().empty() ? "" : CheckAnimation(Owner(), vanishAnim); }

private:
    // The character may stay on screen for its last animation, so it first stops being someone to
    // talk to or bump into. What it leaves behind has to be detached before the object is
    // destroyed, or it would be destroyed along with its parent. Both the action's own list and
    // the character's are honoured.
    void Go() {
        TalkDoerLite* npc = Npc();
        if (RoomHandler* room = OwnerRoom()) room->DeregisterInteractable(npc);
        npc->CloseTextBox(true);
        if (npc->specRigidbody()) npc->specRigidbody()->SetEnabled(false);
        for (const ScriptObject& item : itemsToLeaveBehind) Leave(item.Value());
        for (GameObject* item : npc->itemsToLeaveBehind) Leave(item);
        PlayAndDestroy(npc);
        Finish();
    }

    void Leave(GameObject* item) const {
        // The item becomes a sibling of the character, under the same parent. Empty entries are
        // skipped.
        if (item) item->transform()->SetParent(Owner()->transform()->Parent());
    }

    void PlayAndDestroy(const TalkDoerLite* npc) const {
        spkSpriteAnimator* animator = npc->spriteAnimator();
        if (npc->aiAnimator()) {
            npc->aiAnimator()->PlayUntilFinished(vanishAnim);
            // Read after the animation has started, so a vanishing clip of 0.6 seconds keeps the
            // object for 0.6 seconds. Without a sprite animator the delay is 0.
            Owner()->Destroy(CurrentClipLength(animator));
        } else if (animator && animator->GetClipByName(vanishAnim)) {
            animator->PlayAndDestroyObject(vanishAnim);
        } else {
            // With no animation to show, the object is destroyed without a delay.
            Owner()->Destroy();
        }
    }

    float m_vanishTimer = 0;
};
CLASS(Vanish, NpcAction, delay, vanishAnim, itemsToLeaveBehind);

// --- Animations ---

// The state goes on after waitTime; it never waits for the animation itself.
class PlayOrvikAnimation : public NpcAction {
public:
    using PlayMode = PlayOrvikAnimationPlayMode;
    using NextMode = PlayOrvikAnimationNextMode;

    ScriptObject gameObject;  // the owner when there is none
    ScriptString animName;
    PlayMode mode = PlayMode::UntilCancelled;
    // Read in the Duration mode alone.
    ScriptFloat duration;
    ScriptBool dontPlayIfPlaying;
    NextMode next = NextMode::ReturnToPrevious;  // for those who have only a sprite's animator
    ScriptString nextAnimName;
    ScriptFloat waitTime;
    ScriptBool playOnOtherTalkDoerInRoom;

    bool UsesNextAnim() const { return next == NextMode::NewAnimation; }

    void OnEnter() override {
        const GameObject* target = Target();
        const auto* animator = target->GetComponent<spkSpriteAnimator>();
        // Compares the name of the sprite's current clip, even when an AI animator will do the
        // playing.
        const bool isPlaying = animator && animator->currentClip && animator->currentClip->name == animName.Value();
        if (!dontPlayIfPlaying || !isPlaying) Play(target);
        // The wait begins whether or not anything was played. At 0 or less the state finishes on
        // entering, with the animation left running.
        m_timer = waitTime;
        if (waitTime <= 0) Finish();
    }
    void OnUpdate() override {
        m_timer -= OrvikTime::DeltaTime();
        if (m_timer <= 0) Finish();
    }

    std::string ErrorCheck() override {
        // A bound variable or another talker of the room is known only once the game runs, so
        // there is nothing to check yet.
        if (gameObject.IsBound() || playOnOtherTalkDoerInRoom) return {};
        const GameObject* target = gameObject.Value() ? gameObject.Value().Get() : Owner();
        std::string faults = CheckAnimation(target, animName);
        if (UsesNextAnim()) faults += CheckAnimation(target, nextAnimName);
        return faults;
    }

private:
    // Takes the first other talker in the list who shares the owner's room. If there is none, it
    // falls back to gameObject and then to the owner.
    GameObject* Target() const {
        if (playOnOtherTalkDoerInRoom)
            for (TalkDoerLite* other : StaticReferenceManager::AllNpcs)
                if (other && other != Npc() && other->ParentRoom() == Npc()->ParentRoom()) return other->gameObject();
        return gameObject.Value() ? gameObject.Value().Get() : Owner();
    }

    // A target with neither animator is passed over without an error, and the state still goes on
    // after its wait.
    void Play(const GameObject* target) const {
        if (auto* animator = target->GetComponent<AIAnimator>())
            PlayDirectional(target, animator);
        else if (auto* spriteAnimator = target->GetComponent<spkSpriteAnimator>())
            PlayClip(spriteAnimator);
    }

    void PlayDirectional(const GameObject* target, AIAnimator* animator) const {
        switch (mode) {
            case PlayMode::UntilFinished: animator->PlayUntilFinished(animName); return;
            case PlayMode::Duration: animator->PlayForDuration(animName, duration); return;
            case PlayMode::UntilCancelled: break;
        }
        const auto* npc = target->GetComponent<TalkDoerLite>();
        // A character still in its zombie animation isn't put back to idle. This holds for
        // UntilCancelled alone, as the other modes have returned above.
        const bool isStillTalking = animName.Value() == "idle" && npc && npc->IsPlayingZombieAnimation();
        if (!isStillTalking) animator->PlayUntilCancelled(animName);
    }

    void PlayClip(spkSpriteAnimator* animator) const {
        if (mode == PlayMode::UntilCancelled) return animator->Play(animName.Value());
        // UntilCancelled has returned already, so -1 stands for UntilFinished, which has no length
        // of its own.
        const float seconds = mode == PlayMode::Duration ? duration.Value() : -1;
        if (UsesNextAnim())
            animator->PlayForDuration(animName, seconds, nextAnimName);
        else
            animator->PlayForDuration(animName, seconds);
    }

    float m_timer = 0;
};
CLASS(PlayOrvikAnimation, NpcAction, gameObject, animName, mode, duration, dontPlayIfPlaying, next, nextAnimName,
      waitTime, playOnOtherTalkDoerInRoom);
}  // namespace
