/*
 * Plays the slides as a chain of routines: HandleElement fades one in, holds it, fades it out and
 * starts itself for the next index, and after the last slide the next scene is loaded if one is
 * named. Input is polled every frame; it cuts a timed slide short and lets a waiting one go on.
 */
#include "ui/IntroSequenceManager.h"

#include "core/OrvikCameraUtility.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Camera.h"
#include "engine/scene/Scene.h"
#include "guikit/qvControl.h"
#include "input/Presses.h"
#include "input/StickGesture.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameManager.h"

RECORD(IntroSequenceElement, panel, additionalElements, waitsForInput, hangTime, fadeInTime, fadeOutTime);
CLASS(IntroSequenceManager, Component, elements, postVideoPanel, nextSceneName);
CLASS(IntroMovieClipPlayer, Component);

static constexpr float kFadeOutAfterInput = 0.5f;

void IntroSequenceManager::WhenStarted() {
    // Without a camera of that tag m_camera stays null, and EachFrame does nothing.
    if (GameObject* camera = FindObjectWithTag("MainCamera")) m_camera = camera->GetComponent<Camera>();
    StartRoutine(Run());
}

void IntroSequenceManager::EachFrame() {
    if (m_camera) OrvikCameraUtility::MaintainCameraAspect(m_camera);
}

Routine IntroSequenceManager::Run() {
    co_await Seconds(0.5f);
    // With an empty list no chain starts, and so no scene is loaded at its end.
    if (!elements.empty()) StartRoutine(HandleElement(0));
    OrvikCameraUtility::GenerateBackgroundCamera();
}

void IntroSequenceManager::SilenceAll() {
    Audio::Post("Stop_SND_All", gameObject());
    Audio::ClearPreparedEvents();
    Audio::StopAll();
}

// --- Slides ---

// The first slide can't be skipped.
static bool IsSkipped(size_t index) { return index > 0 && Presses::OfAll(OverlayPlace::Cover).HasKeyOrClick(); }

template <class Action>
void IntroSequenceManager::ForEachLeaving(const IntroSequenceElement& slide, Action act) const {
    // The panel itself always leaves; the exception for postVideoPanel concerns the additional
    // elements only.
    act(*slide.panel);
    for (const Ref<qvControl>& control : slide.additionalElements)
        if (control != postVideoPanel) act(*control);
}

static void SetOpacity(const IntroSequenceElement& slide, float opacity) {
    slide.panel->SetOpacity(opacity);
    for (const Ref<qvControl>& control : slide.additionalElements) control->SetOpacity(opacity);
}

void IntroSequenceManager::Begin(size_t index) {
    const IntroSequenceElement& slide = elements[index];
    slide.panel->Show();
    auto* movie = slide.panel->GetComponent<IntroMovieClipPlayer>();
    if (index == 0 && movie) movie->TriggerMovie();
    if (index == 1 && Scenes::Active()->Name().find("Intro") != std::string::npos) {
        // The engine has to be there before the first events are posted to it.
        GameManager::AttemptSoundEngineInitialization();
        Audio::Post("Play_MUS_Dungeon_state_loopA", gameObject());
        Audio::Post("Play_MUS_space_intro_01", gameObject());
    }
    for (const Ref<qvControl>& control : slide.additionalElements) control->Show();
    // Set once everything is shown, so that the fade starts from nothing.
    SetOpacity(slide, 0);
}

Routine IntroSequenceManager::HandleElement(size_t index) {
    co_await NextFrame();
    IntroSequenceElement& slide = elements[index];
    Begin(index);

    bool isHidden = false;
    // With infinity only input ends the loop. Otherwise a fade of 1 second and a hang time of 3
    // make 4.
    const float shownTime =
        slide.fadeInTime + (slide.waitsForInput ? std::numeric_limits<float>::infinity() : slide.hangTime);
    for (float elapsed = 0; elapsed < shownTime; elapsed += OrvikTime::DeltaTime()) {
        const bool isSkipped = IsSkipped(index);
        // A timed slide goes at once when skipped, whereas a waiting one takes the branch below
        // and still fades out.
        isHidden = isSkipped && !slide.waitsForInput;
        if (isHidden) break;
        if (slide.waitsForInput && (isSkipped || ClicksBothSticks(Presses::OfAll(OverlayPlace::Cover).Pad()))) {
            // Written into the element itself; the fade below reads it from there.
            slide.fadeOutTime = kFadeOutAfterInput;
            co_await NextFrame();  // the same key would hide it
            break;
        }
        // Half a second into a fade of 2 gives 0.25. With a fade of 0 the comparison fails at
        // once, so nothing is divided by zero.
        SetOpacity(slide, elapsed < slide.fadeInTime ? elapsed / slide.fadeInTime : 1);
        co_await NextFrame();
    }
    // Returning false ends the fade. A slide skipped in the loop above leaves on the first call,
    // and a key pressed during the fade cuts that short too.
    co_await During(slide.fadeOutTime, [&](float part) {
        isHidden = isHidden || IsSkipped(index);
        if (isHidden) return false;
        ForEachLeaving(slide, [&](qvControl& control) { control.SetOpacity(1 - part); });
        return true;
    });
    ForEachLeaving(slide, [](qvControl& control) { control.Hide(); });

    if (index + 1 < elements.size())
        StartRoutine(HandleElement(index + 1));
    else if (!nextSceneName.empty())
        LoadNextScene();
}

void IntroSequenceManager::LoadNextScene() {
    if (nextSceneName == "MainMenu" && GameManager::HasInstance()) {
        GameManager::Instance()->LoadMainMenu(true, false);
        return;
    }
    // The music was posted on this object and would otherwise go on into the next scene.
    SilenceAll();
    Scenes::Load(nextSceneName);
}
