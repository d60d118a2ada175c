/*
 * Tries the buttons of the title one after another, and stops at the first after which the title
 * no longer answers as it should. Try runs once a frame through a timetable for the current entry
 * of kButtons: it clicks the button, lets a random moment happen, taps to get back out, and calls
 * Check. What Check finds goes into m_fault, and from then on Try returns false. After the last
 * entry Try clicks "Single" and has nothing more to do.
 */
#include "playtest/PlaytestTitle.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Widget.h"
#include "playtest/PlaytestMoments.h"
#include "playtest/PlaytestPad.h"

// Buttons that lead somewhere else and back.
static constexpr const char* kButtons[] = {"Options", "Language", "Quit", "Privacy"};

static const UIWindowBase* Title() { return GameEntry::UI()->GetUIWindow(UIWindowId::ModeSelect); }

bool PlaytestTitle::IsShown() { return GameEntry::UI() && GameEntry::UI()->IsUIWindowOpened(UIWindowId::ModeSelect); }

static Button* FindButton(const char* name) {
    for (Button* button : Title()->gameObject()->GetComponentsInChildren<Button>())
        if (button->Name() == name) return button;
    return nullptr;
}

bool PlaytestTitle::Try(PlaytestPad& pad) {
    // For one button: the click at frame 60, the moment at 120, Action2 at 250, 300 and so on up
    // to 600, the check at 700.
    constexpr int kOpen = 60, kHappens = 120, kLeaves = 200, kPace = 50, kEnd = 700;
    if (!m_fault.empty() || m_thing == std::size(kButtons)) return false;
    ++m_frame;
    if (m_frame == kOpen) {
        if (Button* button = FindButton(kButtons[m_thing])) button->Click();
    } else if (m_frame == kHappens) {
        const std::span<const PlaytestMoment> moments = PlaytestMoment::Anywhere();
        const PlaytestMoment& moment = moments[m_random.Next(0, static_cast<int>(moments.size()))];
        m_moment = moment.name;
        moment.happen(pad);
    } else if (m_frame > kLeaves && m_frame < kEnd - kPace && m_frame % kPace == 0) {
        pad.Tap(InputControlType::Action2);
    } else if (m_frame == kEnd) {
        // Has to come before m_thing moves on, since the fault names the button just tried.
        Check();
        m_frame = 0;
        Button* alone = FindButton("Single");
        if (++m_thing == std::size(kButtons) && alone) alone->Click();  // and on to the game
    }
    return m_fault.empty();
}

void PlaytestTitle::Check() {
    constexpr int kFewest = 4;
    int answering = 0;
    std::string silent;
    for (const Button* button : Title()->gameObject()->GetComponentsInChildren<Button>()) {
        const auto* rect = button->GetComponent<LayoutRect>();
        const std::optional<Rect> area = rect ? rect->ScreenArea() : std::nullopt;
        const Widget* topmost = area ? Canvas::WidgetAt(area->Center()) : nullptr;
        // An interactable button still counts as silent when something else covers its center. Its
        // own label on top is a child of it, so that is fine.
        if (button->IsInteractable() && topmost && topmost->transform()->IsChildOf(button->transform()))
            ++answering;
        else
            silent += " " + button->Name();
    }
    if (answering < kFewest || !silent.empty())
        m_fault = Format("in the title {0} buttons answer after '{1}' when {2}, but not{3}", answering,
                         kButtons[m_thing], m_moment, silent.empty() ? " the others" : silent);
}
