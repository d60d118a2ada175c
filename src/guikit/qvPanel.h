/*
 * Declares a control with a background sprite, a tint and a padding, which is also the padding
 * used for clipping.
 */
#pragma once
#include "guikit/qvControl.h"
#include "guikit/qvRectOffset.h"

// Holds other controls.
class qvPanel : public qvControl {
public:
    Ref<qvAtlas> atlas;
    std::string backgroundSprite;
    Color32 backgroundColor{255, 255, 255, 255};
    qvRectOffset padding;

    qvAtlas* Atlas() { return AtlasOrDefault(atlas); }
    void SetAtlas(qvAtlas* value) { ChangeAtlas(atlas, value); }
    const std::string& BackgroundSprite() const { return backgroundSprite; }
    // The localized name is passed on, so BackgroundSprite may return another text than the one
    // given here.
    void SetBackgroundSprite(const std::string& value) { Change(backgroundSprite, getLocalizedValue(value)); }
    Color32 BackgroundColor() const { return backgroundColor; }
    void SetBackgroundColor(Color32 value) { Change(backgroundColor, value); }
    qvRectOffset Padding() const { return padding; }
    // The value goes through Constrained first; writing to the public field directly skips that.
    void SetPadding(qvRectOffset value) { Change(padding, value.Constrained()); }

    using qvControl::CenterChildControls;
    using qvControl::FitToContents;
    void OnRebuildRenderData() override;
    void OnLocalize() override;
    const qvRectOffset& GetClipPadding() const override { return padding; }
    void WhenEnabled() override;
};
