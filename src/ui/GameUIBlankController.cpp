/*
 * Keeps a row of blank icons as long as the number it is given. UpdateBlanks adds or removes one
 * icon at a time until the list has that length, and a right-aligned row moves its remaining icons
 * at each step.
 */
#include "ui/GameUIBlankController.h"

#include "guikit/qvPanel.h"
#include "guikit/qvSprite.h"
#include "run/GameManager.h"
#include "ui/GameUIRoot.h"
#include "ui/HudRow.h"

CLASS(GameUIBlankController, Component, blankSpritePrefab, IsRightAligned);

void GameUIBlankController::WhenCreated() {
    m_panel = GetComponent<qvPanel>();
    m_panel->SetIsInteractive(false);
}

void GameUIBlankController::UpdateBlanks(int numBlanks) {
    constexpr float kSettlingTime = 0.01f;
    // Calls during loading and just after it are dropped, so the row changes only with a later
    // call.
    if (GameManager::Instance()->IsLoadingLevel() || Time::TimeSinceLevelLoad() < kSettlingTime) return;
    numBlanks = std::max(numBlanks, 0);
    while (static_cast<int>(extantBlanks.size()) < numBlanks) AddBlank();
    while (static_cast<int>(extantBlanks.size()) > numBlanks) RemoveBlank();
}

qvSprite* GameUIBlankController::AddBlank() {
    float step = extantBlanks.empty() ? 0 : extantBlanks[0]->Width() + HudRow::Pixel();
    qvSprite* blank =
        HudRow::Add(m_panel, blankSpritePrefab, IsRightAligned, step * static_cast<float>(extantBlanks.size()));
    // The older blanks move before the new one joins the list, so that it keeps its own place.
    if (IsRightAligned) HudRow::Shift(extantBlanks, -(blank->Width() + HudRow::Pixel()));
    extantBlanks.push_back(blank);
    GameUIRoot::Instance()->AddControlToMotionGroups(
        blank, IsRightAligned ? DungeonDataDirection::EAST : DungeonDataDirection::WEST);
    return blank;
}

void GameUIBlankController::RemoveBlank() {
    if (extantBlanks.empty()) return;
    // The step is measured first, since the list may be empty after the removal.
    float step = extantBlanks[0]->Width() + HudRow::Pixel();
    HudRow::Remove(extantBlanks);
    if (IsRightAligned) HudRow::Shift(extantBlanks, step);
}

void GameUIBlankController::UpdateScale() {
    for (qvSprite* blank : extantBlanks)
        if (blank) HudRow::FitSize(blank);
}
