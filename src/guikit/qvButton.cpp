/*
 * Turns mouse, focus and key events into a button state and draws the background and text that
 * suit it. The event handlers call SetState, which passes through ForceState to
 * OnButtonStateChanged, where the state is stored and announced. The shown text is kept apart from
 * its localization key, so it can be looked up again after a change of language, which may also
 * bring another font and scale. Measuring and drawing share obtainTextRenderer, and the buffers
 * are refilled only while m_isControlInvalidated is set.
 */
#include "guikit/qvButton.h"

#include "engine/gfx/Material.h"
#include "engine/input/KeyCode.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Members.h"
#include "engine/text/Utf8.h"
#include "guikit/qvAlternateFonts.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvFont.h"
#include "guikit/qvFontManager.h"
#include "guikit/qvFontRendererBase.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvGame.h"
#include "guikit/qvRenderData.h"
#include "guikit/qvTabstrip.h"
#include "guikit/qvUse.h"

CLASS(qvButton, qvInteractiveBase, text, font, pressedSprite, state, group, textPixelOffset, hoverTextPixelOffset,
      downTextPixelOffset, textAlign, vertAlign, normalColor, hoverColor, pressedColor, focusColor, textColor,
      hoverText, pressedText, focusText, disabledText, textScale, textScaleMode, wordWrap, padding, textShadow,
      shadowColor, shadowOffset, autoSize, clickWhenSpacePressed, forceUpperCase, manualStateControl);
PROPERTIES(qvButton, Text);
EVENTS(qvButton, ButtonStateChanged);

void qvButton::WhenCreated() {
    // The key has to be kept before localization replaces the text with its translation.
    m_localizationKey = text;
    qvInteractiveBase::WhenCreated();
    // This size is the reference for getTextScaleMultiplier, however the button is resized later.
    m_startSize = size;
}

void qvButton::WhenEnabled() {
    qvInteractiveBase::WhenEnabled();
    if ((!font || !font->IsValid()) && GetManager()) font = GetManager()->DefaultFont();
    qvFontManager::Invalidate(font);
    Invalidate();
}

// --- The state ---

void qvButton::OnButtonStateChanged(ButtonState value) {
    // A disabled button ends up Disabled whatever was asked for. Listeners are therefore given the
    // stored state and not the argument.
    state = IsEnabled() ? value : ButtonState::Disabled;
    Signal("OnButtonStateChanged", {this, state});
    ButtonStateChanged(this, state);
    Invalidate();
}

void qvButton::SetState(ButtonState value) {
    if (!manualStateControl) ForceState(value);
}
void qvButton::ForceState(ButtonState newState) {
    if (newState != state) OnButtonStateChanged(newState);
}

void qvButton::OnEnterFocus(qvFocusEventArgs* args) {
    // Focus that arrives while the button is held must not wipe out the pressed look; OnMouseUp
    // moves on to Focus afterwards.
    if (state != ButtonState::Pressed) SetState(ButtonState::Focus);
    qvInteractiveBase::OnEnterFocus(args);
}
void qvButton::OnLeaveFocus(qvFocusEventArgs* args) {
    SetState(ButtonState::Default);
    qvInteractiveBase::OnLeaveFocus(args);
}
void qvButton::OnMouseDown(qvMouseEventArgs* args) {
    // A focused button directly inside a tabstrip is the chosen tab and keeps its focus look when
    // pressed again.
    bool isChosenTab = state == ButtonState::Focus && As<qvTabstrip>(Parent());
    if (!isChosenTab) SetState(ButtonState::Pressed);
    qvInteractiveBase::OnMouseDown(args);
}
void qvButton::OnMouseUp(qvMouseEventArgs* args) {
    // The state is worked out afresh, with Disabled before Focus and Focus before Default, and is
    // set before the base tells its handlers.
    SetState(!IsEnabled() ? ButtonState::Disabled : HasFocus() ? ButtonState::Focus : ButtonState::Default);
    qvInteractiveBase::OnMouseUp(args);
}
void qvButton::OnMouseLeave(qvMouseEventArgs* args) {
    SetState(ContainsFocus() ? ButtonState::Focus : ButtonState::Default);
    qvInteractiveBase::OnMouseLeave(args);
}
void qvButton::OnIsEnabledChanged() {
    SetState(IsEnabled() ? ButtonState::Default : ButtonState::Disabled);
    qvInteractiveBase::OnIsEnabledChanged();
}

// --- Clicks ---

void qvButton::SimulateClick() {
    // Calls OnClick directly with a made-up event, so the button does not pass through Pressed.
    OnClick(New<qvMouseEventArgs>(this, qvMouseButtons::Left, 1, Ray(), Vector2(), 0.0f));
}

void qvButton::OnKeyPress(qvKeyEventArgs* args) {
    // A space that clicks is used up here and does not reach the base handler.
    if (clickWhenSpacePressed && IsInteractive() && args->KeyCode == KeyCode::Space)
        SimulateClick();
    else
        qvInteractiveBase::OnKeyPress(args);
}

void qvButton::OnClick(qvMouseEventArgs* args) {
    qvUse::OnPressed(this);
    if (group) {
        // Only buttons below this button's parent are searched, so members of a group must share
        // that parent. They are reset through SetState, which leaves those under manual control as
        // they are.
        if (Transform* above = transform()->Parent())
            for (qvButton* other : above->gameObject()->GetComponentsInChildren<qvButton>())
                if (other != this && other->group == group) other->SetState(ButtonState::Default);
        if (!group->Contains(this)) Signal(group->gameObject(), "OnClick", {this, args});
    }
    qvInteractiveBase::OnClick(args);
}

// --- How each state looks ---

Color32 qvButton::getActiveColor() const {
    switch (state) {
        case ButtonState::Focus: return focusColor;
        case ButtonState::Hover: return hoverColor;
        case ButtonState::Pressed: return pressedColor;
        case ButtonState::Disabled: return disabledColor;
        default: return normalColor;
    }
}

const qvAtlasItemInfo* qvButton::getBackgroundSprite() const {
    // The order must follow the numbers of ButtonState: Pressed is 3 and picks pressedSprite. A
    // state whose sprite is not found shows the plain background.
    const std::string* names[] = {&backgroundSprite, &focusSprite, &hoverSprite, &pressedSprite, &disabledSprite};
    const qvAtlasItemInfo* special = FindSprite(*names[static_cast<int>(state)]);
    return special ? special : FindSprite(backgroundSprite);
}

Color32 qvButton::getTextColorForState() const {
    // Asked before the state, because under manualStateControl the state can stay at Default while
    // the control is disabled.
    if (!IsEnabled()) return disabledText;
    switch (state) {
        case ButtonState::Focus: return focusText;
        case ButtonState::Hover: return hoverText;
        case ButtonState::Pressed: return pressedText;
        case ButtonState::Disabled: return disabledText;
        default: return textColor;
    }
}

int qvButton::getTextPixelOffset() const {
    switch (state) {
        case ButtonState::Hover: return hoverTextPixelOffset;
        // Disabled shares the offset of Pressed, while Default and Focus use the plain one.
        case ButtonState::Pressed:
        case ButtonState::Disabled: return downTextPixelOffset;
        default: return textPixelOffset;
    }
}

// --- The text ---

void qvButton::SetText(const std::string& value) {
    // The comparison is with the shown text, not the key. If "#play" is shown as "Play", setting
    // "Play" changes nothing and the key stays "#play".
    if (value == text) return;
    m_localizationKey = value;
    ModifyLocalizedText(getLocalizedValue(value));
}

// The key is left alone, so a key starting with # brings its translation back at the next
// OnLocalize.
void qvButton::ModifyLocalizedText(const std::string& value) {
    CheckFontsForLanguage();
    qvFontManager::Invalidate(Font());
    text = value;
    // Checks the fonts once more if the language is still not noted, since the check above skips a
    // button whose old text was empty.
    Invalidate();
}

void qvButton::OnLocalize() {
    PerformLayout();
    // A key written straight into the field is picked up here. Lookups then start from the key,
    // because a translation could not be translated again.
    if (text.starts_with('#')) m_localizationKey = text;
    if (m_localizationKey.starts_with('#'))
        text = getLocalizedValue(m_localizationKey);
    else
        SetText(getLocalizedValue(text));
    // Done after the lookup, so the capitals affect the shown text and not the key.
    if (forceUpperCase) text = Utf8::UpperCase(text);
    qvFontManager::Invalidate(Font());
    CheckFontsForLanguage();
    PerformLayout();
}

void qvButton::CheckFontsForLanguage() {
    auto language = qvGame::CurrentLanguage();
    if (text.empty() || language == m_cachedLanguage) return;
    // The first font and scale are kept once. Each later language is scaled from them, so scales
    // do not pile up and the first font can return.
    if (!m_defaultAssignedFont) {
        m_defaultAssignedFont = font;
        m_defaultAssignedFontTextScale = textScale;
    }
    if (!m_defaultAssignedFont) return;
    // Noted before the font changes, because SetFont calls Invalidate, which would otherwise run
    // this check again.
    m_cachedLanguage = language;
    qvFontBase* chosen = qvAlternateFonts::Find(language);
    // A language that should have its own font but yields none keeps the font in use.
    if (!chosen && qvAlternateFonts::HasOwn(language)) return;
    float scale =
        chosen ? qvAlternateFonts::ScaleFor(language, m_defaultAssignedFont, chosen, m_defaultAssignedFontTextScale)
               : m_defaultAssignedFontTextScale;
    if (!chosen) chosen = m_defaultAssignedFont;
    if (chosen == font) return;
    SetFont(chosen);
    if (auto* pictures = As<qvFont>(chosen)) SetAtlas(pictures->atlas);
    SetTextScale(scale);
}

void qvButton::SetFont(qvFontBase* value) {
    font = value;
    qvFontManager::Invalidate(font);
    Invalidate();
}

void qvButton::SetTextScale(float value) {
    // The floor comes before the comparison: a value of -2 counts as 0.1, and if that is already
    // the scale nothing is redrawn.
    value = std::max(0.1f, value);
    if (Mathf::Approximately(textScale, value)) return;
    textScale = value;
    qvFontManager::Invalidate(Font());
    Invalidate();
}

void qvButton::SetAutoSize(bool value) {
    if (autoSize == value) return;
    autoSize = value;
    // Switching autoSize off later does not bring the former alignment back.
    if (value) textAlign = ::TextAlignment::Left;
    Invalidate();
}

void qvButton::Invalidate() {
    qvInteractiveBase::Invalidate();
    if (m_cachedLanguage != qvGame::CurrentLanguage()) CheckFontsForLanguage();
    if (!autoSize || !HasText()) return;
    // A text of 80 by 20 with paddings of 10 across and 4 down asks for 90 by 24.
    Vector2 target = obtainTextRenderer()->MeasureString(text) + Vector2(padding.horizontal(), padding.vertical());
    // Stopping at an unchanged size spares the layout work and ends the round if resizing leads to
    // another Invalidate.
    if (target == size) return;
    SuspendLayout();
    SetSize(target);
    ResumeLayout();
}

float qvButton::GetAutosizeWidth() {
    float width = 0;
    if (HasText()) {
        Ref<qvFontRendererBase> renderer = obtainTextRenderer();
        // Lifts the limit set by obtainTextRenderer, so a button of fixed size is also measured by
        // its full text. An empty text leaves just the padding.
        renderer->MaxSize = qvFontRendererBase::kEndless;
        width = Mathf::Round(renderer->MeasureString(text).x);
    }
    return width + static_cast<float>(padding.horizontal());
}

float qvButton::getTextScaleMultiplier() const {
    // With autoSize the height follows the text and cannot serve as the reference, so 0 is passed.
    return qvFontRendererBase::ScaleOf(this, textScaleMode, autoSize ? 0 : m_startSize.y, textScale);
}

Ref<qvFontRendererBase> qvButton::obtainTextRenderer() {
    Ref<qvFontRendererBase> renderer = Font()->ObtainRenderer();
    // A button of 100 by 30 with paddings of 10 and 4 leaves the text 90 by 26.
    renderer->MaxSize =
        autoSize ? qvFontRendererBase::kEndless : size - Vector2(padding.horizontal(), padding.vertical());
    renderer->TextScale = textScale * getTextScaleMultiplier();
    renderer->WordWrap = renderer->MultiLine = wordWrap;
    renderer->TextAlign = autoSize ? ::TextAlignment::Left : textAlign;
    renderer->DefaultColor = getTextColorForState();
    renderer->ProcessMarkup = true;
    renderer->Opacity = CalculateOpacity();
    renderer->Shadow = textShadow;
    renderer->ShadowColor = shadowColor;
    renderer->ShadowOffset = shadowOffset;
    renderer->SpriteAtlas = Atlas();
    // Sprites from the button's atlas go into the background's buffer, which carries that atlas's
    // material. It is null until the first RenderMultiple, which is enough for measuring.
    renderer->SpriteBuffer = m_renderData;
    renderer->PlaceIn(this, text, padding, vertAlign);
    // Added to the offset as PlaceIn leaves it, so it has to come afterwards.
    renderer->VectorOffset.y += PixelsToUnits() * static_cast<float>(getTextPixelOffset());
    return renderer;
}

std::vector<Ref<qvRenderData>> qvButton::RenderMultiple() {
    if (!m_renderData) {
        m_renderData = New<qvRenderData>();
        m_textRenderData = New<qvRenderData>();
        m_isControlInvalidated = true;
    }
    // The flag is cleared before the drawing, so an invalidation during it is kept for the next
    // call.
    if (std::exchange(m_isControlInvalidated, false)) {
        m_renderData->Clear();
        m_textRenderData->Clear();
        if (Atlas()) m_renderData->Material = Atlas()->Material();
        // The background goes first, because sprites in the text are appended to the same buffer.
        renderBackground();
        if (HasText()) obtainTextRenderer()->Render(text, m_textRenderData);
    }
    // Set on each call, so a button that only moves needs no refill.
    m_renderData->Transform = m_textRenderData->Transform = transform()->LocalToWorld();
    return {m_renderData, m_textRenderData};
}

void qvButton::UpdateFontInfo() {
    // Asks for the same scale that obtainTextRenderer draws with, so the glyphs fit the size
    // shown.
    if (!text.empty() && qvFontManager::IsDirty(Font()))
        Font()->RequestCharacters(text, textScale * getTextScaleMultiplier());
}
