/*
 * Declares a row of blank icons whose list follows the number given to UpdateBlanks, and which
 * starts with an empty list again after a level has been loaded.
 */
#pragma once
#include "core/ILevelLoadedListener.h"
#include "engine/Core.h"

class qvPanel;
class qvSprite;

// The row of a player's blanks.
class GameUIBlankController : public Component, public ILevelLoadedListener {
public:
    Ref<qvSprite> blankSpritePrefab;
    std::vector<Ref<qvSprite>> extantBlanks;
    bool IsRightAligned = false;

    qvPanel* Panel() const { return m_panel; }
    void UpdateBlanks(int numBlanks);
    qvSprite* AddBlank();
    void RemoveBlank();
    void UpdateScale();
    void OrvikOnLevelWasLoaded() override { extantBlanks.clear(); }

    void WhenCreated() override;

private:
    Ref<qvPanel> m_panel;
};
