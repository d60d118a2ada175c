/*
 * Keeps the options rows for full screen, resolution, scaling and visual preset in step with
 * GameOptions and the display. Choices go from m_selectedIndex into the options or the window,
 * while FollowDisplay polls the other way and moves the index when something else has changed the
 * setting. The index is also a position in lists that are built alongside it, so lists and index
 * must be renewed together. Resolution lists are not stored but built again at each use, which is
 * why the index is clamped before it is used on one.
 */
#include "core/OrvikMathCollege.h"
#include "engine/gfx/Display.h"
#include "engine/platform/Screen.h"
#include "guikit/qvLabel.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/WindowOptions.h"
#include "ui/menus/OrvikOptionsMenuItem.h"
#include "ui/menus/OrvikOptionsMenuItemOrvikOptionsOptionType.h"

using enum OrvikOptionsMenuItemOrvikOptionsOptionType;
using enum GameOptionsPreferredScalingMode;
using Fullscreen = GameOptions::PreferredFullscreenMode;
using VisualPreset = GameOptions::VisualPresetMode;

static Resolution PictureSize() {
    return {Display::Width(), Display::Height(), Screen::CurrentResolution().refreshRate};
}

// The refresh rate is left out, so two entries that differ only in it count as one size.
static bool IsSameSize(const Resolution& a, const Resolution& b) { return a.width == b.width && a.height == b.height; }

// --- The preset ---

void OrvikOptionsMenuItem::InitializeVisualPreset() {
    // The preset is worked out from the settings rather than read: index 0 needs the recommended
    // size, the recommended scaling and full screen all at once, and one mismatch gives 1. The
    // index is cast straight to VisualPresetMode, and FollowDisplay casts it back, so the order of
    // the labels and the enum values must agree.
    GameOptions& options = *GameManager::Options();
    const bool isRecommended = IsSameSize(PictureSize(), options.GetRecommendedResolution()) &&
                               options.GetRecommendedScalingMode() == options.CurrentPreferredScalingMode() &&
                               options.m_preferredFullscreenMode == Fullscreen::FULLSCREEN;
    m_selectedIndex = isRecommended ? 0 : 1;
    options.SetCurrentVisualPreset(static_cast<VisualPreset>(m_selectedIndex));
    UpdateSelectedLabelText();
}

// Rows follow what others change.
void OrvikOptionsMenuItem::FollowDisplay() {
    if (optionType == RESOLUTION) {
        const int mode = static_cast<int>(GameManager::Options()->m_preferredFullscreenMode);
        // std::exchange stores the new mode and hands back the old one, so the list is renewed
        // once per change and not on each frame. The -1 that m_listedMode starts with makes the
        // first frame count as a change.
        if (std::exchange(m_listedMode, mode) != mode) DetermineAvailableOptions();
    }
    if (optionType != FULLSCREEN && optionType != SCALING_MODE && optionType != VISUAL_PRESET) return;
    GameOptions& options = *GameManager::Options();
    if (labelControl && labelControl->IsVisible()) {
        // While the recommended preset holds, a visible row puts its setting back to what is
        // recommended. A choice by the player therefore lasts only if the preset leaves
        // RECOMMENDED, as TakeScalingMode sees to.
        if (options.m_visualPresetMode == VisualPreset::RECOMMENDED) {
            if (optionType == FULLSCREEN) WindowOptions::FollowWindow();
            if (optionType == SCALING_MODE &&
                options.CurrentPreferredScalingMode() != options.GetRecommendedScalingMode())
                options.m_preferredScalingMode = options.GetRecommendedScalingMode();
        }
        const int index = options.m_preferredFullscreenMode == Fullscreen::FULLSCREEN ? 0 : 1;
        if (optionType == FULLSCREEN && std::exchange(m_selectedIndex, index) != index) DetermineAvailableOptions();
    }
    // Done for hidden rows too, unlike the steps above.
    if (optionType == SCALING_MODE) FollowScalingMode();
    const int preset = static_cast<int>(options.m_visualPresetMode);
    if (optionType == VISUAL_PRESET && std::exchange(m_selectedIndex, preset) != preset) UpdateSelectedLabelText();
}

// --- How pixels are enlarged ---

void OrvikOptionsMenuItem::ListScalingModes() {
    // m_scalingModes and labelOptions run in parallel: the same index must mean the same mode in
    // both.
    m_scalingModes = {UNIFORM_SCALING};
    labelOptions = {"#OPTIONS_UNIFORMSCALING"};
    RelocalizeOptions();
    m_selectedIndex = 0;
}

void OrvikOptionsMenuItem::RelocalizeOptions() {
    // The keys are overwritten in place by their texts, so the lists have to hold fresh keys when
    // this runs.
    if (!m_isLocalized || optionType != SCALING_MODE) return;
    for (auto* texts : {&labelOptions, &infoOptions})
        for (std::string& text : *texts) text = m_self->ForceGetLocalizedValue(text);
}

int OrvikOptionsMenuItem::GetScalingIndex(GameOptionsPreferredScalingMode mode) const {
    auto found = std::ranges::find(m_scalingModes, mode);
    // -1 tells callers that the mode is not on offer.
    return found == m_scalingModes.end() ? -1 : static_cast<int>(found - m_scalingModes.begin());
}

void OrvikOptionsMenuItem::TakeScalingMode() {
    // A negative index becomes a huge size_t, so the one comparison below rejects it as well as
    // one past the end.
    const auto index = static_cast<size_t>(m_selectedIndex);
    if (index >= m_scalingModes.size()) return;
    GameOptions& options = *GameManager::Options();
    // Without CUSTOM, FollowDisplay would put the recommended mode back while the row is visible.
    options.SetCurrentVisualPreset(VisualPreset::CUSTOM);
    const GameOptionsPreferredScalingMode mode = m_scalingModes[index];
    options.m_preferredScalingMode = mode == PIXEL_PERFECT ? FORCE_PIXEL_PERFECT : mode;
}

void OrvikOptionsMenuItem::FollowScalingMode() {
    const int count = static_cast<int>(m_scalingModes.size());
    if (count == 0) return;
    const GameOptionsPreferredScalingMode current = GameManager::Options()->CurrentPreferredScalingMode();
    if (m_selectedIndex < 0 || m_selectedIndex >= count) {
        // An index outside the list is repaired first. Later finds overwrite earlier ones, so the
        // current mode wins over PIXEL_PERFECT, and that over FORCE_PIXEL_PERFECT; if none is
        // listed, 0 stays.
        m_selectedIndex = 0;
        for (auto mode : {FORCE_PIXEL_PERFECT, PIXEL_PERFECT, current})
            if (int index = GetScalingIndex(mode); index >= 0) m_selectedIndex = index;
    }
    // The one mode on offer stands for all that enlarge evenly.
    const int index = GetScalingIndex(current);
    if (m_scalingModes[m_selectedIndex] == current || index < 0) return;
    m_selectedIndex = index;
    UpdateSelectedLabelText();
}

// --- The resolution ---

// Without doubles, the narrower first.
static void AddResolutionInOrder(std::vector<Resolution>& list, Resolution added) {
    // Finds the first entry that is not smaller, by width and then height. With 800 x 600 and 1280
    // x 720 listed, 1280 x 600 goes between them, while 1280 x 720 finds its equal and is dropped.
    auto at = std::ranges::find_if(list, [added](const Resolution& other) {
        return other.width > added.width || (other.width == added.width && other.height >= added.height);
    });
    if (at == list.end() || !IsSameSize(*at, added)) list.insert(at, added);
}

std::vector<Resolution> OrvikOptionsMenuItem::GetAvailableResolutions() {
    constexpr int kWidth = 480, kHeight = 270;  // of the game's picture
    const Fullscreen mode = GameManager::Options()->m_preferredFullscreenMode;
    const Resolution screen = Screen::CurrentResolution();
    // Outside windowed mode the screen's own size is the only choice.
    if (mode != Fullscreen::WINDOWED) return {screen};

    std::vector<Resolution> list;
    for (const Resolution& offered : Screen::Resolutions())
        AddResolutionInOrder(list, {offered.width, offered.height, screen.refreshRate});
    // The screen and the present picture are added even if the platform doesn't offer them, so the
    // list is never empty and the size in use can be found in it.
    AddResolutionInOrder(list, screen);
    AddResolutionInOrder(list, PictureSize());
    // A copy, since the insertions below may move the list's storage. For 1920 x 1080 the loop
    // offers multiples 1 to 4, the last already listed; for 1366 x 768 it stops after 960 x 540,
    // as 810 is too high.
    const Resolution largest = list.back();
    for (int k = 1; kHeight * k <= largest.height && kWidth * k <= largest.width; ++k)
        AddResolutionInOrder(list, {kWidth * k, kHeight * k, screen.refreshRate});
    return list;
}

void OrvikOptionsMenuItem::ListResolutions() {
    const std::vector<Resolution> list = GetAvailableResolutions();
    labelOptions.clear();
    for (const Resolution& size : list) labelOptions.push_back(Format("{0} x {1}", size.width, size.height));
    auto current = std::ranges::find_if(list, [](const Resolution& size) { return IsSameSize(size, PictureSize()); });
    // Outside windowed mode the picture may differ from the single entry, and 0 then selects that
    // entry.
    m_selectedIndex = current == list.end() ? 0 : static_cast<int>(current - list.begin());
}

void OrvikOptionsMenuItem::DoChangeResolution() {
    const std::vector<Resolution> list = GetAvailableResolutions();
    // The list may have become shorter since the labels were made. It has at least one entry, so
    // the upper bound is never negative.
    m_selectedIndex = std::clamp(m_selectedIndex, 0, static_cast<int>(list.size()) - 1);
    const Resolution& chosen = list[m_selectedIndex];
    if (!IsSameSize(chosen, PictureSize())) WindowOptions::SetSize(chosen.width, chosen.height);
}

void OrvikOptionsMenuItem::HandleResolutionChanged(qvControl*, Vector3, Vector3) {
    if (optionType != RESOLUTION && optionType != SCALING_MODE) return;
    // TakeScalingMode reads the index and the list of modes, so it comes after they are renewed.
    // Through it, a change of size also sets the preset to CUSTOM.
    DetermineAvailableOptions();
    if (optionType == SCALING_MODE) TakeScalingMode();
}

// --- The line below the value ---

// Whether the game's picture fits in a whole number of times.
static bool IsEvenlyScaled(const Resolution& size) {
    // The tighter side decides: 1920 x 1200 gives 4 and about 4.44, so 4, which is whole. 1366 x
    // 768 gives about 2.84 and fails.
    const float scale = std::min(static_cast<float>(size.width) / 480, static_cast<float>(size.height) / 270);
    return scale == std::floor(scale);
}

void OrvikOptionsMenuItem::UpdateInfoControl() {
    if (!infoControl) return;
    auto show = [this](const char* key, bool isGood) {
        infoControl->SetColor(isGood ? Color::Green() : Color::Red());
        infoControl->ModifyLocalizedText(infoControl->ForceGetLocalizedValue(key));
    };
    if (optionType == SCALING_MODE) {
        const GameOptionsPreferredScalingMode mode = GameManager::Options()->CurrentPreferredScalingMode();
        const bool isEven = IsEvenlyScaled(PictureSize());
        if (mode == PIXEL_PERFECT)
            show("#OPTIONS_PIXELPERFECT_INFO", true);
        else if (mode == UNIFORM_SCALING || mode == UNIFORM_SCALING_FAST)
            show(isEven ? "#OPTIONS_UNIFORMSCALING_INFOGOOD" : "#OPTIONS_UNIFORMSCALING_INFOBAD", isEven);
        else
            show("#OPTIONS_FORCEPIXELPERFECT_INFO", true);
    } else if (optionType == RESOLUTION) {
        const std::vector<Resolution> list = GetAvailableResolutions();
        m_selectedIndex = std::clamp(m_selectedIndex, 0, static_cast<int>(list.size()) - 1);
        const Resolution chosen = list[m_selectedIndex];
        // Dividing by the common divisor gives the shape: 1920 x 1080 by 120 is 16 to 9, the best,
        // and 1920 x 1200 by 240 is 8 to 5, merely good. An uneven size is bad whatever its shape.
        const int divisor = OrvikMathCollege::GreatestCommonDivisor(chosen.width, chosen.height);
        const bool isEven = IsEvenlyScaled(chosen);
        const bool isWide = chosen.width / divisor == 16 && chosen.height / divisor == 9;
        if (!isEven)
            show("#OPTIONS_RESOLUTION_BAD", false);
        else
            show(isWide ? "#OPTIONS_RESOLUTION_BEST" : "#OPTIONS_RESOLUTION_GOOD", true);
    }
    UpdateInfoControlHeight();
}

// Some languages need two lines.
void OrvikOptionsMenuItem::UpdateInfoControlHeight() {
    if (!infoControl) return;
    // Measured once, before any line is added, so that later heights start from the authored ones.
    if (m_panelStartHeight < 0) m_panelStartHeight = m_self->Height();
    if (m_additionalStartHeight < 0) m_additionalStartHeight = infoControl->Height();
    if (optionType != RESOLUTION && optionType != SCALING_MODE) return;
    using enum StringTableManagerTombrelSupportedLanguages;
    constexpr float kLine = 30;
    const auto language = GameManager::Options()->m_currentLanguage;
    const bool isTall = language == KOREAN || language == CHINESE || language == RUSSIAN;
    // The position is moved relative to where it is, so it may change only when the flag flips;
    // repeated calls would push the text further each time. Heights are set from the measured
    // start: 80 becomes 110, and 80 again after a switch back.
    if (std::exchange(m_infoControlHeightModified, isTall) != isTall) {
        m_self->SetHeight(m_panelStartHeight + (isTall ? kLine : 0));
        infoControl->SetHeight(m_additionalStartHeight + (isTall ? kLine : 0));
        infoControl->SetRelativePosition(infoControl->RelativePosition() + Vector3(0, isTall ? kLine : -kLine, 0));
    }
    // Needed even if the height stays, as UpdateInfoControl may just have set another text.
    infoControl->PerformLayout();
}
