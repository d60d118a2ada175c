/*
 * Describes C++ types at compile time and registers classes and records when the program starts.
 * MakeFieldType picks the operations for a type and points to the types inside it, and FIELD_OF
 * ties a member's name and offset to such a description. CLASS and RECORD build static objects
 * whose constructors fill ClassInfoOf or RecordInfoOf and call Classes::Register. Pointers between
 * these infos may lead to unfilled ones until Classes::Complete has run.
 */
#pragma once
#include <array>
#include <string>
#include <type_traits>

#include "engine/core/ClassInfo.h"

// FOR_EACH(MACRO, Context, a, b, c) is MACRO(Context, a) MACRO(Context, b) MACRO(Context, c), for up to 340 names.
#define FOR_EACH(macro, context, ...) __VA_OPT__(FOR_EACH_RESCAN(FOR_EACH_NEXT(macro, context, __VA_ARGS__)))
// Emits the first name and leaves a call for the rest. The parentheses come from a macro of their
// own, so FOR_EACH_AGAIN isn't a call yet in this scan and becomes one in the next; a macro that
// is being expanded can't expand itself.
#define FOR_EACH_NEXT(macro, context, first, ...) \
    macro(context, first) __VA_OPT__(FOR_EACH_AGAIN FOR_EACH_PARENTHESES(macro, context, __VA_ARGS__))
#define FOR_EACH_PARENTHESES ()
#define FOR_EACH_AGAIN() FOR_EACH_NEXT
// Leads to 256 innermost calls, with 64, 16, 4 and 1 around them, 341 in all; each further scan of
// the text unrolls one more name.
#define FOR_EACH_RESCAN(...) FOR_EACH_RESCAN4(FOR_EACH_RESCAN4(FOR_EACH_RESCAN4(FOR_EACH_RESCAN4(__VA_ARGS__))))
#define FOR_EACH_RESCAN4(...) FOR_EACH_RESCAN3(FOR_EACH_RESCAN3(FOR_EACH_RESCAN3(FOR_EACH_RESCAN3(__VA_ARGS__))))
#define FOR_EACH_RESCAN3(...) FOR_EACH_RESCAN2(FOR_EACH_RESCAN2(FOR_EACH_RESCAN2(FOR_EACH_RESCAN2(__VA_ARGS__))))
#define FOR_EACH_RESCAN2(...) FOR_EACH_RESCAN1(FOR_EACH_RESCAN1(FOR_EACH_RESCAN1(FOR_EACH_RESCAN1(__VA_ARGS__))))
#define FOR_EACH_RESCAN1(...) __VA_ARGS__

// The operations of each kind of type; their bodies are in FieldType.cpp.
namespace FieldOperations {
template <class T>
struct OfNumber {
    static void Read(const FieldType&, void* field, const Value& value, FieldReader& reader);
    static Value Write(const FieldType&, const void* field);
    static void Copy(const FieldType&, void* to, const void* from);
    static bool Equals(const FieldType&, const void* a, const void* b);
};
struct OfText : OfNumber<std::string> {};
struct OfTree : OfNumber<Value> {};
// Hides Read and Write but keeps Copy and Equals for int, which fits because MakeFieldType demands
// enumerations of the size of int.
struct OfEnum : OfNumber<int> {
    static void Read(const FieldType&, void* field, const Value& value, FieldReader& reader);
    static Value Write(const FieldType&, const void* field);
};
struct OfReference {
    static void Read(const FieldType&, void* field, const Value& value, FieldReader& reader);
    static Value Write(const FieldType&, const void* field);
    static void Copy(const FieldType&, void* to, const void* from);
    static bool Equals(const FieldType&, const void* a, const void* b);
};
struct OfRecord : OfReference {
    static void Read(const FieldType&, void* field, const Value& value, FieldReader& reader);
    static Value Write(const FieldType&, const void* field);
    static void Copy(const FieldType&, void* to, const void* from);
    static bool Equals(const FieldType&, const void* a, const void* b);
};
struct OfList : OfReference {
    static void Read(const FieldType&, void* field, const Value& value, FieldReader& reader);
    static Value Write(const FieldType&, const void* field);
    static void Copy(const FieldType&, void* to, const void* from);
    static bool Equals(const FieldType&, const void* a, const void* b);
};
struct OfTable : OfReference {
    static void Read(const FieldType&, void* field, const Value& value, FieldReader& reader);
    static Value Write(const FieldType&, const void* field);
    static void Copy(const FieldType&, void* to, const void* from);
    static bool Equals(const FieldType&, const void* a, const void* b);
};
}  // namespace FieldOperations

template <class T>
constexpr FieldType MakeFieldType();

// The one FieldType of each type: numbers, texts, enumerations made with ENUM, Ref, std::vector, std::array,
// Dictionary, HashSet, and records that have a RECORD line in some .cpp.
template <class T>
inline constexpr FieldType FieldTypeOf = MakeFieldType<T>();

template <class Operations>
constexpr FieldType FieldTypeWith(size_t size, bool isPlain) {
    return {size, isPlain, Operations::Read, Operations::Write, Operations::Copy, Operations::Equals};
}

template <class L>
inline constexpr ListAccess kListAccess = {
    [](const void* list) -> size_t { return static_cast<const L*>(list)->size(); },
    [](void* list) -> void* { return static_cast<L*>(list)->data(); },
    [](void* list, size_t size) {
        // A std::array can't be resized, so one of 3 elements answers true to 3 and false to 4; a
        // vector takes on the size asked for.
        if constexpr (requires(L l) { l.resize(size); }) static_cast<L*>(list)->resize(size);
        return static_cast<L*>(list)->size() == size;
    }};

template <class T>
inline constexpr TableAccess kTableAccess = {
    [](void* table) { static_cast<T*>(table)->Clear(); },
    [](void* table, const void* key) -> void* {
        // A Dictionary gives the address of the value under this key, for the caller to fill; a
        // set has no value and gives null.
        const auto& added = *static_cast<const typename T::StoredKey*>(key);
        if constexpr (requires { typename T::StoredValue; })
            return &(*static_cast<T*>(table))[added];
        else
            return static_cast<T*>(table)->Add(added), nullptr;
    },
    [](const void* table, const std::function<void(const void*, const void*)>& action) {
        for (const auto& item : *static_cast<const T*>(table)) {
            if constexpr (requires { typename T::StoredValue; })
                action(&item.key, &item.value);
            else
                action(&item, nullptr);
        }
    }};

// Has no Type unless T is a Ref, which is how a requires test recognises references.
template <class T>
struct RefTarget {};
template <class T>
struct RefTarget<Ref<T>> {
    using Type = T;
};

// The order of the tests matters: std::string also has data() and size() and would count as a list
// if that test came first. What fits nothing else counts as a record, so a type without a RECORD
// line still compiles.
template <class T>
constexpr FieldType MakeFieldType() {
    using namespace FieldOperations;
    if constexpr (std::is_arithmetic_v<T>) {
        return FieldTypeWith<OfNumber<T>>(sizeof(T), true);
    } else if constexpr (std::is_same_v<T, std::string>) {
        return FieldTypeWith<OfText>(sizeof(T), false);
    } else if constexpr (std::is_same_v<T, Value>) {
        return FieldTypeWith<OfTree>(sizeof(T), false);
    } else if constexpr (std::is_enum_v<T>) {
        // Enumerations are stored through an int pointer, as in AnyValue::StoreIn; a smaller one
        // would have its neighbours overwritten.
        static_assert(sizeof(T) == sizeof(int));
        FieldType type = FieldTypeWith<OfEnum>(sizeof(T), true);
        type.enumNames = &EnumNamesOf<T>;
        return type;
    } else if constexpr (requires { typename RefTarget<T>::Type; }) {
        FieldType type = FieldTypeWith<OfReference>(sizeof(T), false);
        // Only the address is needed, so the class may be merely declared here and its info filled
        // in later.
        type.expectedClass = &ClassInfoOf<typename RefTarget<T>::Type>;
        return type;
    } else if constexpr (requires(T list) {
                             list.data();
                             list.size();
                         }) {
        FieldType type = FieldTypeWith<OfList>(sizeof(T), false);
        type.element = &FieldTypeOf<typename T::value_type>;
        type.list = &kListAccess<T>;
        return type;
    } else if constexpr (requires { typename T::StoredKey; }) {
        FieldType type = FieldTypeWith<OfTable>(sizeof(T), false);
        type.key = &FieldTypeOf<typename T::StoredKey>;
        if constexpr (requires { typename T::StoredValue; }) type.element = &FieldTypeOf<typename T::StoredValue>;
        type.table = &kTableAccess<T>;
        return type;
    } else {
        FieldType type = FieldTypeWith<OfRecord>(sizeof(T), std::is_trivially_copyable_v<T>);
        type.record = &RecordInfoOf<T>;
        return type;
    }
}

class Component;

// C is a parameter so that its members are looked up when a class registers; here Component is
// only declared.
template <class T, class C = Component>
constexpr uint8_t HooksOf() {
    uint8_t hooks = 0;
    if constexpr (std::is_base_of_v<C, T>) {
        using Hook = void (C::*)();
        // The type of &T::EachFrame names the class that declares it. An override in T or in a
        // class between T and C makes it differ from void (C::*)(), so a class also gets the bit
        // for a callback that it inherits from such a class.
        if constexpr (!std::is_same_v<decltype(&T::EachFrame), Hook>) hooks |= kHasFrame;
        if constexpr (!std::is_same_v<decltype(&T::EachFrameLate), Hook>) hooks |= kHasLateFrame;
        if constexpr (!std::is_same_v<decltype(&T::BeforeDrawn), Hook>) hooks |= kHasBeforeDrawn;
        if constexpr (!std::is_same_v<decltype(&T::AfterImage), decltype(&C::AfterImage)>) hooks |= kHasAfterImage;
    }
    return hooks;
}

// What assignment does, but that references into a hierarchy that is being copied come out pointing into the copy.
template <class T>
void CopyField(T& to, const T& from) {
    if constexpr (std::is_trivially_copyable_v<T> || std::is_same_v<T, std::string>)
        to = from;
    else
        FieldTypeOf<T>.Copy(&to, &from);
}

template <class T, class Base>
struct ClassRegistration {
    ClassRegistration(const char* name, std::span<const Field> fields, void (*copyFields)(void*, const void*)) {
        // A class as its own base would make ClassInfo::Complete call itself without end.
        static_assert(std::is_base_of_v<Base, T> && !std::is_same_v<Base, T>);
        ClassInfo& info = ClassInfoOf<T>;
        info.name = name;
        info.size = sizeof(T);
        info.ownFields = fields;
        info.copyOwnFields = copyFields;
        // The base may register later than this class, since static objects of different .cpp
        // files have no set order. Complete follows the pointer once all have registered.
        info.base = &ClassInfoOf<Base>;
        info.hooks = HooksOf<T>();
        // For an abstract class, or one without a default constructor, create stays null:
        // NewByName then gives null and CopyOf ends in Fatal.
        if constexpr (std::is_default_constructible_v<T>)
            info.create = [] { return static_cast<Object*>(new (ClassInfoOf<T>) T()); };
        Classes::Register(info);
    }
};

template <class T>
struct RecordRegistration {
    RecordRegistration(const char* name, std::span<const Field> fields, void (*copyFields)(void*, const void*)) {
        RecordInfo& info = RecordInfoOf<T>;
        info.name = name;
        info.size = sizeof(T);
        info.ownFields = fields;
        info.copyOwnFields = copyFields;
        Classes::Register(info);
    }
};

#define FIELD_OF(Type, name) Field{#name, offsetof(Type, name), &FieldTypeOf<decltype(Type::name)>},
#define COPY_FIELD(Type, name) CopyField(static_cast<Type*>(to)->name, static_cast<const Type*>(from)->name);
// JOIN calls this in a second step, because ## would otherwise join the word __LINE__ itself
// instead of its number.
#define JOIN_NAMES(a, b) a##b
#define JOIN(a, b) JOIN_NAMES(a, b)
// The Field{} at the end keeps the array from being empty when there are no fields, and the span
// leaves it out: four names make five entries and a span of 4. The array is static because
// ownFields goes on pointing into it. Kind is passed as an alias, since the comma in
// ClassRegistration<Type, Base> would split a macro argument in two.
#define REGISTRATION(Kind, Type, ...)                                                                      \
    static constexpr Field JOIN(s_fields, __LINE__)[] = {FOR_EACH(FIELD_OF, Type, ##__VA_ARGS__) Field{}}; \
    static const Kind JOIN(s_registration, __LINE__)(                                                      \
        #Type, std::span(JOIN(s_fields, __LINE__), std::size(JOIN(s_fields, __LINE__)) - 1),               \
        [](void* to, const void* from) { FOR_EACH(COPY_FIELD, Type, ##__VA_ARGS__) })

// One line in the .cpp of every component, asset and record object: its base class and its authored fields, which are
// public. Gives the class loading, copying and creation by name.
//     CLASS(SpikedArmorItem, BasicStatPickup, HasIgniteSynergy, RequiredSynergy, IgniteEffect);
#define CLASS(Type, Base, ...)                                          \
    using JOIN(Registration, __LINE__) = ClassRegistration<Type, Base>; \
    REGISTRATION(JOIN(Registration, __LINE__), Type, ##__VA_ARGS__)

// The same for a plain struct that is held by value.
//     RECORD(ActorEffectResistance, resistType, resistAmount);
#define RECORD(Type, ...)                                          \
    using JOIN(Registration, __LINE__) = RecordRegistration<Type>; \
    REGISTRATION(JOIN(Registration, __LINE__), Type, ##__VA_ARGS__)
