#pragma once
#include "guikit/qvMarkupStyle.h"

class Material;
class Texture;
class qvMarkupElement;
class qvRenderData;

ENUM(qvMarkupDisplayType, inlined = 0, block = 1, listItem = 2, inlineBlock = 3, none = 14);

// A place in a formatted text, in pixels from the upper left corner of the box around it. Blocks stand below each
// other; all else fills lines.
class qvMarkupBox : public Object {
public:
    qvMarkupBox(qvMarkupElement* element, qvMarkupDisplayType display, const qvMarkupStyle& style);

    qvMarkupBox* Parent = nullptr;
    qvMarkupElement* Element;  // null for the box around all
    Vector2 Position;
    Vector2 Size;
    qvMarkupDisplayType Display;
    qvMarkupBorders Margins;
    qvMarkupBorders Padding;
    qvMarkupStyle Style;
    bool IsNewline = false;  // a line ends with it that isn't full
    int Baseline;            // from its upper edge

    int Width() const { return static_cast<int>(Size.x); }
    int Height() const { return static_cast<int>(Size.y); }
    const std::vector<Ref<qvMarkupBox>>& Children() const { return m_children; }
    void AddChild(qvMarkupBox* box);
    void AddLineBreak();
    // Makes it as large as what stands in it.
    void FitToContents();
    // From the corner of the whole text.
    Vector2 GetOffset() const;
    // The innermost box there; null when the point lies outside.
    qvMarkupBox* HitTest(Vector2 point);
    // What it draws, from its own corner, y upward; null for one that only holds others.
    qvRenderData* Render();
    virtual bool IsWhitespace() const { return false; }

protected:
    virtual qvRenderData* OnRebuildRenderData() { return nullptr; }

private:
    bool IsContaining() const;
    const qvMarkupBox* ContainingBlock() const;
    int VerticalPosition(int topMargin) const;
    void AddBlock(qvMarkupBox* box);
    void AddInline(qvMarkupBox* box);
    void BeginLine(int y, int height);
    void EndLine(bool removeEmpty);
    void AlignHorizontally();
    void AlignVertically();

    std::vector<Ref<qvMarkupBox>> m_children;
    qvMarkupBox* m_currentLine = nullptr;
    int m_currentLinePos = 0;  // where the next box goes
};

// A word.
class qvMarkupBoxText : public qvMarkupBox {
public:
    using qvMarkupBox::qvMarkupBox;
    const std::string& Text() const { return m_text; }
    void SetText(const std::string& text, bool isWhitespace);
    bool IsWhitespace() const override { return m_isWhitespace; }

protected:
    qvRenderData* OnRebuildRenderData() override;

private:
    std::string m_text;
    bool m_isWhitespace = false;
    Ref<qvRenderData> m_renderData;
};

// A picture of an atlas, whose borders keep their size.
class qvMarkupBoxSprite : public qvMarkupBox {
public:
    using qvMarkupBox::qvMarkupBox;
    // Throws when the atlas has no such sprite.
    void LoadImage(qvAtlas* atlas, const std::string& source);
    // Keeps the size that it has.
    void SetImage(qvAtlas* atlas, const std::string& source);

protected:
    qvRenderData* OnRebuildRenderData() override;

private:
    Ref<qvAtlas> m_atlas;
    std::string m_source;
    Ref<qvRenderData> m_renderData;
};

// A whole texture.
class qvMarkupBoxTexture : public qvMarkupBox {
public:
    using qvMarkupBox::qvMarkupBox;
    void LoadTexture(Texture* texture);

protected:
    qvRenderData* OnRebuildRenderData() override;

private:
    Ref<Texture> m_texture;
    Ref<Material> m_material;
    Ref<qvRenderData> m_renderData;
};
