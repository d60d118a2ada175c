/*
 * Lays out a tree of boxes, with blocks below each other and inline boxes side by side in lines.
 * AddChild sorts a new box into one of the two; a line is itself a box, made when the first inline
 * box needs it and held in m_currentLine until EndLine aligns its children. Boxes must be added in
 * reading order, since each place is derived from what is already there. Positions are relative to
 * the parent, and GetOffset adds them up. FitToContents and Render close the open line first, as
 * its children are not aligned before that.
 */
#include "guikit/qvMarkupBox.h"

#include "guikit/qvDynamicFont.h"

CLASS(qvMarkupBox, Object);

qvMarkupBox::qvMarkupBox(qvMarkupElement* element, qvMarkupDisplayType display, const qvMarkupStyle& style)
    : Element(element), Display(display), Style(style), Baseline(style.FontSize) {}

// --- Children ---

bool qvMarkupBox::IsContaining() const {
    using enum qvMarkupDisplayType;
    return Display == block || Display == listItem || Display == inlineBlock;
}

const qvMarkupBox* qvMarkupBox::ContainingBlock() const {
    // A box without a parent stands in as the containing block, which also ends the climb.
    return IsContaining() || !Parent ? this : Parent->ContainingBlock();
}

// Where a box below all others goes. Of two margins that meet, the larger one counts.
int qvMarkupBox::VerticalPosition(int topMargin) const {
    auto bottomOf = [](const qvMarkupBox* box) {
        return box->Position.y + box->Size.y + static_cast<float>(box->Margins.bottom);
    };
    const qvMarkupBox* lowest = nullptr;
    for (const qvMarkupBox* child : m_children)
        if (!lowest || bottomOf(child) > bottomOf(lowest)) lowest = child;
    if (!lowest) return topMargin;
    // A lowest box at 10 with a height of 20 and a bottom margin of 8, met by a top margin of 12,
    // gives 30 + 12 = 42, not 50.
    return static_cast<int>(lowest->Position.y + lowest->Size.y) + std::max(lowest->Margins.bottom, topMargin);
}

void qvMarkupBox::AddChild(qvMarkupBox* box) {
    const bool isBlock = box->Display == qvMarkupDisplayType::block || box->Display == qvMarkupDisplayType::listItem;
    isBlock ? AddBlock(box) : AddInline(box);
}

void qvMarkupBox::AddBlock(qvMarkupBox* box) {
    // Marks the line as the end of a paragraph, so that Justify doesn't stretch it.
    if (m_currentLine) m_currentLine->IsNewline = true;
    // An empty line has to go before VerticalPosition is asked below, or its height would push the
    // block down.
    EndLine(true);
    // A box without a size takes the containing block's width less its own margins, and the height
    // of one line of its font.
    if (box->Size == Vector2())
        box->Size = {ContainingBlock()->Size.x - static_cast<float>(box->Margins.horizontal()),
                     static_cast<float>(box->Style.FontSize)};
    // Found before the box joins the children, as it would otherwise be counted among the boxes
    // above it.
    box->Position = Vector2(box->Margins.left, VerticalPosition(box->Margins.top));
    Size.y = std::max(Size.y, box->Position.y + box->Size.y);
    box->Parent = this;
    m_children.push_back(box);
}

void qvMarkupBox::AddInline(qvMarkupBox* box) {
    // In a line of 200 that is filled up to 150, a box of 60 would need 210 and begins a new line.
    // Preformatted text never wraps here.
    const bool isFull = m_currentLine && !Style.Preformatted &&
                        m_currentLine->Size.x < box->Size.x + static_cast<float>(m_currentLinePos);
    if (!m_currentLine || isFull) {
        EndLine(false);
        BeginLine(VerticalPosition(box->Margins.top), Style.LineHeight());
    }
    // Blanks at the start of a line take no room, unless the style preserves them.
    if (m_currentLinePos == 0 && box->IsWhitespace() && !box->Style.PreserveWhitespace) return;
    box->Position = Vector2(m_currentLinePos + box->Margins.left, box->Margins.top);
    // The parent is the line and not this box, so the position is relative to the line.
    box->Parent = m_currentLine;
    m_currentLine->m_children.push_back(box);
    m_currentLinePos = static_cast<int>(box->Position.x + box->Size.x) + box->Margins.right;
    m_currentLine->Size = Vector2::Max(m_currentLine->Size, box->Position + box->Size);
}

void qvMarkupBox::AddLineBreak() {
    if (m_currentLine) m_currentLine->IsNewline = true;
    // Keeps the line even when it is empty, so that two breaks in a row leave a blank line of the
    // font's height.
    EndLine(false);
    BeginLine(VerticalPosition(0), Style.FontSize);
}

// --- Lines ---

void qvMarkupBox::BeginLine(int y, int height) {
    // The line borrows this box's element and style, and its alignment follows from that style.
    auto line = New<qvMarkupBox>(Element, qvMarkupDisplayType::block, Style);
    line->Position = Vector2(0, y);
    line->Size = {ContainingBlock()->Size.x, static_cast<float>(height)};
    line->Parent = this;
    m_currentLine = line;
    m_children.push_back(line);
}

void qvMarkupBox::EndLine(bool removeEmpty) {
    if (!m_currentLine) return;
    // A position other than 0 means that the line has children, which AlignVertically needs
    // because it reads the first one.
    if (m_currentLinePos != 0) {
        m_currentLine->AlignHorizontally();
        m_currentLine->AlignVertically();
    } else if (removeEmpty) {
        // The open line is always the last child: BeginLine appends it, and a block is appended
        // only after the line has been closed.
        m_children.pop_back();
    }
    m_currentLine = nullptr;
    m_currentLinePos = 0;
}

void qvMarkupBox::AlignHorizontally() {
    const float width = Size.x - static_cast<float>(Padding.horizontal());
    size_t count = m_children.size();
    while (count > 1 && m_children[count - 1]->IsWhitespace()) --count;  // blanks at the end don't count
    const std::span shown(m_children.data(), count);
    switch (Style.Align) {
        case qvMarkupTextAlign::Left: return;
        case qvMarkupTextAlign::Right: {
            float right = width;
            // Packs the boxes from the right edge leftwards: widths of 30 and 50 in 200 put the
            // second at 150 and the first at 120.
            for (size_t i = count; i-- > 0;) shown[i]->Position.x = right -= shown[i]->Size.x;
            return;
        }
        case qvMarkupTextAlign::Center: {
            float used = 0;
            for (const qvMarkupBox* child : shown) used += child->Size.x;
            // With 80 of 200 used, each box moves by 60. Rounding down keeps the shift at whole
            // pixels.
            for (qvMarkupBox* child : shown) child->Position.x += std::floor((width - used) / 2);
            return;
        }
        case qvMarkupTextAlign::Justify: {
            // A line that ends a paragraph, or has a single box, stays as it is.
            if (m_children.size() < 2 || IsNewline || m_children.back()->IsNewline) return;
            float right = 0;
            for (const qvMarkupBox* child : shown) right = std::max(right, child->Position.x + child->Size.x);
            // With 4 boxes reaching to 170 of 200, the step is 7.5: the second box moves by 7 and
            // the third by 15. The last one is then set flush with the edge, whatever rounding
            // left over.
            const float step = (width - right) / static_cast<float>(m_children.size());
            for (size_t i = 1; i < count; ++i) shown[i]->Position.x += std::floor(step * static_cast<float>(i));
            shown.back()->Position.x = width - shown.back()->Size.x;
            return;
        }
    }
}

void qvMarkupBox::AlignVertically() {
    // The lowest baseline sets the common one: with baselines at 16 and 12, the second box moves
    // down by 4.
    float baseline = 0;
    for (const qvMarkupBox* child : m_children)
        baseline = std::max(baseline, child->Position.y + static_cast<float>(child->Baseline));
    for (qvMarkupBox* child : m_children)
        if (child->Style.VerticalAlign == qvMarkupVerticalAlign::Baseline)
            child->Position.y = baseline - static_cast<float>(child->Baseline);
    // Measured after the baseline step, because the boxes aligned to top or bottom follow the
    // extent that it leaves.
    float top = m_children[0]->Position.y, bottom = 0;
    for (const qvMarkupBox* child : m_children) {
        top = std::min(top, child->Position.y);
        bottom = std::max(bottom, child->Position.y + child->Size.y);
    }
    for (qvMarkupBox* child : m_children) {
        switch (child->Style.VerticalAlign) {
            case qvMarkupVerticalAlign::Top: child->Position.y = top; break;
            case qvMarkupVerticalAlign::Middle: child->Position.y = std::floor((Size.y - child->Size.y) / 2); break;
            case qvMarkupVerticalAlign::Bottom: child->Position.y = bottom - child->Size.y; break;
            default: break;
        }
    }
    // Measured again, as the switch may have moved boxes. The shift then puts the highest box at
    // the line's upper edge and leaves the distances between them unchanged.
    top = m_children[0]->Position.y;
    for (const qvMarkupBox* child : m_children) top = std::min(top, child->Position.y);
    for (qvMarkupBox* child : m_children) child->Position.y -= top;
}

// --- The whole ---

void qvMarkupBox::FitToContents() {
    // Must come before measuring, since closing a line can remove nothing here but does move its
    // boxes.
    EndLine(false);
    if (m_children.empty()) {
        // Without children only the height goes; the width remains.
        Size.y = 0;
        return;
    }
    Size = {};
    for (const qvMarkupBox* child : m_children) Size = Vector2::Max(Size, child->Position + child->Size);
}

Vector2 qvMarkupBox::GetOffset() const { return Parent ? Parent->GetOffset() + Position : Position; }

qvMarkupBox* qvMarkupBox::HitTest(Vector2 point) {
    const Vector2 corner = GetOffset(), far = corner + Size;
    // Points on the border count as inside. A child that reaches beyond this box isn't found out
    // there, because the search ends here.
    if (point.x < corner.x || point.y < corner.y || point.x > far.x || point.y > far.y) return nullptr;
    // Children are asked first, so the innermost box wins, and among overlapping ones the earliest
    // added.
    for (qvMarkupBox* child : m_children)
        if (qvMarkupBox* hit = child->HitTest(point)) return hit;
    return this;
}

qvRenderData* qvMarkupBox::Render() {
    EndLine(false);
    return OnRebuildRenderData();
}
