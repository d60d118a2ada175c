/*
 * Shows a text, translated and in a font that suits the language, and sizes the control to it when
 * asked. SetText keeps the given text as key and passes its translation to ShowText, which stores
 * it and calls OnTextChanged; OnLocalize translates again from that key. Changes end in
 * Invalidate, which settles the font for the language before FitToText measures. Measuring and
 * drawing both set up their renderer in obtainRenderer, and RenderMultiple refills its two buffers
 * only after an invalidation.
 */
#include "guikit/qvLabel.h"

#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Members.h"
#include "guikit/qvAlternateFonts.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvFont.h"
#include "guikit/qvFontManager.h"
#include "guikit/qvFontRendererBase.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvGame.h"
#include "guikit/qvPivotExtensions.h"
#include "guikit/qvRenderData.h"
#include "guikit/qvSprite.h"
#include "guikit/qvVectorExtensions.h"

CLASS(qvLabel, qvControl, text, atlas, font, backgroundSprite, backgroundColor, padding, autoSize, autoHeight, wordWrap,
      align, vertAlign, textScale, textScaleMode, charSpacing, processMarkup, colorizeSymbols, enableGradient,
      bottomColor, outline, outlineWidth, outlineColor, shadow, shadowColor, shadowOffset, tabSize, tabStops,
      PerCharacterOffset, Glitchy, PreventFontChanges, MaintainJapaneseFont, MaintainKoreanFont, MaintainRussianFont);
PROPERTIES(qvLabel, Text, OutlineColor);
EVENTS(qvLabel, TextChanged);

void qvLabel::WhenCreated() {
    // Taken before any translation, so that OnLocalize still has the key.
    m_localizationKey = text;
    qvControl::WhenCreated();
    // Its height goes into getTextScaleMultiplier, so that later growth of the label doesn't feed
    // back into the scale.
    m_startSize = size;
}

void qvLabel::WhenEnabled() {
    if ((!font || !font->IsValid()) && GetManager()) font = GetManager()->DefaultFont();
    qvFontManager::Invalidate(font);
    qvControl::WhenEnabled();
    if (size == Vector2()) size = {150, 25};
}

// --- The text ---

static std::string WithLineBreaks(std::string text) {
    // Each pair of a backslash and t or n becomes one character, so a, backslash, n, b shrinks
    // from four characters to three.
    for (auto [written, character] : {std::pair("\\t", "\t"), std::pair("\\n", "\n")})
        for (size_t at = 0; (at = text.find(written, at)) != std::string::npos; ++at) text.replace(at, 2, character);
    return text;
}

void qvLabel::SetText(const std::string& value) {
    std::string shown = WithLineBreaks(value);
    // Compared with the shown text, not the key: setting a key again while its translation is
    // shown translates it once more.
    if (shown == text) return;
    m_localizationKey = shown;
    ShowText(getLocalizedValue(shown));
}

// Leaves the key alone, so the next OnLocalize with a '#' key replaces this text.
void qvLabel::ModifyLocalizedText(const std::string& value) { ShowText(value); }

void qvLabel::ShowText(const std::string& value) {
    text = value;
    qvFontManager::Invalidate(Font());
    OnTextChanged();
}

void qvLabel::OnTextChanged() {
    CheckFontsForLanguage();
    Invalidate();
    Signal("OnTextChanged", {this, text});
    TextChanged(this, text);
}

void qvLabel::OnLocalize() {
    qvControl::OnLocalize();
    CheckFontsForLanguage();
    if (text.starts_with('#')) m_localizationKey = text;
    if (m_localizationKey.starts_with('#'))
        ShowText(getLocalizedValue(m_localizationKey));
    else
        SetText(getLocalizedValue(text));
    // Names of things in the encyclopedia stand in a table of their own.
    if (text.starts_with('#') && text.find("ENCNAME") != std::string::npos)
        ModifyLocalizedText(qvGame::ItemsText(m_localizationKey));
    PerformLayout();
}

// Starts each change from the font, scale and padding kept the first time, not from those of the
// last language, so that switching back and forth adds nothing up.
void qvLabel::CheckFontsForLanguage() {
    using enum StringTableManagerTombrelSupportedLanguages;
    auto language = PreventFontChanges ? ENGLISH : qvGame::CurrentLanguage();
    if (language == m_cachedLanguage) return;
    if (!m_defaultAssignedFont) {
        m_defaultAssignedFontTextScale = textScale;
        m_defaultAssignedFont = qvAlternateFonts::Find(CHINESE);
        if (!m_defaultAssignedFont) m_defaultAssignedFont = font;
        if (!m_defaultAssignedFont && GetManager()) m_defaultAssignedFont = font = GetManager()->DefaultFont();
        // The language isn't noted yet, so the next call looks for a font again.
        if (!m_defaultAssignedFont) return;
    }
    if (!m_cachedPadding) m_cachedPadding = padding;

    qvFontBase* usual = m_defaultAssignedFont;
    qvFontBase* chosen = usual;
    bool isHigher = false;  // than the lines for which the label was made
    switch (language) {
        case JAPANESE:
        case CHINESE:
            // This flag keeps the usual font for Chinese too.
            if (MaintainJapaneseFont) break;
            chosen = qvAlternateFonts::Find(language);
            isHigher = true;
            break;
        case KOREAN:
            if (MaintainKoreanFont) break;
            chosen = qvAlternateFonts::Find(language);
            isHigher = true;
            break;
        case RUSSIAN:
            if (!MaintainRussianFont) chosen = qvAlternateFonts::Find(language);
            break;
        case POLISH:
            if (!MaintainRussianFont && GetManager() && GetManager()->DefaultFont() &&
                usual->Name().starts_with("04b03"))
                chosen = GetManager()->DefaultFont();
            break;
        default: break;
    }
    padding = *m_cachedPadding;
    // With a usual line height of 12, a fixedHeight of 1080 and a top padding of 2, the top
    // becomes 10; at a fixedHeight of 720 it becomes 8.
    if (chosen && isHigher && usual->LineHeight() < 16)
        padding.top += GetManager() && GetManager()->fixedHeight > 1000 ? 8 : 6;
    // Must be noted before SetFont and SetTextScale: both call Invalidate, which would come back
    // here as long as the languages differ.
    m_cachedLanguage = language;
    const bool isOwnFont = chosen != nullptr;  // of the language
    if (!chosen) chosen = usual;
    if (chosen == font) return;
    SetFont(chosen);
    if (auto* pictures = As<qvFont>(chosen)) SetAtlas(pictures->atlas);
    const float scale = m_defaultAssignedFontTextScale;
    // Rounded up to a whole number, so 1.2 becomes 2; without a font for the language the kept
    // scale returns as it was.
    SetTextScale(isOwnFont ? std::ceil(qvAlternateFonts::ScaleFor(language, usual, chosen, scale)) : scale);
}

// --- Properties ---

void qvLabel::SetFont(qvFontBase* value) {
    if (font == value) return;
    font = value;
    qvFontManager::Invalidate(font);
    Invalidate();
}

void qvLabel::SetAutoSize(bool value) {
    if (autoSize == value) return;
    // autoSize and autoHeight exclude each other; whichever is turned on clears the other.
    if (value) autoHeight = false;
    autoSize = value;
    Invalidate();
}

void qvLabel::SetAutoHeight(bool value) {
    if (AutoHeight() == value) return;
    if (value) autoSize = false;
    autoHeight = value;
    Invalidate();
}

void qvLabel::SetTextScale(float value) {
    value = std::max(0.1f, value);
    if (Mathf::Approximately(textScale, value)) return;
    textScale = value;
    qvFontManager::Invalidate(Font());
    Invalidate();
}

// --- The size ---

Vector2 qvLabel::CalculateMinimumSize() const {
    qvFontBase* used = FontOrDefault(font);
    if (!used) return minSize;
    // Three quarters of the letter size: scale 2 and font size 16 give 24 each way.
    float smallest = 0.75f * textScale * static_cast<float>(used->FontSize());
    return Vector2::Max(minSize, {smallest, smallest});
}

float qvLabel::getTextScaleMultiplier() const {
    return qvFontRendererBase::ScaleOf(this, textScaleMode, autoSize ? 0 : m_startSize.y, textScale);
}

void qvLabel::Invalidate() {
    qvControl::Invalidate();
    auto language =
        PreventFontChanges ? StringTableManagerTombrelSupportedLanguages::ENGLISH : qvGame::CurrentLanguage();
    // Comes before measuring, since another font gives another size.
    if (m_cachedLanguage != language) CheckFontsForLanguage();
    if (Font() && Font()->IsValid() && GetManager() && (autoSize || autoHeight || size == Vector2())) FitToText();
}

void qvLabel::FitToText() {
    bool hasNoSize = size == Vector2();
    if (text.empty()) {
        // A label that fits its height to the text keeps one line when empty: a line height of 13
        // at scale 1.5 gives 19.5, rounded up to 20.
        float line = std::ceil(textScale * static_cast<float>(Font()->LineHeight()));
        Vector2 target(hasNoSize ? 150 : size.x, autoSize || AutoHeight() ? line : hasNoSize ? 24 : size.y);
        if (target == size) return;
        SuspendLayout();
        SetSize(target);
        ResumeLayout();
        return;
    }
    Vector2 target = MeasureText();
    // Without autoSize the width stays and only the height follows the text; a label with no size
    // takes both.
    if (!autoSize && !hasNoSize) target.x = size.x;
    if (target == size) return;
    float change = (target - size).SqrMagnitude();
    size = target;
    AnchorNewSize();
    // The change is a squared length: growth by half a pixel gives 0.25 and stays silent, one
    // whole pixel is told.
    if (change >= 1) raiseSizeChangedEvent();
}

Vector2 qvLabel::MeasureText() {
    const Vector2 size = HasText() ? RoundToInt(obtainRenderer()->MeasureString(text)) : Vector2();
    return size + Vector2(padding.horizontal(), padding.vertical());
}

float qvLabel::GetAutosizeWidth() {
    if (!HasText()) return static_cast<float>(padding.horizontal());
    Ref<qvFontRendererBase> renderer = obtainRenderer();
    // Lifts the limit set in obtainRenderer, so that lines are measured without wrapping at the
    // present width.
    renderer->MaxSize = qvFontRendererBase::kEndless;
    return Mathf::Round(renderer->MeasureString(text).x) + static_cast<float>(padding.horizontal());
}

// --- Drawing ---

Ref<qvFontRendererBase> qvLabel::obtainRenderer() {
    constexpr Vector2 kEndless = qvFontRendererBase::kEndless;
    Ref<qvFontRendererBase> renderer = Font()->ObtainRenderer();
    renderer->MaxSize = size - Vector2(padding.horizontal(), padding.vertical());
    // A maxSize of 0 in a direction means no limit there.
    if (autoSize || size == Vector2())
        renderer->MaxSize = {maxSize.x > 0 ? maxSize.x : kEndless.x, maxSize.y > 0 ? maxSize.y : kEndless.y};
    else if (AutoHeight())
        renderer->MaxSize.y = kEndless.y;
    renderer->WordWrap = wordWrap;
    renderer->MultiLine = true;
    renderer->TextScale = textScale * getTextScaleMultiplier();
    renderer->CharacterSpacing = charSpacing;
    renderer->PerCharacterAccumulatedOffset = PerCharacterOffset * PixelsToUnits();
    renderer->TabSize = tabSize;
    renderer->TabStops = tabStops;
    // With autoSize the width may be endless, so there is no edge to align to.
    renderer->TextAlign = autoSize ? ::TextAlignment::Left : align;
    renderer->ColorizeSymbols = colorizeSymbols;
    renderer->ProcessMarkup = processMarkup;
    renderer->DefaultColor = IsEnabled() ? color : disabledColor;
    if (enableGradient) renderer->BottomColor = bottomColor;
    renderer->OverrideMarkupColors = !IsEnabled();
    renderer->Opacity = CalculateOpacity();
    renderer->Outline = outline;
    renderer->OutlineSize = outlineWidth;
    renderer->OutlineColor = outlineColor;
    renderer->Shadow = shadow;
    renderer->ShadowColor = shadowColor;
    renderer->ShadowOffset = shadowOffset;
    renderer->SpriteAtlas = Atlas();
    // Sprites in the text go into the background's buffer, which has the atlas material. It is
    // still null when measuring before the first drawing.
    renderer->SpriteBuffer = m_renderData;
    renderer->PlaceIn(this, text, padding, vertAlign);
    if (textScaleMode == qvTextScaleMode::InHand && !AutoHeight()) renderer->KeepMiddle(this, textScale);
    return renderer;
}

std::vector<Ref<qvRenderData>> qvLabel::RenderMultiple() {
    if (!Atlas() || !Font() || !IsVisible()) {
        m_isControlInvalidated = false;
        return {};
    }
    if (!m_renderData) {
        m_renderData = New<qvRenderData>();
        m_textRenderData = New<qvRenderData>();
        m_isControlInvalidated = true;
    }
    if (m_isControlInvalidated) {
        m_renderData->Clear();
        m_textRenderData->Clear();
        m_renderData->Material = Atlas()->Material();
        qvSprite::renderBackground(m_renderData, this, Atlas(), Atlas()->Item(backgroundSprite),
                                   ApplyOpacity(backgroundColor));
        if (HasText()) {
            m_textRenderData->Glitchy = Glitchy;
            obtainRenderer()->Render(text, m_textRenderData);
        }
        m_isControlInvalidated = false;
    }
    // Set each time, also when the buffers are reused, so that moving a label needs no refill.
    m_renderData->Transform = m_textRenderData->Transform = transform()->LocalToWorld();
    return {m_renderData, m_textRenderData};
}

void qvLabel::UpdateFontInfo() {
    // Uses the same scale as obtainRenderer, so that the characters are requested at the size in
    // which they are drawn.
    if (!text.empty() && qvFontManager::IsDirty(Font()))
        Font()->RequestCharacters(text, textScale * getTextScaleMultiplier());
}
