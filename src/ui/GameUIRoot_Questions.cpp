/*
 * Asks the player questions and keeps the answer for whoever asked. DoAreYouSure fills one shared
 * panel, and AskWhich turns the same panel into a choice of two with a way back. The quick restart
 * builds its own panel from a prefab and also takes the price. Both kinds end in Answer, which
 * sets m_hasSelectedAreYouSureOption and m_AreYouSureSelection, so the asker waits for the first
 * and then reads the second. Each question clears the first flag when it opens.
 */
#include "engine/math/Mathf.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/SaveManager.h"
#include "run/TrackedStats.h"
#include "text/StringTableManager.h"
#include "ui/GameUIRoot.h"
#include "ui/UIKeyControls.h"
#include "ui/menus/MenuPages.h"

// --- Yes or no ---

static std::string NameOfSaveSlot() {
    using enum SaveManagerSaveSlot;
    // Every slot but B, C and D, slot A included, falls to the default.
    switch (SaveManager::CurrentSaveSlot) {
        case B: return "#OPTIONS_SAVESLOTB";
        case C: return "#OPTIONS_SAVESLOTC";
        case D: return "#OPTIONS_SAVESLOTD";
        default: return "#OPTIONS_SAVESLOTA";
    }
}

// Grows width and height alike and leaves depth at 1, so the question keeps its proportions.
static void FitFingers(qvControl& question) {
    const float growth = MenuPages::GrowthOf(question);
    question.transform()->SetLocalScale({growth, growth, 1});
}

// Returns at once; the answer arrives later through the flags. An empty secondaryKey hides the
// second label, and focusYes picks the button that has focus first.
void GameUIRoot::DoAreYouSure(const std::string& questionKey, bool focusYes, const std::string& secondaryKey) {
    constexpr std::string_view kSlot = "%CURRENTSLOT";
    // Cleared before the panel shows, or the asker could take the last question's answer for this
    // one.
    m_hasSelectedAreYouSureOption = m_isOtherOneChosen = false;
    AreYouSurePanel->SetIsVisible(true);
    // The callback shares the buttons' way of closing, so the click handlers come off there too.
    // Closing alone records no answer.
    qvGUIManager::PushModal(AreYouSurePanel, {}, [this] { CloseAreYouSure(); });
    (focusYes ? m_yesButton : m_noButton)->Focus();
    for (qvLabel* label : {m_questionLabel.Get(), m_secondaryLabel.Get()}) ToggleBG(label);
    m_questionLabel->SetIsLocalized(true);
    m_questionLabel->SetText(questionKey);

    m_secondaryLabel->SetIsVisible(!secondaryKey.empty());
    if (!secondaryKey.empty()) {
        m_secondaryLabel->SetIsLocalized(true);
        std::string text = m_secondaryLabel->getLocalizedValue(secondaryKey);
        // The placeholder can be replaced only after the sentence is looked up, because it stands
        // in the translation, not in the key. On slot B, the first %CURRENTSLOT becomes the
        // translated #OPTIONS_SAVESLOTB; a second one would stay.
        if (size_t at = text.find(kSlot); at != std::string::npos)
            text.replace(at, kSlot.size(), m_secondaryLabel->getLocalizedValue(NameOfSaveSlot()));
        m_secondaryLabel->ModifyLocalizedText(StringTableManager::PostprocessString(text));
    }
    m_yesButton->SetText("#YES");
    m_noButton->SetText("#NO");
    // Has to come after the secondary text is set, since the rows are placed by its measured
    // height.
    PlaceAnswers(false);
    // CloseAreYouSure removes these three again, so one opening must be matched by one closing, or
    // a click would be handled twice.
    m_yesButton->Click.Add<&GameUIRoot::SelectedAreYouSureYes>(this);
    m_otherButton->Click.Add<&GameUIRoot::SelectedOther>(this);
    m_noButton->Click.Add<&GameUIRoot::SelectedAreYouSureNo>(this);
}

// Builds on the plain question and then relabels it, with focus on the way back. The two names are
// finished texts, while #T_RETURN is a key. Either name counts as yes; m_isOtherOneChosen tells
// which of them it was.
void GameUIRoot::AskWhich(const std::string& questionKey, const std::string& secondaryKey, const std::string& one,
                          const std::string& other) {
    DoAreYouSure(questionKey, false, secondaryKey);
    m_yesButton->ModifyLocalizedText(one);
    m_otherButton->ModifyLocalizedText(other);
    m_noButton->SetText("#T_RETURN");
    PlaceAnswers(true);
}

// Below the text, however many lines it takes. The way back from two answers has a row of its own.
void GameUIRoot::PlaceAnswers(bool isWhich) {
    // With one line of 42 the buttons stand at 174 and the panel is 174 + 96 = 270 high. A text
    // 126 high adds 84, so the buttons move to 258; with two answers the way back goes to 258 + 75
    // = 333 and the height becomes 429.
    constexpr float kLine = 42, kTop = 174, kRow = 75, kBelow = 96, kLeft = 42, kMiddle = 240, kRight = 438;
    constexpr float kLetters = 3, kLettersOfNames = 2.2f;
    // A hidden label counts as one line, and a shorter text never pulls the buttons up.
    const float lines = m_secondaryLabel->GetIsVisibleRaw() ? m_secondaryLabel->MeasureText().y : kLine;
    const float top = kTop + std::max(lines - kLine, 0.0f), lastRow = isWhich ? top + kRow : top;
    m_yesButton->SetRelativePosition({kLeft, top, 0});
    m_otherButton->SetRelativePosition({kRight, top, 0});
    m_noButton->SetRelativePosition({isWhich ? kMiddle : kRight, lastRow, 0});
    m_otherButton->SetIsVisible(isWhich);
    for (qvButton* button : {m_yesButton.Get(), m_otherButton.Get()})
        button->SetTextScale(isWhich ? kLettersOfNames : kLetters);
    AreYouSurePanel->SetHeight(lastRow + kBelow);
    AreYouSurePanel->Find<qvControl>("AreYouSurePanelBGSlicedSprite")->SetHeight(lastRow + kBelow);
    FitFingers(*AreYouSurePanel);
}

void GameUIRoot::SelectedAreYouSureYes(qvControl* control, qvMouseEventArgs* mouseEvent) {
    mouseEvent->Use();
    SelectAreYouSureOption(true);
}

// The flag is set before the shared yes path runs, so it is in place by the time the answer can be
// read.
void GameUIRoot::SelectedOther(qvControl* control, qvMouseEventArgs* mouseEvent) {
    m_isOtherOneChosen = true;
    SelectedAreYouSureYes(control, mouseEvent);
}

void GameUIRoot::SelectedAreYouSureNo(qvControl* control, qvMouseEventArgs* mouseEvent) {
    mouseEvent->Use();
    SelectAreYouSureOption(false);
}

void GameUIRoot::SelectAreYouSureOption(bool isSure) {
    Answer(isSure);
    CloseAreYouSure();
}

// Also runs when nothing was chosen, so it leaves the answer flags alone.
void GameUIRoot::CloseAreYouSure() {
    m_yesButton->Click.Remove<&GameUIRoot::SelectedAreYouSureYes>(this);
    m_otherButton->Click.Remove<&GameUIRoot::SelectedOther>(this);
    m_noButton->Click.Remove<&GameUIRoot::SelectedAreYouSureNo>(this);
    // The answer may have left the game behind.
    if (qvGUIManager::ModalStackContainsControl(AreYouSurePanel))
        qvGUIManager::PopModalToControl(AreYouSurePanel, true);
    AreYouSurePanel->SetIsVisible(false);
}

bool GameUIRoot::IsAskingAreYouSure() const { return qvGUIManager::ModalStackContainsControl(AreYouSurePanel); }

void GameUIRoot::Answer(bool isYes) {
    m_hasSelectedAreYouSureOption = true;
    m_AreYouSureSelection = isYes;
}

// Controls other than labels are passed over. The labels are reused, so English has to take away
// the padding another language may have left.
void GameUIRoot::ToggleBG(qvControl* rawTarget) {
    auto* label = As<qvLabel>(rawTarget);
    if (!label) return;
    const bool isEnglish =
        StringTableManager::CurrentLanguage() == StringTableManager::TombrelSupportedLanguages::ENGLISH;
    label->SetBackgroundSprite(isEnglish ? "" : "chamber_flash_small_001");
    label->SetPadding(isEnglish ? qvRectOffset() : qvRectOffset{.left = 6, .right = 6});
    if (!isEnglish) label->SetBackgroundColor(Color::Black());
}

void GameUIRoot::DisplayUndiePanel() {
    constexpr int kBeforeAll = 1500;
    undiePanel->SetActive(true);
    auto* panel = undiePanel->GetComponent<qvPanel>();
    panel->SetZOrder(kBeforeAll);
    qvGUIManager::PushModal(panel);
}

// --- The quick restart ---

void GameUIRoot::CheckKeepModifiersQuickRestart(int requiredCredits) {
    m_hasSelectedAreYouSureOption = false;
    KeepMetasIsVisible = true;
    qvControl* panel = Manager()->AddPrefab(OrvikResources::Load("QuickRestartDetailsPanel"));
    panel->BringToFront();
    FitFingers(*panel);
    qvGUIManager::PushModal(panel);
    auto* ground = panel->Find<qvControl>("AreYouSurePanelBGSlicedSprite");
    // The outer panel is laid out before the background inside it.
    panel->PerformLayout();
    ground->PerformLayout();

    auto *yes = panel->Find<qvButton>("YesButton"), *no = panel->Find<qvButton>("NoButton");
    // A button reading "Yes" with a price of 10 becomes "Yes (10", then the currency icon and the
    // closing bracket.
    yes->ModifyLocalizedText(Format("{0} ({1}[sprite \"hbux_text_icon\"])", yes->Text(), requiredCredits));
    // Having exactly the price is enough.
    const bool canPay = GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::META_CURRENCY) >=
                        static_cast<float>(requiredCredits);
    if (!canPay) {
        yes->Disable();
        // Otherwise the up key would still lead from No to the disabled Yes.
        if (auto* keys = no->GetComponent<UIKeyControls>()) keys->up = nullptr;
    }
    (canPay ? yes : no)->Focus();
    auto* question = panel->Find<qvLabel>("TopLabel");
    question->SetIsLocalized(true);
    question->SetText("#QUICKRESTARTDETAIL");

    // The click handlers receive no price or panel, so both are kept for AnswerQuickRestart.
    m_restartQuestion = panel;
    m_restartPrice = requiredCredits;
    yes->Click.Add<&GameUIRoot::KeepModifiers>(this);
    no->Click.Add<&GameUIRoot::DropModifiers>(this);
    StartRoutine(DelayedCenterControl(ground));
}

void GameUIRoot::KeepModifiers(qvControl* control, qvMouseEventArgs* mouseEvent) {
    mouseEvent->Use();
    AnswerQuickRestart(true);
}
void GameUIRoot::DropModifiers(qvControl* control, qvMouseEventArgs* mouseEvent) {
    mouseEvent->Use();
    AnswerQuickRestart(false);
}

// The first answer wins, so a second click can't take the price twice.
void GameUIRoot::AnswerQuickRestart(bool keepsModifiers) {
    if (m_hasSelectedAreYouSureOption) return;
    if (keepsModifiers) {
        GameStatsManager& stats = *GameStatsManager::Instance();
        // Worked out before the stat is cleared, as clearing loses the old balance: 25 with a
        // price of 10 is written back as 15.
        const float left = stats.GetPlayerStatValue(TrackedStats::META_CURRENCY) - static_cast<float>(m_restartPrice);
        stats.ClearStatValueGlobal(TrackedStats::META_CURRENCY);
        stats.SetStat(TrackedStats::META_CURRENCY, left);
    }
    Answer(keepsModifiers);
    // Takes the topmost modal, so this panel has to be the one on top.
    qvGUIManager::PopModal();
    m_restartQuestion->SetIsVisible(false);
    KeepMetasIsVisible = false;
}

// Waits a frame before centring. The panel may be gone by then, hence the Ref and the check after
// the wait.
Routine GameUIRoot::DelayedCenterControl(Ref<qvControl> panel) {
    co_await NextFrame();
    if (!panel) co_return;
    panel->SetAnchor(qvAnchorStyle::CenterHorizontal | qvAnchorStyle::CenterVertical);
    panel->PerformLayout();
}
