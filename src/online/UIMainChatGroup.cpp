/*
 * Shows the team's chat in the main window and lets the player write into it. Each frame it moves
 * new messages from the chat service into its own list, lays itself out again if something its
 * size depends on has changed, fades by the time since the last activity, and follows the screen
 * keyboard. Messages come first, so that layout and alpha already reckon with them. A typed line
 * is sent only when the keyboard ends as done; an interruption keeps it for the next time.
 */
#include "online/UIMainChatGroup.h"

#include "app/ClickCallback.h"
#include "app/GameEntry.h"
#include "app/UIExtension.h"
#include "engine/math/Mathf.h"
#include "engine/platform/ScreenKeyboard.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/LayoutRect.h"
#include "input/AimDevice.h"
#include "input/Fingers.h"
#include "online/ChatMessgeService.h"
#include "online/SDKEntry.h"
#include "online/TeamService.h"
#include "online/UIMainWindow.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

CLASS(UIMainChatTextCellView, ScrollCell, m_Text);
CLASS(UIMainChatGroup, UIElementBase, uiMainWindow, m_Scroller, m_CellPrefab, m_ClickCallback, closeBtn, canvasGroup,
      input, inputText);

static constexpr size_t kMostLines = 100;
static constexpr float kMaxTime = 10;  // in seconds, until it pales

static bool HasPartner() { return TeamService::Instnace()->GetCurTeamPlayerCount() > 1; }
static std::string Hint() {
    if (!HasPartner()) return "";
    return UIExtension::TextOf(UIMainChatGroup::HearsKey() ? "#T_CHAT_HINT_KEY" : "#T_CHAT_HINT");
}

bool UIMainChatGroup::HearsKey() {
    const PlayerController* hero = OwnPlayer();
    // The hero is tested before he is asked, as there may be none yet.
    return HasPartner() && !AimDevice::UsesFingers() && hero && hero->AcceptingAnyInput() &&
           Overlays::Hears(OverlayPlace::Game);
}

// On floors the mouse's button fires, whatever it points at.
static bool IsShot() { return !AimDevice::UsesFingers() && !GameManager::Instance()->IsFoyer(); }

void UIMainChatTextCellView::SetData(const std::string& content) { m_Text->SetText(content); }

void UIMainChatGroup::OnAwake() {
    m_Scroller->SetDelegate(this);
    // Taken before anything is scaled: SizeTexts works from these two values, and its results
    // would drift if they were read again later.
    m_usualFont = static_cast<float>(inputText->fontSize);
    m_usualLine = input->Height();
    closeBtn->OnClick.Add<&UIMainChatGroup::CloseBtn_OnClick>(this);
    // A press wakes the paled chat even where the mouse fires. Only the click begins a line, and
    // only if it is no shot.
    m_ClickCallback->PointDownCallback = [this] { timer = 0; };
    m_ClickCallback->PointClickCallback = [this] {
        if (!IsShot()) ClickBtn_OnClick();
    };
}

// What was read long ago doesn't come back in a fight: on phones it would lie over the boss's name and health.
void UIMainChatGroup::WhenEnabled() {
    const PlayerController* player = OwnPlayer();
    // With a timer of 12 the chat stays pale in a fight and starts again at 0 outside one. A new
    // message still wakes it through the call below.
    const bool isRead = timer > kMaxTime && player && player->IsInCombat();
    if (!isRead) timer = 0;
    AddAllChatMessageToShow();
}

void UIMainChatGroup::Show() {
    UIElementBase::Show();
    // Being shown on request overrides what WhenEnabled may have kept, so the chat is readable
    // even in a fight.
    timer = 0;
}

// In a fight, what was read long ago would only lie over the bullets.
static float PaleAlpha() {
    const PlayerController* player = OwnPlayer();
    return player && player->IsInCombat() ? 0 : 0.2f;
}

void UIMainChatGroup::EachFrame() {
    AddAllChatMessageToShow();
    ShowPaper();
    if (uiMainWindow->IsSeen()) timer += Time::DeltaTime();  // else its last line would be old before anybody read it
    // Blank wins over the timer. Otherwise a timer of 4 gives an alpha of 1, and one of 11 gives
    // 0.2, or 0 in a fight.
    const bool isBlank = ShowChatDataList.empty() && !HasPartner() && !touchScreenKeyboard;
    canvasGroup->SetAlpha(isBlank ? 0 : timer > kMaxTime ? PaleAlpha() : 1.0f);
    if (m_hidden > 0) LetLastPass();
    WatchKeyboard();
}

// --- The lines ---

void UIMainChatGroup::AddAllChatMessageToShow() {
    ChatMessgeService* chat = ChatMessgeService::Instnace();
    const int count = chat->GetChatMessageCount();
    // Has to leave before the timer is reset below, or the chat would never pale.
    if (count == 0) return;
    for (int i = 0; i < count; ++i) ShowChatDataList.push_back(chat->GetChatMessge(i)->content);
    // Goes on counting when the list is full: a message arriving at 100 lines leaves the size at
    // 100, and only this number tells ShowPaper that the content is new.
    m_said += static_cast<size_t>(count);
    // The max keeps the unsigned subtraction from wrapping: 98 lines give 100 - 100 = 0, and 103
    // give 3, which are erased from the front, where the oldest are.
    const size_t tooMany = std::max(ShowChatDataList.size(), kMostLines) - kMostLines;
    ShowChatDataList.erase(ShowChatDataList.begin(), ShowChatDataList.begin() + static_cast<ptrdiff_t>(tooMany));
    // Without this the next frame would add the same messages again.
    chat->ClearAllMessge();
    m_Scroller->ReloadData(1);
    timer = 0;
}

void UIMainChatGroup::ShowPaper() {
    const float readable = InHand::InUnitsOf(*GetComponent<LayoutRect>(), static_cast<float>(InHand::SmallestFont()));
    // Rounded up because SizeTexts cuts the font size to an int: 17.2 would become 17 and be too
    // small, while 18 stays 18.
    const Paper paper = {std::max(m_usualFont, std::ceil(readable)),
                         ShowChatDataList.size(),
                         m_said,
                         touchScreenKeyboard != nullptr,
                         closeBtn->GetComponent<LayoutRect>()->Width(),
                         FindLift()};
    if (paper != m_shown) Arrange(paper);
}

// On tablets the ring of the left stick begins below it, and must not touch it.
float UIMainChatGroup::FindLift() const {
    constexpr float kGap = 8;
    const LayoutRect* home = GetComponent<LayoutRect>()->ParentRect();
    const std::optional<Rect> area = home->ScreenArea();
    if (!area) return 0;
    float top = area->y;
    for (const Rect& ring : ThumbRoom::Controls()) {
        // Counts only controls that begin left of the area's right edge and have their centre
        // below its bottom. With the bottom at 200 and a ring up to 230, top becomes 238 and the
        // lift 38 before conversion. The highest ring decides.
        const bool isBelow = ring.x < area->XMax() && ring.Center().y < area->y;
        if (isBelow) top = std::max(top, ring.YMax() + kGap);
    }
    return std::ceil(InHand::InUnitsOf(*home, top - area->y));
}

// As long as there is nothing to read it covers no more than the line in which players write.
void UIMainChatGroup::Arrange(const Paper& paper) {
    constexpr float kMargin = 5, kGap = 3, kLeft = 12, kRight = 14, kWide = 1.6f;
    constexpr int kLastLines = 2, kLines = 3;
    // Stored before the early return below, so that an empty chat isn't arranged anew each frame.
    m_shown = paper;
    // Only the branch for the last message sets it again; a value left over would keep LetLastPass
    // scrolling the full list.
    m_hidden = 0;
    // Comes first, because the line height read below and the measured cells depend on the new
    // font size.
    SizeTexts(paper.fontSize);
    const bool hasLines = paper.lines > 0, isLarge = paper.fontSize > m_usualFont;
    const bool showsLast = hasLines && isLarge && !paper.isWriting;
    m_Scroller->gameObject()->SetActive(hasLines);
    closeBtn->gameObject()->SetActive(hasLines);
    input->gameObject()->SetActive(!showsLast);

    auto *rect = GetComponent<LayoutRect>(), *list = m_Scroller->GetComponent<LayoutRect>();
    const Vector2 usual = rect->ParentRect()->Size(), before = list->Size();
    const float line = input->Height(), width = usual.x * (isLarge ? kWide : 1);
    const auto place = [&](float height) {
        // Anchors are fractions of the parent: a lift of 20 and a height of 100 in a parent 400
        // high give 0.05 and 0.3.
        rect->SetAnchors({0, paper.lift / usual.y}, {width / usual.x, (paper.lift + height) / usual.y});
    };
    if (!hasLines) return place(line);

    // Set before any cell is measured, since Fill takes the cell's width, and so its line breaks,
    // from the list.
    list->SetWidth(width - kLeft - paper.button - kRight);
    // In the usual size the list gets what the parent leaves: 400 high with a line of 30 gives 33
    // below, 362 shown and a height of 400 again. Large texts get room for three lines.
    float below = line + kGap, shown = isLarge ? line * kLines : usual.y - below - kMargin;
    float height = below + shown + kMargin;
    if (showsLast) {
        const float last = GetCellViewSize(m_Scroller, static_cast<int>(paper.lines) - 1);
        // With a line of 40 and a button of 50, a message 200 high gives a height of 80 + 10 = 90,
        // of which all is shown and 110 stays hidden. One 40 high gives 60, hides nothing and is
        // centred with 10 below.
        height = std::max(std::min(last, line * kLastLines), paper.button) + kMargin * 2;
        shown = std::min(last, height);
        m_hidden = last - shown;
        below = (height - shown) / 2;
    }
    place(height);
    // The second offset counts from the upper edge: 33 + 362 - 400 = -5, which is the margin.
    list->SetOffsets({kLeft, below}, {-paper.button - kRight, below + shown - height});
    // Cell heights depend on the list's width, so they are measured again when its size has
    // changed.
    if (list->Size() != before) m_Scroller->ReloadData(1);
}

void UIMainChatGroup::LetLastPass() const {
    constexpr float kBegin = 3, kEnd = 9;  // in seconds
    const float end = m_Scroller->ContentSize().y - m_Scroller->GetComponent<LayoutRect>()->Height();
    // With 110 hidden, the list stands 110 before its end until second 3, 55 before it at second
    // 6, and at the end from second 9, one second before the chat pales.
    m_Scroller->SetOffset({0, end - m_hidden * (1 - Mathf::InverseLerp(kBegin, kEnd, timer))});
}

void UIMainChatGroup::SizeTexts(float fontSize) {
    // Scales from the usual values and not the current ones: a line of 30 for font 20 becomes 45
    // for font 30, however often this runs.
    input->SetHeight(m_usualLine * fontSize / m_usualFont);
    inputText->SetFontSize(static_cast<int>(fontSize));
}

void UIMainChatGroup::Fill(UIMainChatTextCellView& cell, int dataIndex) {
    constexpr float kMargin = 4;
    cell.GetComponent<LayoutRect>()->SetWidth(m_Scroller->GetComponent<LayoutRect>()->Width() - kMargin);
    cell.m_Text->SetFontSize(inputText->fontSize);
    cell.SetData(ShowChatDataList[static_cast<size_t>(dataIndex)]);
}

float UIMainChatGroup::GetCellViewSize(ScrollList*, int dataIndex) {
    // The prefab serves as the ruler. It is filled just as a shown cell is, so that measured and
    // shown heights agree, and it keeps the text measured last.
    Fill(*m_CellPrefab, dataIndex);
    return std::max(input->Height(), m_CellPrefab->m_Text->PreferredHeight());
}

ScrollCell* UIMainChatGroup::GetCellView(ScrollList* list, int dataIndex, int) {
    UIMainChatTextCellView* view = list->TakeCell(m_CellPrefab.Get());
    view->gameObject()->SetActive(true);
    // A taken cell's earlier text, width and font size aren't relied on; all are set here.
    Fill(*view, dataIndex);
    return view;
}

void UIMainChatGroup::CloseBtn_OnClick() {
    uiMainWindow->ToogleChatBtn(true);
    Hide();
}

// --- A new one ---

void UIMainChatGroup::ClickBtn_OnClick() {
    if (!SDKEntry::HasService()) return UIExtension::OpenFlyTextWindow(GameEntry::UI(), SDKEntry::NoServiceText());
    // An open keyboard hands its text to the new one; otherwise the line kept by PutOff is used.
    // The exchange empties m_begun, so the line doesn't turn up again after it was sent.
    const std::string begun = touchScreenKeyboard ? touchScreenKeyboard->Text() : std::exchange(m_begun, "");
    touchScreenKeyboard = ScreenKeyboard::Open(begun, input->ScreenArea(), ScreenKeyboardLayout::Default, true);
    m_writing.Open(this, OverlayPlace::Speech, {.heroes = true, .thumbs = OverlayThumbs::Free}, [this] { PutOff(); });
}

// Of what is longer than the line, its end.
void UIMainChatGroup::ShowWriting(const std::string& text) {
    inputText->SetText(text);
    const bool isLonger = inputText->PreferredWidth() > inputText->LocalRect().width;
    inputText->SetAlignment(isLonger ? Alignment::MiddleRight : Alignment::MiddleLeft);
}

void UIMainChatGroup::WatchKeyboard() {
    if (!touchScreenKeyboard) return ShowWriting(Hint());
    // Text and status are read now, because DropKeyboard lets go of the keyboard before they are
    // used.
    const std::string written = touchScreenKeyboard->Text();
    const ScreenKeyboardStatus status = touchScreenKeyboard->Status();
    // Writing counts as activity, so the chat doesn't pale under an open keyboard.
    timer = 0;
    if (status == ScreenKeyboardStatus::Visible) return ShowWriting(touchScreenKeyboard->ShownText());
    DropKeyboard();
    // Any other ending discards the text.
    if (status == ScreenKeyboardStatus::Done) DealInput(written);
}

void UIMainChatGroup::WhenFocused(bool isFocused) {
    // Acts when the focus comes back, not when it goes.
    if (isFocused) PutOff();
}

void UIMainChatGroup::DropKeyboard() {
    // Also called with nothing open, as by WhenDisabled.
    if (!touchScreenKeyboard) return;
    if (touchScreenKeyboard->Status() == ScreenKeyboardStatus::Visible) touchScreenKeyboard->Close();
    // Cleared before m_writing closes: should that lead back into PutOff, it finds no keyboard and
    // leaves m_begun alone.
    touchScreenKeyboard = nullptr;
    m_writing.Close();
}

// A fight needs his hands, or he was in another program. He can go on with the line afterwards.
void UIMainChatGroup::PutOff() {
    // Read before the keyboard is dropped. Without one m_begun stays as it is, so a second call
    // doesn't lose the kept line.
    if (touchScreenKeyboard) m_begun = touchScreenKeyboard->Text();
    DropKeyboard();
}

void UIMainChatGroup::DealInput(const std::string& content) {
    // Ending an empty line just closes the keyboard and sends nothing.
    if (!content.empty()) TeamService::Instnace()->BroadcastMyMessageToTeam(content);
}
