/*
 * Splits UTF-8 text into words, blanks, newlines and color or sprite tags, each token a view into
 * the source with its byte offset. The three entry points at the end run the same Tokenizer with
 * different flags. Run looks at what stands at m_index and chooses a kind of token, then TokenTo
 * cuts it off and moves m_index past it. The EndOf methods leave m_index where they found it,
 * because TokenTo takes it as the start.
 */
#include "guikit/qvMarkupTokenizer.h"

#include "engine/text/Utf8.h"

namespace {
bool IsBlank(char32_t c) {
    return c == ' ' || (c >= 9 && c <= 13) || c == 0x85 || c == 0xA0 || c == 0x1680 || (c >= 0x2000 && c <= 0x200A) ||
           c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F || c == 0x3000;
}
bool IsLetter(char c) { return std::isalpha(static_cast<unsigned char>(c)) || (c & 0x80); }
bool IsLetterOrDigit(char c) { return IsLetter(c) || (c >= '0' && c <= '9'); }

class Tokenizer {
public:
    Tokenizer(std::string_view source, bool knowsTags, bool partsCharacters)
        : m_source(source), m_knowsTags(knowsTags), m_partsCharacters(partsCharacters) {}

    std::vector<qvMarkupToken> Run() {
        std::vector<qvMarkupToken> tokens;
        while (m_index < m_source.size()) {
            // Tags come first, as their '[' would otherwise begin a word. A carriage return yields
            // no token, so "\r\n" gives a single Newline.
            if (IsAtTag())
                tokens.push_back(ReadTag());
            else if (Peek() == '\r')
                ++m_index;
            else if (Peek() == '\n')
                tokens.push_back(TokenTo(qvMarkupTokenType::Newline, m_index + 1));
            else if (IsBlank(Character()))
                tokens.push_back(TokenTo(qvMarkupTokenType::Whitespace, EndOfBlanks()));
            else
                tokens.push_back(TokenTo(qvMarkupTokenType::Text, EndOfWord()));
        }
        return tokens;
    }

private:
    char Peek(size_t offset = 0) const {
        return m_index + offset < m_source.size() ? m_source[m_index + offset] : '\0';
    }
    char32_t Character(size_t* end = nullptr) const {
        size_t position = m_index;
        char32_t character = Utf8::Next(m_source, position);
        if (end) *end = position;
        return character;
    }

    qvMarkupToken TokenTo(qvMarkupTokenType type, size_t end) {
        size_t start = std::exchange(m_index, end);
        return {.TokenType = type,
                .Value = m_source.substr(start, end - start),
                .StartOffset = static_cast<int>(start),
                .Attributes = {}};
    }

    // Where the run ends that goes on while the next character is one of its kind.
    template <class Goes>
    size_t EndOfRun(Goes goesOn) {
        // m_index moves along because goesOn may call IsAtTag, which looks there; the exchange
        // puts it back and returns the end.
        size_t start = m_index, end = m_index;
        while (m_index < m_source.size() && goesOn(Character(&end))) m_index = end;
        return std::exchange(m_index, start);
    }
    size_t EndOfBlanks() {
        return EndOfRun([](char32_t c) { return IsBlank(c) && c != '\n' && c != '\r'; });
    }
    size_t EndOfWord() {
        size_t start = m_index, afterFirst = 0;
        Character(&afterFirst);
        if (m_partsCharacters) return afterFirst;
        // Run has already ruled out a tag at the start. In "hi[/color]" the word ends after "hi",
        // while "hi[x]" stays one word.
        return EndOfRun([&](char32_t c) { return !IsBlank(c) && (m_index == start || !IsAtTag()); });
    }

    bool IsAtTag() const {
        if (!m_knowsTags || Peek() != '[') return false;
        bool isEnd = Peek(1) == '/';
        size_t name = isEnd ? 2 : 1;
        return IsLetter(Peek(name)) &&
               (IsTagName(m_index + name, isEnd, "color") || IsTagName(m_index + name, isEnd, "sprite"));
    }
    // The beginning of the name is enough, and its last letter doesn't matter.
    bool IsTagName(size_t at, bool isEnd, std::string_view name) const {
        // Compares "colo" or "sprit": "[col]" and "[colon]" pass, "[cold]" fails.
        for (char letter : name.substr(0, name.size() - 1)) {
            if (at + 1 >= m_source.size()) return true;
            char c = m_source[at++];
            if (c == ']' || (!isEnd && IsBlank(static_cast<unsigned char>(c)))) return true;
            if (std::tolower(static_cast<unsigned char>(c)) != letter) return false;
        }
        return true;
    }

    // For "[color red]hi" the tag is "color" at offset 1 with the attribute "red" at 7, and "hi"
    // follows at 11.
    qvMarkupToken ReadTag() {
        bool isEnd = Peek(1) == '/';
        m_index += isEnd ? 2 : 1;
        size_t end = m_index;
        while (end < m_source.size() && IsLetterOrDigit(m_source[end])) ++end;
        qvMarkupToken tag = TokenTo(isEnd ? qvMarkupTokenType::EndTag : qvMarkupTokenType::StartTag, end);
        // An end tag takes no value; what follows its name is left to Run. "[color ]" gets an
        // attribute with an empty value.
        if (!isEnd && m_index < m_source.size() && Peek() != ']') {
            m_index = EndOfRun(IsBlank);
            qvMarkupToken value = ReadValue();
            tag.Attributes.push_back({value, value});
        }
        if (Peek() == ']') ++m_index;
        return tag;
    }
    qvMarkupToken ReadValue() {
        bool isQuoted = Peek() == '"';
        if (isQuoted) ++m_index;
        // An unquoted value keeps its inner blanks, and a quoted one may contain ']'. Without a
        // closing mark, find returns npos and the value takes the rest of the source.
        size_t end = m_source.find(isQuoted ? '"' : ']', m_index + isQuoted);
        qvMarkupToken value = TokenTo(qvMarkupTokenType::Text, std::min(end, m_source.size()));
        if (isQuoted && Peek() == '"') ++m_index;
        return value;
    }

    std::string_view m_source;
    bool m_knowsTags;
    bool m_partsCharacters;  // each is a word of its own
    size_t m_index = 0;
};
}  // namespace

std::vector<qvMarkupToken> qvMarkupTokenizer::Tokenize(std::string_view source) {
    return Tokenizer(source, true, false).Run();
}
std::vector<qvMarkupToken> qvJapaneseMarkupTokenizer::Tokenize(std::string_view source) {
    return Tokenizer(source, true, true).Run();
}
std::vector<qvMarkupToken> qvPlainTextTokenizer::Tokenize(std::string_view source) {
    return Tokenizer(source, false, false).Run();
}
