/*
 * Turns a tree of text pieces into boxes, and back into text. The style goes down by value, so
 * what a tag changes in its copy reaches its own children but not its neighbours. A plain tag
 * hands container and style on to its children in order; at the leaves a string makes a text box
 * and gives it to the container.
 */
#include "guikit/qvMarkupElement.h"

#include "guikit/qvDynamicFont.h"
#include "guikit/qvMarkupBox.h"

CLASS(qvMarkupElement, Object);
CLASS(qvMarkupString, qvMarkupElement);
CLASS(qvMarkupTag, qvMarkupElement);

void qvMarkupElement::AddChildNode(qvMarkupElement* node) {
    // The child points back with a plain pointer while the parent holds it by Ref, so the two
    // don't keep each other alive.
    node->m_parent = this;
    m_childNodes.push_back(node);
}

// --- Texts ---

qvMarkupString::qvMarkupString(std::string text)
    : m_text(std::move(text)), m_isWhitespace(m_text.find_first_not_of(" \n\v\f\u3000") == std::string::npos) {}

void qvMarkupString::PerformLayout(qvMarkupBox* container, qvMarkupStyle style) {
    // Without PreserveWhitespace a line break counts as a blank, which SetText turns into one
    // space.
    if (m_text == "\n" && style.PreserveWhitespace) return container->AddLineBreak();
    auto box = New<qvMarkupBoxText>(this, qvMarkupDisplayType::inlined, style);
    // Gives the box its size and baseline, so that it is measured before the container gets it.
    box->SetText(m_text, m_isWhitespace);
    container->AddChild(box);
}

// --- Tags ---

const std::string* qvMarkupTag::FindAttribute(std::initializer_list<std::string_view> names) const {
    // The order in the tag decides, not that of the names: when both size and font-size are given,
    // the one written first counts.
    for (const qvMarkupAttribute& attribute : Attributes)
        if (std::ranges::find(names, attribute.Name) != names.end()) return &attribute.Value;
    // A result points into Attributes, so it holds only until that list changes.
    return nullptr;
}

void qvMarkupTag::ApplyTextStyleAttributes(qvMarkupStyle& style) const {
    // The alpha comes from Opacity, whatever colour the tag names.
    auto opaque = [&](const std::string& name, Color usual) {
        Color color = qvMarkupStyle::ParseColor(name, usual);
        color.a = style.Opacity;
        return color;
    };
    // A font that isn't found leaves the inherited one in place.
    if (auto* font = FindAttribute({"font", "font-family"}))
        if (qvDynamicFont* found = qvDynamicFont::FindByName(*font)) style.Font = found;
    if (auto* name = FindAttribute({"style", "font-style"}))
        style.FontStyle = qvMarkupStyle::ParseFontStyle(*name, style.FontStyle);
    if (auto* size = FindAttribute({"size", "font-size"}))
        style.FontSize = qvMarkupStyle::ParseSize(*size, style.FontSize);
    if (auto* color = FindAttribute({"color"})) style.Color = opaque(*color, style.Color);
    if (auto* align = FindAttribute({"align", "text-align"})) style.Align = qvMarkupStyle::ParseTextAlignment(*align);
    if (auto* align = FindAttribute({"valign", "vertical-align"}))
        style.VerticalAlign = qvMarkupStyle::ParseVerticalAlignment(*align);
    // Comes after the font size, because LineHeight() is at least FontSize: a size of 30 with a
    // line-height of 150% gives 45.
    if (auto* height = FindAttribute({"line-height"}))
        style.lineHeight = qvMarkupStyle::ParseSize(*height, style.LineHeight());
    if (auto* decoration = FindAttribute({"text-decoration"}))
        style.TextDecoration = qvMarkupStyle::ParseTextDecoration(*decoration);
    if (auto* color = FindAttribute({"background", "background-color"}))
        style.BackgroundColor = opaque(*color, Color::Clear());
}

void qvMarkupTag::PerformLayout(qvMarkupBox* container, qvMarkupStyle style) { LayOutChildren(container, style); }

void qvMarkupTag::LayOutChildren(qvMarkupBox* container, const qvMarkupStyle& style) {
    for (qvMarkupElement* child : ChildNodes()) child->PerformLayout(container, style);
}

std::string qvMarkupTag::ToString() const {
    std::string text = (IsEndTag ? "[/" : "[") + TagName;
    for (const qvMarkupAttribute& attribute : Attributes) text += " " + attribute.ToString();
    text += IsClosedTag ? "/]" : "]";
    // A closed tag has no children and no end tag to write, so br gives [br/] while a bold hi
    // gives [b]hi[/b].
    if (IsClosedTag) return text;
    for (const qvMarkupElement* child : ChildNodes()) text += child->ToString();
    return text + "[/" + TagName + "]";
}
