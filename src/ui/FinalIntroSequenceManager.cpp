/*
 * Plays the opening logos and then leads into the story and the title, or, outside the hall, loads
 * the hub after the logos. CoreSequence walks through the steps while HandleBackgroundSkipChecks
 * listens beside it; they talk through two flags that the steps poll. m_skipCycle stays set after
 * a press, so the remaining logo steps fall through until CoreSequence takes it back.
 * m_isDoingQuickStart makes CoreSequence leave at its next check, while DoQuickStart continues a
 * saved run or begins a new one.
 */
#include "ui/FinalIntroSequenceManager.h"

#include "app/GameEntry.h"
#include "app/LoginGameSaves.h"
#include "app/UIComponent.h"
#include "app/UIExtension.h"
#include "core/Over.h"
#include "dungeon/Dungeon.h"
#include "dungeon/flow/MetaInjectionData.h"
#include "engine/audio/Audio.h"
#include "engine/core/AnyValue.h"
#include "engine/gfx/Light.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/input/InputDevice.h"
#include "engine/math/Mathf.h"
#include "engine/platform/SystemInfo.h"
#include "engine/scene/Scene.h"
#include "engine/scene/WorldStatic.h"
#include "input/AimDevice.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "input/TombrelActions.h"
#include "input/UIControllerButtonHelper.h"
#include "online/SDKEntry.h"
#include "online/SkipAniWindow.h"
#include "online/UILoginOfflineContinueStrategies.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/MidGameSaveData.h"
#include "run/OrvikResources.h"
#include "run/SaveManager.h"
#include "run/TrackedStats.h"
#include "text/StringTableManager.h"
#include "text/spkTextMesh.h"
#include "ui/CharacterSelectController.h"
#include "ui/FinalIntroSequenceCard.h"
#include "view/TitleDioramaController.h"
#include "view/camera/CameraController.h"

CLASS(FinalIntroSequenceManager, Component, PT1_Brindlecrest_Guy, PT1_Brindlecrest_Logo, PT2_Vesperon_Logo,
      PT2_Operation_Logo, FadeMaterial, QuickStartObject, QuickStartKeyboard, QuickStartController, IntroTextMesh,
      IntroCards, FirstTextFadeInTime, FirstTextHoldTime, LastTextHoldTime, LastTextFadeOutTime,
      LastTextSecondStringTriggerTime);

static GameManager& Game() { return *GameManager::Instance(); }

// --- It begins ---

void FinalIntroSequenceManager::WhenCreated() {
    if (!Foyer::DoIntroSequence) return;
    Game().IsSelectingCharacter = m_inFoyer = true;
    GameManager::Options();
}

void FinalIntroSequenceManager::WhenStarted() { StartRoutine(Prepare()); }

// The hall switches its objects off when it is over.
void FinalIntroSequenceManager::WhenDisabled() {
    // Gives back the camera that Prepare took. Game() dereferences the instance, so its existence
    // is checked first.
    CameraController* camera = GameManager::HasInstance() ? Game().MainCameraController() : nullptr;
    if (camera) camera->SetManualControl(this, false, false);
}

Routine FinalIntroSequenceManager::Prepare() {
    constexpr Vector3 kCameraOffset(16, 3.5f, -5);
    const bool hasQuickStart = QuickStartAvailable() && Foyer::DoIntroSequence;
    QuickStartObject->SetActive(hasQuickStart);
    if (hasQuickStart) {
        ShowQuickStartText();
        // Not awaited: the hint slides up by 3 while the camera is being set up. CoreSequence
        // later moves it down by the same amount.
        StartRoutine(MoveQuickStart(3, 1));
    }
    co_await NextFrame();
    if (Foyer::DoIntroSequence) {
        Transform* stage = transform()->Parent();
        CameraController* camera = Game().MainCameraController();
        camera->SetManualControl(this, true, false);
        // Taken from the stage before the stage is shifted. In the other order the platform offset
        // would end up in the camera position too.
        camera->OverridePosition = stage->Position() + kCameraOffset;
        stage->SetPosition(stage->Position() + CameraController::PLATFORM_CAMERA_OFFSET);
        // Holds for the logos; CoreSequence puts the hall's own ambient colour back before the
        // story.
        AmbientLight::SetColor(Color::White());
    }
    if (QuickStartObject->IsActiveSelf()) ShowQuickStartText();
}

void FinalIntroSequenceManager::TriggerSequence() {
    if (!Foyer::DoIntroSequence) return;
    Game().StartRoutine(this, CoreSequence());  // goes on when the intro's objects are switched off
    // This one belongs to the component itself, unlike CoreSequence, which the game manager runs.
    StartRoutine(HandleBackgroundSkipChecks());
}

void FinalIntroSequenceManager::OfferSkip(const std::function<void()>& skip) {
    if (UIComponent* ui = GameEntry::UI())
        ui->OpenWindow(UIWindowId::SkipAniPanel, {skip, UIExtension::TextOf("#T_SKIP")});
}

// From the logos' end on a press means the story, also while they still fade.
Routine FinalIntroSequenceManager::OfferStorySkip() {
    if (UIComponent* ui = GameEntry::UI()) ui->CloseWindow(UIWindowId::SkipAniPanel);
    m_skipLegend = KnowsStory();
    // Who knows the story gets no button for it, and outside the hall no story follows.
    if (m_skipLegend || !m_inFoyer) co_return;
    co_await NextFrame();  // the press that skipped the logos is over
    // Captures nothing, so the window can keep it without holding on to this object; the wish
    // travels through needSkip alone.
    OfferSkip([] {
        needSkip = true;
        GameEntry::UI()->CloseWindow(UIWindowId::SkipAniPanel);
    });
}

Routine FinalIntroSequenceManager::CoreSequence() {
    constexpr float kPause = 2.5f, kFadeTime = 0.5f;
    Ref<FinalIntroSequenceManager> self = this;
    IsDoingIntro = true;
    co_await Seconds(kFadeTime);
    OfferSkip({});  // HandleBackgroundSkipChecks hears the press
    Audio::Post("Play_MUS_map_intro_01", Game().gameObject());
    // The flag is tested before each step, since a press during one must also drop those after it,
    // fades included.
    if (!m_skipCycle) co_await HandleBrindlecrestLogo();
    if (!m_skipCycle) co_await SkippableWait(kPause);
    if (!m_skipCycle) co_await FadeToBlack(kFadeTime, false, false);
    if (!m_skipCycle) co_await HandleVesperonLogo();
    if (!m_skipCycle) co_await SkippableWait(kPause);
    if (!m_skipCycle) co_await FadeToBlack(kFadeTime, false, false);
    // Takes the skip and clears it in one go. Left set, it would cut short the fade and the wait
    // below as well.
    const bool areLogosSkipped = std::exchange(m_skipCycle, false);
    co_await OfferStorySkip();
    if (areLogosSkipped) {
        Audio::Post("Play_MUS_Intro_Beat_02", Game().gameObject());
        // Starts from the present darkness, because a skip can come in the middle of a fade.
        // Another press can break this one off too.
        co_await FadeToBlack(kFadeTime, true, false);
        co_await SkippableWait(kFadeTime);
    }
    // Done on both paths: a skipped logo is still visible until here, as its own routine returns
    // without hiding it.
    for (spkSpriteAnimator* logo : Logos()) {
        if (!logo) continue;
        logo->StopAndResetFrame();
        logo->renderer()->SetEnabled(false);
    }
    // DoQuickStart loads the level itself, so neither the hub nor the story may start here.
    if (m_isDoingQuickStart) co_return;
    if (!m_inFoyer) {
        Scenes::Load(GameManager::kHub);
        IsDoingIntro = false;
        co_return;
    }

    Ref<TitleDioramaController> title = FindFirst<TitleDioramaController>();
    if (title && title->FadeQuad) title->FadeQuad->SetEnabled(false);
    co_await MoveQuickStart(-3, 0.5f);
    if (const Dungeon* hall = Game().Dungeon()) AmbientLight::SetColor(hall->decoSettings.ambientLightColor);
    co_await LegendCore();
    // Asked again, because quick start can also be chosen while the story runs.
    if (m_isDoingQuickStart) co_return;
    Audio::Post("Stop_MUS_All", Game().gameObject());
    IsDoingIntro = false;
    while (title && !title->IsRevealed(false)) co_await NextFrame();
    // The text and the camera handler stay until the title is revealed, if there is one.
    if (IntroTextMesh) IntroTextMesh->gameObject()->SetActive(false);
    if (CameraController* camera = Game().MainCameraController())
        camera->OnFinishedFrame.Remove<&FinalIntroSequenceManager::HandleOffsetUpdate>(this);
}

// --- Logos ---

static const ShaderProperty kFadeColor = "_Color";

std::array<spkSpriteAnimator*, 4> FinalIntroSequenceManager::Logos() const {
    return {PT1_Brindlecrest_Guy, PT1_Brindlecrest_Logo, PT2_Vesperon_Logo, PT2_Operation_Logo};
}

Routine FinalIntroSequenceManager::SkippableWait(float duration) {
    co_await During(duration, &Time::DeltaTime, [&] { return !m_skipCycle; });
}

// With force the fade ignores m_skipCycle. A duration of 0 goes to black at once, without waiting
// a frame.
Routine FinalIntroSequenceManager::FadeToBlack(float duration, bool startAtCurrent, bool force) {
    const float start = startAtCurrent ? FadeMaterial->GetColor(kFadeColor).a : 0;
    for (float elapsed = 0; elapsed < duration;) {
        // Leaves the alpha as it is. Skipped after 0.2 of 0.5 seconds it stays at 0.4, and a
        // following fade with startAtCurrent goes on from there without a jump.
        if (!force && m_skipCycle) co_return;
        elapsed += Time::DeltaTime();
        FadeMaterial->SetColor(kFadeColor, Color(0, 0, 0, Mathf::Lerp(start, 1, elapsed / duration)));
        co_await NextFrame();
    }
    FadeMaterial->SetColor(kFadeColor, Color::Black());
}

Routine FinalIntroSequenceManager::HandleBrindlecrestLogo() {
    // The logo joins when the first animation reaches this frame. That clip must get there, or
    // only a press ends the wait.
    constexpr int kLogoFrame = 9;
    FadeMaterial->SetColor(kFadeColor, Color(0, 0, 0, 0));
    PT1_Brindlecrest_Logo->renderer()->SetEnabled(false);
    PT1_Brindlecrest_Guy->renderer()->SetEnabled(true);
    PT2_Vesperon_Logo->renderer()->SetEnabled(false);
    PT1_Brindlecrest_Guy->Play(PT1_Brindlecrest_Guy->DefaultClip());
    while (PT1_Brindlecrest_Guy->CurrentFrame() < kLogoFrame && !m_skipCycle) co_await NextFrame();
    // The picture stays on so that CoreSequence can fade it out before hiding it.
    if (m_skipCycle) co_return;
    PT1_Brindlecrest_Logo->renderer()->SetEnabled(true);
    PT1_Brindlecrest_Logo->SetAudioBaseObject(Game().gameObject());
    PT1_Brindlecrest_Logo->Play(PT1_Brindlecrest_Logo->DefaultClip());
    while ((PT1_Brindlecrest_Guy->Playing() || PT1_Brindlecrest_Logo->Playing()) && !m_skipCycle) co_await NextFrame();
}

Routine FinalIntroSequenceManager::HandleVesperonLogo() { return PlayLogo(PT2_Vesperon_Logo); }

Routine FinalIntroSequenceManager::HandleOperationLogo() {
    co_await PlayLogo(PT2_Operation_Logo);
    if (!m_skipCycle) PT2_Operation_Logo->renderer()->SetEnabled(false);
}

Routine FinalIntroSequenceManager::PlayLogo(Ref<spkSpriteAnimator> logo) {
    // Clears the black of the fade before, which would otherwise still cover the logo.
    FadeMaterial->SetColor(kFadeColor, Color(0, 0, 0, 0));
    for (spkSpriteAnimator* each : Logos())
        if (each) each->renderer()->SetEnabled(each == logo);
    logo->SetAudioBaseObject(Game().gameObject());
    logo->Play(logo->DefaultClip());
    while (logo->Playing() && !m_skipCycle) co_await NextFrame();
}

// --- Input ---

bool FinalIntroSequenceManager::QuickStartAvailable() const {
    // False as long as there are no stats. One earlier attempt is enough, so the very first start
    // offers no quick start.
    return GameStatsManager::HasInstance() &&
           GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::NUMBER_ATTEMPTS) >= 1;
}

static bool WasQuickStartPressed() {
    // There is no player yet, hence the playerless input. Each missing link leaves the device
    // null, and then only the Y key counts.
    const OrvikInput* input = OrvikInput::PlayerlessInstance();
    const TombrelActions* actions = input ? input->ActiveActions() : nullptr;
    const InputDevice* device = actions ? actions->Device() : nullptr;
    return Presses::OfAll(OverlayPlace::Cover).Has(KeyCode::Y) ||
           (device && device->Control(InputControlType::Action4).WasPressed());
}

Routine FinalIntroSequenceManager::HandleBackgroundSkipChecks() {
    co_await NextFrame();
    while (true) {
        if (QuickStartObject->IsActiveSelf()) ShowButtonHint();
        // Must come before the line that sets m_skipCycle: the quick start press is itself a
        // press, and in the other order it would block itself here. After an ordinary skip it is
        // not heard until the flag is cleared.
        if (!m_isDoingQuickStart && !m_skipCycle && QuickStartAvailable() && WasQuickStartPressed()) {
            m_isDoingQuickStart = true;
            StartRoutine(DoQuickStart());
        }
        // Only ever adds, so a press is kept until CoreSequence gets to it, however many frames
        // later.
        m_skipCycle |= Presses::OfAll(OverlayPlace::Cover).HasAnything();
        co_await NextFrame();
    }
}

void FinalIntroSequenceManager::ShowButtonHint() const {
    const OrvikInput* input = OrvikInput::PlayerlessInstance();
    // Without any input the keyboard is assumed. A pad on a touch device still gets its hint,
    // since only fingers without a pad hide it.
    const bool hasKeys = !input || !AimDevice::IsPad(*input);
    const bool hasFingers = AimDevice::UsesFingers() || SystemInfo::IsPhone();
    if (hasFingers && hasKeys) return QuickStartObject->SetActive(false);  // a tap skips
    QuickStartKeyboard->gameObject()->SetActive(hasKeys);
    QuickStartController->gameObject()->SetActive(!hasKeys);
    if (hasKeys) return;
    QuickStartController->renderer()->SetEnabled(true);
    // Looked up on each call, so the picture follows when player one changes to another kind of
    // pad.
    QuickStartController->SetSprite(UIControllerButtonHelper::GetControllerButtonSpriteName(
        InputControlType::Action4, OrvikInput::PlayerOneCurrentSymbology()));
}

void FinalIntroSequenceManager::ShowQuickStartText() const {
    if (auto* text = QuickStartObject->GetComponentInChildren<spkTextMesh>())
        text->SetText(StringTableManager::GetString("#MAINMENU_NEW_QUICKSTART"));
}

Routine FinalIntroSequenceManager::MoveQuickStart(float height, float duration) {
    QuickStartController->HeightOffGround = 3;
    // The height counts from where the hint is now, so 3 and then -3 cancel out only if the first
    // move has ended.
    const Vector3 start = QuickStartObject->transform()->LocalPosition();
    co_await Over(duration, &Time::DeltaTime, [&](float part) {
        QuickStartObject->transform()->SetLocalPosition(start + Vector3(0, height, 0) * part);
        QuickStartController->UpdateZDepth();
    });
}

// --- A run at once ---

Routine FinalIntroSequenceManager::DoQuickStart() {
    m_skipLegend = true;  // the story would go on over the hub that is leaving
    QuickStartObject->SetActive(false);
    if (UIComponent* ui = GameEntry::UI()) ui->CloseWindow(UIWindowId::SkipAniPanel);  // the run may come first
    // Forced, because the same press also sets m_skipCycle in this frame and would stop the fade
    // at its start. It runs alongside what follows.
    StartRoutine(FadeToBlack(0.1f, true, true));
    GameManager::SKIP_FOYER = true;
    Foyer::SetDoMainMenu(false);
    // Outside the hall the bank and the game manager may not be there yet, and the confirm sound
    // below needs both.
    if (!m_inFoyer) {
        Audio::LoadBank("SFX.bnk");
        GameManager::EnsureExistence();
    }
    Audio::Post("Play_UI_menu_confirm_01", Game().gameObject());
    if (SDKEntry::HasService()) {
        SDKEntry::AutoLogin({}, {});  // the title does the rest, once he comes there
        // Awaited before the save is looked up, so that the check below sees the state this
        // leaves.
        co_await LoginGameSaves::SettleRunSoon();
    }
    Ref<MidGameSaveData> save;
    // Either a failed check or no save leads to a new run; otherwise the saved one is continued a
    // frame later.
    if (!GameManager::VerifyAndLoadMidgameSave(save) || !save) {
        co_await BeginRun();
        co_return;
    }
    co_await NextFrame();
    UILoginOfflineContinueStrategySingleStory::TryContinue();
}

Routine FinalIntroSequenceManager::BeginRun() {
    constexpr int kFramesUntilDeparture = 3;
    // May be null outside the hall, which is why it is tested again at the end.
    Ref<Foyer> hall = Foyer::Instance();
    GameObject* original = OrvikResources::Load(CharacterSelectController::GetCharacterPathFromQuickStart());
    GameManager::SetPlayerPrefabForNewGame(original);
    if (Game().GlobalInjectionData) Game().GlobalInjectionData->PreprocessRun(false);
    co_await NextFrame();
    GameStatsManager::Instance()->BeginNewSession(original->GetComponent<PlayerController>());
    GameObject* object = GameObject::Instantiate(original, Vector3());
    // The prefab is registered only until the player exists, so it does not carry over into a
    // later game.
    GameManager::SetPlayerPrefabForNewGame(nullptr);
    object->SetActive(true);
    auto* player = object->GetComponent<PlayerController>();
    // The first player has index 0, set before the game manager takes him as primary.
    player->PlayerIDX = 0;
    Game().SetPrimaryPlayer(player);
    if (!m_inFoyer) Game().FlushAudio();
    Game().FlushMusicAudio();
    // Set before the delayed load below, which goes to the next level.
    Game().SetNextLevelIndex(1);
    Game().IsSelectingCharacter = false;
    Game().SetIsFoyer(false);
    // From now on WhenCreated and TriggerSequence return at once, so a later visit to the hall
    // does not play the intro again.
    Foyer::DoIntroSequence = false;
    Game().DelayedLoadNextLevel(0.5f);
    // The load is due in half a second. Three frames take about 0.05 seconds at 60 per second, so
    // the hall is normally told of the departure before it goes.
    for (int i = 0; i < kFramesUntilDeparture; ++i) co_await NextFrame();
    if (hall) hall->OnDepartedFoyer();
}
