#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The names and numbers of an enumeration, read once from its own source text.
class EnumNames {
public:
    EnumNames(const char* name, const char* source);

    const char* Name() const { return m_name; }
    // The first name with this number; empty when none has it.
    std::string_view TextOf(int value) const;
    std::optional<int> ValueOf(std::string_view text) const;
    // Numbers in the order of declaration.
    std::vector<int> Values() const;

private:
    struct Entry {
        std::string_view name;
        int value;
    };
    const char* m_name;
    std::vector<Entry> m_entries;
};

// The text of an enumeration; ENUM defines SourceOf(Type) beside each.
struct EnumSource {
    const char* name;
    const char* text;
};

template <class E>
const EnumNames& EnumNamesOf() {
    static const EnumNames names(SourceOf(E()).name, SourceOf(E()).text);
    return names;
}

// An enumeration whose names are known at run time: in content, in save files, in logs. At namespace level.
//     ENUM(GunClass, NONE = 0, PISTOL = 10, SHOTGUN = 15)
// Numbers may be written in decimal or hexadecimal, as shifts, and as earlier names joined by |.
#define ENUM(Type, ...)                                                   \
    enum class Type : int { __VA_ARGS__ };                                \
    constexpr EnumSource SourceOf(Type) { return {#Type, #__VA_ARGS__}; } \
    static_assert(true)

// The same with the operators of bit flags.
#define FLAGS(Type, ...)                                                                        \
    ENUM(Type, __VA_ARGS__);                                                                    \
    constexpr Type operator|(Type a, Type b) { return Type(int(a) | int(b)); }                  \
    constexpr Type operator&(Type a, Type b) { return Type(int(a) & int(b)); }                  \
    constexpr Type operator^(Type a, Type b) { return Type(int(a) ^ int(b)); }                  \
    constexpr Type operator~(Type a) { return Type(~int(a)); }                                  \
    constexpr Type& operator|=(Type& a, Type b) { return a = a | b; }                           \
    constexpr Type& operator&=(Type& a, Type b) { return a = a & b; }                           \
    constexpr bool HasFlag(Type all, Type flag) { return (int(all) & int(flag)) == int(flag); } \
    static_assert(true)

template <class E>
std::string ToText(E value)
    requires requires { SourceOf(value); }
{
    std::string_view name = EnumNamesOf<E>().TextOf(static_cast<int>(value));
    return name.empty() ? std::to_string(static_cast<int>(value)) : std::string(name);
}

template <class E>
std::optional<E> ParseEnum(std::string_view text) {
    std::optional<int> value = EnumNamesOf<E>().ValueOf(text);
    return value ? std::optional(static_cast<E>(*value)) : std::nullopt;
}
