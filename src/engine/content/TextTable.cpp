/*
 * Splits a text into lines of comma-separated fields. The constructor trims it, and each ReadLine
 * goes on from where the last one stopped, so a table can be read once.
 */
#include "engine/content/TextTable.h"

#include <utility>

TextTable::TextTable(std::string text) : m_text(std::move(text)) {
    std::erase(m_text, '\r');
    m_text.erase(0, m_text.find_first_not_of(" \t\n"));
    m_text.erase(m_text.find_last_not_of(" \t\n") + 1);
}

std::vector<std::string> TextTable::ReadLine() {
    std::vector<std::string> fields;
    while (fields.empty() && m_at < m_text.size()) ReadFields(fields);
    return fields;
}

void TextTable::ReadFields(std::vector<std::string>& fields) {
    std::string field;
    bool isQuoted = false;
    while (m_at < m_text.size()) {
        char c = m_text[m_at++];
        if (c == '"') {
            // Inside quotes, two quotes give one: "say ""hi""" becomes say "hi".
            bool isDouble = isQuoted && m_at < m_text.size() && m_text[m_at] == '"';
            if (isDouble)
                field += m_text[m_at++];
            else
                isQuoted = !isQuoted;
        } else if (isQuoted || (c != ',' && c != '\n')) {
            field += c;
        } else if (c == ',') {
            fields.push_back(std::exchange(field, {}));
        } else {
            break;
        }
    }
    // An empty field at the very end is dropped: "a,,b" gives three fields, but "a,b," gives two.
    // A blank line gives none, and ReadLine skips it.
    if (!field.empty()) fields.push_back(field);
}

std::string TextTable::FindFault(std::string text) {
    TextTable table(std::move(text));
    const size_t columns = table.ReadLine().size();
    for (std::vector<std::string> line; !(line = table.ReadLine()).empty();)
        if (line.size() > columns)
            return "\"" + line[0] + "\" has more columns than its table: does its text lack quotes?";
    return {};
}
