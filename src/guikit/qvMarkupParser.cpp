/*
 * Turns a string with tags into a tree of elements. Parse tries each opening bracket in turn:
 * ReadTag makes a tag of it and moves past, or leaves it to the text around it. Text between tags
 * is cut into words, blanks and line breaks below a span, and Tree hangs spans and tags into the
 * innermost open tag. Entities are replaced only after the tags are found, so an escaped bracket
 * never opens one.
 */
#include "guikit/qvMarkupElement.h"

#include "engine/fonts/TextLayout.h"
#include "engine/text/Utf8.h"

namespace {
// A hyphen is not among them. Names such as font-size stay whole in the declarations of a style
// attribute, which are split at the colon instead.
bool IsNameCharacter(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '$' || c == '_'; }
// The high bit marks the bytes of characters beyond ASCII, so an unquoted value may hold them. It
// ends at '#' or '%', so #ff0000 needs quotes.
bool IsWordCharacter(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || (c & 0x80); }
bool IsBlank(char32_t c) { return c == ' ' || (c >= 9 && c <= 13) || c == 0xA0 || c == 0x3000; }
// Lines may break after any of them, unless a mark follows that belongs to it.
bool IsIdeograph(char32_t c) { return c >= 0x2E80; }

// The first place from here on whose byte doesn't fit, or the end of the text.
template <class Goes>
size_t EndOf(std::string_view text, size_t at, Goes goesOn) {
    while (at < text.size() && goesOn(text[at])) ++at;
    return at;
}

std::string Replaced(std::string text, std::string_view what, std::string_view by) {
    // Goes on behind what was put in, so a replacement is not searched again: "&amp;amp;" becomes
    // "&amp;" and stays so.
    for (size_t at = 0; (at = text.find(what, at)) != std::string::npos; at += by.size())
        text.replace(at, what.size(), by);
    return text;
}

// "color: red; size: 20", each an attribute of its own.
void AddDeclarations(qvMarkupTag& tag, std::string_view text) {
    for (size_t start = 0; start < text.size();) {
        // The last declaration needs no semicolon; start then lands past the end and the loop
        // stops.
        const size_t end = std::min(text.find(';', start), text.size());
        const std::string_view declaration = text.substr(start, end - start);
        start = end + 1;
        const size_t colon = declaration.find(':');
        if (colon == std::string_view::npos) continue;
        auto isBlank = [](char c) { return IsBlank(static_cast<unsigned char>(c)); };
        // Both skip leading blanks. In " size: 20" the key begins at 1, the colon is at 5 and the
        // value begins at 7.
        const size_t key = EndOf(declaration, 0, isBlank), value = EndOf(declaration, colon + 1, isBlank);
        size_t keyEnd = colon;
        while (keyEnd > key && isBlank(declaration[keyEnd - 1])) --keyEnd;
        // Drops declarations with an empty name or nothing but blanks behind the colon.
        if (keyEnd > key && value < declaration.size())
            tag.Attributes.push_back(
                {Utf8::LowerCase(declaration.substr(key, keyEnd - key)), std::string(declaration.substr(value))});
    }
}

// Where the value ends that begins here; the same place when there is none.
size_t EndOfValue(std::string_view text, size_t at) {
    if (at >= text.size() || (text[at] != '"' && text[at] != '\'')) return EndOf(text, at, IsWordCharacter);
    // Only the same kind of quote closes the value, so the other kind may stand in it. Both quotes
    // belong to the range returned; without a closing one the value is empty.
    const size_t end = text.find(text[at], at + 1);
    return end == std::string_view::npos ? at : end + 1;
}

void AddAttributes(qvMarkupTag& tag, std::string_view text) {
    for (size_t at = 0; at < text.size();) {
        const size_t keyEnd = EndOf(text, at, IsNameCharacter);
        // A name counts only with '=' right behind it. Otherwise the search goes on one past its
        // end, which also carries the loop over blanks and stray marks.
        if (keyEnd == at || keyEnd == text.size() || text[keyEnd] != '=') {
            at = keyEnd + 1;
            continue;
        }
        const std::string key(text.substr(at, keyEnd - at));
        at = EndOfValue(text, keyEnd + 1);
        std::string value = qvMarkupEntity::Replace(std::string(text.substr(keyEnd + 1, at - keyEnd - 1)));
        // A value that starts with a quote also ends with one, since EndOfValue gives nothing for
        // an unclosed one. So there are two characters to cut.
        if (!value.empty() && (value[0] == '"' || value[0] == '\'')) value = value.substr(1, value.size() - 2);
        at = std::max(at, keyEnd + 1);
        if (value.empty()) continue;
        // Its declarations become attributes of the tag, so FindAttribute finds a colour in either
        // spelling.
        if (key == "style")
            AddDeclarations(tag, value);
        else
            tag.Attributes.push_back({key, value});
    }
}

// The tag that begins here, and moves past it; null when this is text.
Ref<qvMarkupTag> ReadTag(std::string_view source, size_t& at) {
    const bool isEnd = source.substr(at + 1).starts_with('/');
    const size_t nameStart = at + 1 + isEnd, nameEnd = EndOf(source, nameStart, IsNameCharacter);
    // The first closing bracket ends the tag, even within quotes, so a value has to write it as an
    // entity. A line break before it makes all this plain text.
    const size_t end = source.find_first_of(">\n", nameEnd);
    if (nameEnd == nameStart || end == std::string_view::npos || source[end] == '\n') return nullptr;
    std::string_view attributes = source.substr(nameEnd, end - nameEnd);
    // The name must be followed by a blank, a slash or the end, so a "<b+c>" in a formula stays
    // text.
    if (!attributes.empty() && attributes[0] != '/' && !IsBlank(static_cast<unsigned char>(attributes[0])))
        return nullptr;
    const std::string name = Utf8::LowerCase(source.substr(nameStart, nameEnd - nameStart));
    Ref<qvMarkupTag> tag = qvMarkupTag::Create(name);
    tag->IsEndTag = isEnd;
    // These two never have an end tag, so left open they would take in all that follows.
    tag->IsClosedTag = attributes.ends_with('/') || name == "br" || name == "img";
    if (!isEnd) AddAttributes(*tag, attributes);
    at = end + 1;
    return tag;
}

// Its words, the blanks between them and its line breaks, in a span.
Ref<qvMarkupTag> SplitWords(std::string_view source) {
    Ref<qvMarkupTag> span = qvMarkupTag::Create("span");
    std::string text = qvMarkupEntity::Replace(std::string(source));
    // The pair goes first; otherwise it would turn into two line breaks.
    text = Replaced(Replaced(Replaced(text, "\r\n", "\n"), "\r", "\n"), "\t", "    ");
    std::string piece;
    char32_t previous = 0;
    auto finish = [&] {
        // The exchange leaves piece empty for the next word.
        if (!piece.empty()) span->AddChildNode(New<qvMarkupString>(std::exchange(piece, {})));
    };
    for (size_t at = 0; at < text.size();) {
        const char32_t character = Utf8::Next(text, at);
        const char32_t before = std::exchange(previous, character);
        // A line break stands alone, and words part from blanks: "ab  c", a break and "d" give
        // five pieces. An ideograph parts from its neighbours too, unless MayBeginLine refuses the
        // character, which then stays with the one before.
        const bool isBreak = character == '\n' || before == '\n' || IsBlank(character) != IsBlank(before) ||
                             ((IsIdeograph(character) || IsIdeograph(before)) && MayBeginLine(character));
        if (isBreak) finish();
        Utf8::Append(piece, character);
    }
    finish();
    return span;
}

// Builds the tree from tags and texts in the order they are read. What is added goes into the last
// open tag, or to the roots when none is open.
class Tree {
public:
    void Add(Ref<qvMarkupElement> element) {
        if (m_open.empty())
            roots.push_back(element);
        else
            m_open.back()->AddChildNode(element);
    }
    void AddText(std::string_view text) {
        if (!text.empty()) Add(SplitWords(text));
    }
    void AddTag(const Ref<qvMarkupTag>& tag) {
        if (tag->IsEndTag) {
            // An end tag with nothing open has no effect. End tags themselves don't enter the
            // tree.
            if (!m_open.empty()) m_open.pop_back();
            return;
        }
        Add(tag);
        // Opened after it was added, so it becomes a child of the tag around it and not of itself.
        // A tag that isn't closed keeps the rest of the text as its children.
        if (!tag->IsClosedTag) m_open.push_back(tag);
    }

    std::vector<Ref<qvMarkupElement>> roots;

private:
    // Plain pointers are enough, as roots or the parent already holds each open tag.
    std::vector<qvMarkupTag*> m_open;
};
}  // namespace

std::vector<Ref<qvMarkupElement>> qvMarkupParser::Parse(std::string_view source) {
    Tree tree;
    size_t textStart = 0;
    for (size_t at = 0; (at = source.find('<', at)) != std::string_view::npos;) {
        const size_t tagStart = at;
        Ref<qvMarkupTag> tag = ReadTag(source, at);
        if (!tag) {
            // ReadTag leaves the position alone when it fails. textStart stays too, so the bracket
            // becomes part of the next text.
            ++at;
            continue;
        }
        tree.AddText(source.substr(textStart, tagStart - textStart));
        tree.AddTag(tag);
        textStart = at;
    }
    tree.AddText(source.substr(textStart));
    return tree.roots;
}

std::string qvMarkupEntity::Replace(std::string text) {
    // In this order, each in what the one before has left.
    static constexpr std::pair<std::string_view, std::string_view> kEntities[] = {
        {"&nbsp;", " "}, {"&quot;", "\""}, {"&amp;", "&"},  {"&lt;", "<"},  {"&gt;", ">"},
        {"&#39;", "'"},  {"&trade;", "™"}, {"&copy;", "©"}, {"\u00A0", " "}};
    // The ampersand comes before the brackets, so "&amp;lt;" turns into "&lt;" and then into a
    // bracket.
    for (auto [name, character] : kEntities) text = Replaced(std::move(text), name, character);
    return text;
}
