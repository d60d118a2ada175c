#pragma once
#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <utility>

class Object;
class ClassInfo;
struct ObjectBlockMemory;

// Alive, then Destroyed: references to it test false, but its fields can still be read through them.
// Gone: nothing is left but the memory that the last references point to.
enum class ObjectState : uint8_t { Alive, Destroyed, Gone };

// Stands in front of every object and outlives it, so that a reference can always be asked whether it is alive.
struct ObjectHeader {
    Object* copy = nullptr;  // where an object goes while its hierarchy is copied
    const ClassInfo* classInfo = nullptr;
    ObjectBlockMemory* block = nullptr;  // the memory that the object shares with others
    uint32_t references = 1;
    ObjectState state = ObjectState::Alive;

    static ObjectHeader& Of(const Object* object) {
        return reinterpret_cast<ObjectHeader*>(reinterpret_cast<uintptr_t>(object))[-1];
    }
};

// The base of everything that is referred to by identity: scene objects and components, assets, and records that
// lists hold by reference. Made by New<T>(...), GameObject::Create or AddComponent, never by `new` or on the stack.
// As a base it stands first.
class Object {
public:
    virtual ~Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    const ClassInfo& GetClass() const { return *ObjectHeader::Of(this).classInfo; }
    bool IsDestroyed() const { return ObjectHeader::Of(this).state != ObjectState::Alive; }

    static void* operator new(size_t size, const ClassInfo& classInfo);
    static void operator delete(void* memory, const ClassInfo&) { operator delete(memory); }
    static void operator delete(void* memory);

    static void AddReference(const Object* object) { ++ObjectHeader::Of(object).references; }
    static void DropReference(const Object* object) {
        if (--ObjectHeader::Of(object).references == 0) Free(object);
    }
    // Ends an object whose references remain: its fields go, which frees what they refer to.
    static void Empty(Object* object);

protected:
    Object() = default;

private:
    static void Free(const Object* object);
};

// While one exists, new objects lie side by side in one piece of memory, as many as fit. It goes with the last of them.
class ObjectBlock {
public:
    explicit ObjectBlock(size_t room);
    ~ObjectBlock();
    ObjectBlock(const ObjectBlock&) = delete;
    ObjectBlock& operator=(const ObjectBlock&) = delete;

    static constexpr size_t RoomFor(size_t objectSize) {
        return (sizeof(ObjectHeader) + objectSize + kAlignment - 1) / kAlignment * kAlignment;
    }

private:
    friend class Object;
    static constexpr size_t kAlignment = 16;
    static_assert(sizeof(ObjectHeader) % kAlignment == 0);

    char* Take(size_t size);

    ObjectBlock* m_outer;
    ObjectBlockMemory* m_memory;
    char* m_next;
    char* m_end;
};

inline bool IsAlive(const Object* object) { return object && !object->IsDestroyed(); }

// A field that refers to an object. Scene objects and components end when they are destroyed, whoever still refers to
// them; from then on the reference tests false and equals nullptr, yet keeps its identity as a key in lists. Every
// other object ends with its last reference. T may be an incomplete type where the field is declared.
// Arguments and locals are plain pointers, good for this frame.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : m_object(const_cast<std::remove_const_t<T>*>(object)) { Hold(); }
    Ref(const Ref& other) : m_object(other.m_object) { Hold(); }
    Ref(Ref&& other) noexcept : m_object(std::exchange(other.m_object, nullptr)) {}
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : m_object(other.Identity()) {
        Hold();
    }
    ~Ref() {
        if (m_object) Object::DropReference(m_object);
    }
    Ref& operator=(Ref other) noexcept {
        std::swap(m_object, other.m_object);
        return *this;
    }

    explicit operator bool() const { return m_object && ObjectHeader::Of(m_object).state == ObjectState::Alive; }
    // Null for a destroyed object; -> and * still reach it.
    T* Get() const { return *this ? Cast() : nullptr; }
    operator T*() const { return Get(); }
    T* operator->() const { return Cast(); }
    T& operator*() const { return *Cast(); }
    // The object itself, destroyed or not.
    Object* Identity() const { return m_object; }

    bool operator==(std::nullptr_t) const { return !*this; }
    bool operator==(const Ref& other) const { return Same(other.m_object); }
    template <class U>
    bool operator==(const Ref<U>& other) const {
        return Same(other.Identity());
    }
    template <class U>
        requires std::is_base_of_v<Object, U>
    bool operator==(U* other) const {
        return Same(other);
    }

    // Takes over a reference that is already counted.
    static Ref Adopt(T* object) {
        Ref ref;
        ref.m_object = object;
        return ref;
    }

private:
    // Object is the first base of every T, so this holds for incomplete types too.
    T* Cast() const { return reinterpret_cast<T*>(m_object); }
    void Hold() {
        if (m_object) Object::AddReference(m_object);
    }
    // Destroyed objects equal null, but not each other.
    bool Same(const Object* other) const {
        return m_object == other || (!m_object && !IsAlive(other)) || (!other && !IsAlive(m_object));
    }

    Object* m_object = nullptr;
};

// A reference through an interface, which is no Object itself but is implemented by one.
template <class T>
class InterfaceRef {
public:
    InterfaceRef() = default;
    InterfaceRef(std::nullptr_t) {}
    InterfaceRef(T* target) : m_object(dynamic_cast<Object*>(target)), m_target(target) {}

    explicit operator bool() const { return static_cast<bool>(m_object); }
    T* Get() const { return m_object ? m_target : nullptr; }
    operator T*() const { return Get(); }
    T* operator->() const { return m_target; }
    bool operator==(std::nullptr_t) const { return !m_object; }
    bool operator==(const InterfaceRef& other) const { return m_object == other.m_object; }
    // Destroyed targets keep their identity, and equal null.
    template <class U>
        requires std::is_convertible_v<U*, const T*>
    bool operator==(U* other) const {
        return m_target == other || (!other && !m_object);
    }

private:
    Ref<Object> m_object;
    T* m_target = nullptr;
};
