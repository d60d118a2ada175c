/*
 * Gives a control a background taken from an atlas by sprite name. The names are kept as plain
 * strings and looked up when needed, so one that the atlas lacks is no error but leads to a
 * fallback. Derived classes can replace the choice of sprite, the colour or the whole drawing,
 * each by itself.
 */
#pragma once
#include "guikit/qvControl.h"

struct qvAtlasItemInfo;

// The base of controls that players use; their background shows the state.
class qvInteractiveBase : public qvControl {
public:
    // If null, FindSprite uses the manager's default atlas.
    Ref<qvAtlas> atlas;
    std::string backgroundSprite;
    // The choice in this class's getBackgroundSprite doesn't use this one; a derived class has to
    // ask for it.
    std::string hoverSprite;
    std::string disabledSprite;
    std::string focusSprite;

    qvAtlas* Atlas() { return AtlasOrDefault(atlas); }
    void SetAtlas(qvAtlas* value) { ChangeAtlas(atlas, value); }
    const std::string& BackgroundSprite() const { return backgroundSprite; }
    // A control without a size takes that of the sprite.
    void SetBackgroundSprite(const std::string& value);
    const std::string& HoverSprite() const { return hoverSprite; }
    void SetHoverSprite(const std::string& value) { Change(hoverSprite, value); }
    const std::string& DisabledSprite() const { return disabledSprite; }
    void SetDisabledSprite(const std::string& value) { Change(disabledSprite, value); }
    const std::string& FocusSprite() const { return focusSprite; }
    void SetFocusSprite(const std::string& value) { Change(focusSprite, value); }

    // An enabled, visible control takes focus whatever qvControl says; otherwise qvControl
    // decides.
    bool CanFocus() const override { return (IsEnabled() && IsVisible()) || qvControl::CanFocus(); }
    void OnMouseEnter(qvMouseEventArgs* args) override;
    void OnMouseLeave(qvMouseEventArgs* args) override;
    void OnGotFocus(qvFocusEventArgs* args) override;
    void OnLostFocus(qvFocusEventArgs* args) override;
    Vector2 CalculateMinimumSize() const override;
    void WhenCreated() override;

protected:
    // Null when the atlas has none of that name.
    const qvAtlasItemInfo* FindSprite(const std::string& name) const;
    virtual void renderBackground();
    virtual Color32 getActiveColor() const;
    virtual const qvAtlasItemInfo* getBackgroundSprite() const;

private:
    void TakeSizeOfSprite();
};
