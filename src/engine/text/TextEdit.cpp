/*
 * Edits by replacing the selection, which may be empty; afterwards caret and anchor meet behind
 * the new text.
 */
#include "engine/text/TextEdit.h"

void TextEdit::SetText(std::u32string text) {
    m_text = std::move(text);
    m_caret = m_anchor = m_text.size();
}

void TextEdit::MoveCaret(size_t place, bool selects) {
    m_caret = std::min(place, m_text.size());
    if (!selects) m_anchor = m_caret;
}

void TextEdit::SelectAll() {
    m_anchor = 0;
    m_caret = m_text.size();
}

void TextEdit::Insert(std::u32string_view text) {
    size_t start = SelectionStart();
    m_text.replace(start, SelectionEnd() - start, text);
    m_caret = m_anchor = start + text.size();
}

void TextEdit::EraseBefore() {
    // Selects one character for Insert to replace with nothing: in "abc" with the caret at 2 the
    // anchor goes to 1, and "b" disappears.
    if (!HasSelection() && m_caret > 0) --m_anchor;
    Insert({});
}

void TextEdit::EraseAfter() {
    if (!HasSelection() && m_caret < m_text.size()) ++m_anchor;
    Insert({});
}
