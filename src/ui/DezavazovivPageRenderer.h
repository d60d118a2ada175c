#pragma once
#include "core/StringTableManagerTombrelSupportedLanguages.h"
#include "guikit/qvControl.h"

class AdvancedSynergyEntry;
class Camera;
class DezavazovivPokedexEntry;
class EncounterDatabaseEntry;
class EncounterTrackable;
class Gun;
class Material;
class MeshRenderer;
class PickupObject;
class PlayerController;
class PlayerItem;
class RenderTarget;
class qvButton;
class qvLabel;
class qvPanel;
class qvScrollPanel;
class qvSprite;
class spkBaseSprite;
class spkSprite;
class spkSpriteCollectionData;

// Odd ones are left pages.
ENUM(DezavazovivPageRendererPageType, NONE = 0, EQUIPMENT_LEFT = 1, EQUIPMENT_RIGHT = 2, GUNS_LEFT = 3, GUNS_RIGHT = 4,
     ITEMS_LEFT = 5, ITEMS_RIGHT = 6, ENEMIES_LEFT = 7, ENEMIES_RIGHT = 8, BOSSES_LEFT = 9, BOSSES_RIGHT = 10,
     DEATH_LEFT = 11, DEATH_RIGHT = 12);

// A page of the book. It is a scene of its own, whose picture is drawn onto the page. Left pages show boxes of what can
// be met or is owned; the right page beside one tells of the box that has the focus.
class DezavazovivPageRenderer : public Component {
public:
    using PageType = DezavazovivPageRendererPageType;

    PageType pageType = PageType::NONE;
    Ref<qvSprite> HeaderBGSprite;
    Ref<qvButton> discardButton;
    Ref<qvButton> wikiButton;
    // Of the long description, and of the header.
    Ref<qvFontBase> EnglishFont;
    Ref<qvFontBase> OtherLanguageFont;
    Ref<qvFontBase> BaseAlagardFont;
    Ref<qvFontBase> OtherAlagardFont;

    Ref<MeshRenderer> targetRenderer;  // the page in the book
    Ref<qvGUIManager> guiManager;
    int offsetIndex = -1;  // where its scene stands
    Ref<qvControl> PrimaryClipPanel;

    void Initialize(MeshRenderer* ts);
    void EnableRendering();
    void Disable(bool isPrecache = false);
    void Dispose();
    void DoRefreshData();
    void UpdateOnBecameActive();
    // How the edges bend: the heights of the top, left, bottom and right one.
    void SetMatrix(const std::array<Vector4, 4>& matrix);
    void SetPageShader(const char* name);
    void ForceUpdateLanguageFonts();

    // What had the focus last; players find their way back to it.
    IDezavazovivFocusable* LastFocusTarget() const { return m_lastFocusTarget; }
    void SetLastFocusTarget(IDezavazovivFocusable* value) { m_lastFocusTarget = value; }
    void ReturnFocusToBookmarks();
    // Keys lead from a box to what can be done with it, and back.
    void FocusButtons();
    bool HasFocusedButton() const;
    void ReturnFocusToBox();

    const std::vector<Ref<DezavazovivPokedexEntry>>& GetPokedexEntries() const { return m_pokedexEntries; }
    DezavazovivPokedexEntry* GetPokedexEntry(const EncounterTrackable* targetTrackable) const;

    // A sprite of the game, four GUI pixels for each of its own.
    template <class T>
    T* AddSpriteToPage(spkSpriteCollectionData* spriteCollection, int spriteID) {
        return static_cast<T*>(AddSpriteToPage(ClassInfoOf<T>, spriteCollection, spriteID));
    }

    // --- The data page ---

    void SetRightDataPageTexts(spkBaseSprite* sourceSprite, EncounterDatabaseEntry* linkedTrackable);
    void SetRightDataPageName(EncounterDatabaseEntry* linkedTrackable);
    void SetPageDataUnknown(DezavazovivPageRenderer* rightPage);
    void SetRightDataPageUnknown(bool impending);
    void SetFirstVisibleTexts();
    void ClearFirstTape();

    void WhenCreated() override;
    void WhenEnabled() override;
    void EachFrame() override;
    void EachFrameLate() override;
    void WhenDestroyed() override { Dispose(); }

private:
    // Boxes stand in lines, each in the middle of the panel. Sizes are world units.
    struct RectangleLineInfo {
        int numberOfElements = 0;
        float lineHeightUnits = 0;
        float initialXOffset = 0;
    };
    struct BoxLayout {
        Vector2 panelPadding, elementPadding;  // GUI pixels
        bool isEquipment = false;              // their boxes can't be seen
        std::vector<Ref<AdvancedSynergyEntry>> activeSynergies;
        float BoxMargin() const { return isEquipment ? 8 : 20; }
    };
    using Entries = std::vector<Ref<EncounterDatabaseEntry>>;

    bool IsLeftPage() const { return static_cast<int>(pageType) % 2 == 1; }
    bool IsDataPage() const { return !IsLeftPage() && pageType != PageType::NONE && pageType != PageType::DEATH_RIGHT; }
    bool IsCatalogueDataPage() const { return IsDataPage() && pageType != PageType::EQUIPMENT_RIGHT; }
    // The first one of a kind at or below a path from the page's body. Null when there is none.
    template <class T>
    T* FindInBody(std::string_view path) const {
        const GameObject* found = ObjectInBody(path);
        return found ? found->GetComponentInChildren<T>(true) : nullptr;
    }
    GameObject* ObjectInBody(std::string_view path) const;
    qvLabel* MainText() const;

    void RebuildRenderData();
    Routine DeactivateNextFrame();
    Routine BuildPage();
    void SetButtonTexts();
    spkBaseSprite* AddSpriteToPage(const ClassInfo& type, spkSpriteCollectionData* spriteCollection, int spriteID);

    // --- Contents ---

    // The one who has opened the book, and whose things it shows; while heroes are chosen, whoever is looked at.
    static PlayerController* Reader();
    static const PlayerController* ShownPlayer();
    void InitializeEquipmentPageLeft();
    bool UpdateEntries();
    void InitializeGunsPageLeft();
    void InitializeItemsPageLeft();
    void InternalInitializeEnemiesPage(bool isBosses);
    void InitializeDeathPageLeft();
    void InitializeDeathPageRight();
    void FillCatalogue(const Entries& entries);
    void FillEquipmentPanel(std::string_view panelName, const Entries& entries,
                            const std::vector<Ref<AdvancedSynergyEntry>>& activeSynergies);
    void ConstructRectanglePageLayout(qvPanel* sourcePanel, const Entries& entries, const BoxLayout& layout);
    std::vector<RectangleLineInfo> MeasureLines(const qvPanel* sourcePanel, const Entries& entries,
                                                const BoxLayout& layout) const;
    qvButton* AddBox(qvPanel* sourcePanel, EncounterDatabaseEntry* entry, const BoxLayout& layout, float lineHeight);
    void LinkLines(const std::vector<Ref<qvButton>>& line);
    Routine ShowUnknownNextFrame();
    std::vector<spkBaseSprite*> AddBelongings(const PlayerController& player, qvPanel* strip);
    // From so far down. Returns where they end.
    float BoxArrangeItems(qvPanel* sourcePanel, std::vector<spkBaseSprite*> icons, Vector2 panelPadding,
                          Vector2 elementPadding, float top) const;
    Routine HandleDeathItemsClipping(Ref<qvPanel> itemsPanel, std::vector<Ref<spkBaseSprite>> icons);

    // --- The data page ---

    void ShowName(const EncounterDatabaseEntry* linkedTrackable) const;
    void SetHeader(const std::string& name) const;
    void SetTape(std::string_view tape, const std::string& text) const;
    void PlaceBelowTapes() const;
    void ShowPhoto(spkBaseSprite* sourceSprite, const EncounterDatabaseEntry& linkedTrackable);
    void HidePhoto() const;
    spkSprite* PhotoSprite() const;
    void SetMainText(const std::string& text);
    void WiKiBtn_OnClick(qvControl* control, qvMouseEventArgs* mouseEvent);
    void DiscardBtn_OnClick(qvControl* control, qvMouseEventArgs* mouseEvent);
    // The reader's own one that the page tells of. Null when he has to keep it.
    PickupObject* DroppableThing() const;
    void Reload();

    // --- Languages ---

    void CheckLanguageFonts(qvLabel* mainText);
    void ForceUpdateHeaderFonts();
    void CheckHeaderFonts(qvLabel* headerLabel, bool isPrimaryLabel);
    static qvFontBase* OtherHeaderFont();

    Ref<Camera> m_camera;
    Ref<Material> m_renderMaterial;
    Ref<RenderTarget> m_renderBuffer;
    std::vector<Ref<DezavazovivPokedexEntry>> m_pokedexEntries;
    std::vector<Ref<qvButton>> m_prevLineButtons;  // the panel below goes on from it
    std::optional<float> m_originalHeaderRelativeY;
    StringTableManagerTombrelSupportedLanguages m_cachedLanguage{};
    Ref<EncounterDatabaseEntry> m_currentData;  // that the data page tells of
    InterfaceRef<IDezavazovivFocusable> m_lastFocusTarget;
    float m_buttonsReachedTime = -1;  // by a key
};
