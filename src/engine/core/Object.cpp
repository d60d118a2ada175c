#include "engine/core/Object.h"

#include <new>

#include "engine/core/Class.h"

namespace {
// Keeps what follows the header aligned for every type.
constexpr size_t kHeaderRoom = 32;
static_assert(sizeof(ObjectHeader) <= kHeaderRoom);

void FreeMemory(const Object* object) {
    ::operator delete(reinterpret_cast<void*>(reinterpret_cast<uintptr_t>(object) - kHeaderRoom));
}
}  // namespace

void* Object::operator new(size_t size, const ClassInfo& classInfo) {
    char* memory = static_cast<char*>(::operator new(size + kHeaderRoom)) + kHeaderRoom;
    auto* header = new (memory - sizeof(ObjectHeader)) ObjectHeader;
    header->classInfo = &classInfo;
    return memory;
}

void Object::operator delete(void* memory) { FreeMemory(static_cast<Object*>(memory)); }

void Object::Free(const Object* object) {
    ObjectHeader& header = ObjectHeader::Of(object);
    if (header.state != ObjectState::Gone) {
        // References that the destructor itself takes and drops must not free the object a second time.
        header.references = 1;
        header.state = ObjectState::Gone;
        const_cast<Object*>(object)->~Object();
        if (--header.references != 0) return;
    }
    FreeMemory(object);
}

void Object::Empty(Object* object) {
    ObjectHeader& header = ObjectHeader::Of(object);
    if (header.state == ObjectState::Gone) return;
    AddReference(object);
    header.state = ObjectState::Gone;
    object->~Object();
    DropReference(object);
}
