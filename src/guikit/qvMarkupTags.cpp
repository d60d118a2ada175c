// The tags that formatted texts know.
#include "engine/content/Resources.h"
#include "engine/gfx/Texture.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvDynamicFont.h"
#include "guikit/qvMarkupBox.h"
#include "guikit/qvMarkupElement.h"
#include "guikit/qvRichTextLabel.h"

using enum qvMarkupDisplayType;

// Styles are bits, so adding one keeps those already set.
static FontStyle With(FontStyle style, FontStyle added) {
    return static_cast<FontStyle>(static_cast<int>(style) | static_cast<int>(added));
}

// --- Within a line ---

class qvMarkupTagSpan : public qvMarkupTag {
public:
    void PerformLayout(qvMarkupBox* container, qvMarkupStyle style) override {
        ApplyTextStyleAttributes(style);
        if (auto* margin = FindAttribute({"margin"})) {
            // A margin needs a box to belong to. Without one the span makes no box, and its
            // children go straight into the container.
            auto box = New<qvMarkupBox>(this, inlineBlock, style);
            box->Margins = qvMarkupBorders::Parse(*margin);
            // Within a line only the room at the sides counts.
            box->Margins.top = box->Margins.bottom = 0;
            container->AddChild(box);
            // From here on the children go into the new box.
            container = box;
        }
        LayOutChildren(container, style);
    }
};
CLASS(qvMarkupTagSpan, qvMarkupTag);

CLASS(qvMarkupTagAnchor, qvMarkupTag);

std::string qvMarkupTagAnchor::HRef() const {
    const std::string* target = FindAttribute({"href"});
    return target ? *target : "";
}

void qvMarkupTagAnchor::PerformLayout(qvMarkupBox* container, qvMarkupStyle style) {
    // Set before the attributes are read, so a text-decoration of the tag can still replace it.
    style.TextDecoration = qvMarkupTextDecoration::Underline;
    ApplyTextStyleAttributes(style);
    LayOutChildren(container, style);
}

class qvMarkupTagBold : public qvMarkupTag {
public:
    void PerformLayout(qvMarkupBox* container, qvMarkupStyle style) override {
        ApplyTextStyleAttributes(style);
        // Set after the attributes, so the text stays bold even when the tag asks for a normal
        // font style.
        style.FontStyle = With(style.FontStyle, FontStyle::Bold);
        LayOutChildren(container, style);
    }
};
CLASS(qvMarkupTagBold, qvMarkupTag);

class qvMarkupTagItalic : public qvMarkupTag {
public:
    void PerformLayout(qvMarkupBox* container, qvMarkupStyle style) override {
        ApplyTextStyleAttributes(style);
        // Added last for the same reason as in bold; italic within bold has both.
        style.FontStyle = With(style.FontStyle, FontStyle::Italic);
        LayOutChildren(container, style);
    }
};
CLASS(qvMarkupTagItalic, qvMarkupTag);

class qvMarkupTagFont : public qvMarkupTag {
public:
    // Reads its own few attributes and not the common ones, so an alignment given here has no
    // effect.
    void PerformLayout(qvMarkupBox* container, qvMarkupStyle style) override {
        if (auto* name = FindAttribute({"name", "face"}))
            if (qvDynamicFont* font = qvDynamicFont::FindByName(*name)) style.Font = font;
        if (auto* size = FindAttribute({"size", "font-size"}))
            style.FontSize = qvMarkupStyle::ParseSize(*size, style.FontSize);
        if (auto* color = FindAttribute({"color"})) {
            // A colour that nobody knows gives red here, where other tags keep the inherited one.
            style.Color = qvMarkupStyle::ParseColor(*color, Color::Red());
            style.Color.a = style.Opacity;
        }
        if (auto* name = FindAttribute({"style"}))
            style.FontStyle = qvMarkupStyle::ParseFontStyle(*name, style.FontStyle);
        LayOutChildren(container, style);
    }
};
CLASS(qvMarkupTagFont, qvMarkupTag);

class qvMarkupTagBr : public qvMarkupTag {
public:
    // Style and attributes play no part in it.
    void PerformLayout(qvMarkupBox* container, qvMarkupStyle) override { container->AddLineBreak(); }
};
CLASS(qvMarkupTagBr, qvMarkupTag);

class qvMarkupTagImg : public qvMarkupTag {
public:
    void PerformLayout(qvMarkupBox* container, qvMarkupStyle style) override {
        if (auto* align = FindAttribute({"valign"}))
            style.VerticalAlign = qvMarkupStyle::ParseVerticalAlignment(*align);
        if (auto* color = FindAttribute({"color"})) {
            // Falls back on the colour of the label, so Host must be set when a picture names a
            // colour. Without the attribute the picture takes the colour of the text.
            style.Color = qvMarkupStyle::ParseColor(*color, style.Host->color);
            style.Color.a = style.Opacity;
        }
        Ref<qvMarkupBox> box = MakeBox(style);
        // A tag without a source, or whose picture isn't found, leaves no trace in the layout.
        if (!box) return;
        // Size and baseline are settled before the container gets the box. The baseline has to
        // follow the new height, or a scaled picture would not stand on the line.
        box->Size = SizeFor(box->Size);
        box->Baseline = box->Height();
        container->AddChild(box);
    }

private:
    // A sprite, or a texture of its own.
    Ref<qvMarkupBox> MakeBox(const qvMarkupStyle& style) {
        const std::string* source = FindAttribute({"src"});
        if (!source) return nullptr;
        // The atlas goes first, so a sprite hides a texture of the same name. Asking for the item
        // beforehand keeps LoadImage from throwing.
        if (style.Atlas && style.Atlas->Item(*source)) {
            auto box = New<qvMarkupBoxSprite>(this, inlined, style);
            box->LoadImage(style.Atlas, *source);
            return box;
        }
        auto* texture = Resources::Load<Texture>(*source);
        if (!texture) return nullptr;
        auto box = New<qvMarkupBoxTexture>(this, inlined, style);
        box->LoadTexture(texture);
        return box;
    }

    // One that isn't given follows the other.
    Vector2 SizeFor(Vector2 natural) const {
        // Percentages refer to the natural size: 50% of 64 gives 32. What can't be read gives the
        // natural size, and 0 stands for not given.
        auto given = [&](std::string_view name, float usual) {
            const std::string* text = FindAttribute({name});
            return static_cast<float>(text ? qvMarkupStyle::ParseSize(*text, static_cast<int>(usual)) : 0);
        };
        const float width = given("width", natural.x), height = given("height", natural.y);
        if (width == 0 && height == 0) return natural;
        // Keeps the proportions: a picture of 64 by 32 with only a height of 16 becomes 32 wide,
        // and with only a width of 32 it becomes 16 high. When both are given it may be distorted.
        if (width == 0) return {height * natural.x / natural.y, height};
        return {width, height != 0 ? height : width * natural.y / natural.x};
    }
};
CLASS(qvMarkupTagImg, qvMarkupTag);

// --- Blocks ---

class qvMarkupTagHeading : public qvMarkupTag {
public:
    void PerformLayout(qvMarkupBox* container, qvMarkupStyle style) override {
        struct Factors {
            float size, margin;
        };
        static constexpr Factors kFactors[] = {{2, 0.65f}, {1.5f, 0.75f}, {1.35f, 0.85f},
                                               {1.15f, 0}, {0.85f, 1.5f}, {0.75f, 1.75f}};
        // Needs a name from h1 to h6, the only ones for which Create makes this class; h1 takes
        // entry 0.
        const Factors& factors = kFactors[TagName[1] - '1'];
        style.FontSize = static_cast<int>(static_cast<float>(style.FontSize) * factors.size);
        // These are only defaults, as the attributes are read further down and may change them.
        style.FontStyle = FontStyle::Bold;
        style.Align = qvMarkupTextAlign::Left;
        qvMarkupBorders margins;
        // Measured from the enlarged letters: h1 in a text of 16 has a size of 32 and margins of
        // 20, cut down from 20.8. A size among the attributes comes too late to change them.
        margins.top = margins.bottom = static_cast<int>(static_cast<float>(style.FontSize) * factors.margin);
        // Percentages now refer to the heading's size, so 50% in an h1 leads back to the size of
        // the text around it.
        ApplyTextStyleAttributes(style);
        if (auto* given = FindAttribute({"margin"})) margins = qvMarkupBorders::Parse(*given);

        auto box = New<qvMarkupBox>(this, block, style);
        box->Margins = margins;
        // The box joins the container before its children are laid out, and is fitted only when
        // they all stand in it.
        container->AddChild(box);
        LayOutChildren(box, style);
        box->FitToContents();
    }
};
CLASS(qvMarkupTagHeading, qvMarkupTag);

class qvMarkupTagParagraph : public qvMarkupTag {
public:
    void PerformLayout(qvMarkupBox* container, qvMarkupStyle style) override {
        ApplyTextStyleAttributes(style);
        qvMarkupBorders margins;
        // The first paragraph gets no room above it, so the text starts at the upper edge.
        margins.top = container->Children().empty() ? 0 : style.LineHeight();
        margins.bottom = style.LineHeight();
        LayOutBlock(container, style, margins);
    }

protected:
    void LayOutBlock(qvMarkupBox* container, const qvMarkupStyle& style, qvMarkupBorders margins) {
        // An empty paragraph leaves neither a box nor its margins.
        if (ChildNodes().empty()) return;
        Ref<qvMarkupBox> box = MakeBox(style);
        auto* margin = FindAttribute({"margin"});
        // A given margin replaces all four sides, also the top that is 0 for a first paragraph.
        box->Margins = margin ? qvMarkupBorders::Parse(*margin) : margins;
        if (auto* padding = FindAttribute({"padding"})) box->Padding = qvMarkupBorders::Parse(*padding);
        container->AddChild(box);
        LayOutChildren(box, style);
        // The last line of a block ends before it is full. The mark has to be there before the box
        // is fitted.
        if (!box->Children().empty()) box->Children().back()->IsNewline = true;
        box->FitToContents();
    }

private:
    Ref<qvMarkupBox> MakeBox(const qvMarkupStyle& style) {
        constexpr float kLeastAlpha = 0.005f;
        // A background that can hardly be seen gets a plain box, which draws nothing itself.
        if (style.BackgroundColor.a <= kLeastAlpha) return New<qvMarkupBox>(this, block, style);
        auto box = New<qvMarkupBoxSprite>(this, block, style);
        // Changes only the copy in the box. The children are laid out with the caller's style and
        // keep the colour of the text.
        box->Style.Color = style.BackgroundColor;
        // SetImage and not LoadImage: the sprite is stretched over the block, so its own size must
        // not count. Host has to be set for any block with a background.
        box->SetImage(style.Atlas, style.Host->blankTextureSprite);
        return box;
    }
};
CLASS(qvMarkupTagParagraph, qvMarkupTag);

class qvMarkupTagPre : public qvMarkupTagParagraph {
public:
    void PerformLayout(qvMarkupBox* container, qvMarkupStyle style) override {
        ApplyTextStyleAttributes(style);
        // Set after the attributes and before the children, who need both to keep their blanks and
        // line breaks.
        style.PreserveWhitespace = style.Preformatted = true;
        // Lines that are kept as written are not stretched to the full width.
        if (style.Align == qvMarkupTextAlign::Justify) style.Align = qvMarkupTextAlign::Left;
        // Unlike a paragraph it has no room above or below unless a margin is given.
        LayOutBlock(container, style, {});
    }
};
CLASS(qvMarkupTagPre, qvMarkupTagParagraph);

// --- Lists ---

class qvMarkupTagList : public qvMarkupTag {
public:
    // The room for the widest bullet. The items read it through their parent, so it must be set
    // before they are laid out.
    int BulletWidth = 0;

    bool IsNumbered() const { return TagName == "ol"; }
    void PerformLayout(qvMarkupBox* container, qvMarkupStyle style) override {
        if (ChildNodes().empty()) return;
        ApplyTextStyleAttributes(style);
        // Comes after the attributes, so an alignment given to the list has no effect.
        style.Align = qvMarkupTextAlign::Left;
        auto box = New<qvMarkupBox>(this, block, style);
        container->AddChild(box);
        std::vector<qvMarkupElement*> items;
        // Only direct children named li count; the blanks between them, which the parser puts into
        // spans, are left out.
        for (qvMarkupElement* child : ChildNodes())
            if (auto* tag = As<qvMarkupTag>(child); tag && tag->TagName == "li") items.push_back(child);
        // As many X as the count has digits, and a dot: 12 items are measured as "XX.", which
        // leaves room for each number up to 12.
        const std::string widest =
            IsNumbered() ? std::string(std::to_string(items.size()).size(), 'X') + "." : std::string("•");
        if (style.Font)
            BulletWidth = static_cast<int>(style.Font->MeasureText(widest, style.FontSize, style.FontStyle).x);
        for (qvMarkupElement* item : items) item->PerformLayout(box, style);
        box->FitToContents();
    }
};
CLASS(qvMarkupTagList, qvMarkupTag);

class qvMarkupTagListItem : public qvMarkupTag {
public:
    void PerformLayout(qvMarkupBox* container, qvMarkupStyle style) override {
        // Outside a list, or with another tag between, it acts as a tag without a meaning of its
        // own.
        const auto* list = As<qvMarkupTagList>(Parent());
        if (!list) return LayOutChildren(container, style);
        // Returns before a box is added, so an empty item takes no number.
        if (ChildNodes().empty()) return;
        auto item = New<qvMarkupBox>(this, listItem, style);
        item->Margins.top = 10;
        container->AddChild(item);
        // The item's box already has its copy of the style; this is for the bullet and the
        // content, which share a baseline.
        style.VerticalAlign = qvMarkupVerticalAlign::Baseline;

        // The item is already in the list's box, so the first one counts 1. The list puts nothing
        // but items there, which keeps the count right.
        const size_t number = container->Children().size();
        auto bullet = New<qvMarkupBoxText>(this, inlineBlock, style);
        bullet->SetText(list->IsNumbered() ? std::to_string(number) + "." : "•", false);
        // Numbers end in one line.
        bullet->Margins.left = 2 * style.FontSize + list->BulletWidth - bullet->Width();
        // With a size of 16 and a BulletWidth of 24, a number 14 wide gets 42 on its left and one
        // 22 wide gets 34; both end at 56.
        item->AddChild(bullet);

        auto content = New<qvMarkupBox>(this, inlineBlock, style);
        // Takes off the bullet's part, which is BulletWidth and two letter sizes, and one more
        // size for the gap. In a list 300 wide, with the numbers above, 228 are left: the content
        // runs from 64 to 292. The height is only a start until it is fitted.
        content->Size = Vector2(container->Width() - list->BulletWidth - 3 * style.FontSize, style.FontSize);
        content->Margins.left = style.FontSize / 2;
        // Lines up the first line of the content with the bullet.
        content->Baseline = bullet->Baseline;
        item->AddChild(content);
        LayOutChildren(content, style);
        // From the inside out, since each box takes its size from what stands in it: the content,
        // then the box that AddChild put it in, then the item.
        content->FitToContents();
        content->Parent->FitToContents();
        item->FitToContents();
    }
};
CLASS(qvMarkupTagListItem, qvMarkupTag);

// Gives the makers of all tag classes one signature, so that a table can hold them.
template <class Tag>
static Ref<qvMarkupTag> Create() {
    return New<Tag>();
}

Ref<qvMarkupTag> qvMarkupTag::Create(const std::string& name) {
    using Maker = Ref<qvMarkupTag> (*)();
    // The leading colons are needed, because within this function the class's own Create hides the
    // template.
    static constexpr std::pair<std::string_view, Maker> kTags[] = {
        {"span", ::Create<qvMarkupTagSpan>},   {"a", ::Create<qvMarkupTagAnchor>},
        {"ul", ::Create<qvMarkupTagList>},     {"ol", ::Create<qvMarkupTagList>},
        {"li", ::Create<qvMarkupTagListItem>}, {"p", ::Create<qvMarkupTagParagraph>},
        {"b", ::Create<qvMarkupTagBold>},      {"strong", ::Create<qvMarkupTagBold>},
        {"h1", ::Create<qvMarkupTagHeading>},  {"h2", ::Create<qvMarkupTagHeading>},
        {"h3", ::Create<qvMarkupTagHeading>},  {"h4", ::Create<qvMarkupTagHeading>},
        {"h5", ::Create<qvMarkupTagHeading>},  {"h6", ::Create<qvMarkupTagHeading>},
        {"i", ::Create<qvMarkupTagItalic>},    {"em", ::Create<qvMarkupTagItalic>},
        {"pre", ::Create<qvMarkupTagPre>},     {"br", ::Create<qvMarkupTagBr>},
        {"img", ::Create<qvMarkupTagImg>},     {"font", ::Create<qvMarkupTagFont>}};
    Ref<qvMarkupTag> tag;
    for (auto [known, make] : kTags)
        if (name == known) tag = make();
    // An unknown name still gives a tag, so its children are laid out with the style unchanged.
    if (!tag) tag = New<qvMarkupTag>();
    // Must be set here, as some classes serve several names and look at it later: lists to tell ol
    // from ul, headings to find their level.
    tag->TagName = name;
    return tag;
}
