/*
 * Places the health bars and labels of the match, slides them in and out, and runs the list of
 * lessons. Each slide moves one hide amount between 0 (in place) and 1 (off the screen), and
 * UpdateUI turns these amounts into positions. InputWasPressed moves a lesson from Shown to
 * Completed, and UpdateTutorial reads that progress, redraws the list and ends it after the super
 * punch. StartTutorial has to run before both, because it resets the progress they share.
 */
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "engine/math/Mathf.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSprite.h"
#include "input/AimDevice.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "input/UIControllerButtonHelper.h"
#include "modes/PunchoutController.h"
#include "modes/PunchoutPlayerController.h"
#include "modes/PunchoutPlayerControllerStates.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"
#include "text/StringTableManager.h"
#include "view/Pixelator.h"

// --- Layout ---

static float ScreenScale() { return Pixelator::Instance() ? Pixelator::Instance()->ScaleTileScale : 1; }

// Safe to repeat: positions are worked out afresh from the hide amounts and the screen scale,
// never from the last position. Without a panel nothing is laid out.
void PunchoutController::UpdateUI() {
    if (!UiPanel) return;
    const float k = ScreenScale();
    std::string controls = ControlsLabel->ForceGetLocalizedValue("#MAINMENU_CONTROLS");
    // Only the English text in capitals is softened; other languages keep their own form.
    if (controls == "CONTROLS") controls = "Controls";
    ControlsLabel->SetText(controls + " (" + StringTableManager::EvaluateReplacementToken("%CONTROL_PAUSE") + ")");
    for (qvControl* part : std::initializer_list<qvControl*>{PlayerHealthBarBase.Get(), RatHealthBarBase.Get(),
                                                             ControlsLabel.Get(), TutorialLabel.Get()})
        part->transform()->SetLocalScale({k, k, 1});

    // At 0 the bar sits 8 scaled units below the top edge, at 1 just above it. With k = 2 and a
    // height of 20 that is y = -16 when shown and 2 * 28 - 16 = 40, the scaled height, when
    // hidden.
    const float barY = HideUiAmount * k * (PlayerHealthBarBase->Height() + 8) - 8 * k;
    PlayerHealthBarBase->SetPosition({4 * k, barY, 0});
    RatHealthBarBase->SetPosition({UiPanel->Width() - RatHealthBarBase->Width() - 4 * k, barY, 0});

    // Heights count down from the top edge, so taking off the panel's height brings the label to
    // the bottom.
    const float controlsY = 4 * k + ControlsLabel->Height() - UiPanel->Height();
    ControlsLabel->SetPosition({UiPanel->Width() - k * ControlsLabel->Width() - 4 * k,
                                controlsY - HideControlsUiAmount * k * (k * ControlsLabel->Height() + 8), 0});
    // At 1 the 4 * k margins cancel and x is -k * width, so the label ends exactly at the left
    // edge.
    TutorialLabel->SetPosition({4 * k - HideTutorialUiAmount * k * (TutorialLabel->Width() + 4),
                                4 * k + TutorialLabel->Height() - UiPanel->Height(), 0});
}

// The start value is shown at once and held for a second before the move, so the whole slide takes
// seconds + 1. The member pointer lets one routine serve all three hide amounts.
Routine PunchoutController::Slide(float PunchoutController::* amount, float from, float to, float seconds) {
    this->*amount = from;
    UpdateUI();
    co_await Seconds(1);
    co_await Over(seconds, [&](float part) {
        this->*amount = Mathf::Lerp(from, to, part);
        UpdateUI();
        if (UiManager) UiManager->Invalidate();
    });
}

Routine PunchoutController::FadeInHealthBars() { co_await Slide(&PunchoutController::HideUiAmount, 1, 0, 0.2f); }

Routine PunchoutController::FadeOutControls() {
    // Both flags hold through the second of waiting as well as the slide, and drop only once the
    // label is away.
    m_isFadingControlsUi = true;
    OverrideControlsButton = true;
    co_await Slide(&PunchoutController::HideControlsUiAmount, 0, 1, 0.2f);
    OverrideControlsButton = false;
    m_isFadingControlsUi = false;
}

// The rat waits for the first blow.
Routine PunchoutController::FadeOutTutorial() {
    // The finished lessons give way to this hint, which stays until the intro is over and then for
    // the second that Slide waits.
    if (TutorialLabel) TutorialLabel->SetText(TutorialLabel->ForceGetLocalizedValue("#PUNCHOUT_FIRST_BLOW"));
    while (IsIntro()) co_await NextFrame();
    co_await Slide(&PunchoutController::HideTutorialUiAmount, 0, 1, 0.5f);
}

// --- Tutorial ---

// Until the first match has ended.
bool PunchoutController::ShouldDoTutorial() {
    return !GameStatsManager::Instance()->GetFlag(TombrelFlags::ITEMSPECIFIC_BOXING_GLOVE);
}

void PunchoutController::StartTutorial() {
    InTutorial = ShouldDoTutorial();
    HideTutorialUiAmount = InTutorial ? 0 : 1;
    // TutorialControls is static, so progress from an earlier match would still be there without
    // this reset.
    TutorialControls = {TutorialControlState::Shown};
    OverrideControlsButton = true;
    m_tutorialSuperReady = false;
    TutorialUiUpdateTimer = 0;
}

// Only the lesson now shown can be completed, which keeps the order fixed: while lesson 0 is
// shown, pressing the action of lesson 3 changes nothing; pressing that of lesson 0 completes it
// and shows lesson 1.
void PunchoutController::InputWasPressed(Action action) {
    const size_t index = static_cast<size_t>(action);
    if (TutorialControls[index] != TutorialControlState::Shown) return;
    TutorialControls[index] = TutorialControlState::Completed;
    if (index + 1 < TutorialControls.size()) TutorialControls[index + 1] = TutorialControlState::Shown;
    // A timer at 0 falls below it on the next UpdateTutorial with time passing, so the change
    // shows without waiting out the half second.
    TutorialUiUpdateTimer = 0;
}

void PunchoutController::UpdateTutorial() {
    constexpr float kUpdateTime = 0.5f;
    const auto isCompleted = [](Action action) {
        return TutorialControls[static_cast<size_t>(action)] == TutorialControlState::Completed;
    };
    TutorialUiUpdateTimer -= OrvikTime::DeltaTime();
    // The text is also rebuilt every half second without progress, so a change of device or
    // binding reaches the label.
    if (TutorialUiUpdateTimer < 0) {
        UpdateTutorialText();
        TutorialUiUpdateTimer = kUpdateTime;
    }
    // The super punch costs stars, so one is given as its lesson comes up. The flag keeps this to
    // a single star, as the condition stays true on later frames.
    if (isCompleted(Action::PunchRight) && !m_tutorialSuperReady) {
        m_tutorialSuperReady = true;
        Player->AddStar();
        TutorialUiUpdateTimer = 0;
    }
    // A completed lesson means only that the button was pressed. The boxer must also have left his
    // state, so the punch plays out before the lessons end.
    if (!m_tutorialSuperReady || !isCompleted(Action::Super) || Player->State()) return;
    InTutorial = false;
    StartRoutine(FadeOutTutorial());
}

void PunchoutController::UpdateTutorialText() {
    using enum TombrelActionsTombrelActionType;
    // The order has to match the values of Action, because both index TutorialControls.
    static constexpr std::pair<const char*, TombrelActionsTombrelActionType> kLessons[] = {
        {"#OPTIONS_PUNCHOUT_DODGELEFT", PunchoutDodgeLeft}, {"#OPTIONS_PUNCHOUT_DODGERIGHT", PunchoutDodgeRight},
        {"#OPTIONS_PUNCHOUT_BLOCK", PunchoutBlock},         {"#OPTIONS_PUNCHOUT_DUCK", PunchoutDuck},
        {"#OPTIONS_PUNCHOUT_PUNCHLEFT", PunchoutPunchLeft}, {"#OPTIONS_PUNCHOUT_PUNCHRIGHT", PunchoutPunchRight},
        {"#OPTIONS_PUNCHOUT_SUPER", PunchoutSuper}};
    if (!TutorialLabel) return;
    std::string text;
    for (size_t i = 0; i < std::size(kLessons); ++i)
        if (TutorialControls[i] != TutorialControlState::Hidden)
            text += (i > 0 ? "\n" : "") + LessonLine(kLessons[i].first, kLessons[i].second,
                                                     TutorialControls[i] == TutorialControlState::Shown);
    TutorialLabel->SetText(text);
}

std::string PunchoutController::LessonLine(const char* command, TombrelActionsTombrelActionType action, bool isNext) {
    std::string name = TutorialLabel->ForceGetLocalizedValue(command);
    // The options say first that it is about boxing.
    for (std::string_view colon : {": ", "："})
        if (const size_t at = name.find(colon); at != std::string::npos) name = name.substr(at + colon.size());
    name += " (" + GetTutorialText(action) + ")";
    return isNext ? name : "[color green]" + name + "[/color]";
}

// Without a pad this is the plain binding text. With one, it is the button of the first device
// binding that names a control, or Start if there is none.
std::string PunchoutController::GetTutorialText(TombrelActionsTombrelActionType action) {
    OrvikInput* input = OrvikInput::PrimaryPlayerInstance();
    if (!input || !AimDevice::IsPad(*input)) return StringTableManager::GetBindingText(action);
    const auto symbology = OrvikInput::PlayerOneCurrentSymbology();
    for (const BindingSource& binding : input->ActiveActions()->GetActionFromType(action)->Bindings())
        if (binding.type == BindingSourceType::DeviceBindingSource && binding.control != InputControlType::None)
            return UIControllerButtonHelper::GetUnifiedControllerButtonTag(binding.control, symbology);
    return UIControllerButtonHelper::GetUnifiedControllerButtonTag(InputControlType::Start, symbology);
}
