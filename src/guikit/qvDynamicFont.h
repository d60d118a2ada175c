#pragma once
#include "engine/fonts/Font.h"
#include "guikit/qvFontBase.h"

class Shader;

// A font of any size, whose letters are drawn when a text needs them.
//     type: qvDynamicFont
//     baseFont: Fonts/Text
//     baseFontSize: 24
class qvDynamicFont : public qvFontBase {
public:
    Ref<Font> baseFont;
    Ref<::Material> material;
    Ref<::Shader> shader;
    // For texts at their own scale; what is left out is the base font's.
    int baseFontSize = -1;
    int baseline = -1;  // from the upper edge of a line
    int lineHeight = 0;

    // Null when there is none. The case of the name doesn't matter.
    static qvDynamicFont* FindByName(const std::string& name);

    ::Material* Material() const override;
    void SetMaterial(::Material* value) override;
    ::Shader* Shader() const;
    void SetShader(::Shader* value);
    ::Texture* Texture() const override;
    bool IsValid() const override { return baseFont && Material() && Texture(); }
    int FontSize() const override { return baseFontSize; }
    void SetFontSize(int size) override { Change(baseFontSize, size); }
    int LineHeight() const override { return lineHeight; }
    void SetLineHeight(int height) override { Change(lineHeight, height); }
    Font* BaseFont() const { return baseFont; }
    void SetBaseFont(Font* value);
    int Baseline() const { return baseline; }
    void SetBaseline(int value) { Change(baseline, value); }
    int Descent() const { return lineHeight - baseline; }

    Ref<qvFontRendererBase> ObtainRenderer() override;
    void RequestCharacters(const std::string& text, float scale) override;
    // At once; what is measured or drawn was asked for.
    void RequestCharacters(const std::string& text, int size, FontStyle style);
    // For the characters of a frame, together.
    virtual void AddCharacterRequest(const std::string& characters, int fontSize, FontStyle style);
    virtual void FlushCharacterRequests();
    Vector2 MeasureText(const std::string& text, int size, FontStyle style);

    // Of texts whose letters are so many times as large as the font's own.
    int SizeAt(float scale) const;
    // From the upper edge of a line.
    int BaselineAt(int size) const;
    // From one letter to the next; 0 for a character that the font lacks.
    int AdvanceOf(char32_t character, int size, FontStyle style) const;

    void WhenLoaded() override;

private:
    struct FontCharacterRequest {
        std::string characters;
        int fontSize;
        FontStyle fontStyle;
    };
    template <class T>
    void Change(T& field, T value) {
        if (field == value) return;
        field = std::move(value);
        HandleChange();
    }
    void HandleChange();

    std::vector<FontCharacterRequest> m_requests;
};
