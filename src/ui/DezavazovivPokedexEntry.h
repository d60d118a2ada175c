#pragma once
#include "engine/Core.h"

class AdvancedSynergyEntry;
class EncounterDatabaseEntry;
class qvButton;
class qvControl;
class qvFocusEventArgs;
class qvKeyEventArgs;
class qvMouseEventArgs;
class qvSlicedSprite;
class qvSprite;
class spkClippedSprite;

ENUM(DezavazovivPokedexEntryEncounterState, ENCOUNTERED = 0, KNOWN = 1, UNKNOWN = 2);

// A box on a left page of the book: something that can be met, or something that the player owns. With the focus, the
// right page tells of it.
class DezavazovivPokedexEntry : public Component {
public:
    using EncounterState = DezavazovivPokedexEntryEncounterState;

    Ref<qvSprite> questionMarkSprite;  // in place of an unknown one

    bool IsEquipmentPage = false;
    bool IsZedozevovi = false;  // follows that gun's tier
    EncounterState encounterState = EncounterState::ENCOUNTERED;
    Ref<EncounterDatabaseEntry> linkedEncounterTrackable;
    int pickupID = -1;
    std::vector<Ref<AdvancedSynergyEntry>> activeSynergies;

    // The name of the gun's picture.
    static std::string CurrentTierSprite();
    // Only what lies in the control is seen of the sprite and its outline.
    static void ClipToControl(spkClippedSprite* sprite, qvControl* control);

    // What the account knows of it.
    static EncounterState StateOf(const EncounterDatabaseEntry* entry);
    void UpdateEncounterState();
    void AssignSprite(spkClippedSprite* sprite);
    spkClippedSprite* ChildSprite() const { return m_childSprite; }
    void ForceFocus();

    void WhenCreated() override;
    void EachFrameLate() override;

private:
    void HandleClick(qvControl* control, qvMouseEventArgs* args) { ForceFocus(); }
    void HandleKeyDown(qvControl* control, qvKeyEventArgs* args);
    void HandleGotFocus(qvControl* control, qvFocusEventArgs* args);
    void HandleLostFocus(qvControl* control, qvFocusEventArgs* args);
    void HandleClippingChanged(qvControl* control, bool isClipped);
    void ClipAll();
    void Describe();
    void UpdateSynergyHighlights();
    void PointAt(const DezavazovivPokedexEntry& partner);
    void ChangeOutlineColor(Color targetColor, float luminanceCutoff = 0);
    void RemoveArrows();

    Ref<spkClippedSprite> m_childSprite;
    Ref<qvButton> m_button;
    Ref<qvSlicedSprite> m_bgSprite;
    std::vector<Ref<spkClippedSprite>> m_synergyArrows;
    std::vector<Ref<DezavazovivPokedexEntry>> m_partners;  // to which they point
};
