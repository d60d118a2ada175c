/*
 * Slides groups of the HUD on and off the screen. AddControlToMotionGroups wraps each control in a
 * panel that covers its whole way, and the control then moves between two ends inside it.
 * RecalculateTargetPositions stores these ends, and PlaceOnWay blends between them, so the ends
 * must be stored before a slide. The core groups move together when the reasons in CoreUIHidden
 * turn them on or off, while non-core and locked groups are left out and move by their own calls.
 */
#include "core/Over.h"
#include "engine/math/Mathf.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvPanel.h"
#include "net/GameNetPortal.h"
#include "run/GameManager.h"
#include "ui/GameUIReloadBarController.h"
#include "ui/GameUIRoot.h"

using enum DungeonDataDirection;

namespace {
constexpr float kSlideTime = 0.25f;
constexpr float kBeyondScreen = 210;  // how far off the screen a group hides
constexpr float kCoopShift = 160;     // in a session over the network other things stand at the left edge

bool IsPartOfName(const qvControl* control, std::string_view part) {
    return control->Name().find(part) != std::string::npos;
}

// For these two the hiding place has the smaller coordinate, so the panel begins there and the
// visible place is at its far end.
bool LeavesToStart(DungeonDataDirection dir) { return dir == NORTH || dir == WEST; }
bool CanSlide(DungeonDataDirection dir) { return dir == NORTH || dir == EAST || dir == SOUTH || dir == WEST; }

// Where a control that isn't in its panel yet leaves the screen to.
Vector2 OffScreen(Vector2 place, Vector2 size, Vector2 screen, DungeonDataDirection dir) {
    switch (dir) {
        case NORTH: return {place.x, -size.y - kBeyondScreen};
        case EAST: return {size.x + screen.x + kBeyondScreen, place.y};
        case SOUTH: return {place.x, size.y + screen.y + kBeyondScreen};
        case WEST: return {-size.x - kBeyondScreen, place.y};
        default: return place;
    }
}

Vector3 InteriorPosition(qvControl* control, DungeonDataDirection dir) {
    const auto* panel = As<qvPanel>(control->Parent());
    // A control outside a panel, or without one of the four directions, has no way to go and keeps
    // its place.
    if (!panel || !CanSlide(dir)) return control->RelativePosition();
    // The room is how far the control can travel in its panel. NORTH and WEST show it at the far
    // end of that, EAST and SOUTH at the origin.
    Vector2 room = panel->size - control->size;
    if (dir == NORTH) return {0, room.y, 0};
    return dir == WEST ? Vector3(room.x, 0, 0) : Vector3();
}

Vector3 ExteriorPosition(qvControl* control, DungeonDataDirection dir) {
    const auto* panel = As<qvPanel>(control->Parent());
    if (!panel || !CanSlide(dir)) return control->RelativePosition();
    Vector2 room = panel->size - control->size;
    if (dir == EAST) return {room.x, 0, 0};
    if (dir == SOUTH) return {0, room.y, 0};
    // For a counter leaving WEST this takes back the 160 that its panel was moved right, so it
    // still hides the full 210 beyond the edge.
    bool isShifted = dir == WEST && GameNetPortal::IsMultiplayerMode() && !IsPartOfName(control, "MetaCurrencyPanel");
    return isShifted ? Vector3(-kCoopShift, 0, 0) : Vector3();
}

bool IsCounter(const qvControl* control) {
    return IsPartOfName(control, "CoinPanel") || IsPartOfName(control, "KeyPanel");
}

// The colors are set outright: controls of a shown group become white and those of a hidden one
// dark grey, whatever they had before.
void Tint(qvControl* group, bool isShown) {
    Color32 color = isShown ? Color::White() : Color(0.3f, 0.3f, 0.3f);
    for (qvControl* control : group->gameObject()->GetComponentsInChildren<qvControl>()) control->SetColor(color);
}

// Gives the part on the screen for PlaceOnWay. After 0.0625 of the 0.25 seconds a group coming in
// is at about 0.16 and one going out at 0.84. The clamp holds the end if a frame overshoots.
float Eased(float elapsed, bool isShown) {
    float part = Mathf::SmoothStep(0, 1, Mathf::Clamp01(elapsed / kSlideTime));
    return isShown ? part : 1 - part;
}

bool Contains(const std::vector<Ref<qvControl>>& controls, const qvControl* control) {
    return std::ranges::find(controls, control) != controls.end();
}
}  // namespace

// --- Who slides ---

std::optional<size_t> GameUIRoot::IndexOfGroup(const qvControl* control) const {
    // A Ref in the list may have become empty and would match a null control, so null is turned
    // away below.
    auto found = std::ranges::find(motionGroups, control);
    if (!control || found == motionGroups.end()) return {};
    return found - motionGroups.begin();
}

qvPanel* GameUIRoot::AddControlToMotionGroups(qvControl* control, DungeonDataDirection dir, bool nonCore) {
    qvAnchorStyle anchor = control->Anchor();
    // The anchor is off while the control changes its parent and place, and goes back on at the
    // end, for the panel as well.
    control->SetAnchor(qvAnchorStyle::None);
    if (!IndexOfGroup(control)) {
        // The two lists run in parallel: entry i of one belongs to entry i of the other, so they
        // grow and shrink together.
        motionGroups.push_back(control);
        motionDirections.push_back(dir);
    }
    if (nonCore && !Contains(m_nonCoreGroups, control)) m_nonCoreGroups.push_back(control);

    Vector2 place = control->RelativePosition(), size = control->size;
    // A control of 100 by 50 at (20, 10) leaving NORTH has its hiding place at (20, -260). Its
    // visible place grows by the size to (120, 60), so the panel starts at (20, -260) and measures
    // 100 by 320. The room is then 270, and -260 + 270 gives the old y of 10.
    Vector2 away = OffScreen(place, size, Manager()->GetScreenSize(), dir);
    if (!CanSlide(dir))
        place = away = {};
    else
        (LeavesToStart(dir) ? place : away) += size;
    Vector2 start = Vector2::Min(place, away), end = Vector2::Max(place, away);

    // The panel goes under the control's old parent, so the place measured above still holds in
    // the same coordinates.
    IQVControlHost* host = control->Parent() ? static_cast<IQVControlHost*>(control->Parent()) : Manager();
    auto* panel = host->AddControl<qvPanel>();
    panel->gameObject()->SetName(control->Name() + " Way");
    panel->SetPivot(control->pivot);
    panel->SetSize(end - start);
    if (IsCounter(control)) start.x += GameNetPortal::IsMultiplayerMode() ? kCoopShift : 9;
    panel->SetRelativePosition(start);
    panel->SetAnchor(anchor);
    panel->SetIsInteractive(false);

    // The control must be in the panel before InteriorPosition is asked, because that reads the
    // size of the parent.
    panel->AddControl(control);
    if (CanSlide(dir)) control->SetRelativePosition(InteriorPosition(control, dir));
    control->SetAnchor(anchor);
    // A non-core group just gets its ends stored and waits for its own calls. A core group added
    // while the HUD is hidden goes off the screen at once.
    if (Contains(m_nonCoreGroups, control))
        RecalculateTargetPositions();
    else if (!IsCoreUIVisible())
        TransitionTargetMotionGroup(control, false, false, true);  // as the others
    return panel;
}

void GameUIRoot::RemoveControlFromMotionGroups(qvControl* control) {
    std::optional<size_t> index = IndexOfGroup(control);
    if (!index) return;
    motionGroups.erase(motionGroups.begin() + static_cast<int>(*index));
    motionDirections.erase(motionDirections.begin() + static_cast<int>(*index));
    qvControl* panel = control->Parent();
    if (!panel) return;
    qvControl* above = panel->Parent();
    // The control moves up to the panel's own parent first, or it would be destroyed along with
    // the panel.
    panel->RemoveControl(control);
    if (above)
        above->AddControl(control);
    else
        Manager()->AddControl(control);
    panel->gameObject()->Destroy();
}

void GameUIRoot::UpdateControlMotionGroup(qvControl* control) {
    std::optional<size_t> index = IndexOfGroup(control);
    if (!index || !IsAlive(control)) return;
    // Removing the control erases its direction, so it is read before that.
    DungeonDataDirection dir = motionDirections[*index];
    RemoveControlFromMotionGroups(control);
    // The control is still listed as non-core if it was before, so the flag needn't be passed
    // again.
    AddControlToMotionGroups(control, dir);
    control->Enable();
}

qvPanel* GameUIRoot::GetMotionGroupParent(qvControl* control) {
    return IndexOfGroup(control) ? As<qvPanel>(control->Parent()) : nullptr;
}

void GameUIRoot::RecalculateTargetPositions() {
    m_interiorPositions.Clear();
    m_exteriorPositions.Clear();
    for (size_t i = 0; i < motionGroups.size(); ++i) {
        qvControl* group = motionGroups[i];
        if (!group) continue;
        m_interiorPositions[group] = InteriorPosition(group, motionDirections[i]);
        m_exteriorPositions[group] = ExteriorPosition(group, motionDirections[i]);
    }
}

// --- Sliding ---

void GameUIRoot::PlaceOnWay(qvControl* group, float partOnScreen) {
    // The part runs from 0 at the hiding place to 1 at the visible one: ends of 0 and 270 with 0.5
    // give 135. Groups without stored ends stay put.
    if (!IsAlive(group) || !m_interiorPositions.Contains(group)) return;
    Vector3 interior = m_interiorPositions[group], exterior = m_exteriorPositions[group];
    group->SetRelativePosition(exterior + (interior - exterior) * partOnScreen);
}

Routine GameUIRoot::SlideCoreGroups() {
    const bool isShown = IsCoreUIVisible();
    auto isMoved = [this](const qvControl* group) {
        return IsAlive(group) && !Contains(m_nonCoreGroups, group) && !Contains(m_lockedGroups, group);
    };
    for (const Ref<qvControl>& group : motionGroups)
        if (isMoved(group)) Tint(group, isShown);
    co_await Over(kSlideTime, InvariantTime, [&](float part, float elapsed) {
        // The visibility has turned around, and the slide started by that change moves the groups
        // from now on.
        if (IsCoreUIVisible() != isShown) return false;
        // Walking over a copy keeps the loop valid if groups are added or removed meanwhile.
        for (const Ref<qvControl>& group : std::vector(motionGroups))
            if (isMoved(group)) PlaceOnWay(group, Eased(elapsed, isShown));
        return true;
    });
}

void GameUIRoot::TransitionTargetMotionGroup(qvControl* motionGroup, bool targetVisibility, bool targetLockState,
                                             bool instant) {
    // The ends have to be stored first, as SlideGroup gives up on a group that has none.
    RecalculateTargetPositions();
    StartRoutine(SlideGroup(motionGroup, targetVisibility, targetLockState, instant));
}

Routine GameUIRoot::SlideGroup(Ref<qvControl> group, bool isShown, bool isLocked, bool instant) {
    if (!group || !m_interiorPositions.Contains(group)) co_return;
    Tint(group, isShown);
    // The lock is taken before the test below, so it holds even for a group that is already in
    // place.
    if (isLocked && !Contains(m_lockedGroups, group)) m_lockedGroups.push_back(group);
    Vector2 target = (isShown ? m_interiorPositions : m_exteriorPositions)[group];
    // Within 0.00001 of its target the group counts as arrived.
    if ((target - Vector2(group->RelativePosition())).SqrMagnitude() < 1e-10f) co_return;
    if (instant) PlaceOnWay(group, isShown ? 1 : 0);
    co_await Over(kSlideTime, InvariantTime, [&](float part, float elapsed) {
        if (instant) return false;
        PlaceOnWay(group, Eased(elapsed, isShown));
        return true;
    });
    // An old lock goes only after the slide, so SlideCoreGroups doesn't pull at the group on its
    // way.
    if (!isLocked) std::erase(m_lockedGroups, group);
}

// With reversed the group slides off the screen instead. Nothing is recalculated here; the slide
// uses the ends stored last.
void GameUIRoot::MoveNonCoreGroupOnscreen(qvControl* control, bool reversed) {
    if (Contains(m_nonCoreGroups, control)) StartRoutine(SlideNonCoreGroup(control, !reversed));
}

Routine GameUIRoot::SlideNonCoreGroup(Ref<qvControl> group, bool isShown) {
    co_await Over(kSlideTime, InvariantTime,
                  [&](float part, float elapsed) { PlaceOnWay(group, Eased(elapsed, isShown)); });
}

void GameUIRoot::MoveNonCoreGroupImmediately(qvControl* control, bool offScreen) {
    PlaceOnWay(control, offScreen ? 0 : 1);
}

// --- The core HUD ---

void GameUIRoot::HideCoreUI(const std::string& reason) {
    // Read before the reason is added, so that just the first reason starts a slide and later ones
    // add to the count.
    bool wasVisible = IsCoreUIVisible();
    CoreUIHidden.AddOverride(reason.empty() ? "generic" : reason);
    // The names go even if the HUD was hidden already, and their timers with them, so they don't
    // return with it.
    for (bool isPrimary : {true, false}) {
        ClearGunName(isPrimary);
        ClearItemName(isPrimary);
    }
    if (!wasVisible) return;
    RecalculateTargetPositions();
    StartRoutine(SlideCoreGroups());
    if (m_reloadBars.empty()) Log::Warning("m_extantReloadBars is null");
    for (GameUIReloadBarController* bar : m_reloadBars) bar->SetInvisibility(true, "CoreUI");
}

void GameUIRoot::ShowCoreUI(const std::string& reason) {
    bool wasVisible = IsCoreUIVisible();
    // The reason must match the one given to HideCoreUI; an empty one becomes the same word in
    // both.
    CoreUIHidden.RemoveOverride(reason.empty() ? "generic" : reason);
    using enum GameManagerLevelOverrideState;
    // The reason is gone in any case, but the slide waits for the last one: hidden by two, the HUD
    // returns with the second call. In END_TIMES and FOYER it doesn't slide in at all.
    if (LevelState() == END_TIMES || LevelState() == FOYER || wasVisible || !IsCoreUIVisible()) return;
    RecalculateTargetPositions();
    StartRoutine(SlideCoreGroups());
    for (GameUIReloadBarController* bar : m_reloadBars) bar->SetInvisibility(false, "CoreUI");
}
