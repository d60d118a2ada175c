/*
 * Plays the story of the intro: a first caption over black, picture cards that the camera pans
 * across, the last captions, and the hand-over of the last frame to the title. LegendCore runs
 * these steps in order and leaves out what remains once m_skipLegend is set; EndStory then puts
 * the picture back. Captions fade in routines of their own, which SetIntroString starts, while the
 * steps go on. Steps and captions share the fade times, the number of the latest caption and its
 * place on the screen.
 */
#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "engine/content/Preferences.h"
#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "render/spkBaseSprite.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "text/StringTableManager.h"
#include "text/spkTextMesh.h"
#include "ui/FinalIntroSequenceCard.h"
#include "ui/FinalIntroSequenceManager.h"
#include "view/Pixelator.h"
#include "view/TitleDioramaController.h"
#include "view/camera/CameraController.h"

// Where the caption is, relative to the camera.
static constexpr Vector3 kMiddle(0.015625f, -0.796875f, 10), kBottom(0.015625f, -6.984375f, 10);

static GameManager& Game() { return *GameManager::Instance(); }
static Pixelator& Picture() { return *Pixelator::Instance(); }
// Drops the depth, so that the z of a card's transforms reaches neither the camera nor a card that
// is moved along.
static Vector3 Flat(Vector3 position) { return {position.x, position.y, 0}; }

// EndStory stores 1 under this key. With another key, players who have already seen the story
// would count as new unless QuickStartAvailable() holds for them.
static constexpr const char* kWasStorySeen = "Wir_Story";

// Once is enough on each computer. Who has begun a run has seen it, too.
bool FinalIntroSequenceManager::KnowsStory() const {
    return QuickStartAvailable() || Preferences::GetInt(kWasStorySeen) != 0;
}

// The skip is tested before each step, because it may have come during the one before. ShowCards
// also returns when Foyer::DoIntroSequence goes false, without setting the skip, so the last
// captions need a test of their own.
Routine FinalIntroSequenceManager::LegendCore() {
    // Alpha 0 lifts the cover, which would otherwise hide the story.
    FadeMaterial->SetColor("_Color", Color::Clear());
    co_await LegendSkippableWait(2);
    if (!m_skipLegend) co_await ShowFirstCaption();
    if (!m_skipLegend) co_await ShowCards();
    if (!m_skipLegend && Foyer::DoIntroSequence) co_await ShowLastCaptions();
    if (!m_skipLegend) co_await HandFrameToTitle();
    co_await EndStory();
}

// Latches the request: when needSkip goes back to false, a skip that has been taken stays until
// EndStory clears it.
void FinalIntroSequenceManager::UpdateSkipLegend() { m_skipLegend |= needSkip; }

// Returns after dura seconds or at the first step that sees a skip. It doesn't tell which, so
// callers test m_skipLegend afterwards.
Routine FinalIntroSequenceManager::LegendSkippableWait(float dura) {
    co_await Over(dura, InvariantTime, [&] {
        UpdateSkipLegend();
        if (m_skipLegend) {
            // Fade times belong to the next caption; without this, those of a skipped step would
            // carry over to a later text.
            customTextFadeInTime = customTextFadeOutTime = -1;
            return false;
        }
        return true;
    });
}

// Over a black screen.
Routine FinalIntroSequenceManager::ShowFirstCaption() {
    constexpr float kFadeTime = 0.7f, kPause = 1, kVignette = 2.25f;
    const FinalIntroSequenceCard* card = IntroCards.front();
    CameraController* camera = Game().MainCameraController();
    camera->SetManualControl(this, true, false);
    camera->OverridePosition = Flat(card->StartCameraTransform->Position());
    Picture().DoFinalNonFadedLayer = Picture().CompositePixelatedUnfadedLayer = true;

    IntroTextMesh->gameObject()->SetActive(true);
    IntroTextMesh->transform()->SetParent(camera->transform());
    IntroTextMesh->transform()->SetLocalPosition(kMiddle);
    m_currentIntroTextMeshLocalPosition = kMiddle;
    SetLayerRecursively(IntroTextMesh->gameObject(), Layers::Unfaded);
    // From now on HandleOffsetUpdate sets the caption's place from
    // m_currentIntroTextMeshLocalPosition, so the caption is moved by changing that field, not the
    // transform.
    camera->OnFinishedFrame.Add<&FinalIntroSequenceManager::HandleOffsetUpdate>(this);
    // Has to be set before the caption is asked for, as SetIntroStringCR reads it when its fade in
    // begins.
    customTextFadeInTime = FirstTextFadeInTime;
    SetIntroString(false, false, {"#INTRO_VIDEO_01", ""});
    // With the default times the black holds for 1 + 3 + 7 + 1 = 12 seconds, just as long as the
    // three waits below: 10 + 1 + 1.
    Picture().FadeToBlack(kFadeTime, true, kPause + FirstTextFadeInTime + FirstTextHoldTime + kPause);
    Picture().SetVignettePower(kVignette);
    Picture().DoOcclusionLayer = false;
    co_await LegendSkippableWait(FirstTextFadeInTime + FirstTextHoldTime);
    if (m_skipLegend) co_return;

    TakeCaptionTimes(card);
    // A single empty key only fades out what stands there. Its fade takes the first card's time,
    // if that is above 0.
    SetIntroString(true, false, {""});
    co_await LegendSkippableWait(kPause);
    if (m_skipLegend) co_return;
    UpdateText(0, card);
    // The new place applies at once to whatever is shown. Set before the pause, it would make the
    // first caption jump to the bottom while it fades.
    m_currentIntroTextMeshLocalPosition = kBottom;
    co_await LegendSkippableWait(kPause);
}

// --- The pictures ---

// Each begins where the one before it ends.
void FinalIntroSequenceManager::LayOutCards() {
    for (size_t i = 0; i < IntroCards.size(); ++i) {
        FinalIntroSequenceCard* card = IntroCards[i];
        card->SetVisibility(0);
        if (i == 0) continue;
        card->ToggleLighting(false);
        // Puts the card's start on the previous card's end. If that end is at x = 40 and the start
        // lies 5 to the right of the card's origin, the card goes to 35.
        card->transform()->SetPosition(IntroCards[i - 1]->EndCameraTransform->Position() -
                                       card->StartCameraTransform->LocalPosition());
        for (spkBaseSprite* sprite : card->gameObject()->GetComponentsInChildren<spkBaseSprite>())
            sprite->UpdateZDepth();
    }
    IntroCards.front()->SetVisibility(1);
}

// It moves evenly into and out of cards on which it doesn't rest.
static float EasePan(const FinalIntroSequenceCard* card, float t) {
    const float even = Mathf::Clamp01(t);
    // A hold time of 0 means that the camera is already moving when it arrives, or still moving
    // when it leaves, so that side of the pan stays even. With a rest on both sides, a quarter of
    // the time brings it only about 0.16 of the way.
    if (card->StartHoldTime == 0)
        return card->EndHoldTime == 0 ? even : OrvikMathCollege::LinearToSmoothStepInterpolate(0, 1, even);
    if (card->EndHoldTime == 0) return OrvikMathCollege::SmoothStepToLinearStepInterpolate(0, 1, even);
    return Mathf::SmoothStep(0, 1, t);
}

// cardTime is below 0 while the camera rests at the start and above PanTime while it rests at the
// end; the clamping turns both into standing still. PanTime is a divisor, so a card needs one
// above 0.
void FinalIntroSequenceManager::MoveCamera(const FinalIntroSequenceCard* card, float cardTime) const {
    const float part = Mathf::Clamp01(EasePan(card, cardTime / card->PanTime));
    const Vector3 place =
        Vector3::Lerp(card->StartCameraTransform->Position(), card->EndCameraTransform->Position(), part);
    Game().MainCameraController()->OverridePosition = Flat(place + CameraController::PLATFORM_CAMERA_OFFSET);
}

Routine FinalIntroSequenceManager::ShowCards() {
    constexpr float kCaptionFadeTime = 0.5f;
    LayOutCards();
    size_t index = 0;
    // Time 0 is the start of the pan. A card with holds of 2 and 1 and a pan of 5 seconds runs
    // from -2 to 6, while UpdateText, which counts from the card's beginning, gets 0 to 8.
    float cardTime = -IntroCards.front()->StartHoldTime;
    bool isCaptionFaded = false;
    while (true) {
        co_await NextFrame();
        FinalIntroSequenceCard* card = IntroCards[index];
        cardTime += InvariantTime();
        // Cards without a rest at the start blend in during the first second of their pan. The
        // test uses the time of the frame before, so that a step from 0.99 to 1.01 still gets here
        // and leaves exactly 0 and 1.
        if (index > 0 && card->StartHoldTime == 0 && cardTime - InvariantTime() < 1) {
            IntroCards[index - 1]->SetVisibility(std::max(1 - cardTime, 0.0f));
            card->SetVisibility(std::min(cardTime, 1.0f));
        }
        UpdateText(cardTime + card->StartHoldTime, card);
        MoveCamera(card, cardTime);
        UpdateSkipLegend();
        if (!Foyer::DoIntroSequence || m_skipLegend) co_return;

        const float endTime = card->PanTime + card->EndHoldTime;
        if (cardTime > endTime) {
            if (++index == IntroCards.size()) co_return;
            isCaptionFaded = false;
            cardTime = -IntroCards[index]->StartHoldTime;
            // For a card with a rest at the start this takes a second that cardTime doesn't count.
            // The camera meanwhile stays at the old card's end, which is the new card's start.
            co_await GoToCard(IntroCards[index], card);
        } else if (cardTime > endTime - kCaptionFadeTime && !isCaptionFaded) {
            // Without the flag, each frame of the last half second would start another caption
            // routine and cut off the one before. The caption doesn't come back, as UpdateText
            // still finds the keys it assigned last.
            isCaptionFaded = true;
            SetIntroString(true, false, {""}, 0.45f);
        }
    }
}

Routine FinalIntroSequenceManager::GoToCard(FinalIntroSequenceCard* card, Ref<FinalIntroSequenceCard> previous) {
    TakeCaptionTimes(card);
    previous->ToggleLighting(false);
    card->ToggleLighting(true);
    if (previous->EndHoldTime == 0) StartRoutine(ContinueMovingPreviousCard(previous));
    // ShowCards itself blends such a card in, while the camera is already panning over it.
    if (card->StartHoldTime <= 0) co_return;
    co_await Over(1, InvariantTime, [&](float part) {
        if (m_skipLegend) return false;
        previous->SetVisibility(1 - part);
        card->SetVisibility(part);
        UpdateSkipLegend();
        return true;
    });
}

// As fast as the camera did, so that it doesn't seem to stop while it fades.
Routine FinalIntroSequenceManager::ContinueMovingPreviousCard(Ref<FinalIntroSequenceCard> previousCard) {
    const Vector3 velocity =
        Flat(previousCard->EndCameraTransform->Position() - previousCard->StartCameraTransform->Position()) /
        previousCard->PanTime;
    co_await During(1, InvariantTime, [&] {
        Transform* place = previousCard->transform();
        place->SetPosition(place->Position() - velocity * InvariantTime());
    });
}

// --- The end ---

Routine FinalIntroSequenceManager::ShowLastCaptions() {
    Picture().FadeToBlack(1);
    // The empty keys already make room for the second line, so the first doesn't shift when that
    // one comes.
    SetIntroString(true, true, {"#INTRO_VIDEO_07", "", ""});
    bool hasSecondLine = false;
    co_await Over(LastTextHoldTime, InvariantTime, [&](float part, float elapsed) {
        if (m_skipLegend) return false;
        if (!hasSecondLine && elapsed > LastTextSecondStringTriggerTime) {
            hasSecondLine = true;
            // The first line is the same and nothing fades out. FirstFadingLine gives 2 for these
            // keys, so only the new line fades in.
            SetIntroString(false, false, {"#INTRO_VIDEO_07", "", "#INTRO_VIDEO_08"});
        }
        UpdateSkipLegend();
        return true;
    });
}

// The title appears out of it.
Routine FinalIntroSequenceManager::HandFrameToTitle() {
    // Caching has to be on for a whole frame before the title copies the picture, hence the wait
    // in between.
    Picture().SetCacheCurrentFrameToBuffer(true);
    co_await NextFrame();
    if (auto* title = FindFirst<TitleDioramaController>())
        title->CacheFrameToFadeBuffer(Game().MainCameraController()->Camera());
    customTextFadeInTime = -1;
    customTextFadeOutTime = LastTextFadeOutTime;
    co_await NextFrame();
}

Routine FinalIntroSequenceManager::EndStory() {
    constexpr float kFadeTime = 0.25f;
    if (UIComponent* ui = GameEntry::UI()) ui->CloseWindow(UIWindowId::SkipAniPanel);
    // A quick start goes on with the picture by itself, so nothing is stored or faded here. It may
    // also begin during the next wait, which is why the test is repeated below.
    if (m_isDoingQuickStart) co_return;
    Preferences::SetInt(kWasStorySeen, 1);
    Preferences::Save();
    float holdTime = 0.1f;
    if (m_skipLegend) {
        co_await NextFrame();
        if (m_isDoingQuickStart) co_return;
        // The flag stays set for one more frame, in which running captions see it and stop. It
        // must be cleared before the next caption, whose fade would otherwise end at its first
        // step.
        m_skipLegend = false;
        customTextFadeOutTime = 0.5f;
        SetIntroString(true, false, {""});
        // A fade such as the 12 seconds of black may still be under way. It gets a frame to end
        // before the short one begins.
        Picture().KillAllFades = true;
        co_await NextFrame();
        Picture().KillAllFades = false;
        Picture().FadeToBlack(kFadeTime);
        co_await Seconds(kFadeTime);
        holdTime = 0.05f;
    }
    Picture().FadeToBlack(kFadeTime, true, holdTime);
    // Vignette and occlusion go back from what ShowFirstCaption set. Its camera control, unfaded
    // layers and frame handler stay in place.
    Picture().SetVignettePower(1);
    Picture().DoOcclusionLayer = true;
}

// --- Captions ---

void FinalIntroSequenceManager::TakeCaptionTimes(const FinalIntroSequenceCard* card) {
    customTextFadeInTime = card->CustomTextFadeInTime;
    customTextFadeOutTime = card->CustomTextFadeOutTime;
}

// A new first line takes the place of the caption; others join it.
void FinalIntroSequenceManager::UpdateText(float cardElapsed, const FinalIntroSequenceCard* card) {
    std::vector<std::string> keys = card->GetTargetKeys(cardElapsed);
    if (keys == m_lastAssignedStrings) return;
    customTextFadeInTime = customTextFadeOutTime = -1;
    const bool fadePrevious = keys[0] != m_cachedLastFirstString;
    m_cachedLastFirstString = keys[0];
    m_lastAssignedStrings = keys;
    SetIntroString(fadePrevious, false, std::move(keys));
}

void FinalIntroSequenceManager::SetIntroString(bool fadePrevious, bool resetToCenter, std::vector<std::string> keys,
                                               float customDura) {
    StartRoutine(SetIntroStringCR(fadePrevious, resetToCenter, customDura, std::move(keys)));
}

// The line from which on the caption fades in: the last one that says something. With many lines none does.
static size_t FirstFadingLine(const std::vector<std::string>& keys) {
    if (keys.empty() || keys.size() > 3) return keys.size();
    size_t line = keys.size() - 1;
    while (line > 0 && keys[line].empty()) --line;
    return line;
}

static std::string BuildCaption(const std::vector<std::string>& keys, Color color) {
    std::string text;
    for (size_t i = 0; i < keys.size(); ++i) {
        if (i > 0) text += '\n';
        // The colour counts from here to the end of the text; lines above keep the white of the
        // mesh.
        if (i == FirstFadingLine(keys)) text += "^C" + OrvikUtility::ColorToHexWithAlpha(color);
        if (!keys[i].empty()) text += StringTableManager::GetIntroString(keys[i]);
    }
    return text;
}

// The latest one has its way; it only waits for one that still stands there to fade.
Routine FinalIntroSequenceManager::SetIntroStringCR(bool fadePrevious, bool resetToCenter, float customDura,
                                                    std::vector<std::string> keys) {
    // Each call takes the next number, and an older routine stops as soon as it sees that it isn't
    // the latest. So two routines don't go on writing to the same mesh.
    const int number = ++m_lastCaption;
    const auto isLatest = [this, number] { return number == m_lastCaption; };
    // The card's or step's time goes before the caller's, and 1 second is the default. It is
    // settled at the start, whereas the time to fade in is read only after the old caption has
    // gone.
    const float fadeOutTime = customTextFadeOutTime > 0 ? customTextFadeOutTime : customDura > 0 ? customDura : 1;
    if (fadePrevious && m_hasCaption) {
        co_await Over(fadeOutTime, InvariantTime, [&](float part) {
            if (m_skipLegend || !isLatest()) return false;
            IntroTextMesh->SetColor(Color::Lerp(Color::Black(), Color::White(), 1 - part));
            return true;
        });
        // Whoever is overtaken here leaves m_hasCaption true, so that the newer routine still
        // knows of a text to fade. A skip, in contrast, only cuts the fade short: the latest
        // routine goes on and clears the text.
        if (!isLatest()) co_return;
        IntroTextMesh->SetText("");
        m_hasCaption = false;
        co_await Seconds(1);
        if (!isLatest()) co_return;
    }
    if (resetToCenter) {
        m_currentIntroTextMeshLocalPosition = kMiddle;
        IntroTextMesh->SetLineSpacing(-0.25f);
    }
    m_hasCaption = std::ranges::any_of(keys, [](const std::string& key) { return !key.empty(); });
    // The fade out left the mesh black. The fade in works through the colour inside the text, so
    // the mesh itself has to be white.
    IntroTextMesh->SetColor(Color::White());
    const float fadeInTime = customTextFadeInTime > 0 ? customTextFadeInTime : 1;
    co_await Over(fadeInTime, InvariantTime, [&](float part) {
        if (m_skipLegend || !isLatest()) return false;
        IntroTextMesh->SetText(BuildCaption(keys, Color::Lerp(Color::Black(), Color::White(), part)));
        return true;
    });
}

void FinalIntroSequenceManager::HandleOffsetUpdate() {
    if (!IntroTextMesh) return;
    // Undoes the parenting of ShowFirstCaption. The place is worked out anew from the camera after
    // each frame, which keeps the caption still on the screen during a pan.
    IntroTextMesh->transform()->SetParent(nullptr);
    IntroTextMesh->transform()->SetPosition(Game().MainCameraController()->transform()->Position() +
                                            m_currentIntroTextMeshLocalPosition);
}
