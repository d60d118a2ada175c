#pragma once
#include "guikit/qvControl.h"

class Gun;
class MeshRenderer;
class PlayerItem;
class qvButton;
class qvSprite;

// Odd ones are left pages.
ENUM(DezavazovivPageRendererPageType, NONE = 0, EQUIPMENT_LEFT = 1, EQUIPMENT_RIGHT = 2, GUNS_LEFT = 3, GUNS_RIGHT = 4,
     ITEMS_LEFT = 5, ITEMS_RIGHT = 6, ENEMIES_LEFT = 7, ENEMIES_RIGHT = 8, BOSSES_LEFT = 9, BOSSES_RIGHT = 10,
     DEATH_LEFT = 11, DEATH_RIGHT = 12);

// A page of the book. It is a scene of its own, whose picture is drawn onto the page.
class DezavazovivPageRenderer : public Component {
public:
    using PageType = DezavazovivPageRendererPageType;

    PageType pageType = PageType::NONE;
    Ref<qvSprite> HeaderBGSprite;
    Ref<qvButton> discardButton;
    Ref<qvButton> wikiButton;
    Ref<qvFontBase> EnglishFont;
    Ref<qvFontBase> OtherLanguageFont;
    Ref<qvFontBase> BaseAlagardFont;
    Ref<qvFontBase> OtherAlagardFont;

    Ref<MeshRenderer> targetRenderer;
    Ref<qvGUIManager> guiManager;

    void Initialize(MeshRenderer* ts);
    void EnableRendering();
    void Disable(bool isPrecache = false);
    void Dispose();
    void DoRefreshData();
    void UpdateOnBecameActive();
    void ForceUpdateLanguageFonts();
    void ReturnFocusToBookmarks();
    IDezavazovivFocusable* LastFocusTarget() const { return m_lastFocusTarget; }
    void SetLastFocusTarget(IDezavazovivFocusable* value) { m_lastFocusTarget = value; }

    // Whether the player may throw it away.
    static bool IsCanBeDropGun(Gun* gun);
    static bool IsCanBeDropItem(PlayerItem* item);

private:
    InterfaceRef<IDezavazovivFocusable> m_lastFocusTarget;
};
