#pragma once
#include "engine/Core.h"

class EncounterDatabaseEntry;
class JournalEntry;
class qvControl;
class qvLabel;
class qvSprite;
class spkBaseSprite;

// Shows an item that the player has met, another one each time; the box grows with its description.
class LoadingScreenController : public Component {
public:
    Ref<qvSprite> ItemDescriptionBox;
    Ref<qvLabel> ItemNameLabel;
    Ref<qvLabel> ItemDescriptionLabel;
    Ref<spkBaseSprite> ItemSprite;

    void ChangeToNewItem(const spkBaseSprite* sourceSprite, JournalEntry* entry);

    void WhenEnabled() override;
    void WhenStarted() override;

private:
    std::vector<EncounterDatabaseEntry*> KnownItems() const;
    void ShowKnownItem();
    void OnDescriptionLabelSizeChanged(qvControl* control, Vector2 value);

    bool m_isReady = false;
    static inline size_t s_shown = 0;
};
