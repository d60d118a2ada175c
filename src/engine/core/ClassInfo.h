#pragma once
#include <span>
#include <vector>

#include "engine/core/FieldType.h"

// What CLASS and RECORD lines tell of a type. Complete once the program has called Classes::Complete().
class RecordInfo {
public:
    const char* name = nullptr;
    size_t size = 0;
    std::span<const Field> ownFields;
    void (*copyOwnFields)(void* to, const void* from) = nullptr;
    // Reads a record that may also be written as one word; false when it can't.
    bool (*fromText)(void* record, std::string_view text) = nullptr;

    // With those of the base classes before the own ones.
    std::span<const Field> Fields() const { return {m_fields, m_fieldCount}; }
    const Field* FindField(std::string_view fieldName) const;

    // Sets the fields that the map names, or all in their order from a list. What doesn't fit is reported and left.
    void ReadFields(void* object, const Value& value, FieldReader& reader) const;
    Value WriteFields(const void* object) const;
    void CopyFields(void* to, const void* from) const {
        for (const RecordInfo* info = this; info; info = info->m_inherited) info->copyOwnFields(to, from);
    }
    bool EqualFields(const void* a, const void* b) const;

    constexpr RecordInfo() = default;

protected:
    friend struct Classes;
    void Complete(std::span<const Field> inherited);

    const Field* m_fields = nullptr;
    size_t m_fieldCount = 0;
    const RecordInfo* m_inherited = nullptr;  // the nearest base class with fields
    RecordInfo* m_next = nullptr;
    bool m_isComplete = false;
};

// Which frame callbacks a class has; those without cost nothing.
enum ClassHooks : uint8_t { kHasFrame = 1, kHasLateFrame = 2, kHasBeforeDrawn = 4, kHasAfterImage = 8 };
// How references to objects of a class behave when a hierarchy is copied: redirected, shared, or copied themselves.
enum class ObjectKind : uint8_t { Record, Asset, Scene };

class ClassInfo : public RecordInfo {
public:
    ClassInfo* base = nullptr;
    Object* (*create)() = nullptr;  // null for abstract classes
    uint8_t hooks = 0;
    ObjectKind kind = ObjectKind::Record;
    int frameOrder = 0;  // of EachFrame; lower first
    int lateFrameOrder = 0;

    bool IsRegistered() const { return name != nullptr; }
    // This class or one derived from it.
    bool Is(const ClassInfo& other) const { return m_ancestors[other.m_depth] == &other; }
    // Numbers every complete class from 1; 0 for the others.
    uint16_t Index() const { return m_index; }

    constexpr ClassInfo() = default;

private:
    friend struct Classes;
    static constexpr int kMaxDepth = 16;
    void Complete();

    const ClassInfo* m_ancestors[kMaxDepth] = {};
    uint8_t m_depth = 0;
    uint16_t m_index = 0;
    ClassInfo* m_nextClass = nullptr;
};

template <class T>
constinit ClassInfo ClassInfoOf;
template <class T>
constinit RecordInfo RecordInfoOf;

struct Classes {
    // Ends registration; the first thing that a program does.
    static void Complete();
    static const ClassInfo* Find(std::string_view name);
    // All classes that are the given one or derive from it, by name.
    static std::vector<const ClassInfo*> DerivedFrom(const ClassInfo& base);
    static void Register(ClassInfo& info);
    static void Register(RecordInfo& info);
};

template <class T, class... Args>
Ref<T> New(Args&&... args) {
    return Ref<T>::Adopt(new (ClassInfoOf<T>) T(std::forward<Args>(args)...));
}

// An object of the class with this name, or null; for names that are data.
Ref<Object> NewByName(std::string_view className);
// A record object with the same authored fields.
Ref<Object> CopyOf(const Object* original);

// The offsets at which the classes of the program implement an interface, found once for each.
class InterfaceOffsets {
public:
    static constexpr ptrdiff_t kUnknown = PTRDIFF_MIN, kNone = PTRDIFF_MAX;
    ptrdiff_t Of(const ClassInfo& info) const {
        return info.Index() < m_offsets.size() ? m_offsets[info.Index()] : kUnknown;
    }
    void Set(const ClassInfo& info, ptrdiff_t offset);

private:
    std::vector<ptrdiff_t> m_offsets;
};
template <class Interface>
inline InterfaceOffsets InterfaceOffsetsOf;

// The object as a T, which may be a class or an interface; null when it is none. Fast for hits and misses alike.
template <class T>
T* As(Object* object) {
    if (!object) return nullptr;
    const ClassInfo& info = object->GetClass();
    if constexpr (std::is_base_of_v<Object, T>) {
        if (info.Is(ClassInfoOf<T>)) return static_cast<T*>(object);
        return info.IsRegistered() ? nullptr : dynamic_cast<T*>(object);
    } else {
        ptrdiff_t offset = InterfaceOffsetsOf<T>.Of(info);
        if (offset == InterfaceOffsets::kNone) return nullptr;
        if (offset != InterfaceOffsets::kUnknown) return reinterpret_cast<T*>(reinterpret_cast<char*>(object) + offset);
        T* target = dynamic_cast<T*>(object);
        offset = target ? reinterpret_cast<char*>(target) - reinterpret_cast<char*>(object) : InterfaceOffsets::kNone;
        InterfaceOffsetsOf<T>.Set(info, offset);
        return target;
    }
}
template <class T>
const T* As(const Object* object) {
    return As<T>(const_cast<Object*>(object));
}
template <class T, class U>
T* As(const Ref<U>& object) {
    return As<T>(static_cast<Object*>(object.Get()));
}
template <class T>
bool Is(const Object* object) {
    return As<T>(object) != nullptr;
}
