/*
 * Plays the entrance of the statues and leaves them ready to fight. StartIntro adds its animators
 * to the caller's list, records where statues and shadows stand, and starts PlayIntro, which runs
 * ghosts, dust and the rise and fall in turn and then sets the finished flag. EndIntro also copes
 * with an intro cut short: it stops the routines and brings about the state of a finished one.
 * Raise measures its height from the recorded places, not from the last frame.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/common/GenericIntroDoer.h"
#include "bosses/common/PortraitSlideSettings.h"
#include "bosses/common/SpecificIntroDoer.h"
#include "bosses/statues/BossStatuesController.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "core/shown/BossBars.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "text/StringTableManager.h"
#include "view/camera/CameraController.h"
#include "world/SpawnManager.h"
#include "world/effects/SpriteAnimatorKiller.h"
#include "world/effects/VFXPool.h"

// Ghosts enter the statues one after another; their eyes light up, they rise together and slam down.
class BossStatuesIntroDoer : public SpecificIntroDoer {
public:
    float ghostDelay = 0;
    // Goes by turn, not by ghost, since the ghosts are shuffled. A missing entry means no wait.
    std::vector<float> ghostMidDelay;                    // after each ghost
    std::vector<Ref<spkSpriteAnimator>> ghostAnimators;  // each below its statue
    VFXPool eyeVfx;
    float dustDelay = 0;
    std::vector<Ref<spkSpriteAnimator>> dustAnimators;
    float floatDelay = 0.3f;
    float floatTime = 2;
    float hangTime = 0.5f;
    float slamTime = 1;
    ScreenShakeSettings floatScreenShake;
    ScreenShakeSettings slamScreenShake;

    void WhenStarted() override {
        m_statuesController = GetComponent<BossStatuesController>();
        for (const BossStatueController* statue : Statues()) {
            // For the length of the intro; EndIntro undoes both.
            statue->specRigidbody()->CollideWithOthers = false;
            statue->aiActor()->IsGone = true;
        }
    }

    void OnCameraIntro() override { HideGhosts(); }

    void StartIntro(Animators& animators) override {
        // The caller's list must outlive the routine, since LightEyes adds to it later.
        m_animators = &animators;
        animators.insert(animators.end(), dustAnimators.begin(), dustAnimators.end());
        animators.insert(animators.end(), ghostAnimators.begin(), ghostAnimators.end());
        HideGhosts();
        for (const BossStatueController* statue : Statues()) {
            animators.push_back(statue->landVfx);
            // In the order of allStatues, because Raise pairs the two lists by index.
            m_places.push_back({statue->transform()->Position(), statue->shadowSprite->transform()->Position()});
        }
        StartRoutine(PlayIntro());
    }

    bool IsIntroFinished() override { return m_isFinished; }
    void OnBossCard() override { eyeVfx.DestroyAll(); }
    void OnCleanup() override { behaviorSpeculator()->SetEnabled(true); }

    void EndIntro() override {
        // First of all, or PlayIntro could lift the statues again after they are set down.
        StopAllRoutines();
        const std::string& name = StringTableManager::GetEnemiesString(
            GetComponent<GenericIntroDoer>()->portraitSlideSettings->bossNameString);
        // One name for the whole boss, but each statue reports its own health.
        for (const BossStatueController* statue : Statues()) {
            AIActor* actor = statue->aiActor();
            actor->SkipOnEngaged();
            BossBars::OnFightBegun(actor->healthHaver(), name);
            actor->specRigidbody()->CollideWithOthers = true;
            actor->IsGone = false;
            actor->State = AIActor::ActorState::Normal;
        }
        // From here on, what a stopped routine may have left behind: ghosts in mid-play, dust,
        // statues in the air and lit eyes.
        HideGhosts();
        for (const spkSpriteAnimator* dust : dustAnimators)
            if (dust) dust->GetComponent<Renderer>()->SetEnabled(false);
        if (!m_places.empty()) Raise(0);
        eyeVfx.DestroyAll();
    }

private:
    struct Place {
        Vector3 statue, shadow;
    };

    const std::vector<Ref<BossStatueController>>& Statues() const { return m_statuesController->allStatues; }

    void HideGhosts() const {
        for (const spkSpriteAnimator* ghost : ghostAnimators)
            if (ghost) ghost->GetComponent<Renderer>()->SetEnabled(false);
    }

    // The shadows stay on the ground and shrink.
    void Raise(float height) const {
        for (size_t i = 0; i < m_places.size(); ++i) {
            const BossStatueController* statue = Statues()[i];
            if (!statue) continue;
            // From the recorded place, so that repeated calls don't add up.
            statue->transform()->SetPosition(m_places[i].statue + Vector3(0, height, 0));
            statue->specRigidbody()->Reinitialize();
            // After the statue has moved, so that a shadow attached to it comes back to the
            // ground.
            statue->shadowSprite->transform()->SetPosition(m_places[i].shadow);
            auto* shadow = statue->shadowSprite->GetComponent<spkSpriteAnimator>();
            // Height picks the frame: with nine frames, half of attackHopHeight gives frame 4, and
            // the full height or more the last one, 8.
            const auto last = static_cast<float>(shadow->DefaultClip()->frames.size() - 1);
            shadow->SetFrame(Mathf::RoundToInt(Mathf::Clamp01(height / m_statuesController->attackHopHeight) * last));
        }
    }

    Routine PlayIntro() {
        co_await TimeInvariantWait(ghostDelay);
        co_await PossessStatues();
        co_await TimeInvariantWait(dustDelay);
        for (spkSpriteAnimator* dust : dustAnimators) {
            // Away from its old parent before the statues rise, so that it isn't carried up.
            dust->transform()->SetParent(SpawnManager::Instance()->VFX);
            dust->Play(dust->DefaultClip());
            dust->GetComponent<SpriteAnimatorKiller>()->SetEnabled(true);
        }
        co_await TimeInvariantWait(floatDelay);
        co_await Float();
        m_isFinished = true;
    }

    Routine PossessStatues() {
        // Shuffles the member itself. LightEyes finds the statue through the ghost's parent, so
        // the order is free.
        OrvikUtility::RandomizeList(ghostAnimators);
        Audio::Post("Play_ENM_statue_intro_01", gameObject());
        for (size_t i = 0; i < ghostAnimators.size(); ++i) {
            ghostAnimators[i]->GetComponent<Renderer>()->SetEnabled(true);
            ghostAnimators[i]->Play(ghostAnimators[i]->DefaultClip());
            if (i < ghostMidDelay.size()) co_await TimeInvariantWait(ghostMidDelay[i]);
        }
        // Begins after the last ghost has been sent off, so a ghost that finished early waits
        // until now to light its statue's eyes. The loop ends with the first pass in which none
        // plays.
        for (bool isPlaying = true; isPlaying; co_await NextFrame()) {
            isPlaying = false;
            for (Ref<spkSpriteAnimator>& ghost : ghostAnimators) {
                // An empty slot is a ghost that has done its work; the exchange below empties it
                // so that its eyes light once.
                if (!ghost) continue;
                if (ghost->IsPlaying(ghost->DefaultClip()))
                    isPlaying = true;
                else
                    LightEyes(*std::exchange(ghost, nullptr));
            }
        }
    }

    void LightEyes(const spkSpriteAnimator& ghost) {
        constexpr size_t kEyes = 2;
        const auto* statue = ghost.transform()->Parent()->GetComponent<BossStatueController>();
        // A statue with fewer points gets fewer eyes.
        for (size_t i = 0; i < std::min(kEyes, statue->transformPoints.size()); ++i)
            eyeVfx.SpawnAtLocalPosition({}, 0, statue->transformPoints[i], {}, {}, true);
        // The pool may also pass the eyes of earlier ghosts, hence the search before adding.
        eyeVfx.ForEach([this](GameObject* eye) {
            for (spkSpriteAnimator* animator : eye->GetComponentsInChildren<spkSpriteAnimator>())
                if (std::ranges::find(*m_animators, Ref(animator)) == m_animators->end())
                    m_animators->emplace_back(animator);
        });
        ghost.GetComponent<Renderer>()->SetEnabled(false);
    }

    Routine Float() {
        // The fall takes the second half of an attack hop, 0.165 s at the default 0.33, from the
        // same height.
        const float top = m_statuesController->attackHopHeight, fallTime = m_statuesController->attackHopTime / 2;
        CameraController* camera = GameManager::Instance()->MainCameraController();
        camera->DoScreenShake(floatScreenShake, {});
        co_await During(floatTime, InvariantTime, [&](float part) { Raise(part * top); });
        co_await TimeInvariantWait(hangTime);
        // Falls ever faster: halfway through the time it has lost a quarter of the height, so 1.5
        // has become 1.125.
        co_await During(fallTime, InvariantTime, [&](float part) { Raise(top * (1 - part * part)); });
        // Down to exactly the recorded place, whatever part came last.
        Raise(0);
        for (BossStatueController* statue : Statues()) statue->ShowLandVfx();
        camera->DoScreenShake(slamScreenShake, {});
        co_await TimeInvariantWait(slamTime);
    }

    Ref<BossStatuesController> m_statuesController;
    Animators* m_animators = nullptr;  // the intro's; they play while time stands still
    std::vector<Place> m_places;
    bool m_isFinished = false;
};
CLASS(BossStatuesIntroDoer, SpecificIntroDoer, ghostDelay, ghostMidDelay, ghostAnimators, eyeVfx, dustDelay,
      dustAnimators, floatDelay, floatTime, hangTime, slamTime, floatScreenShake, slamScreenShake);
