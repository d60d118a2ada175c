#pragma once
#include "engine/Core.h"

class EncounterDatabaseEntry;
class qvLabel;
class spkSprite;

// The card that announces something newly met, over the open book.
class AppearedInTheTombrelController : public Component {
public:
    std::vector<Ref<qvLabel>> itemNameLabels;
    Ref<spkSprite> itemSprite;

    void Appear(EncounterDatabaseEntry* newPickup);
    void ShwoopOpen();
    // Then the card is gone.
    void ShwoopClosed();

    void EachFrame() override;

private:
    void ShowIcon();
    void ShowName();
    void ReportUnlock() const;
    Routine HandleShwoop(bool reverse);

    Ref<EncounterDatabaseEntry> m_curTrackable;
    bool m_isScalingDown = false;
};
