#pragma once
#include "engine/text/Font.h"
#include "guikit/qvFontBase.h"

// A font whose characters are drawn when a text needs them.
class qvDynamicFont : public qvFontBase {
public:
    Ref<Font> baseFont;
    Ref<::Material> material;
    int baseFontSize = -1;
    int baseline = -1;
    int lineHeight = 0;

    // Null when there is none. The case of the name doesn't matter.
    static qvDynamicFont* FindByName(const std::string& name);
    // For the characters of a frame, together.
    virtual void AddCharacterRequest(const std::string& characters, int fontSize, FontStyle style);
    virtual void FlushCharacterRequests();

    ::Material* Material() const override;
    void SetMaterial(::Material* value) override;
    ::Texture* Texture() const override;
    bool IsValid() const override;
    int FontSize() const override { return baseFontSize; }
    void SetFontSize(int size) override;
    int LineHeight() const override { return lineHeight; }
    void SetLineHeight(int height) override;
    Ref<qvFontRendererBase> ObtainRenderer() override;
};
