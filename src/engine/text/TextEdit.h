#pragma once
#include <string>
#include <string_view>

// A text with a caret, as players write it. Places are counted in characters; what lies between the caret and the
// anchor is selected.
class TextEdit {
public:
    const std::u32string& Text() const { return m_text; }
    // The caret goes to the end.
    void SetText(std::u32string text);

    size_t Caret() const { return m_caret; }
    size_t SelectionStart() const { return m_caret < m_anchor ? m_caret : m_anchor; }
    size_t SelectionEnd() const { return m_caret < m_anchor ? m_anchor : m_caret; }
    bool HasSelection() const { return m_caret != m_anchor; }
    std::u32string SelectedText() const { return m_text.substr(SelectionStart(), SelectionEnd() - SelectionStart()); }

    void MoveCaret(size_t place, bool selects = false);
    void SelectAll();
    // In place of what is selected.
    void Insert(std::u32string_view text);
    // What is selected, else the character before or after the caret.
    void EraseBefore();
    void EraseAfter();

private:
    std::u32string m_text;
    size_t m_caret = 0, m_anchor = 0;
};
